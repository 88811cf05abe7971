/*
 * Lets the player skip a half of the first tutorial and sets the village up for the step at which
 * play goes on. `setTutorial` asks `offersSkip` and draws the button; a press asks the player
 * first, and a yes leads to `skipTutorial`. Steps 501 to 513 jump to 514, and steps 514 to 520
 * jump to 522 and go straight into a battle. In both halves the step is moved and the overlay
 * closed before the game state is changed.
 */
#include "Classes/onboarding/tutorial/CTutorialManager.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/popups/SPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/TutorialProgress.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/requests/Choices.h"
#include "Classes/office/BrownQuestion.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/CExploreStagePopupLayer.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "device/ActivityCalls.h"

#include <algorithm>

namespace {

constexpr int firstStep = 501, firstStepWithHero = 514, lastSkippedStep = 520, lastBattleStep = 522;

bool isInFirstHalf(int step) { return step >= firstStep && step < firstStepWithHero; }
// Steps 521 and 522 belong to neither half, and `offersSkip` refuses both at any entry.
bool isInSecondHalf(int step) { return step >= firstStepWithHero && step <= lastSkippedStep; }

void raiseToSecondLevel(CObjectManager* building) {
    // The player may not have the building; then there is nothing to raise.
    if (!building) return;
    building->setOBJ_Level(2);
    building->CompleteBuild(Completion::TimeUp);
}

/// The wonder's new level begins the next age.
void grantFirstHalf() {
    dasquin_AddTutorialCompletion(std::to_string(CWebClient::getInstance()->accountId), SnsLoginLayer::getServerCode());
    catchUpWithTutorial(game(), firstStepWithHero);
    raiseToSecondLevel(game().armyOffice);
    raiseToSecondLevel(game().temple);
    game().attackSlotOpen[0] = true;
    game().age = 1;

    constexpr std::pair<int, int> armiesAndGrades[] = {{76, 1}, {77, 0}, {78, 1}, {79, 2}};
    // The list is emptied first and refilled from place 0 on. Army 78, the third, gets grade 1 and
    // place 2.
    game().armyList.clear();
    for (int place = 0; auto [armyId, grade] : armiesAndGrades) game().SetTutorialArmy(armyId, grade, place++);
    game().uiLayer->drawFrame();
}

void grantSecondHalf() {
    catchUpWithTutorial(game(), lastBattleStep);
    game().SetSlotToHero();
    raiseToSecondLevel(game().heroOffice);
    // There may be no hero yet.
    if (game().currentHero) game().currentHero->level = 2;
    game().stageInfo->stageNumber = 4;
}

// Nobody has to press anything in the pop-up: it enters at once because `goAttackStage` follows in
// the same call. The office is closed last.
void startLastBattle() {
    constexpr int chapter = 0, stage = 5;
    auto popup = CExploreStagePopupLayer::create(chapter, stage);
    popup->show(game().gameScene, CTutorialLayer::stagePopupZ, BackCode::None, SPopupLayer::Entrance::AtOnce);
    popup->goAttackStage();
    if (Office::office().isOpen()) Office::office().closeAction();
}

}  // namespace

/// Only before a step has led the player away from the map.
bool CTutorialManager::offersSkip(int step, int nextEntry) {
    // `nextEntry` is one past the entry on the screen. In step 502 with limit 4, a 3 means that
    // entry 2 is shown and still offers the skip; with entry 3 on the screen the 4 no longer does.
    // A limit of 0 can never be met.
    constexpr int lastStep = 524, never = 0;
    static constexpr std::pair<int, int> offeredBelow[] = {
        {501, 6},     {502, 4}, {503, 6}, {504, never}, {505, never}, {506, 5},     {507, 2},     {508, 4},
        {509, never}, {510, 5}, {511, 4}, {512, never}, {513, 3},     {514, 4},     {515, 5},     {516, 4},
        {517, never}, {518, 5}, {519, 5}, {520, 5},     {521, never}, {522, never}, {523, never},
    };
    const auto* row = std::ranges::find(offeredBelow, step, &std::pair<int, int>::first);
    return row == std::end(offeredBelow) ? step <= lastStep : nextEntry < row->second;
}

void CTutorialManager::drawSkipButton(CTutorialLayer& overlay) {
    constexpr int skipTag = 7'100'000;
    // `setTutorial` comes here repeatedly for the same overlay, and the tag keeps it to one
    // button. As a child of the overlay the button goes away with it.
    if (overlay.childByTag(skipTag)) return;
    SetButton(&overlay, "ui_prologo_skip.png", [] { getInstance()->checkSkipAlert(); },
              {.name = "SkipButton", .x = Width - 160, .y = Height - 90, .z = 5003, .tag = skipTag});
}

void CTutorialManager::checkSkipAlert() {
    const char* notice =
        isInFirstHalf(game().tutorialInfo->step) ? "Tutorial_Skip_Notice_01" : "Tutorial_Skip_Notice_02";
    Office::showBrownQuestion(localizable("CEntrustAlertPopupLayer_002"), localizable(notice),
                              [] { getInstance()->skipTutorial(); });
}

void CTutorialManager::skipTutorial() {
    CTutorialInfo& tutorial = *game().tutorialInfo;
    // The half is chosen once, before the step moves. Asked again after the move to 514, the same
    // test would name the second half.
    if (isInFirstHalf(tutorial.step)) {
        closeTutorialPopup(firstStepWithHero);
        grantFirstHalf();
        // The first half stops the tutorial at its new step, while the second leaves it running
        // for the battle.
        tutorial.isRunning = false;
    } else if (isInSecondHalf(tutorial.step)) {
        closeTutorialPopup(lastBattleStep);
        grantSecondHalf();
        startLastBattle();
    }
}

void CTutorialManager::closeTutorialPopup(int nextStep) {
    // The step moves before the overlay goes, so the next overlay is made from the new step and
    // not from the skipped one.
    moveTutorial(nextStep, 1);
    if (CTutorialLayer* shown = overlay()) shown->closeLayer();
    if (game().infoLayer->shownBuilding() >= 0) game().infoLayer->ReleaseBG();
}
