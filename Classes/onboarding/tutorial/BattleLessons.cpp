/*
 * Leads a lesson through a battle as a small state machine. The tutorial's step selects a table of
 * phases, and stepCount the phase in it. advanceBattleLesson performs that phase once it is due
 * and notes the next one. Typically the battle is frozen, watched for a moment, paused for a talk
 * and released; the end of a talk calls advanceBattleLesson again.
 */
#include "Classes/onboarding/tutorial/BattleLessons.h"

#include "Classes/app/GameStatus.h"
#include "Classes/battle/field/BattleFinish.h"
#include "Classes/battle/field/BattleTouches.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"

#include <algorithm>
#include <array>
#include <span>

namespace {

using Battle = kelMorBattleScene;

constexpr int firstBattleStep = 505;
constexpr int showTimeStep = 522;
/// The battle's result moves these on; every other lesson ends by itself.
constexpr std::array stepsOfTheTutorial{509, 512, 517, 526, 529, 532};
constexpr int firstReinforcedGuide = 690;
// One for each guide from 690 to 695: guide 692 sends the third, 506.
constexpr std::array reinforcements{505, 510, 506, 508, 502, 512};
constexpr int lessonOver = 9999;

CTutorialInfo& tutorial() { return *game().tutorialInfo; }

// ---- What a lesson waits for

bool hasWatchedTheField(Battle& battle) {
    // The question has an effect: each time it is asked, the units move on, so the field lives
    // although the battle is held. freeze has set holdTime to 0, and the phase is due once it has
    // passed 1.5.
    battle.doPlayMove();
    return battle.holdTime > 1.5f;
}

bool isPlaying(Battle& battle) { return battle.getBattleStatus() == BattleStatus::Play; }
/// For a moment a battle also plays on after its last enemy has fallen.
bool isShowTime(Battle& battle) {
    return isPlaying(battle) && battle.getBattleTime() > 30 && battle.finish->hasLivingEnemies();
}

// ---- What it does

void freeze(Battle& battle) {
    _enableButtons(&battle, false);
    battle.setBattleStatus(BattleStatus::TutorialHold);
    battle.holdTime = 0;
}

void release(Battle& battle) {
    battle.touches->initBattleTouch();
    // Ready is not yet Play. A later phase that waits with isPlaying stays undue until the battle
    // has got there.
    battle.setBattleStatus(BattleStatus::Ready);
}

void talk(Battle& battle) {
    auto overlay = CTutorialLayer::create();
    battle.addChild(overlay, BattleZ::Popup);
    // Talks of one lesson show successive entries: the three in firstBattle take the present
    // stepPhase and the two after it.
    overlay->setStep(tutorial().stepPhase++);
    overlay->setData(tutorial().step, [] { advanceBattleLesson(); });
}

/// The battle is held as well, or the pause pop-up could set it going under the talk.
void pauseAndTalk(Battle& battle) {
    battle.setBattleStatus(BattleStatus::TutorialHold);
    battle.setPause(true);
    talk(battle);
}

void releaseAndResume(Battle& battle) {
    release(battle);
    battle.setPause(false);
}

void endLesson(Battle&) {
    tutorial().isRunning = false;
    tutorial().goTo(lessonOver);
}

void sendReinforcement(Battle& battle) {
    constexpr int level = 150;
    // The index holds for steps 690 to 695 alone. phasesOf gives the table with this phase to no
    // others.
    _WAR_UNIT_INFO noble = warCardOf(reinforcements[tutorial().step - firstReinforcedGuide], firstNobleGrade, level);
    noble.summonCost = 0;
    game().battleInfo->armies.push_back(noble);
    battle.placement->setMyArmy(battle.placement->addUnitData(noble, Side::Player));
}

void explainHeroButton(Battle& battle) {
    // Shown for the talk only; resumeAtOwnGate hides it again.
    battle.hud->ViewHeroButton(true);
    talk(battle);
}

void resumeAtOwnGate(Battle& battle) {
    battle.hud->ViewHeroButton(false);
    // The pause ends, but the status remains TutorialHold until release, which is a phase of its
    // own.
    battle.setPause(false);
    battle.mapLayer->doMoveMap({}, 4);
}

/// The battle is held, or it could be won in the frame before the talk.
void darken(Battle& battle) {
    battle.setBattleStatus(BattleStatus::TutorialHold);
    battle.preview->readyShowTime();
}

void setUpShowTime(Battle& battle) {
    // The indicator stays until beginShowTime hides it in the next phase.
    CPlatform::getInstance()->viewIndicate();
    battle.preview->setShowTimeData();
    battle.hud->ViewHeroButton(false);
    battle.setPause(false);
}

void beginShowTime(Battle& battle) {
    CPlatform::getInstance()->hideIndicate();
    release(battle);
}

// ---- The lessons

/// Leads to the next one of its lesson. The last one stays.
struct Phase {
    // The numbers need not be consecutive, since the next one is read from the table: 3 may lead
    // to 99. A phase without isDue is due at once, and one without perform only waits.
    int number;
    void (*perform)(Battle&) = nullptr;
    bool (*isDue)(Battle&) = nullptr;
};

constexpr Phase watching{1, nullptr, hasWatchedTheField};

constexpr Phase guide[] = {{0, freeze}, watching, {2, pauseAndTalk}, {3, releaseAndResume}, {99, endLesson}, {999}};
constexpr Phase tutorialBattle[] = {{0, freeze}, watching, {2, pauseAndTalk}, {3, releaseAndResume}, {99}};
constexpr Phase firstBattle[] = {
    {0, freeze}, watching, {2, pauseAndTalk}, {3, talk}, {4, talk}, {5, releaseAndResume}, {99},
};
constexpr Phase reinforcedBattle[] = {
    {0, freeze},     watching, {2, pauseAndTalk}, {3, releaseAndResume}, {4, sendReinforcement, isPlaying},
    {99, endLesson}, {999},
};
// Here 99 isn't the end, but the wait for the moment of the show time.
constexpr Phase showTimeBattle[] = {
    {0, freeze},
    watching,
    {2, pauseAndTalk},
    {3, explainHeroButton},
    {4, resumeAtOwnGate},
    {5, release},
    {99, darken, isShowTime},
    {100, pauseAndTalk},
    {101, setUpShowTime},
    {102, beginShowTime},
    {999},
};

std::span<const Phase> phasesOf(int step) {
    if (step == firstBattleStep) return firstBattle;
    if (step == showTimeStep) return showTimeBattle;
    if (std::ranges::count(stepsOfTheTutorial, step) > 0) return tutorialBattle;
    if (step >= firstReinforcedGuide && step < firstReinforcedGuide + std::ssize(reinforcements))
        return reinforcedBattle;
    // A step that isn't listed counts as a guide.
    return guide;
}

}  // namespace

void advanceBattleLesson() {
    Battle* battle = game().battleScene;
    if (GameStatus != G_STATUS_BATTLE || !battle) return;
    const std::span<const Phase> phases = phasesOf(tutorial().step);
    const auto last = phases.end() - 1;
    // The search stops short of the last phase and returns it when nothing matches. So the last
    // phase and a number the table doesn't have both end in doing nothing.
    const auto phase = std::ranges::find(phases.begin(), last, tutorial().stepCount, &Phase::number);
    if (phase == last || (phase->isDue && !phase->isDue(*battle))) return;
    // Noted before perform, because endLesson moves the tutorial with goTo, and that must not be
    // overwritten.
    tutorial().stepCount = std::next(phase)->number;
    if (phase->perform) phase->perform(*battle);
}
