/*
 * Draws the panel that describes a hunt or raid from its table entry: battlefield with enemies,
 * rewards, time limit and title. createWithType does all the work at once, and the panel keeps
 * nothing of the entry for later. The shared looks come from StageLooks; what is decided here is
 * which enemies appear and how tall they may be. The type affects the subtitle alone.
 */
#include "Classes/office/stages/hunting/HuntInfoNode.h"

#include "Classes/Components/Menu/CRewardHorizontalListNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageLooks.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

using namespace Office;

namespace {

constexpr TextStyle nameStyle{.size = 24, .color = stageTitleGold, .align = Align::Left};
constexpr TextStyle subtitleStyle{
    .size = 17, .color = black, .outline = {241, 219, 195}, .kerning = 3, .align = Align::Left};
constexpr TextStyle timeStyle{.size = 22, .color = stageTitleGold};

/// By type.
constexpr std::string_view subtitleKeys[] = {"HuntInfoNode_000", "HuntInfoNode_001", "CGuildRaidReadyLayer_004"};

/// Of the first few, each army once, bosses first.
std::vector<ShownEnemy> leadersOf(const Value& stage) {
    std::vector<ShownEnemy> enemies = enemiesOf(stage);
    // Cut before sorting, so an enemy listed fifth or later isn't shown even if it is a boss.
    if (enemies.size() > enemiesShown) enemies.resize(enemiesShown);
    // Higher ids come first, and drawEnemies marks those above 1500 as bosses. Being stable, the
    // sort keeps the listed order among equal ids, so the rank listed first survives the next
    // step.
    std::ranges::stable_sort(enemies, std::greater(), &ShownEnemy::id);
    // unique drops neighbours only and so relies on the sort. Ids 12, 1501, 12, 7 become 1501, 12,
    // 12, 7 and then 1501, 12, 7.
    enemies.erase(std::ranges::unique(enemies, {}, &ShownEnemy::id).begin(), enemies.end());
    return enemies;
}

}  // namespace

RefPtr<HuntInfoNode> HuntInfoNode::createWithType(Type type, const Value& stage) {
    return makeWith<HuntInfoNode>(&HuntInfoNode::initWithType, type, stage);
}

bool HuntInfoNode::initWithType(Type type, const Value& stage) {
    addPlistCache("UI_Hunt_Common.plist");
    // Needed before anything is drawn, as the panel, its ornaments and the reward title take their
    // measures from it.
    setContentSize({642, 600});
    drawStagePanel(this, "ui_list_scroll_box.png");
    drawField(stage);
    drawRewards(stage["Reward"]["Rewards"]);
    drawTimeLimit(stage["TimeAtk"].toInt());
    drawTitle(type, localizable(stage["Name"].text()));
    return true;
}

void HuntInfoNode::drawField(const Value& stage) {
    int civil = game().matchData->civil;
    // A value outside 1 to 3 falls back to the first picture.
    Node* field = drawBattlefield(this, civil >= 1 && civil <= 3 ? civil : 1, {4, 334, 634, 262});
    // The first of several stands below the subtitle, which his mark must not reach.
    constexpr float tallestOfSeveral = 120;
    std::vector<ShownEnemy> leaders = leadersOf(stage);
    // The stretch runs from 614 down to 20 within the window. Three leaders get 198 each and stand
    // at 515, 317 and 119. The limit on height follows the number after duplicates are gone, so
    // four entries of one army count as a single figure and may be 177 tall.
    drawEnemies(field, leaders, 614, 594, leaders.size() > 1 ? tallestOfSeveral : tallestEnemy);
}

void HuntInfoNode::drawRewards(const Value& rewards) {
    drawRewardTitle(this, 636, 315);
    auto list = CRewardHorizontalListNode::createWithValueVector(rewards, 1, 5, CRewardHorizontalListNode::Kind::Fixed);
    list->drawList();
    drawSprite(this, list, {.y = 140, .z = 100});
}

void HuntInfoNode::drawTimeLimit(int seconds) {
    constexpr float y = 365;
    drawPanel(this, "ui_starbox_bg.png", {}, {190, 0}, {120, y}, 5);
    drawSprite(this, "hunt_time_icon.png", {.x = 40, .y = y, .z = 6});
    _putTextScale(this, 130, y, getTimeToString(seconds), timeStyle, 140, 7);
}

void HuntInfoNode::drawTitle(Type type, std::string_view name) {
    Node* bar = drawPanel(this, "hunt_tit_bg_top.png", {}, {530, 0}, {3, 545}, 3);
    bar->setAnchor(Anchor::bottomLeft);
    _putTextScale(bar, 21, center, name, nameStyle, 320);
    // The type's number is the index, so the keys must keep the order of the enum, and a new type
    // needs a key of its own. At -12 the subtitle hangs below the bar.
    _putStr(bar, 21, -12, localizable(subtitleKeys[static_cast<int>(type)]), subtitleStyle);
}
