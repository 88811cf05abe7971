/*
 * Draws a light over one button after another, with a spark running between neighbours. The
 * constructor gives each button a hidden clip with a light inside; restart() stops what is running
 * and begins at the first occupied place. From then on sweep() keeps itself going by scheduling
 * the next turn, and starts over after the last.
 */
#include "Classes/office/defence/SummonLights.h"

#include "Classes/common/drawing/Drawing.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace {

constexpr int firstOfSecondRow = 10;
constexpr float restSeconds = 2;

Vec2 startOf(const Node* light) { return {-(light->width() + 43), -20}; }

}  // namespace

SummonLights::SummonLights(const std::vector<Node*>& buttons, Node* spark, const Node* turnedSpark)
    : spark_(spark), turnToSecondRow_(turnedSpark->rotation()) {
    for (Node* button : buttons) {
        // Has no parent of its own, because it belongs to the clip and only gives it its shape.
        Sprite* stencil = drawSprite(nullptr, "Images/FormationLayer/plunder_button_00.png");
        stencil->setPosition(stencil->contentSize().middle());
        auto clip = ClippingNode::create(stencil);
        clip->setContentSize(stencil->contentSize());
        // Only where the picture is more than half opaque does the light show, so it follows the
        // outline of the button and not its rectangle.
        clip->setAlphaThreshold(0.5f);
        drawSprite(button, clip, {.z = 10, .tag = 10});

        Sprite* light = drawSprite(clip, "06_c-1_stage_itemlist_itemlight.png", {.z = 1, .tag = 1});
        light->setRotation(-34);
        light->setOpacity(100);
        places_.push_back({button, clip, light});
    }
}

void SummonLights::restart(std::vector<int> occupied) {
    lightPositions_ = std::move(occupied);
    stopAllActions();
    spark_->stopAllActions();
    spark_->setVisible(false);
    for (const Place& place : places_) {
        place.clip->stopAllActions();
        place.clip->setVisible(false);
        place.light->stopAllActions();
    }
    // Without occupied places everything stays dark, and sweep() may count on at least one.
    if (!lightPositions_.empty()) sweep(0);
}

void SummonLights::sweep(size_t turn) {
    int index = lightPositions_[turn];
    const auto& [button, clip, light] = places_[index];
    Vec2 end{light->width() + 65, button->height()};
    light->setPosition(startOf(light));
    // Both moves together take 0.5 seconds, just as long as the clip is shown below; change one
    // and the other must follow.
    light->run(act::sequence({act::moveTo(0.4f, end * 0.8f), act::moveTo(0.1f, end)}));
    // A stencil is dear to draw, so only those that the light is passing are there.
    clip->stopAllActions();
    clip->run(act::sequence({act::show(), act::wait(0.5f), act::hide()}));
    // The spark needs the place directly before to be occupied too. With 3, 4 and 7 occupied it
    // runs from 3 to 4 but not to 7, and turn 0 has none, as no sweep came before it in the round.
    if (turn > 0 && lightPositions_[turn - 1] == index - 1) sendSpark(index);

    // The next sweep begins before this one is over.
    size_t next = (turn + 1) % lightPositions_.size();
    // For places 3, 4 and 7 the pauses are 0.4, 0.4 and 2.4 seconds. A single place is always its
    // own next one and waits 2.5.
    float pause = (lightPositions_.size() == 1 ? 0.5f : 0.4f) + (next == 0 ? restSeconds : 0);
    callAfter(pause, this, [this, next] { sweep(next); });
}

void SummonLights::sendSpark(int place) {
    spark_->stopAllActions();
    spark_->setPosition(places_[place - 1].button->position());
    // Only the way from place 9 to place 10 leads to the other row and needs the turned spark.
    spark_->setRotation(place == firstOfSecondRow ? turnToSecondRow_ : 0);
    spark_->run(act::sequence({act::show(), act::moveTo(0.4f, places_[place].button->position()), act::hide()}));
}
