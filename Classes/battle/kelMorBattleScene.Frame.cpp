/*
 * Drives the battle frame by frame: `updateframe` looks at `battleStatus` and passes the frame to
 * the part in charge. Getting ready is a small sequence of its own in `readyStep_`, which ends by
 * switching the status to `Play` or `Waiting`. While playing, units think first, then damage and
 * movement are applied, and the check for the end comes after that. The time of the frame travels
 * in `frameStep`, which the steps read and `updateframe` clears at the end. Pausing works by
 * stopping these frames and the running actions together.
 */
#include "Classes/battle/kelMorBattleScene.h"

#include "Classes/app/BackManager.h"
#include "Classes/battle/StageGuides.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/deploy/UnitButtons.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/field/BattleFinish.h"
#include "Classes/battle/field/BattleTouches.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/heroes/DropItems.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/results/BattleEnding.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

void kelMorBattleScene::runFrames(bool run) {
    constexpr std::string_view key = "updateframe";
    run ? schedule(key, 0, {this, &kelMorBattleScene::updateframe}) : unschedule(key);
}

void kelMorBattleScene::updateframe(float seconds) {
    touches->update(seconds);
    if (!game().tutorialInfo->isRunning && game().gameScene) kelMorGameScene::checkTimingQuest();
    // Whoever steers the opponent from outside says how much time passes.
    if (battleMode != BattleMode::PlayerWithoutReport) frameStep = seconds;

    switch (battleStatus) {
        case BattleStatus::Ready:
            doReady();
            break;
        case BattleStatus::Play:
            doPlay();
            break;
        case BattleStatus::Event:
            events->doEvent();
            break;
        case BattleStatus::ResultPoints:
            ending->drawDrawPoint();
            break;
        case BattleStatus::SlowMotion:
            finish->doSlowAction();
            break;
        case BattleStatus::TutorialHold:
            holdTime += frameStep;
            break;
        default:
            break;
    }
    // Runs after the status has been handled, so the tutorial sees this frame's result, and before
    // `frameStep` is cleared.
    if (game().tutorialInfo->isRunning) runTutorial();
    // Time is used up once. In `PlayerWithoutReport` the next frame adds nothing unless somebody
    // sets a new step.
    frameStep = 0;
}

void kelMorBattleScene::runTutorial() {
    int step = game().tutorialInfo->step;
    if (step == BattlePreview::firstSection)
        preview->doPreView();
    else if (step == BattlePreview::secondSection)
        preview->doPreViewSection2();
    else if (isBattleTutorial(step))
        CTutorialManager::getInstance()->setTutorial();
}

// ---- Getting ready

void kelMorBattleScene::doReady() {
    // The steps run `SlideIn`, `StartEffect`, `Starting`, and then `WarStart` takes over.
    // `Countdown` is a separate way in, opened by `countDownToPlay`.
    if (readyStep_ == ReadyStep::SlideIn) {
        touches->initBattleTouch();
        hud->doBattleUI();
        unitButtons->slideIn();
        readyCamera_ = battleMode == BattleMode::TimeCrevice ? Camera::AtEnemyEnd : Camera::Free;
        readyStep_ = ReadyStep::StartEffect;
        return;
    }

    // Units already walk and take pending damage while getting ready, but `AI` is not called, so
    // they make no new decisions here.
    doPlayMove();
    if (readyCamera_ == Camera::AtEnemyEnd) mapLayer->doMoveMapLayer({static_cast<float>(mapWidth), 0});
    if (readyStep_ == ReadyStep::StartEffect) {
        drawSkeletonAction(hudLayer, {MidX, MidY + 90}, {"game_start_effect", "animation"});
        callAfter(1.5f, this, &kelMorBattleScene::WarStart);
        // Moves on at once; otherwise each of the following frames would start the effect and call
        // `WarStart` again.
        readyStep_ = ReadyStep::Starting;
    } else if (readyStep_ == ReadyStep::Countdown && (readyTimer_ -= frameStep) < 0) {
        // Puts the sequence back to its first step for the next time the status becomes `Ready`.
        readyStep_ = ReadyStep::SlideIn;
        battleStatus = BattleStatus::Play;
        touches->initBattleTouch();
        touches->setTouch(true);
        backKey().locked = false;
    }
}

void kelMorBattleScene::WarStart() {
    hud->showControls();
    removeChildByTag(curtainTag);
    readyStep_ = ReadyStep::SlideIn;
    // `updateframe` has no case for `Waiting`, so the battle stands still until the status is
    // changed elsewhere. Touches are not switched on here either.
    if (battleMode == BattleMode::PlayerWithoutReport) {
        CPlatform::getInstance()->viewIndicate();
        battleStatus = BattleStatus::Waiting;
        return;
    }
    battleStatus = BattleStatus::Play;
    touches->setTouch(true);
}

// Starts the frames itself because the countdown is measured in them, and they may have been
// stopped before.
void kelMorBattleScene::countDownToPlay(float seconds, Camera camera) {
    battleStatus = BattleStatus::Ready;
    readyStep_ = ReadyStep::Countdown;
    readyTimer_ = seconds;
    readyCamera_ = camera;
    runFrames(true);
}

// ---- Playing

void kelMorBattleScene::doPlay() {
    if (unitsPaused) return;
    AI();
    drops->doCollisionItem();
    fires->doFireCheck();
    doPlayMove();
    deployment->doAttackTime();
    hud->doBattleUI();
    finish->doGameOverCheck();
    // The check just above may have ended the battle, and then the heroes must not move any more.
    if (battleStatus != BattleStatus::Play) return;
    heroes->doMoveHero();
    if (battleMode == BattleMode::PlayerWithoutReport) heroes->doMoveEnmyHero();
}

void kelMorBattleScene::AI() {
    // The count is taken before the loop, so a unit added by another one's `AI` waits until the
    // next frame. Going by index keeps the loop valid if the list grows.
    for (int i = 0, count = units.size(); i < count; ++i) units[i]->AI(frameStep);
}

namespace {

// In a guild raid, 500 damage to the boss adds 500 to `damageTotal` and to his `takenDamage`, and
// costs him hit points. In a guild war only `damageTotal` rises. A unit that cannot be hurt is
// left out of both sums.
void applyPendingDamage(BattleState& battle, CBattleUnit& unit) {
    int64_t damage = unit.pendingDamage;
    bool isBoss = isGuildBattle(battle.battleMode) && unit.side == Side::Enemy && unit.isNoble();
    bool keepsHp = isBoss && battle.battleMode == BattleMode::GuildWar;
    if (unit.canBeHurt()) {
        if (isBoss) battle.damageTotal += damage;
        if (_META_INFO* stats = unit.stats(); stats && !keepsHp) stats->takenDamage += damage;
    }
    unit.SetDamage(damage, keepsHp ? CBattleUnit::Hp::Keep : CBattleUnit::Hp::Lose);
}

}  // namespace

void kelMorBattleScene::doPlayMove() {
    // Each front starts at its own side's end and is pushed forward by the units found. With
    // nobody on the field they stay at 0 and `mapWidth`.
    myFrontX = myArmyCount = enemyArmyCount = 0;
    enemyFrontX = mapWidth;
    for (int i = 0; i < units.size(); ++i) {
        CBattleUnit& unit = *units[i];
        // Comes before the test for fighters, so that others take their damage too.
        if (unit.pendingDamage != 0) applyPendingDamage(*this, unit);
        if (!unit.isFighter()) continue;
        if (unit.action == ActionCode::Walk || unit.action == ActionCode::WalkToTarget) unit.doMoveUnit(frameStep);

        auto x = static_cast<int>(unit.position().x);
        // The sides are counted differently: all enemy fighters count, but on the player's side
        // only armies do, so his hero moves neither the count nor the front.
        if (unit.side == Side::Enemy) {
            ++enemyArmyCount;
            enemyFrontX = std::min(enemyFrontX, x);
        } else if (unit.kind == UnitKind::Army) {
            ++myArmyCount;
            myFrontX = std::max(myFrontX, x);
        }
        // The comparison adds 1 for the player's hero, which puts him in front of others on the
        // same lane. Units still entering keep the order they have.
        if (unit.action != ActionCode::Entrance) unit.setZOrder(zOnLane(unit.position().y) + (&unit == myHero));
    }
}

void kelMorBattleScene::removeFinishedUnits() {
    units.removeIf([this](const CBattleUnit& unit) {
        bool finished =
            unit.action == ActionCode::Stopped && (unit.kind == UnitKind::Army || unit.kind == UnitKind::Block);
        int& population = sides[unit.side].population;
        // The test also lowers the population, so it has to run exactly once per unit. Units that
        // were not `counted` leave it alone.
        if (finished && unit.counted) population = std::max(population - 1, 0);
        return finished;
    });
}

void kelMorBattleScene::removeEffects() {
    // The list is emptied before the loop, so an effect that changes it while being removed cannot
    // disturb the walk.
    for (Node* effect : std::exchange(game().effectNodes, {}))
        if (effect) effect->removeFromParent();
}

// ---- Standing still

void kelMorBattleScene::setPause(bool pause) {
    runFrames(!pause);
    touches->setTouch(!pause);
    _enableButtons(this, !pause);
    _pauseActions(mapLayer, pause);
    // Resuming the map also wakes the units on it. If they were frozen by `setPauseUnits`, they
    // are stopped again here, all but the player's hero.
    if (unitsPaused && !pause) {
        for (CBattleUnit* unit : units)
            if (unit != myHero) _pauseActions(unit, true);
    }
    _pauseActions(hudLayer, pause);
    if (!pause) unitButtons->refresh();
}

void kelMorBattleScene::setPauseUnits(bool pause, Freeze how) {
    if (pause && how == Freeze::WithFlash) mapLayer->setBGMapWhite();
    mapLayer->setBGMapColor(pause ? Color3{0, 0, 0} : Color3{});
    runFrames(!pause);
    _pauseActions(fieldNode(), pause);
    // `doPlay` goes by this flag even when the frames run again, so a quiet freeze must also be
    // lifted with `Quietly`.
    if (how == Freeze::Quietly) unitsPaused = pause;
}
