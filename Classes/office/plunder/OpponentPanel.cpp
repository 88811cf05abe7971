/*
 * Builds the opponent's side of the plunder view from the match in the game state, together with
 * the helpers for walls and slides that both sides use. OpponentPanel::open empties the list
 * layer, changes the background, draws the opponent and the buttons, and puts the buttons to rest.
 * The caller then has to call drawEnemyInfo or revealSoon, which draw the board and wake the
 * buttons again. Which parts appear, and which buttons are disabled, follows from the matching
 * lock, the tutorial's state, a revenge, and whether the match is a local one.
 */
#include "Classes/office/plunder/OpponentPanel.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/office/defence/BattleWall.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/plunder/CPVPRewardGaugeNode.h"
#include "Classes/office/plunder/VersusSign.h"
#include "Classes/office/teams/TeamFrame.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

using namespace Office;

namespace {

constexpr TextStyle nameStyle{.size = 28, .color = {255, 233, 47}, .outline = {59, 49, 43}, .kerning = 4};
constexpr TextStyle gainStyle{
    .size = 22, .color = {255, 244, 124}, .outline = {41, 38, 38}, .kerning = 4, .align = Align::Left};
constexpr TextStyle lossStyle = gainStyle.colored({255, 128, 118});
constexpr Color3 noAttackGrey{50, 50, 50}, closedGrey{96, 96, 96}, noRankingGrey{100, 100, 100};

/// At this step the guide leads through the view to the stages.
constexpr int stepToStages = 503;

// Dereferenced unchecked, so the game state must hold a match before the panel is opened.
const CMatchData& match() { return *game().matchData; }
// There are pictures for civilisations 1 to 3 only as far as this view asks for them; a match with
// 0 or 4 is shown as 1.
int opponentsCivil() { return match().civil >= 1 && match().civil <= 3 ? match().civil : 1; }
bool isGuidedToStages() { return game().tutorialInfo->isRunning && game().tutorialInfo->step == stepToStages; }
// Not the opposite of isGuidedToStages. While the tutorial runs at another step, or rests at
// stepToStages, both are false.
bool isUnguided() { return !game().tutorialInfo->isRunning && game().tutorialInfo->step != stepToStages; }

/// The opponent's land pushes the old one out, under a veil.
void changeBackground() {
    // The old background is held by a reference because drawBackground puts another in its place,
    // and it is still needed for the slide.
    RefPtr<Node> old = office().background();
    office().drawBackground(formatted("il_warbg%02d.png", opponentsCivil()));
    // Both pictures travel one screen width in the same time: the old from 0 to -Width, the new
    // from Width to 0. Their edges therefore stay together.
    old->setPosition(0, 0);
    office().addChild(old, -1, 0);
    old->run(act::sequence(
        {act::together({act::fadeTo(0.4f, 128), act::moveTo(slideSeconds, {-Width, 0})}), act::removeSelf()}));

    Node* land = office().background();
    land->setPosition(Width, 0);
    land->setOpacity(128);
    land->run(act::together({act::moveTo(slideSeconds, {0, 0}), act::fadeTo(slideSeconds, 255)}));

    auto veil = ColorLayer::create({0, 0, 0, 192});
    office().addChild(veil);
    // The veil keeps its darkness while the pictures move, then fades and removes itself.
    veil->run(act::sequence({act::wait(slideSeconds), act::fadeTo(0.3f, 0), act::removeSelf()}));
}

// The hero gets his base weapon when nothing is worn in the slot, when the item cannot be made
// from its key, or when its view cannot be set.
void setEnemyHeroView(Skeleton* hero, int heroId) {
    constexpr int weaponSlot = 1;
    auto worn = std::ranges::find(match().heroEquips, weaponSlot, &_stEquipmentItemInfo::slot);
    RefPtr<CEquipItem> weapon = worn == match().heroEquips.end() ? nullptr : match().makeItem(worn->itemKey);
    if (!weapon || !setEquipItemView(weapon, hero, heroId)) setEquipBaseItem(hero, heroId);
}

/// His hero, or the army that stands in for him.
void drawLeader(Node* panel) {
    constexpr int lastHero = 9;
    Node* shadow =
        drawSprite(panel, "ui_shadow.png", {.name = "OpponentLeader", .x = MidX + 305, .y = TeamFrame::heroY});
    // Keeps the figure's name and level within bounds: a hero id of 0 becomes "HeroUnit01", 12
    // becomes "HeroUnit09", and a level of 0 is shown as 1.
    int heroId = std::clamp(match().heroId, 1, lastHero), level = std::max(match().heroLevel, 1);
    std::string name = match().showUnit ? formatted("WarUnit%03d", match().unitId) : formatted("HeroUnit%02d", heroId);
    Skeleton* figure = drawSkeleton(shadow, name, center, center, 1, 0);
    // Without a figure the shadow alone remains.
    if (!figure) return;
    figure->setSkew({});
    figure->play(0, "stand", true);
    // Skin, weapon and level belong to a hero, so a unit is finished here.
    if (match().showUnit) return;
    setHeroSkin(figure, level);
    setEnemyHeroView(figure, heroId);
    _putStr(shadow, center, 25, formatted("Lv.%d", level), Style::outlined.sized(24), OfficeZ::Title);
}

/// A revenge is worth less.
BattlePoints pointsAtStake() {
    const CBattleInfo& battle = *game().battleInfo;
    BattlePoints points = getBattlePoint(game().GetBattlePoint(), match().battlePoint);
    // Only the points to win are capped; those to lose stay. With 42 at stake, a revenge from the
    // log gives 30 and one from a request 15. The log is tested first, so it decides if both are
    // set.
    if (battle.isRevenge && battle.revengeLog)
        points.won = std::min(points.won, 30);
    else if (battle.isRevenge && battle.revengeRequest)
        points.won = std::min(points.won, 15);
    return points;
}

}  // namespace

// ---- Both halves

void Office::drawCastle(Node* parent, Side side, std::string_view name, int civil, int wallLevel) {
    // The two sides mirror each other: the player's wall stands at x 0 with texts aligned left,
    // the opponent's at Width with texts aligned right, each moved 16 inwards from the shadow's
    // middle.
    bool isOwn = side == Side::Player;
    Node* shadow = drawSprite(parent, "ui_shadow.png", {.x = isOwn ? 0 : Width, .y = 270});
    drawBattleWall(shadow, game().GetWallLevelToImage(wallLevel), !isOwn);
    TextStyle style = nameStyle.aligned(isOwn ? Align::Left : Align::Right);
    float x = shadow->width() / 2 + (isOwn ? 16 : -16);
    _putStr(shadow, x, 342, name, style, OfficeZ::Panel)->setName(isOwn ? "PlayerName" : "OpponentName");
    _putStr(shadow, x, 313, getCivilString(civil), style.sized(26).colored(white), OfficeZ::Panel);
}

// Returns the action without running it, so that callers can run it alone or combine it.
RefPtr<TimedAction> Office::slideTo(float x) {
    return act::ease(Ease::ExponentialOut, act::moveTo(slideSeconds, {x, 0}));
}

void Office::slideFrom(Node* layer, float x) {
    // A slide still under way would go on moving the layer against the new one.
    layer->stopAllActions();
    layer->setPosition(x, 0);
    layer->run(slideTo(0));
}

// The clock's answer is negated: -40 for a search time still ahead becomes 40 seconds to wait, and
// a time already past gives a negative number.
int Office::secondsToNextSearch() { return -game().GetCurrentGTime(game().userPoint->nextSearchTime); }

// ---- The panel

OpponentPanel* OpponentPanel::open(bool matchLocked, MenuItem::Function findAnother) {
    ClippingLayer* layer = office().getListLayer();
    layer->removeAllChildren();
    layer->setClip(0, 0, Width, Height);
    changeBackground();

    auto panel = make<OpponentPanel>();
    layer->addChild(panel);
    // Set before drawing, because drawOpponent and drawButtons both read it.
    panel->matchLocked_ = matchLocked;
    panel->drawOpponent();
    panel->drawButtons(std::move(findAnother));
    // Comes after drawButtons, which creates the buttons and disables some of them. The list is
    // kept for drawEnemyInfo to enable again.
    _getEnableButtons(panel, panel->restingButtons_);
    return panel;
}

/// One whom the server has found.
bool OpponentPanel::hasOpponent() const { return !matchLocked_ && !match().isLocal; }

void OpponentPanel::drawOpponent() {
    constexpr Place corner{.x = Width, .y = Height, .anchor = Anchor::topRight};
    // The order decides: the lock hides even a found opponent. A local match counts as nobody
    // found only for an unguided player; while the tutorial runs at another step, it is drawn like
    // a real one. At the step to the stages nothing is drawn.
    if (matchLocked_) {
        drawSprite(this, "locklock.png", corner);
    } else if (match().isLocal && isUnguided()) {
        drawSprite(this, "ui_not_find_player.png", corner);
    } else if (!isGuidedToStages()) {
        drawCastle(this, Side::Opponent, match().name, std::max(match().civil, 1), std::max(match().wallLevel, 1));
        drawLeader(this);
        TeamFrame::drawOpponent(this, match());
    }
}

void OpponentPanel::drawButtons(MenuItem::Function findAnother) {
    auto place = [](std::string_view name, int x, int y = 65) {
        return ButtonPlace{.name = name, .x = x, .y = y, .z = OfficeZ::Button, .press = Press::Grow};
    };
    auto* attack = office().drawButton(this, "ui_common_battle_btn.png", OfficeButton::Attack,
                                       place("AttackButton", Width - 145, 69));
    drawSprite(attack, "ui_main_battle_start1.png", {.x = attack->width() / 2 - 28});
    _putStr(attack, attack->width() - 48, center, "-1", Style::outlined.sized(35));
    auto* stages = office().drawButton(this, {"ui_common_btn01_bg.png", "ui_main_battle_stage.png"},
                                       OfficeButton::BackToMapFromAttack, place("StageMapButton", 120));
    office().drawButton(this, {"ui_wr_btn01_bg.png", "ui_txt_btn_army_manager.png"}, OfficeButton::EditTeam,
                        place("EditTeamButton", 360));
    auto* find = SetButton(this, {"ui_wr_btn01_bg.png", "ui_txt_btn_userfind.png"}, std::move(findAnother),
                           place("FindButton", 600));
    // The function itself is passed on, not its present value, so the cooldown can ask for the
    // remaining time again.
    if (secondsToNextSearch() > 0) drawCooldown(find, "ui_wr_btn01_bg.png", "SearchCooldown", 600, secondsToNextSearch);
    auto* ranking = office().drawButton(this, {"ui_wr_btn01_bg.png", "ranking_icon.png"}, OfficeButton::PvpRanking,
                                        place("RankingButton", 840));

    bool isRevenge = game().battleInfo->isRevenge;
    // This greys the button without disabling it, unlike the calls below.
    if (isGuidedToStages()) attack->setColor(noAttackGrey);
    if (isUnguided() && !hasOpponent()) disable(attack, noAttackGrey);
    if (isRevenge) disable(stages, closedGrey);
    // A revenge has a fixed opponent, so neither the stages nor another search is offered. The
    // lock bars the search only for an unguided player.
    if (isRevenge || (isUnguided() && matchLocked_)) disable(find, closedGrey);
    if (matchLocked_) disable(ranking, noRankingGrey);
}

void OpponentPanel::revealSoon() {
    // Scheduled on the panel itself. The conditions are tested when the time has come, and the
    // sign is put up before the board.
    scheduleOnce("drawEnemyLight", 0.3f, [this] {
        if (hasOpponent() && !isGuidedToStages()) VersusSign::reveal(this);
        drawEnemyInfo();
    });
}

void OpponentPanel::drawEnemyInfo() {
    drawBoard();
    // When no mission is found, the gauge is left out and the rest goes on.
    if (CMissionData* mission = PVPLayer::dailyPlunderMission())
        drawSprite(this, PVPLayer::CPVPRewardGaugeNode::create(mission),
                   {.name = "PlunderGauge", .x = MidX, .y = MidY + 225, .z = OfficeZ::Panel});
    // Ends the rest begun in open. Without this call those buttons would stay as they were put
    // there.
    _EnableButtonsArray(restingButtons_);
}

void OpponentPanel::drawBoard() {
    Node* board = drawSprite(this, "ui_board_boxbg.png", {.name = "PlunderBoard", .x = MidX, .y = MidY + 112});
    drawSprite(board, formatted("ui_br_crest%02d.png", opponentsCivil()), {.x = 62, .y = 90, .scale = 0.32f});
    // Each value goes through here, so without an opponent the whole board shows "-" while the
    // fields keep their names.
    auto write = [&](int x, int y, std::string_view name, const std::string& text, const TextStyle& style) {
        _putStr(board, x, y, hasOpponent() ? text : "-", style)->setName(name);
    };
    BattlePoints points = pointsAtStake();
    write(94, 86, "CrestsToWin", "1~10", gainStyle);
    // A negative amount is shown as 0.
    write(250, 86, "GoldToWin", CommaNumber(std::max(match().amount, 0)), gainStyle);
    write(149, 34, "PointsToWin", formatted("%d", points.won), gainStyle);
    write(281, 34, "PointsToLose", formatted("-%d", points.lost), lossStyle);
}
