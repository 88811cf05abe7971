/*
 * Lists the missions of one period as rows with a goal, a gauge, a reward and a button to claim
 * it. setDatas fetches the missions, marks those that have reached their goal and sorts them;
 * cellAt then draws a row from its place in missions_. A press goes through onReward to the
 * virtual doOnReward, where each kind of list sends its own claim. The answer redraws one row or
 * the whole list, and then rewardedCallback tells the owner.
 */
#include "Classes/Components/Popup/quests/CQuestTableView.h"

#include "Classes/Components/Menu/SelectCallbackMenuItemSprite.h"
#include "Classes/Components/Popup/quests/QuestRewardIcon.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"

#include <algorithm>

namespace {

using Utility::CStringFormatter::getCommaString;

constexpr Size rowSize{708, 136};
constexpr Color4 brown{70, 39, 13};

int goalOf(const CMissionData* mission) { return QuestDataManager::currentStep(mission)["Value"].toInt(); }

bool isReached(const CMissionData* mission) { return mission->progress >= goalOf(mission); }

/// The missions of a package begin to count when it is bought, but the player knows his level before.
int shownProgress(const CMissionData* mission) {
    if (mission->questType != QUEST_TYPE::PlayerLevel) return mission->progress;
    // Capped at the goal: for a goal of 30, level 42 shows 30 and level 12 shows 12.
    return std::min(game().GetLevel(), goalOf(mission));
}

float percentOf(int progress, int goal) {
    // Leaves early also for a goal of 0, which would otherwise divide by zero. A progress of
    // 99,999,999 towards 100,000,000 gets past this line, comes out as 100 in floats and is held
    // at 99.99.
    if (progress >= goal) return 100;
    // Large numbers that differ a little are equal as floats.
    return std::clamp(static_cast<float>(progress) / static_cast<float>(goal) * 100, 0.0f, 99.99f);
}

bool isDone(const CMissionData* mission) { return mission->rewardStep >= RewardStep::Claimed; }

std::pair<int, int> placeInList(const CMissionData* mission) {
    // Claimable missions get -1 to come before the others, which follow by the number of their
    // reward step. Within a step the mission's index decides.
    bool waits = mission->rewardStep == RewardStep::Claimable;
    return {waits ? -1 : static_cast<int>(mission->rewardStep), mission->index};
}

std::string rewardTitle(const Value& step) {
    const Value& rewards = tables().getQuestRewardData();
    const Value& kind = rewards["MainReward"][formatted("id_%03d", step["Reward"].toInt())];
    int subType = step["RewardSubType"].toInt();
    // A subtype of -1 means that the kind of reward has the title itself. Otherwise the kind names
    // another table in References, and the subtype picks the row there: 7 becomes "id_007".
    const Value& entry = subType == -1 ? kind : rewards[kind["References"].text()][formatted("id_%03d", subType)];
    return localizable(entry["Title"].text());
}

void drawProgress(Node* info, const CMissionData* mission) {
    int goal = goalOf(mission), progress = shownProgress(mission);
    Node* gauge = drawPanel(info, "BrownGagebarBg_H38.png", {10, 0, 1, 1}, {390, 38}, {349, 21});
    cutGauge(drawSprite(gauge, "OrangeGagebar_H38.png", {.x = 2, .anchor = Anchor::left}), percentOf(progress, goal));
    // A permanent quest takes what is beyond the goal to its next step, so it shows it.
    bool showsGoal = isDone(mission) ||
                     (mission->rewardStep == RewardStep::Claimable && mission->periodType != PERIOD_TYPE::Permanent);
    // With 120 counted towards 100, a claimable daily quest reads 100/100 and a permanent one
    // 120/100.
    _putStr(gauge, gauge->width() - 13, center,
            formatted("%s/%s", getCommaString(showsGoal ? goal : progress), getCommaString(goal)),
            {.size = 25, .outline = brown, .kerning = 4, .align = Align::Right});
}

void drawReward(Node* info, const Value& step) {
    std::string count = getCommaString(step["RewardCount"].toInt());
    drawQuestReward(info, step, {70, info->height() / 2});
    _putStrShadow(info, 132, 21, count, {.size = 28, .outline = brown, .kerning = 5, .align = Align::Right});
    Node* mark = drawSprite(info, "05_main_quest_reward.png", {.x = 157, .y = 54, .anchor = Anchor::left});
    _putStr(info, mark->width() + 160, 55, formatted("%s %s", rewardTitle(step), count),
            {.size = 18, .color = {120, 60, 30}, .align = Align::Left});
}

void drawInfo(Node* row, const CMissionData* mission) {
    Node* info = drawPanel(row, "ui_post_infobox.png", {164, 50, 1, 1}, {556, 106}, {15, rowSize.height / 2 + 5});
    info->setAnchor(Anchor::left);
    scaleToFont(_putText(info, 157, 85, QuestDataManager::goalText(mission),
                         {.size = 25, .color = brown, .align = Align::Left}, {.shrink = 2}),
                380);
    drawProgress(info, mission);
    drawReward(info, QuestDataManager::currentStep(mission));
    if (mission->newlyCompleted)
        drawSprite(info, "ui_hero_item_new.png", {.x = -4, .y = info->height() + 4, .anchor = Anchor::topLeft});
}

void drawDoneCover(Node* cell, Vec2 stamp) {
    // As large as the row and added to the cell after it, so it darkens the row together with its
    // button.
    Node* cover = drawPanel(cell, "ui_popview_userbox.png", {}, rowSize, placeOn(cell, center, center));
    cover->setColor({0, 0, 0});
    cover->setOpacity(150);
    drawSprite(cover, doneStamp, {.x = stamp.x, .y = stamp.y});
}

}  // namespace

void CQuestTableView::initWithPeriodType(PERIOD_TYPE period) {
    period_ = period;
    // Needs period_, which selects the missions. The rows are counted here too, so the owner can
    // size the table right after creation.
    setDatas();
    addPlistCache("RewardLayer_Texture_01.plist");
}

void CQuestTableView::setDatas() {
    std::vector<CMissionData*> found = QuestDataManager::getInstance()->getQuestListWithPeriodType(period_);
    // A running mission becomes claimable here as soon as its count is reached. This writes to the
    // mission itself and has to come before the sort, which puts claimable missions first.
    for (CMissionData* mission : found)
        if (mission->rewardStep == RewardStep::Running && isReached(mission))
            mission->rewardStep = RewardStep::Claimable;
    std::ranges::stable_sort(found, {}, placeInList);
    missions_.assign(found.begin(), found.end());
    // The table's row count must follow missions_, since cellAt uses the row's index in it
    // unchecked.
    setMaxSell(static_cast<int>(missions_.size()));
}

void CQuestTableView::refresh() {
    setDatas();
    tableView()->reload(TableView::Scroll::Stay);
}

void CQuestTableView::onExit() {
    // Clears the mark on the missions of all periods, not just on those of this list. It stays
    // visible while the list is shown, because rows read it when they are drawn.
    for (CMissionData* mission : game().missions) mission->newlyCompleted = false;
    CMyTableView::onExit();
}

// ---- Rows

RefPtr<TableCell> CQuestTableView::cellAt(TableView* table, int index) {
    const CMissionData* mission = missions_[index];
    auto cell = TableCell::create(cellSize(table, index));
    cell->setName(formatted("Quest%d", mission->questId));
    Node* row = drawPanel(cell, "ui_popview_userbox.png", {}, rowSize, placeOn(cell, center, center));
    drawInfo(row, mission);

    Node* idle = drawSprite(row, "ui_pop_list_btn01.png",
                            {.x = rowSize.width - 20, .y = rowSize.height / 2 + 5, .anchor = Anchor::right});
    // The centre of the idle button, which is anchored at its right edge. It is taken now because
    // the button may be removed below, while the claim button and the stamp still need the place.
    Vec2 place = idle->position() - Vec2{idle->width() / 2, 0};
    // A mission that is done can still have its full count, so both are asked. The real progress
    // counts here, not the shown one: a package that isn't bought can show a full gauge and still
    // offer no claim.
    if (isDone(mission) || !isReached(mission)) {
        drawSprite(idle, "btn_bg_quest_progress.png");
    } else {
        idle->removeFromParent();
        drawClaimButton(row, place, index);
    }
    if (isDone(mission)) drawDoneCover(cell, place);
    return cell;
}

void CQuestTableView::drawClaimButton(Node* row, Vec2 place, int index) {
    auto button = SelectCallbackMenuItemSprite::create(GetSprite("btn_bg_orange.png"), nullptr,
                                                       {this, [this, index](Node* self) { onReward(self, index); }});
    button->swellUnderFinger();
    drawSprite(button, "text_accept_H99.png");
    addButton(row, button, {.name = formatted("ClaimButton%d", missions_[index]->questId), .x = place.x, .y = place.y});
}

// ---- Claims. Each ends with a new row, whose button can be pressed again.

void CQuestTableView::onReward(Node* button, int index) {
    game().PlayEffect(Effect::Button);
    // Turns off the whole menu around the button, so a second tap can't send the same claim again
    // while the first is under way.
    static_cast<Menu*>(button->parent())->setEnabled(false);
    doOnReward(missions_[index]->questId, index);
}

void CQuestTableView::didFinishClaim() {
    // The missions are read anew before the owner hears of the claim, so that its badges are
    // worked out from the updated reward steps.
    refresh();
    rewardedCallback();
}

void CQuestTableView::doOnReward(int questId, int index) {
    // Redraws just this row, where it is, without sorting. The other callback, didFinishClaim,
    // reads and sorts everything again.
    auto showNextStep = [this, index] {
        tableView()->updateCell(index);
        rewardedCallback();
    };
    QuestDataManager::getInstance()->onReward(questId, {this, showNextStep}, {this, &CQuestTableView::didFinishClaim});
}

void CDevelopmentQuestTableView::doOnReward(int questId, int) {
    // The index isn't needed, as the answer reloads the whole list.
    QuestDataManager::getInstance()->onDevelopmentQuestReward(questId,
                                                              {this, &CDevelopmentQuestTableView::didFinishClaim});
}

void CLevelUpRewardTableView::doOnReward(int questId, int) {
    QuestDataManager::getInstance()->onLevelUpReward(questId, {this, &CLevelUpRewardTableView::didFinishClaim});
}
