/*
 * Draws the outcome of a finished battle, then offers the ways out that fit its mode. The path is
 * a chain of delayed calls on the scene: showResultSoon() leads to recvResult(), which picks a
 * screen by mode and outcome. A defeat goes through showDefeat() straight to doBattleResultEnd().
 * The other outcomes pass through doActionPoint(), which lets the frame function run until
 * drawDrawPoint() has waited long enough and goes on to the same end. There one set of buttons is
 * chosen, and all of them are built by addButton().
 */
#include "Classes/battle/results/BattleEnding.h"

#include "Classes/app/CPlatformMessageSender.h"
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/StageGuides.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/results/BattleStatistics.h"
#include "Classes/battle/results/MessagePicker.h"
#include "Classes/battle/results/ResultScreens.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/VillageStatus.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace {

constexpr TextStyle captionStyle{.size = 30, .color = {255, 245, 212}, .outline = {86, 36, 0}, .kerning = 4};
constexpr Color3 unavailable{75, 75, 75};
// addButton() gives this name to the caption, and drawRetryCost() finds the caption by it.
constexpr std::string_view captionName = "Caption";

/// Where the tutorial goes on when the stage of one of its steps has to be fought again.
constexpr std::pair<int, int> stepsBack[] = {{505, 503}, {509, 508}, {512, 511}, {517, 516}, {522, 521},
                                             {526, 525}, {529, 528}, {532, 531}, {619, 534}};

/// The event of cheaper action points may end while the player looks at the result.
void drawRetryCost(Node* button, int (*currentCost)()) {
    // Needs a button made by addButton(), since the caption is looked up by name and used without
    // a check. It moves up by 14 to make room for the price below it.
    Node* caption = button->childByName(captionName);
    caption->setPosition(caption->position() + Vec2{0, 14});
    drawSprite(button, GetItemIcon(Icon::ActionPoints), {.x = 62, .y = 26, .scale = 0.7f});
    Label* price = _putStr(button, button->width() / 2 + 12, 26, "", captionStyle.sized(26));
    Sprite* event =
        drawSprite(button, "main_burning_time_icon_3.png", {.x = 30, .y = button->height() + 10, .scale = 0.6f});
    // The price starts empty, and `shown` starts at -1, so the first run fills in any real cost.
    // After that, text, colour and event icon are touched only when the cost differs from the one
    // last shown.
    price->schedule("followEvent", 0, [=, shown = -1]() mutable {
        int cost = currentCost();
        if (std::exchange(shown, cost) == cost) return;
        bool isDiscounted = game().isBurningTime(EBurningTimeType::ActionPointDiscount);
        price->setText(formatted("x%d", cost));
        price->setTextColor(isDiscounted ? Color4{255, 255, 0} : captionStyle.color);
        event->setVisible(isDiscounted);
    });
}

}  // namespace

// ---- The result

void BattleEnding::showResultSoon() { callAfter(0.1f, scene, {this, &BattleEnding::recvResult}); }

// Guild battles get their own screen whether won or lost, and a time crevice shows the winner's
// screen in any case. Only the remaining modes tell a defeat from a battle that ran out of time.
void BattleEnding::recvResult() {
    CWebClient::getInstance()->GetBattleRecrod();
    CWebClient::getInstance()->requestGetBurningTimeEventList();
    scene->releaseUnit();
    ResultScreen screen{resultLayer_, scene, gains_};
    if (isGuildBattle(scene->battleMode)) {
        screen.drawGuildBattleResult();
    } else if (isWon() || scene->battleMode == BattleMode::TimeCrevice) {
        screen.drawWinAction();
    } else if (scene->battleOutcome == BattleOutcome::TimeOver) {
        screen.drawTimeOverAction();
        callAfter(2, scene, {this, &BattleEnding::showDefeat});
        // Both defeat branches return here, because showDefeat() schedules the buttons itself.
        // Falling through to doActionPoint() would lead to doBattleResultEnd() a second time and
        // double the buttons.
        return;
    } else {
        return showDefeat();
    }
    callAfter(0.5f, scene, {this, &BattleEnding::doActionPoint});
}

void BattleEnding::showDefeat() {
    // The screen hands back the village screen that the player picked from its advice. The sound
    // is played here because this path does not pass through addButton().
    ResultScreen{resultLayer_, scene, gains_}.drawLoseAction({this, [this](VillageStatus advised) {
                                                                  game().PlayEffect(BattleSound::ResultButton);
                                                                  doShotCut(advised);
                                                              }});
    callAfter(1, scene, {this, &BattleEnding::doBattleResultEnd});
}

// The status is set before the frames run again, so the first of them already finds the battle in
// its points phase.
void BattleEnding::doActionPoint() {
    scene->battleStatus = BattleStatus::ResultPoints;
    scene->runFrames(true);
}

void BattleEnding::drawDrawPoint() {
    // Adds up frame steps until they exceed half a second. With steps of 0.2 the sums are 0.2, 0.4
    // and 0.6, so the third frame goes on.
    if ((countTimer_ += scene->frameStep) <= 0.5f) return;
    // Stopping the frames first keeps a further frame from scheduling the buttons again.
    scene->runFrames(false);
    callAfter(0.3f, scene, {this, &BattleEnding::doBattleResultEnd});
}

// ---- Its buttons

void BattleEnding::doBattleResultEnd() {
    if (game().settingInfo->vibration) Utility::CPlatformMessageSender::getInstance()->requestVibrate();
    scene->battleStatus = BattleStatus::ResultFinished;
    BattleMode mode = scene->battleMode;
    constexpr int showTimeStage = 5;
    // The stage record is dereferenced before the mode is looked at, so it has to exist in every
    // mode.
    const CStageInfo& stage = *game().stageInfo;

    // Before all else: only this button ends the tutorial, and guides wait for that.
    if (mode == BattleMode::Stage && game().tutorialInfo->isRunning && isWon() && stage.chapter == 0 &&
        stage.stageNumber == showTimeStage) {
        // Looks like the usual leave button, with the same name and caption, but calls
        // RestartGame() instead of leave().
        addButton({"LeaveButton", "kelMorBattleScene_007"}, {this, &BattleEnding::RestartGame});
    } else if (CTutorialManager::getInstance()->getTutorialCount() > 0 || leadsTutorialOn()) {
        // The order of the two conditions matters: leadsTutorialOn() can change the tutorial's
        // step or start a guide, and it is not called while the tutorial count is above 0. Call it
        // once per result at most.
        addLeaveButton(0);
    } else if (isAgainstPlayer(mode)) {
        drawAttackButtons();
    } else if (mode == BattleMode::Stage) {
        drawStageButtons();
    } else if (mode == BattleMode::TimeCrevice) {
        addLeaveButton(-100);
        addShortcut({"CreviceButton", "kelMorPopViewLayer_300", 100}, VillageStatus::TimeCrevice);
    } else {
        // The offsets count from the middle of the window. The place at 200 is filled only by the
        // three modes below and stays empty otherwise.
        addStatisticsButton(-200);
        addLeaveButton(0);
        if (mode == BattleMode::DefenceStage)
            addShortcut({"HuntingButton", "kelMorBattleScene_037", 200}, VillageStatus::DefenceBattle);
        if (mode == BattleMode::GuildWar)
            addShortcut({"GuildWarButton", "GuildText_042", 200}, VillageStatus::GuildWarReady);
        if (mode == BattleMode::GuildRaid)
            addShortcut({"GuildRaidButton", "GuildText_043", 200}, VillageStatus::GuildRaidReady);
    }
}

/// True when the tutorial or a guide takes over, and the player may only leave.
bool BattleEnding::leadsTutorialOn() {
    CTutorialInfo& tutorial = *game().tutorialInfo;
    const CStageInfo& stage = *game().stageInfo;
    // At this step the player may only leave, won or lost. The phase is set in both cases, but
    // only a defeat moves the tutorial on to step 534.
    if (scene->battleMode == BattleMode::Player && tutorial.isRunning && tutorial.step == 523) {
        tutorial.stepPhase = 1;
        if (!isWon()) tutorial.step = 534;
        return true;
    }
    if (scene->battleMode != BattleMode::Stage) return false;
    if (tutorial.isRunning) {
        // A defeat at step 509 goes back to 508. A step that isn't in the list, such as 510, is
        // entered again as it is. After a victory the step is left alone here.
        const auto* back = std::ranges::find(stepsBack, tutorial.step, &std::pair<int, int>::first);
        if (!isWon()) tutorial.goTo(back == std::end(stepsBack) ? tutorial.step : back->second);
        return true;
    }
    // Chapter 0 allows only leaving, even with no tutorial running. Elsewhere a guide is tried
    // only after a victory, and its answer decides whether the normal buttons appear.
    return stage.chapter == 0 || (isWon() && startGuideAfterStage());
}

void BattleEnding::drawAttackButtons() {
    addStatisticsButton(-300);
    addLeaveButton(-100);
    // A trial is repeated through restartBattle(), with no price on the button, and offers the
    // formation in place of a new opponent and a message.
    if (game().matchData->isTrial) {
        addButton({"RetryButton", "kelMorBattleScene_013", 100}, {this, &BattleEnding::restartBattle});
        addShortcut({"FormationButton", "DEFENSE_FORMATION_16", 300}, VillageStatus::DefenceFormation);
        return;
    }
    addShortcut({"NextOpponentButton", "kelMorBattleScene_008", 100, true}, VillageStatus::FindOpponent);
    MenuItemSprite* message =
        addButton({"MessageButton", "kelMorBattleScene_009", 300},
                  {this, [this] {
                       // The picker opens with the message sent last, because its callback stores
                       // the choice in `messageIndex_`.
                       MessagePicker::show(scene, messageIndex_, {this, [this](int sent) { messageIndex_ = sent; }});
                   }});
    if (!isWon()) disable(message, {128, 128, 128});
}

void BattleEnding::drawStageButtons() {
    const CStageInfo& stage = *game().stageInfo;
    addStatisticsButton(-400);
    addLeaveButton(-200);
    addShortcut({"StageMapButton", "kelMorBattleScene_012"}, VillageStatus::StageMap);

    // Without a current hero the points aren't checked. Otherwise having exactly the cost is
    // enough: at a cost of 6, 6 points will do and 5 won't.
    bool canRetry = !game().currentHero || game().getValidActingCount() >= retryCost();
    MenuItemSprite* retry =
        addButton({"RetryButton", "kelMorBattleScene_013", 200, true}, {this, &BattleEnding::retryStage});
    drawRetryCost(retry, retryCost);
    if (!canRetry) disable(retry, unavailable);

    MenuItemSprite* next = addShortcut({"NextStageButton", "kelMorBattleScene_014", 400}, VillageStatus::NextStage);
    // The last stage of a chapter has no next one, even after a victory: with 20 stages, stage 20
    // disables the button. On earlier stages a defeat disables it only if isNextStage() holds.
    if (stage.stageNumber >= tables().getStageDestoryCount(stage.chapter) || (stage.isNextStage() && !isWon()))
        disable(next, unavailable);
    // Comes last, when all buttons exist, and passes on whether the retry can be paid.
    if (game().getAutoHunting()) huntOn(canRetry);
}

MenuItemSprite* BattleEnding::addButton(const ResultButton& look, Callback<void()> action) {
    // Wraps the action so that every button made here plays the same sound first. Callers need not
    // play it themselves.
    auto press = [action = std::move(action)] {
        game().PlayEffect(BattleSound::ResultButton);
        action();
    };
    MenuItemSprite* button = SetButton(
        resultLayer_, look.standsOut ? "ui_btn_common_pop_bg01.png" : "ui_btn_common_pop_bg02.png", {this, press},
        {.name = look.name, .x = MidX + look.fromMiddle, .y = MidY - 284, .z = BattleZ::Effect});
    // The caption shrinks to fit, leaving 24 of the button's width free.
    _putTextScale(button, center, center, localizable(look.caption), captionStyle, button->width() - 24)
        ->setName(captionName);
    return button;
}

MenuItemSprite* BattleEnding::addShortcut(const ResultButton& look, VillageStatus screen) {
    return addButton(look, {this, [this, screen] { doShotCut(screen); }});
}

void BattleEnding::addLeaveButton(int fromMiddle) {
    addButton({"LeaveButton", "kelMorBattleScene_007", fromMiddle}, {this, &BattleEnding::leave});
}

/// After practice only the way back to the formation keeps what was not saved there.
void BattleEnding::leave() {
    // The trial's shortcut to the formation goes through doShotCut() and so doesn't restore
    // anything here.
    if (isAgainstPlayer(scene->battleMode) && game().matchData->isTrial) Office::restoreDefence();
    scene->closeBattle();
}

void BattleEnding::addStatisticsButton(int fromMiddle) {
    addButton({"StatisticsButton", "kelMorPopViewLayer_299", fromMiddle},
              {this, [this] { BattleStatistics::drawMetaData(scene); }});
}
