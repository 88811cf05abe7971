/*
 * Shows the progress of one daily quest as a gauge with stars, and its steps and rewards in a
 * popup. dailyPlunderMission picks the mission from the game state, and the gauge node keeps a
 * reference to it. The gauge reads that mission afresh on entering, on the "InitQuest" event and
 * after a claim, so it holds no progress of its own. Both the gauge and the popup take targets and
 * rewards from the quest tables, by quest id and a step counted from 0.
 */
#include "Classes/office/plunder/CPVPRewardGaugeNode.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/PlayersClock.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Events.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace Office;

namespace PVPLayer {

namespace {

// The target is read from the first entry of the step's list, the same list whose entries
// createRow draws as rewards. A step therefore needs at least one entry.
int targetOf(int questId, int step) { return tables().getQuestDataList(questId, step)[0]["Value"].toInt(); }

/// "05:00" by the player's clock.
std::string resetTimeText(std::string_view hourAndMinute) {
    size_t colon = hourAndMinute.find(':');
    // Without a colon the minute is 0, so "5" is read as 5:00.
    int minute = colon == std::string_view::npos ? 0 : Value::wholeNumber(hourAndMinute.substr(colon + 1)).toInt();
    // The hour is read from the whole string, so for "05:00" the number has to end at the colon.
    TimeOfDay reset = onPlayersClock({Value::wholeNumber(hourAndMinute).toInt(), minute});
    return formatted("%02d:%02d", reset.hour, reset.minute);
}

// Numbers start at 1, as in the layout: the first reward goes to "RewardSprite_01" and
// "RewardCountText_01". The sprite there is a placeholder that lends the icon its position.
void drawReward(Node* row, int number, const Value& reward) {
    auto* place = Layouts::part<Sprite>(row, formatted("RewardSprite_%02d", number));
    place->setVisible(false);
    auto icon = CRewardIconNode::createWithRewardInfo(static_cast<MAIL_GIFT_TYPE>(reward["Reward"].toInt()),
                                                      reward["RewardSubType"].toInt(), reward["RewardItemID"].toInt(),
                                                      reward["RewardItemRank"].toInt(), CRewardIconNode::Badge::Hidden);
    icon->setScale(0.65f);
    icon->setPosition(place->position());
    row->addChild(icon, 2, formatted("RewardIconNode_%02d", number));
    showText(row, formatted("RewardCountText_%02d", number), formatted("x%d", reward["RewardCount"].toInt()))
        ->label()
        ->setLetterSpacing(-3);
}

RefPtr<Node> createRow(int questId, int step) {
    // The row's layout is addressed by numbered places, so further rewards of a step are left
    // undrawn.
    constexpr int mostRewards = 3;
    RefPtr<Node> row = Layouts::load("PVPRewardNode");
    // An empty node stands in for a row without a layout, so that drawRows can position and add it
    // without a check.
    if (!row) return Node::create();
    std::string goal = localizable(tables().getQuestData(questId)["Text"]["Description"].text());
    // The localized description is itself a format string, and the step's target is filled into
    // it.
    showText(row, "DescriptionText", formatted(goal, targetOf(questId, step)));
    const Value& rewards = tables().getQuestDataList(questId, step);
    for (int i = 0; i < std::min(rewards.size(), mostRewards); ++i) drawReward(row, i + 1, rewards[i]);
    return row;
}

}  // namespace

CMissionData* dailyPlunderMission() {
    constexpr int victories = 1;
    const auto& attackQuests = tables().getQuestTypeData(static_cast<int>(QUEST_TYPE::PlayerAttacked)).items();
    // A mission must pass both tests: its id is listed under the quest type, and its own quest
    // entry has the wanted subtype. The first that does is taken.
    for (CMissionData* mission : game().missions)
        if (std::ranges::count(attackQuests, mission->questId, &Value::toInt) &&
            tables().getQuestData(mission->questId)["SubType"].toInt() == victories)
            return mission;
    return nullptr;
}

// ---- The gauge

RefPtr<CPVPRewardGaugeNode> CPVPRewardGaugeNode::create(CMissionData* mission) {
    return makeWith<CPVPRewardGaugeNode>(&CPVPRewardGaugeNode::initWithMission, mission);
}

// Both are defined here, where CMissionData is complete. The header only declares that class,
// while the node holds a RefPtr to it.
CPVPRewardGaugeNode::CPVPRewardGaugeNode() = default;
CPVPRewardGaugeNode::~CPVPRewardGaugeNode() = default;

bool CPVPRewardGaugeNode::initWithMission(CMissionData* mission) {
    // Must not be null, since updateViewState reads it unchecked. OpponentPanel draws the gauge
    // only when it has found a mission.
    mission_ = mission;
    rootNode_ = Layouts::load("PVPRewardGaugeNode");
    if (!rootNode_) return false;
    Layouts::part<Button>(rootNode_, "RewardListButton")
        ->setClickHandler({this, &CPVPRewardGaugeNode::onTouchRewardListButton});
    Layouts::part<Button>(rootNode_, "GetRewardButton")
        ->setClickHandler({this, &CPVPRewardGaugeNode::onTouchGetRewardButton});
    addChild(rootNode_);
    Events::listen("InitQuest", this, &CPVPRewardGaugeNode::updateViewState);
    return true;
}

void CPVPRewardGaugeNode::onEnter() {
    Node::onEnter();
    updateViewState();
}

void CPVPRewardGaugeNode::updateViewState() {
    int questId = mission_->questId, steps = tables().getQuestLevelSize(questId);
    std::vector texts = Layouts::parts<TextWidget>(rootNode_, "WinTimesText");
    std::vector stars = Layouts::parts<Sprite>(rootNode_, "StarSprite");
    // The layout has a fixed number of texts and stars, which may differ from the number of steps,
    // so the loop ends with the shortest of the three.
    for (int step = 0; step < std::min({steps, int(texts.size()), int(stars.size())}); ++step) {
        int target = targetOf(questId, step);
        texts[step]->setText(formatted(localizable("PLUNDER_DAILY_QUEST_01"), target));
        texts[step]->label()->setLetterSpacing(-2);
        stars[step]->setFrame(GetPicture(
            formatted("Images/PVPLayer/quest_icon_%s_star.png", mission_->progress >= target ? "win" : "lose")));
    }
    setButtonActive(Layouts::part<Button>(rootNode_, "GetRewardButton"), mission_->rewardStep == RewardStep::Claimable);
    // The last step's target is the full gauge. With a last target of 10, a progress of 3 gives 30
    // percent; without steps the target is 0 and the gauge stays empty instead of dividing by
    // zero.
    int lastTarget = steps > 0 ? targetOf(questId, steps - 1) : 0;
    Layouts::part<LoadingBar>(rootNode_, "GaugeLoadingBar")
        ->setPercent(lastTarget > 0 ? 100 * static_cast<float>(mission_->progress) / static_cast<float>(lastTarget)
                                    : 0);
}

void CPVPRewardGaugeNode::onTouchGetRewardButton() {
    Callback<void()> redraw{this, &CPVPRewardGaugeNode::updateViewState};
    // The same redraw is passed for both callbacks, so the stars and the button follow the
    // mission's state whichever one is called.
    QuestDataManager::getInstance()->onReward(mission_->questId, redraw, redraw);
}

void CPVPRewardGaugeNode::onTouchRewardListButton() {
    auto popup = CPVPRewardPopupLayer::create(mission_->questId);
    popup->show(&office(), OfficeZ::Alert, BackCode::PvpReward);
}

// ---- The list of its steps

RefPtr<CPVPRewardPopupLayer> CPVPRewardPopupLayer::create(int questId) {
    return makeWith<CPVPRewardPopupLayer>(&CPVPRewardPopupLayer::initWithQuest, questId);
}

bool CPVPRewardPopupLayer::initWithQuest(int questId) {
    if (!initWithLayout("PVPRewardPopupLayer")) return false;
    showText(this, "TitleText", localizable("PLUNDER_DAILY_QUEST_02"));
    showText(this, "ResetTimeText",
             formatted(localizable("PLUNDER_DAILY_QUEST_04"),
                       resetTimeText(tables().getQuestData(questId)["ResetTime"].text())));
    drawRows(questId);
    return true;
}

// UpNode and DownNode in the layout mark two neighbouring rows, and their distance is the pitch.
// The height works out as (steps - 1) * pitch + 45, but at least that of the list. With a pitch of
// 120 and 5 steps it is 600 - 75 = 525.
void CPVPRewardPopupLayer::drawRows(int questId) {
    auto* list = part<ScrollView>("ScrollView");
    int steps = tables().getQuestLevelSize(questId);
    float pitch = part("UpNode")->position().y - part("DownNode")->position().y;
    float gap = pitch - 45, height = std::max(static_cast<float>(steps) * pitch - gap, list->height());
    for (int step = 0; step < steps; ++step) {
        RefPtr<Node> row = createRow(questId, step);
        // Rows run downwards from the top: in a height of 525 with a pitch of 120, the first lies
        // at 520 and the fifth at 40.
        row->setPosition(0, height - 5 - static_cast<float>(step) * pitch);
        list->addChild(row, 1);
    }
    list->setInnerSize({list->width(), height});
    // Comes after the inner size is set, as the start of the list depends on it.
    list->jumpToStart();
}

}  // namespace PVPLayer
