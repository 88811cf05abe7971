/*
 * Draws a pressable box with the player's rank, points, battle counts, attack score and the time
 * left, from the top down. initWithGame reads the battle record once and puts each line at a fixed
 * distance below `top`, by way of drawRow, drawLine and drawAttackScore. Afterwards only the clear
 * time is set again, by a scheduled call; the other figures stay as they were when the panel was
 * made.
 */
#include "Classes/village/hud/RankPanel.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/hud/HudRules.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

namespace {

constexpr Size panelSize{194, 270};
constexpr int left = 12, top = 226;  // of the first row
constexpr float longestRow = 170;

constexpr TextStyle labelStyle{.size = 18, .color = {254, 212, 138}, .align = Align::Left};
constexpr TextStyle valueStyle = labelStyle.colored({229, 232, 231});
constexpr TextStyle headingStyle{.size = 18, .color = {254, 246, 0}};
constexpr TextStyle clearTimeStyle = headingStyle.colored({254, 244, 54});

std::string textOf(const CBattleRecordInfo::Count& battles) {
    return formatted(localizable("kelMorUILayer_005"), battles.wins, battles.losses);
}

}  // namespace

RefPtr<RankPanel> RankPanel::create(CGlobalData* game, Callback<void(Node*)> touched) {
    return makeWith<RankPanel>(&RankPanel::initWithGame, game, std::move(touched));
}

bool RankPanel::initWithGame(CGlobalData* game, Callback<void(Node*)> touched) {
    game_ = game;
    setContentSize(panelSize);
    Node* box = drawPanel(nullptr, "ui_main_battlepoint_box2.png", {94, 38, 1, 1}, panelSize, {});
    SetButton(this, box, nullptr, nullptr, std::move(touched), {.name = "RankPanelButton"});

    // battleRecord must be set before the panel is created, here and in drawAttackScore.
    const CBattleRecordInfo& record = *game->battleRecord;
    drawRow(top, "kelMorUILayer_002", getRankTropyString(record.rankingRatio));
    // Points below 0 show as 0, unlike the attack score further down, which keeps its sign.
    drawRow(top - 22, "kelMorUILayer_003", CommaNumber(std::max(game->GetBattlePoint(), 0)));
    drawLine(top - 40);
    drawRow(top - 58, "kelMorUILayer_004", textOf(record.attackRecord));
    drawRow(top - 80, "kelMorUILayer_006", textOf(record.defenseRecord));
    drawLine(top - 98);
    drawAttackScore(top - 116);
    drawLine(top - 154);

    _putText(this, center, top - 172, localizable("kelMorUILayer_009"), labelStyle.sized(16).aligned(Align::Center),
             {.width = width()});
    clearTime_ =
        _putText(this, center, top - 190, HudRules::getBattleClearTime(*game), clearTimeStyle, {.width = width()});
    // The text moves in begun hours, so it need not be worked out in each frame.
    schedule("clearTime", 60, {this, &RankPanel::updateBattleInfoClearTime});
    return true;
}

void RankPanel::drawRow(int y, std::string_view key, std::string_view value) {
    auto row = Node::create();
    float length = _putStr(row, 0, 0, localizable(key), labelStyle)->width();
    // Heading and value share one node, so that they shrink together and stay side by side. A row
    // 200 long is scaled by 170 / 200 = 0.85; one of up to 170 keeps its size.
    length += _putStr(row, length, 0, value, valueStyle)->width();
    drawSprite(this, row, {.x = left, .y = y, .scale = std::min(1.0f, longestRow / length)});
}

void RankPanel::drawLine(int y) { drawSprite(this, "ui_main_battlepoint_line.png", {.y = y}); }

void RankPanel::drawAttackScore(int y) {
    _putStr(this, center, y, localizable("kelMorUILayer_008"), headingStyle);
    Node* box = drawPanel(this, "ui_main_battlepoint_txtbox.png", {}, {164, 24}, placeOn(this, center, y - 20));
    int64_t score = game_->battleRecord->attackRecord.value;
    // The sign goes in as a prefix to the absolute value: -1234 is passed as 1234 with "-".
    _putStr(box, 12, center, CommaNumber(std::abs(score), score < 0 ? "-" : ""), valueStyle);
}

void RankPanel::updateBattleInfoClearTime() { clearTime_->setText(HudRules::getBattleClearTime(*game_.get())); }
