/*
 * Runs a draw from the opening flash to the return to the shop. `play` limits the count and loads
 * the pictures, `beginRound` clears the stage, and half a second later `drawGachaArmyCard` shows a
 * single card or deals a round of them. Both ways arrive at `drawGachaEndButton`; OK then begins
 * the next round or calls `endGachaArmyEffect`, which a retry calls directly. `firstOfRound_` and
 * `cardCount_` carry the progress across rounds, and the button pointers tell `doBackKey` what a
 * press means at the moment.
 */
#include "Classes/shop/effects/DrawShow.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/effects/ShowParts.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/shop/market/Draws.h"

#include <algorithm>

using namespace act;

namespace {

constexpr std::string_view roundLight = "itemUp_light_yell_round.png";
constexpr std::string_view cardLight = "gacha_card_light_yellow.png";
constexpr std::string_view itemFrame = "gacha_card_back_item.png";

/// Each comes twice, from two places.
struct Beam {
    Vec2 starts[2];
    Vec2 scale;
    uint8_t opacity;
};
constexpr Beam beams[] = {
    {{{25, 13}, {-117, 364}}, {1.27f, 1}, 255},
    {{{953, 5}, {-248, -295}}, {1.3f, 1}, 255},
    {{{1280, 447}, {1580, -287}}, {1.12f, 0.86f}, 180},
    {{{1063, 701}, {1590, -146}}, {1.2478f, 0.9676f}, 255},
    {{{269, 716}, {1620, 1134}}, {1.0855f, 0.8417f}, 180},
    {{{213, 596}, {1425, 1317}}, {0.7584f, 0.5881f}, 255},
    {{{102, 419}, {1235, 1168}}, {1.3971f, 1.1779f}, 255},
};

void drawBeams(Node* stage) {
    for (const Beam& beam : beams) {
        float delay = 0;
        for (Vec2 start : beam.starts) {
            Sprite* light = drawLight(
                stage, "gacha_light_beam.png",
                {.at = start, .z = 3, .rotation = getAngleToTarget(start, screenMiddle) + 90, .additive = true});
            light->setScale(beam.scale.x, beam.scale.y);
            // Both actions last 0.3 seconds, so the beam has faded just as it reaches the middle
            // and is removed. Its twin follows 0.1 seconds later.
            runAfter(delay, light, {fadeTo(0.15f, beam.opacity), fadeOut(0.15f)});
            runAfter(delay, light, {moveTo(0.3f, screenMiddle), removeSelf()});
            delay += 0.1f;
        }
    }
}

/// Two gleams run down a card of this shape.
void drawReflections(Node* stage, std::string_view shape) {
    Node* card = drawWindow(stage, shape, {.x = MidX, .y = MidY, .z = 2}, 1);
    // The second gleam ends at 1.9 + 0.5 = 2.4 seconds, which is when the card that carries them
    // is removed below.
    for (float delay : {0.7f, 1.9f}) {
        Sprite* gleam = drawLight(card, "gacha_card_reflect.png", {.scale = 1.5f, .additive = true});
        gleam->setAnchor(Anchor::bottomLeft);
        gleam->setPosition(45 - gleam->width(), 384);
        runAfter(delay, gleam, {act::setOpacity(210), moveBy(0.5f, {0, -1000})});
    }
    runAfter(2.4f, card, {removeSelf()});
}

/// The tutorial's two draws can't be repeated.
bool isTutorialDraw() {
    const CTutorialInfo& tutorial = *game().tutorialInfo;
    return tutorial.isRunning && (tutorial.step == 501 || tutorial.step == 514);
}

}  // namespace

void DrawShow::play(int count) {
    // Asking for eleven with five queued shows five.
    cardCount_ = std::min(count, queued());
    if (cardCount_ < 1) {
        // Goes through `callAfter` rather than ending directly, so that `play` returns before the
        // layer is taken away.
        callAfter(0, this, [this] { endGachaArmyEffect(Again::No); });
        return;
    }
    setOpacity(192);
    sheets_.load({"gacha_imgs.plist"});
    beginRound();
}

void DrawShow::beginRound() {
    // This has to come first: it also stops the actions and timers of the stage, and would cancel
    // what is started below.
    clear();
    playSound(cardCount_ == 1 ? ShowSound::SingleDraw : ShowSound::ManyDraws);
    drawBeams(this);
    runAfter(0.15f, drawLight(this, roundLight, {.z = 2, .scale = 0, .opacity = 255}),
             {scaleTo(0.15f, 1), scaleTo(0.2f, 10), wait(0.3f), fadeOut(0.3f), removeSelf()});
    callAfter(0.5f, this, &DrawShow::drawGachaArmyCard);
}

void DrawShow::drawGachaArmyCard() {
    cardCount_ == 1 ? drawSingleCard() : dealCards();
    drawBackdrop();
}

/// A card of light spins in along a curve, and bursts where it lands. Answers it.
Sprite* DrawShow::drawArrivingLight(Vec2 place, float scale, int z) {
    Sprite* light =
        drawLight(this, cardLight,
                  {.at = {MidX, 730}, .z = z, .scale = 0, .rotation = 180, .opacity = 255, .color = {255, 238, 0}});
    light->run(together({ease(Ease::Out, curveTo(0.5f, {1240, 20}, place + Vec2{30, -100}, place), 0.5f),
                         rotateBy(0.5f, 900), scaleTo(0.5f, scale), tintTo(0.5f, {255, 255, 255})}));
    // The particles start at 0.4 seconds, and after the wait of 0.1 the flash appears exactly when
    // the light lands at 0.5.
    runAfter(0.4f, drawLight(this, cardLight, {.at = place, .z = 2, .scale = scale}),
             {call(this, &DrawShow::drawGachaParticle), wait(0.1f), act::setOpacity(255),
              together({scaleTo(0.2f, 5), fadeOut(0.2f)}), removeSelf()});
    return light;
}

void DrawShow::drawGachaParticle() {
    Particles* burst = drawParticles(this, "particle_itemUp.plist", screenMiddle, 3);
    burst->total = 300;
    burst->speed.value = 700;
    burst->setScale(1.5f);

    constexpr int fast = 500, slow = 220, step = 10;
    Particles* stream = drawParticles(this, "particle_gacha.plist", screenMiddle, 1);
    stream->speed.value = fast;
    auto changeParticleSpeed = [stream] { stream->speed.value -= step; };
    // (500 - 220) / 10 makes 28 steps, each taking 10 off the speed, so the stream settles at 220.
    runAfter(0.5f, stream, {repeat((fast - slow) / step, sequence({wait(0.005f), call(stream, changeParticleSpeed)}))});
}

void DrawShow::drawBackdrop() {
    runAfter(0.5f, drawLight(this, "gacha_new_bingle.png", {.z = 1, .scale = 0, .opacity = 180, .color = {83, 67, 42}}),
             {together({scaleTo(0.1f, 2.5f), rotateBy(0.1f, 5.1286f)}),
              together({doFadeRepeat(120, 180, 1.25f), doScaleRepeat(2, 2.5f, 1.25f), doRotationRepeat(7)})});
    if (cardCount_ == 1)
        runAfter(0.4f, drawLight(this, roundLight, {.z = 1, .scale = 0}),
                 {together({fadeTo(0.1f, 180), scaleTo(0.1f, 3.5f)}), doFadeRepeat(100, 180, 0.8f)});
}

Node* DrawShow::drawFace(Node* parent, int index) {
    CArmyData* army = armyAt(index);
    return army ? getCardIMG(parent, army) : drawItemCard(parent, itemFrame, itemAt(index));
}

void DrawShow::drawSingleCard() {
    runAfter(0.7f, drawArrivingLight(screenMiddle, 1, 3), {fadeOut(0.1f), removeSelf()});
    runAfter(0.5f, drawLight(this, cardLight, {.z = 2, .additive = true}), {act::setOpacity(180)});

    // This face isn't passed to `addOpenCard`, so touching it shows no details; they come at the
    // end, from the shop.
    Node* card = drawFace(this, 0);
    card->setName("DrawnCard");
    card->setZOrder(2);
    SetAllFadeIn(card, 0.1f, 0.5f, FadeFrom::Nothing);
    CArmyData* army = armyAt(0);
    if (army) callAfter(0.11f, this, {card, [card, army] { showArmyClass(card, army); }});
    drawReflections(this, army ? "ui_card_frame_01.png" : itemFrame);
    callAfter(2, this, &DrawShow::drawGachaEndButton);
}

// ---- The end

bool DrawShow::offersRetry() const {
    // Drawing again repeats the whole draw, so it is offered only in the last round.
    if (scene().retryPrice < 0 || hasNextRound()) return false;
    // The first record decides which inventory is asked, and the question is about the full
    // `cardCount_`, not the cards of this round.
    return armyAt(0) ? game().isValidArmyInventoryCount(cardCount_) : game().isValidEquipItemInventoryCount(cardCount_);
}

void DrawShow::drawGachaEndButton() {
    bool offers = offersRetry();
    // With a retry button at 490, OK moves to 790, so that the two stand evenly around 640.
    okButton_ = drawYesButton(this, "OKButton", {this, &DrawShow::didTouchOKButton}, offers ? 790 : MidX, 1);
    if (offers) drawRetryButtons();
}

void DrawShow::drawRetryButtons() {
    auto draw = [this](std::string_view name, int salePercent) {
        auto again = [this] {
            playSound(Effect::Close);
            endGachaArmyEffect(Again::Yes);
        };
        MenuItemSprite* button =
            drawRetryButton(this, name, {this, again}, 490, scene().retryPrice, scene().retryCostType, salePercent);
        if (isTutorialDraw()) {
            button->setEnabled(false);
            SetAllChildrenColor({96, 96, 96}, button);
        }
        return button;
    };
    retryButton_ = draw("RetryButton", 0);
    if (Shop::drawSaleSeconds(scene().drawKind) < 1) return;
    // The button at the normal price is only hidden, because `updateSailTimer` brings it back when
    // the sale runs out.
    retryButton_->setVisible(false);
    saleButton_ = draw("SaleRetryButton", Shop::drawSalePercent(scene().drawKind));
    schedule("updateSailTimer", 0, {this, &DrawShow::updateSailTimer});
    // Fills in the time at once instead of waiting for the timer's first tick. `saleSecondsShown_`
    // is still 0 and differs from the seconds left.
    updateSailTimer();
}

void DrawShow::updateSailTimer() {
    int seconds = Shop::drawSaleSeconds(scene().drawKind);
    // The timer runs far more often than the seconds change. Going from 5 to 4 redraws the time
    // once, and further ticks at 4 return here.
    if (std::exchange(saleSecondsShown_, seconds) == seconds) return;
    if (seconds > 0) return Shop::drawLotterySailTime(saleButton_, seconds);
    retryButton_->setVisible(true);
    saleButton_->parent()->removeFromParent();
    unschedule("updateSailTimer");
}

void DrawShow::doBackKey() {
    // While the cards are opening, the button still exists but is disabled and there is no OK
    // button yet, so the key does nothing.
    if (openAllButton_ && openAllButton_->isEnabled())
        gachaArmyAllOpen();
    else if (okButton_)
        didTouchOKButton();
}

void DrawShow::didTouchOKButton() {
    playSound(Effect::Close);
    okButton_ = nullptr;
    if (!hasNextRound()) return endGachaArmyEffect(Again::No);
    // With 25 cards the rounds start at 0, 11 and 22; after the last, 22 + 11 is no longer below
    // 25 and the draw ends.
    firstOfRound_ += cardsAtOnce;
    beginRound();
}

void DrawShow::endGachaArmyEffect(Again again) {
    // The show remains a child of the scene layer when that layer is taken away, so `scene()` and
    // the queue can still be used below.
    leave();
    removeSpriteCache(roundLight);
    // A callback takes precedence over the shop, and isn't told whether the player wanted to draw
    // again.
    if (scene().endCallback) return scene().endCallback();
    CShopLayer* shop = scene().shopLayer;
    if (!shop) return;
    // Details open only after a single queued record without a retry. An empty queue also goes to
    // `endGachaEffect`, with false.
    if (queued() != 1 || again == Again::Yes)
        shop->endGachaEffect(again == Again::Yes);
    else if (armyAt(0))
        shop->openViewArmyInfo(armyAt(0));
    else
        shop->openViewItemInfo(itemAt(0));
}
