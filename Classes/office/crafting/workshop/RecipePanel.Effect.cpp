/*
 * Plays what happens between the accepted tap on the pay button and the request to the server. A
 * subclass starts with beginEffect, combines fading cards and flying lights, and finishes with
 * flyToList, whose last action can call endEffect to send the request and give input back. The
 * pieces are separate action sequences that run side by side and meet only through their waits, so
 * a changed duration in one must be matched in the others.
 */
#include "Classes/office/crafting/workshop/RecipePanel.h"
#include "Classes/Shake/Shake.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

using namespace act;

namespace {

constexpr int oneMaterialSound = 34, manyMaterialsSound = 35;
constexpr std::string_view lightPicture = "light_blue_01.png";

Sprite* drawLight(Node* stage, std::string_view picture, Vec2 place, int z, uint8_t opacity = 0) {
    Sprite* light = drawSprite(stage, picture, {.x = place.x, .y = place.y, .z = z});
    light->setOpacity(opacity);
    return light;
}

// Ends at scale 1 whatever the scale was before, so the target card, which popped in at 0.8, comes
// out at full size.
void shake(Node* node, float seconds, float strength) {
    node->run(together({Shake::actionWithDuration(seconds, strength),
                        sequence({scaleTo(seconds / 2, 0.8f), scaleTo(seconds / 2, 1)})}));
}

}  // namespace

void RecipePanel::beginEffect() {
    // While the block exists, ButtonCB returns at once, so a recipe can't be paid for twice.
    block_.emplace(this);
    if (button_) button_->removeFromParent();
    magicCircle_->play(0, "animation", true);
    game().PlayEffect(materials_.size() == 1 ? oneMaterialSound : manyMaterialsSound);
}

void RecipePanel::shrinkAway(Node* node, float delay) {
    SetAllPassOpacity(node);
    node->run(sequence({wait(delay), together({scaleTo(0.2f, 0.5f), fadeOut(0.2f)}), hide()}));
}

// The card must have popped in already, since popIn makes its outline.
void RecipePanel::dissolve(ResourceItemSlotSprite* card, float delay) {
    shrinkAway(card, delay);
    Node* outline = card->outlineSprite;
    outline->setScale(0.7f);
    outline->setZOrder(card->zOrder());
    outline->run(sequence({wait(delay), scaleTo(0.16f, 0.5f), hide()}));
}

void RecipePanel::flyLight(const Node* from, const Node* to, float delay, Callback<void()> arrived) {
    Vec2 start = from->position(), end = to->position();
    // Up to ten degrees to either side at random, so that the lights don't all fly the same curve:
    // a fraction of 0.75 turns it by 5.
    float outwards = GetAngleWithPoint2(start, end) + radians(Random::fraction() * 20 - 10);
    Sprite* light = drawLight(stage_, lightPicture, start, 2);
    light->setScale(2);
    // The light lands, and `arrived` runs, 0.06 + 0.04 + 0.11 + 0.5 = 0.71 seconds after the
    // delay.
    light->run(sequence(
        {wait(delay + 0.06f), together({fadeIn(0.04f), scaleTo(0.04f, 1.5f)}), wait(0.11f),
         together({curveTo(0.5f, start, start + GetDistanceWithAngle(outwards, 400), end), scaleTo(0.5f, 0.5f)}),
         call(std::move(arrived)), removeSelf()}));
}

void RecipePanel::flyToList(ResourceItemSlotSprite* card, ThenSend send) {
    drawLight(stage_, lightPicture, card->position(), card->zOrder(), 100)
        ->run(sequence({together({fadeIn(0.3f), scaleTo(0.3f, 4)}), fadeOut(0.09f), removeSelf()}));
    shake(magicCircle_, 0.3f, 20);
    shake(targetSlot_, 0.24f, 5);

    Node* outline = card->outlineSprite;
    // The shake brings the target card to full size, and its outline has to match.
    if (card == targetSlot_.get()) outline->setScale(1);
    outline->setOpacity(0);
    outline->setZOrder(card->zOrder());
    outline->run(sequence({wait(0.39f), fadeIn(0), wait(0.15f), scaleTo(0.15f, 0.9f), hide()}));
    // Card and outline are both gone after 0.69 seconds, the moment at which the travelling light
    // appears.
    card->run(sequence({wait(0.54f), scaleTo(0.15f, 0.9f), hide()}));

    // The table works in screen positions, while the lights are children of the stage. Without a
    // table the light stays in the middle.
    Vec2 goal = table_ ? stage_->fromWorld(table_->getItemSlotWolrdPosition(card->resourceId())) : Vec2{};
    drawLight(stage_, lightPicture, {}, 0)
        ->run(sequence({wait(0.69f), fadeIn(0), wait(0.05f),
                        together({moveTo(0.2f, goal), scaleTo(0.2f, 0.8f), fadeTo(0.2f, 200)}), fadeIn(0),
                        scaleTo(0.2f, 2), wait(0.2f), together({scaleTo(0.2f, 1), fadeOut(0.2f)}), removeSelf()}));
    auto end = [this, send] {
        if (send == ThenSend::Yes) endEffect();
    };
    // The ring opens at 0.94 seconds, when the light has reached the goal (0.69 + 0.05 + 0.2), and
    // calls `end` at 1.34.
    drawLight(stage_, "right_ring.png", goal, -1)
        ->run(sequence({wait(0.94f), fadeIn(0), scaleTo(0.2f, 2), together({scaleTo(0.2f, 3), fadeOut(0.2f)}),
                        call(this, end), removeSelf()}));
}

void RecipePanel::endEffect() {
    magicCircle_->clearTracks();
    magicCircle_->setToSetupPose();
    // The request goes out while input is still blocked; the block is lifted last.
    sendRequest();
    block_.reset();
}
