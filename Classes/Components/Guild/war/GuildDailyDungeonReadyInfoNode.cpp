/*
 * Draws the war's side panel and keeps its clock running. The owner pushes in the stage, the
 * standings and the start time, and each setter redraws its own part, while remainTimeSchedule
 * renews the two time texts every minute. What depends on the stage hangs under stage_ or the
 * boss's stand, which are emptied before a new stage is drawn.
 */
#include "Classes/Components/Guild/war/GuildDailyDungeonReadyInfoNode.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/RewardBrackets.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <cmath>

using namespace GuildDailyDungeon;
using namespace GuildLayer;

namespace {

constexpr int minutesPerDay = 24 * 60;
constexpr TextStyle tipStyle{.size = 18, .color = {239, 219, 195}};
constexpr TextStyle timeStyle{.size = 18, .color = {239, 219, 195}, .outline = {69, 55, 44}, .kerning = 3};

std::string standingText(int rank, int64_t rankedCount) {
    // Guards the division below. A rank of 0 also ends as 0.0%; if 300 lies past lastPlainRank,
    // 300 of 400 gives 75.0%.
    if (rankedCount <= 0) return "(0.0%)";
    if (rank >= 1 && rank <= lastPlainRank) return "(" + rankText(rank) + ")";
    return formatted("(%.1f%%)", 100.0 * rank / static_cast<double>(rankedCount));
}

}  // namespace

RefPtr<GuildDailyDungeonReadyInfoNode> GuildDailyDungeonReadyInfoNode::createWithStageID(int stage) {
    return makeWith<GuildDailyDungeonReadyInfoNode>(&GuildDailyDungeonReadyInfoNode::initWithStageID, stage);
}

GuildDailyDungeonReadyInfoNode::GuildDailyDungeonReadyInfoNode() = default;
GuildDailyDungeonReadyInfoNode::~GuildDailyDungeonReadyInfoNode() = default;

bool GuildDailyDungeonReadyInfoNode::initWithStageID(int stage) {
    root_ = Layouts::load("GuildDailyDungeonReadyInfoNode");
    if (!root_) return false;
    setPosition(1020, 380);
    addChild(root_);
    stage_ = Node::create();
    addChild(stage_);

    Vec2 bar = Layouts::part<LoadingBar>(root_, "LoadingBarRemainTime")->position();
    remainTime_ = _putStr(root_, bar.x, bar.y, "", timeStyle);
    // Kept before showTimeUntilStart first overwrites the text, since the pattern is needed again
    // every minute.
    descriptionTemplate_ = Layouts::part<TextWidget>(root_, "TextDescription")->text();
    // The member is read at the press, so the owner may set rewardGetCallback after creation, but
    // must do so before a press.
    bindButton(root_, "ButtonGetReward", {this, [this] { rewardGetCallback(); }});
    bindButton(root_, "ButtonRewardView", {this, [this] { rewardShowCallback(); }});
    showGuildStanding({});
    showUserStanding({});
    setStageID(stage);
    return true;
}

// ---- The stage

void GuildDailyDungeonReadyInfoNode::setStageID(int stage) {
    // stageNumber_ begins at -1, so the first call draws even for 0. A repeated stage changes
    // nothing and doesn't start the clock again.
    if (std::exchange(stageNumber_, stage) == stage) return;
    // A stage without data borrows the looks of the open one, while stageNumber_ keeps the given
    // number, and so setRamainTime treats it as not running.
    drawStage(getStageData(stage).empty() ? calculateOpenStageID() : stage);
    remainTimeSchedule();
}

void GuildDailyDungeonReadyInfoNode::drawStage(int stage) {
    stage_->removeAllChildren();
    Vec2 title = Layouts::part<Node>(root_, "NodeTitle")->position();
    drawSprite(stage_, formatted("10_a_guildbattle_stagetitle%02d.png", stage), {.x = title.x, .y = title.y});

    Node* stand = Layouts::part<Node>(root_, "NodeUnit");
    stand->removeAllChildren();
    if (Skeleton* boss = drawSkeletonFile(stand, formatted("WarUnit%03d", getStageBossID(stage)), 0, 0, 0, 0))
        boss->setScale(0.9f);

    const Node* box = Layouts::part<Node>(root_, "ImageVIewTipTextInfo");
    _putStrRich(stage_, box->position().x, box->position().y, localizable(getStageData(stage)["Tip"].text()), tipStyle,
                {box->width(), box->height()})
        ->setAlign(Align::Center, AlignV::Center);
}

// ---- Scores and rewards

void GuildDailyDungeonReadyInfoNode::showGuildStanding(const Standing& standing) {
    showStanding("TextGuildScore", "TextGuildPercent", standing);
}

void GuildDailyDungeonReadyInfoNode::showUserStanding(const Standing& standing) {
    showStanding("TextIndividualScore", "TextIndividualPercent", standing);
}

void GuildDailyDungeonReadyInfoNode::showStanding(std::string_view scoreText, std::string_view percentText,
                                                  const Standing& standing) {
    showNumber(root_, scoreText, standing.score);
    showText(root_, percentText, standingText(standing.rank, standing.rankedCount));
}

void GuildDailyDungeonReadyInfoNode::setRewardWaiting(bool isWaiting) {
    setButtonActive(Layouts::part<Button>(root_, "ButtonGetReward"), isWaiting);
}

// ---- The time

void GuildDailyDungeonReadyInfoNode::setWarStartTime(int hour, int minute) {
    // Hour 24 is let through: 24:00 becomes 1440, which the modulo in showTimeUntilStart makes
    // equal to 0:00.
    startMinuteOfDay_ = std::clamp(hour, 0, 24) * 60 + std::clamp(minute, 0, 59);
    showTimeUntilStart();
}

/// Runs again when the clock's next minute begins.
void GuildDailyDungeonReadyInfoNode::remainTimeSchedule() {
    setRamainTime();
    showTimeUntilStart();
    // With 125 seconds left it waits 125 % 60 + 1 = 6 seconds and wakes at 119, just past the
    // change from 2 minutes to 1.
    schedule("remainTimeSchedule", static_cast<float>(calculateRemainTime() % 60 + 1),
             [this] { remainTimeSchedule(); });
}

void GuildDailyDungeonReadyInfoNode::setRamainTime() {
    int seconds = calculateRemainTime();
    bool isRunning = seconds >= 60 && stageNumber_ == calculateOpenStageID();
    // Rounded up, so the bar isn't empty while the stage runs: 60 of 86400 seconds give 0.07,
    // shown as 1.
    float percent = std::ceil(100.f * static_cast<float>(seconds) / (minutesPerDay * 60));
    Layouts::part<LoadingBar>(root_, "LoadingBarRemainTime")->setPercent(isRunning ? percent : 0);
    remainTime_->setText(isRunning ? formatted(localizable("CGameUtil_017"), seconds / 3600, seconds / 60 % 60)
                                   : localizable("GuildDailyDungeonReadyInfoNode_002"));
}

void GuildDailyDungeonReadyInfoNode::showTimeUntilStart() {
    if (!startMinuteOfDay_) return;
    // The minute that has begun doesn't count.
    _GAME_TIME now = game().GetGameTime();
    // Adding a day before the modulo carries a start already past over to tomorrow. For a start at
    // 20:30, or 1230, 18:45 gives 1230 - 1126 = 104 minutes, 1 and 44, and 21:00 gives 1409, 23
    // and 29.
    int minutes = (*startMinuteOfDay_ - (now.hour * 60 + now.minute + 1) + minutesPerDay) % minutesPerDay;
    showText(root_, "TextDescription", formatted(descriptionTemplate_, minutes / 60, minutes % 60))->setVisible(true);
}
