/*
 * Plays the merging of two cards, and the burst that shows what came of it. `play` lays the first
 * part out on one time line that ends in `explosionArmyCompound`, which clears the stage and draws
 * one result or both. Cards go by an index: for armies 0 and 1 are the results, 2 and 3 the
 * materials, while for items 0 and 1 are the materials and 2 is the result.
 */
#include "Classes/shop/effects/CompoundShow.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/Popup.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/effects/CardBurst.h"
#include "engine/data/Format.h"

using namespace act;
using CardBurst::middle;
using Results = EffectScene::Results;

namespace {

constexpr std::string_view sheet = "compound_imgs.plist";
constexpr std::string_view outline = "compound_card_outline.png";
constexpr std::string_view blueCard = "compound_bluelight_card.png";
constexpr std::string_view spotlight = "compound_spotlight.png";
constexpr float blueCardScale = 1.83f;
constexpr float spotlightScale = 1.15f;
/// The materials strike each other, and begin to sink into the seam.
constexpr float strikeTime = 0.85f;

constexpr CardBurst::Cracks cracks{
    .picturePrefix = "compound_",
    .beams = {{{459, 650}, {933, 674}, {277, 286}, {687, 131}, {989, 179}}},
    .cracks = {{{583, 497}, {716, 530}, {591, 284}, {696, 236}, {721, 325}}},
    .furtherBeam = {1030, 432},
};

TimedPtr sinking(TimedAction* movement) { return ease(Ease::In, movement, 8); }

}  // namespace

CompoundShow::CompoundShow() = default;
CompoundShow::~CompoundShow() = default;

void CompoundShow::play() {
    playSound(ShowSound::Merging);
    sheets_.load({sheet});
    // Larger than the screen by what the shakes would bare.
    constexpr int margin = 10;
    Sprite* background = drawSprite(this, "compound_BG.png", {.y = -margin, .anchor = Anchor::bottom});
    stretchTo(background, Width + 2 * margin, Height + 2 * margin);

    // The second result comes out of the same materials, which have been seen.
    bool isShort = scene().retryChoiceMode;
    if (!isShort) {
        drawMaterial(Side::Left);
        drawMaterial(Side::Right);
        drawLightning();
    }
    // The materials are removed only after 3.05 seconds, so the merged card is there before they
    // go.
    float merged = isShort ? 0 : 2.85f;
    runAfter(merged, drawLight(this, blueCard, {.at = middle, .z = 4, .scale = blueCardScale}), {act::setOpacity(255)});

    // The timer and the skip button share this, and the first of them brings the burst. Left
    // alone, it comes after 2.85 + 2.4 = 5.25 seconds, or after 1 + 2.4 = 3.4 in the short show.
    Callback<void(Node*)> reveal{this, [this] { explosionArmyCompound(Results::One); }};
    callAfter(CardBurst::drawCracks(this, cracks, {255, 255, 255}, isShort ? 1 : merged), this, reveal);
    drawYesButton(this, "SkipButton", reveal);
}

Node* CompoundShow::drawCard(Node* frame, int index) {
    CArmyData* army = armyAt(index);
    // An army at this index goes first; without one, the same index is taken as an item's.
    return army ? getCardIMG(frame, army) : drawItemCard(frame, "compound_card_back_item.png", itemAt(index));
}

void CompoundShow::drawMaterial(Side side) {
    Vec2 outwards{side == Side::Left ? -1.0f : 1.0f, 0};
    Vec2 touching = outwards * 118;
    Sprite* frame = drawLight(drawHalfPanel(this, side, 113), outline, {.at = middle + outwards * 940, .opacity = 255});
    drawCard(frame, (showsArmies() ? 2 : 0) + (side == Side::Right));
    // The left card's x goes from -300 to 405, back to 360, on to 522 and at last to 640, and the
    // right card mirrors it. They touch after 0.3 + 0.5 + 0.2 + 0.05 = 1.05 seconds.
    frame->run(sequence({moveTo(0.3f, middle + outwards * 235), wait(0.5f), moveTo(0.2f, middle + outwards * 280),
                         moveTo(0.05f, middle + touching), call(this, [this] { shakeScene(this, 10, 0.3f); }),
                         sinking(moveTo(1, middle)), wait(1), removeSelf()}));
    // Hangs on the frame, so it moves and is removed along with the card.
    runAfter(strikeTime, drawLight(frame, blueCard, {.scale = blueCardScale}), {fadeIn(1)});

    Vec2 ground{middle.x, CardBurst::groundY};
    // Stands on the stage and not on the card, so it needs a movement of its own. The cones of
    // both sides end on one spot with opacity 180, just as `drawSpotlights` draws its pair later.
    runAfter(strikeTime,
             drawLight(this, spotlight, {.at = ground + touching, .scale = spotlightScale, .additive = true}),
             {together({fadeTo(1, 180), sinking(moveTo(1, ground))})});
}

void CompoundShow::drawLightning() {
    Sprite* lightning = drawLight(this, "compound_zzz01.png", {.at = {640, 376}, .z = 3});
    lightning->setScale(2.35f, 2.3f);
    runAfter(strikeTime, lightning, {act::setOpacity(255), doFadeRepeat(0, 255, 0.025f)});
    // The width halves while the height stays. Five rounds of 6 pictures at 0.04 seconds take 1.2,
    // longer than the shrinking, so the lightning goes after 2.05 seconds, just as the cards meet
    // in the middle. Its removal also ends the flicker.
    runAfter(strikeTime, lightning,
             {together({sinking(scaleTo(1, 1.175f, 2.3f)), repeat(5, getAnimate("compound_zzz", 1, 6, 0.04f))}),
              removeSelf()});
}

void CompoundShow::explosionArmyCompound(Results shown) {
    // Has to come before the new sound, which it would otherwise stop as well.
    game().StopAllEffect();
    playSound(ShowSound::Result);
    sheets_.load({sheet});
    clear();
    shakeScene(this, 30, 0.6f);
    CardBurst::drawFlash(this);

    if (shown == Results::Both) {
        for (auto [kept, x] : {std::pair{KeptResult::First, 420.0f}, {KeptResult::Retry, 880.0f}}) {
            drawResult(static_cast<int>(kept), x, 0.75f);
            drawChoiceButton(kept, x);
        }
        return;
    }
    CardBurst::drawPieces(this, cracks.picturePrefix, {255, 255, 255});
    // An item has its one result at 2. Of an army's two, the paid one at 1 is shown alone here
    // before both are compared.
    drawResult(!showsArmies() ? 2 : scene().retryChoiceMode ? 1 : 0, middle.x, 1);
    drawButtonsOfOneResult();
}

/// The scale is that of its lights.
void CompoundShow::drawResult(int index, float x, float scale) {
    // As long as the flash takes to turn white, 0.2 + 0.05 seconds, so the card's sudden
    // appearance is hidden.
    constexpr float appears = 0.25f;
    Vec2 place{x, middle.y};
    CardBurst::drawSpotlights(this, spotlight, x, spotlightScale);
    CardBurst::drawGrowingLight(this, "compound_blue_buaaang.png", place, 4.5f * scale);
    CardBurst::drawGrowingLight(this, "compound_new_bingle.png", place, 1.8f * scale)->run(doRotationRepeat(5));
    // By default the bubbles have z 4 or 6 and the card has 5, so some rise behind it and some in
    // front.
    callAfter(appears, this,
              [this, x] { CardBurst::drawPongPong(this, {.picture = "compound_blue_pong.png", .x = x}); });

    Sprite* frame = drawLight(this, outline, {.at = place, .z = 5});
    frame->setName(formatted("OpenCard%d", index));
    runAfter(appears, frame, {act::setOpacity(255)});
    // Runs beside the delayed action above, so the card is already moving when it becomes visible.
    frame->run(CardBurst::floating());
    Node* card = drawCard(frame, index);
    SetAllFadeIn(card, 0.1f, appears, FadeFrom::Nothing);
    if (CArmyData* army = armyAt(index)) {
        addOpenCard(frame, index);
        callAfter(0.11f, this, {card, [card, army] { showArmyClass(card, army); }});
    }
}

void CompoundShow::doBackKey() {
    // The back key closes an open question and nothing else; the show itself goes on until a
    // button ends it.
    if (question_) question_->close();
}
