/*
 * Shows the gate's present level beside the next one with the price, and carries out the upgrade.
 * openViewWallUpgrade draws the pop-up, and setWallUpgrade checks level and gold, raises the gate
 * and starts the effect. When the effect ends, offerNextLevel closes the pop-up, redraws the view
 * behind it and opens the pop-up again for the following level, until the highest is reached.
 */
#include "Classes/Shake/CBright.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/UpgradeFrame.h"
#include "Classes/office/gate/Gate.h"
#include "Classes/office/gate/GateDrawing.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"

namespace Office {

namespace {

// Marks the gate's picture in the pop-up's frame, where brightenGate looks for it.
constexpr int gateTag = 429;
constexpr TextStyle labelStyle{.size = 26, .color = {217, 200, 170}, .align = Align::Left};

/// Three rows downwards from a place. Those of the next level know the one before.
void drawValues(Node* frame, Vec2 place, int level, const GateLevel* before) {
    GateLevel values(level);
    auto drawLabel = [&](std::string_view key, float y) {
        _putTextScale(frame, place.x - 60, y, localizable(key), labelStyle, 122);
    };
    // The pointer to a member picks the same value out of both levels. If hp goes from 1,100 to
    // 1,200, the gauge gets a gain of 100; for the present level there is none.
    auto drawStat = [&](std::string_view key, float y, GateLevel::Stat GateLevel::*stat) {
        auto [value, top] = values.*stat;
        drawLabel(key, y);
        drawUpgradeGauge(frame, {place.x + 70, y}, value, top,
                         before ? std::optional(value - (before->*stat).value) : std::nullopt);
    };
    drawLabel("kelMorOfficeLayer_091", place.y);
    // The number follows the level up to the count of slots: level 2 gives 2, level 7 gives 3.
    _putStr(frame, place.x + 70, place.y,
            formatted(localizable("kelMorOfficeLayer_216"), std::min(level, gateSkillSlots)),
            labelStyle.colored(before ? Color4{246, 129, 44} : Color4{154, 140, 110}));
    drawStat("kelMorOfficeLayer_006", place.y - 38, &GateLevel::hp);
    drawStat("kelMorOfficeLayer_217", place.y - 74, &GateLevel::attack);
}

/// The gate can't rise while it is ahead of the player's own level.
void drawPrice(Node* frame, int price) {
    Node* panel = drawPricePanel(frame, 360);
    // Under this rule the gate gets at most one level ahead, so the player's next level is the one
    // to name: a player at 9 with a gate at 10 is told 10.
    bool isAhead = game().GetLevel() < game().GetWallLevel();
    if (isAhead)
        _putText(panel, 18, center, formatted(localizable("kelMorInfoLayer_051"), game().GetLevel() + 1),
                 labelStyle.sized(24).colored({254, 40, 47}), {.width = 400});
    MenuItemSprite* button =
        office().drawButton(panel, "ui_buy_btn.png", OfficeButton::ConfirmWallUpgrade,
                            {.name = "ConfirmGateUpgradeButton", .x = panel->width() - 146, .z = OfficeZ::Panel});
    drawBuyBtnIMG(button, Currency::Gold, price, isAhead ? CanBuy::No : CanBuy::Yes);
}

// Does nothing when the pop-up or the picture in it is gone. The glow waits half a second, then
// rises and falls for 1.5 seconds each, 3.5 in all.
void brightenGate() {
    Node* frame = office().popup() ? office().popup()->childByTag(OfficeTag::PopupFrame) : nullptr;
    Node* gate = frame ? frame->childByTag(gateTag) : nullptr;
    if (!gate) return;
    setBright(gate);
    gate->run(
        act::sequence({CBright::create(0, 0), act::wait(0.5f), CBright::create(1.5f, 1), CBright::create(1.5f, 0)}));
}

// Reads the level anew, so if the server has refused the upgrade during the effect, the pop-up
// offers that same level again.
void offerNextLevel() {
    office().closeViewPopup();
    drawWallManager(GateGauges::Filling);
    if (game().GetWallLevel() < highestGateLevel) openViewWallUpgrade();
}

void celebrate() {
    constexpr int upgradeSound = 39, aboveAll = 1'000'000;
    game().PlayEffect(upgradeSound);
    brightenGate();
    // The gate has risen already, so this is the level just reached: going from 5 to 6 shows the
    // evolution, from 6 to 7 the plain upgrade.
    std::string_view name = isGateEvolution(game().GetWallLevel()) ? "castle_evolution" : "castle_upgrade";
    Skeleton* effect = drawSkeletonFile(&office(), name, center, center, aboveAll, 0);
    if (!effect) return offerNextLevel();
    effect->play(0, name, false);
    backKey().lockFor(effect);
    // The effect hangs on the office and not on the pop-up that offerNextLevel closes, so it can
    // remove itself afterwards. Without an effect the next offer comes at once.
    effect->run(act::sequence({act::wait(effect->length(name)), act::call(offerNextLevel), act::removeSelf()}));
}

}  // namespace

void openViewWallUpgrade() {
    game().ga_send_view("GATE");
    int level = game().GetWallLevel();
    GateLevel now(level);
    Node* frame = drawUpgradeFrame("ui_title_wall_lvup.png", 32, BackCode::WallUpgrade);
    drawSprite(frame, gatePicture(), {.x = 192, .y = 102, .tag = gateTag, .anchor = Anchor::bottom});
    drawGateLevelBadge(frame, {192, 122});
    _putText(frame, 76, 48, now.description, labelStyle.sized(20).colored({155, 140, 108}), {607, 54})
        ->setLineHeight(21);

    Vec2 place{frame->width() / 2 + 20, frame->height() - 106};
    // Drawn before the next level's rows, which lie 172, 210 and 246 below the place, so that it
    // forms their background.
    drawPanel(frame, "ui_hero_itembox_bg.png", {}, {458, 139}, place + Vec2{161, -209});
    drawValues(frame, place, level, nullptr);
    drawValues(frame, place - Vec2{0, 172}, level + 1, &now);
    Node* arrow = drawSprite(frame, "ui_hero_pop_arrow.png", {.x = place.x + 165, .y = place.y - 104});
    arrow->setRotation(90);
    arrow->run(act::forever(act::sequence({act::moveBy(0.7f, {0, -10}), act::moveBy(0.4f, {0, 10})})));
    drawPrice(frame, now.upgradeCost);
}

void setWallUpgrade() {
    if (game().GetWallLevel() >= highestGateLevel) return;
    int price = GateLevel(game().GetWallLevel()).upgradeCost;
    // Without enough gold the pop-up is drawn again before canPay tells of the lack. Once the gold
    // is bought, canPay runs this function again from the top.
    if (game().GetGold() < price) {
        game().PlayEffect(Effect::Button);
        openViewWallUpgrade();
    }
    if (!office().canPay(Lack::Gold, price, setWallUpgrade)) return;
    // The buttons go off before the gate rises, so that a second tap during the effect doesn't pay
    // for another level. celebrate has to follow raiseGate, since it reads the new level.
    _enableButtons(&office(), false);
    raiseGate();
    celebrate();
}

}  // namespace Office
