/*
 * Shows a popup with ten card slots and each card's share of one chosen figure. The figures come
 * from the battle's `cardStats`, and the chosen heading lives in the battle too, so it outlasts
 * the popup. drawMetaInfo() rebuilds the whole box, both at the start and whenever a tab changes
 * the heading.
 */
#include "Classes/battle/results/BattleStatistics.h"

#include "Classes/app/BackCode.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/deploy/UnitButtons.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

namespace {

constexpr Size boxSize{720, 480};
constexpr int headingCount = 4;
constexpr TextStyle tabStyle{.size = 28, .color = {255, 249, 215}, .outline = {60, 38, 18}, .kerning = 4};
constexpr TextStyle nameStyle{.color = {210, 209, 207}, .align = Align::Left};
constexpr TextStyle valueStyle{.outline = black, .kerning = 4, .align = Align::Left};

}  // namespace

void BattleStatistics::drawMetaData(kelMorBattleScene* battle) {
    makeWith<BattleStatistics>(&BattleStatistics::initWithBattle, battle)->show(BackCode::Confirmation);
}

bool BattleStatistics::initWithBattle(kelMorBattleScene* battle) {
    if (!initWithSize({792, 604}, "", "", CloseButton::Yes)) return false;
    // Has to be set before drawMetaInfo(), which reads both figures and heading from it.
    battle_ = battle;
    // The popup's own panel is dropped in favour of a plain box on the content node.
    panel()->removeFromParent();
    box_ = drawPlainBox(contentNode(), boxSize, {MidX, MidY - 24}, {31, 23, 17}, BattleZ::Effect);
    closeCallback = [] { game().PlayEffect(Effect::Close); };
    drawMetaInfo();
    return true;
}

int64_t BattleStatistics::valueOf(int deckIndex) const {
    const _META_INFO& stats = battle_->cardStats.player[deckIndex];
    // The order of this list is the order of the tabs, so heading 2 means healing. `statHeading`
    // must stay between 0 and 3, and the index must belong to a card in the deck.
    return std::array<int64_t, headingCount>{stats.dealtDamage, stats.takenDamage, stats.healing,
                                             stats.deployCount}[battle_->statHeading];
}

void BattleStatistics::drawMetaInfo() {
    // Tabs and cards are children of the box as well, so clearing it removes everything that is
    // drawn anew below.
    box_->removeAllChildren();
    auto line = Shapes::create();
    line->line(boxSize.middle() - Vec2{0, 220}, boxSize.middle() + Vec2{0, 220}, 1, {78, 62, 42});
    box_->addChild(line, 1);
    for (int heading = 0; heading < headingCount; ++heading) drawTab(heading);

    int64_t total = 0;
    // The sum runs over the whole deck, not over the ten slots drawn, so the percentages refer to
    // all cards.
    for (int index = 0; index < std::ssize(battle_->cardStats.player); ++index) total += valueOf(index);
    for (int slot = 0; slot < 10; ++slot) drawCard(slot, total);
}

void BattleStatistics::drawTab(int heading) {
    bool isChosen = heading == battle_->statHeading;
    auto choose = [this, heading] {
        game().PlayEffect(Effect::Button);
        // Pressing the tab that is already chosen plays the sound but draws nothing again.
        if (std::exchange(battle_->statHeading, heading) != heading) drawMetaInfo();
    };
    std::string name = formatted("StatisticsTab%d", heading + 1);
    Node* tab = SetButton(box_, isChosen ? "ui_common_tap01.png" : "ui_common_tap02.png", {this, choose},
                          {.name = name, .x = 120 + 160 * heading, .y = boxSize.height + 25, .z = -1});
    tab->setScale(0.8f);
    // The captions are numbered in a row from 316, so heading 2 uses kelMorPopViewLayer_318.
    _putTextScale(tab, center, center, localizable(formatted("kelMorPopViewLayer_%d", 316 + heading)),
                  isChosen ? tabStyle : tabStyle.colored({190, 186, 162}), tab->width() - 24);
}

void BattleStatistics::drawCard(int slot, int64_t total) {
    // Two columns of five, filled from the top: slot 7 stands in the second column, third row, at
    // x 50 + 360 = 410 and y 480 - 64 - 176 = 240.
    float x = 50 + boxSize.width / 2 * static_cast<float>(slot / 5);
    float y = boxSize.height - 64 - 88 * static_cast<float>(slot % 5);
    Place place{.x = x, .y = y, .scale = 0.5f};
    int index = battle_->deployment->deckIndexAt(slot);
    const _WAR_UNIT_INFO* card = battle_->cardOf(Side::Player, index);
    // A slot without a card ends here, so valueOf() is never asked for an index that has no card.
    if (!card) {
        drawSprite(box_, index == Deployer::lockedSlot ? "ui_battle_unitlock.png" : "ui_battle_unitblank.png", place);
        return;
    }
    drawSprite(box_, getMakeUnitButton(*card, CardFace::WithEffect), place);
    _putTextScale(box_, x + 46, y + 17, game().GetArmyInfo(card->armyId, card->grade, card->level).armyName, nameStyle,
                  250);

    Sprite* gauge =
        drawSprite(box_, "ui_army_pop_gage_bg.png", {.x = x + 46, .y = y - 17, .scale = 0.8f, .anchor = Anchor::left});
    // The total goes in first, then the part: 300 of 1200 gives 25.0%. Before anything has been
    // counted the total is 0, and the share is set to 0 rather than divided.
    float share = total > 0 ? _percentf(total, valueOf(index)) : 0;
    _drawGage(gauge, "ui_army_pop_gage_bar1.png", share);
    _putStr(gauge, 14, center, CommaNumber(valueOf(index)), valueStyle, 1);
    _putStr(gauge, gauge->width() - 14, center, formatted("(%.1f%%)", share),
            valueStyle.colored({219, 216, 213}).aligned(Align::Right), 1);
}
