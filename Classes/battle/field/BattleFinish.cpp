/*
 * Tests the battle against the rule of its mode and plays two slow-motion sequences, the closing
 * pan and the close-up of a unit. doGameOverCheck settles on an outcome and hands it to end(),
 * which stores it in the scene; in a stage or the time crevice the same check also moves play on
 * to the next sector. Both sequences share step_ and stepTimer_ and advance by one call of
 * doSlowAction at a time. The pan ends by drawing the result, whereas the close-up ends with
 * finishEvent() and leaves ended_ alone.
 */
#include "Classes/battle/field/BattleFinish.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/events/Sectors.h"
#include "Classes/battle/field/BattleTouches.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/hud/Banners.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/results/BattleEnding.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <cmath>

namespace {

// A null unit has not fallen, so a gate that was never placed, as in a stage, cannot decide a
// battle.
bool hasFallen(const CBattleUnit* unit) { return unit && unit->hp <= 0; }
bool isEnemyArmy(const CBattleUnit* unit) { return unit->side == Side::Enemy && unit->kind == UnitKind::Army; }
Vec2 placeOf(const CBattleUnit* unit) { return unit ? unit->position() : Vec2{}; }

}  // namespace

// ---- Is it over?

void BattleFinish::doGameOverCheck(GiveUp giveUp) {
    if (ended_) return;
    // Dropping the pointer is what loses the guild modes, whose rule tests for a null myHero. It
    // also means that poseUnits finds no hero to pose after his death.
    if (hasFallen(scene->myHero)) scene->myHero = nullptr;

    BattleMode mode = scene->battleMode;
    if (giveUp == GiveUp::Yes) {
        scene->gaveUp = true;
        end({BattleOutcome::Lost});
    } else if (scene->timeLimit != 0 && scene->remainingTime() <= 0 && mode != BattleMode::TimeCrevice) {
        // The clock is tested before the mode's rule: if time runs out in a defence stage in the
        // same check in which the gate falls, the battle is won.
        end({mode == BattleMode::DefenceStage ? BattleOutcome::Won : BattleOutcome::TimeOver});
    } else if (std::optional<End> how = checkModeRule()) {
        end(*how);
    }
}

std::optional<BattleFinish::End> BattleFinish::checkModeRule() {
    constexpr End lost{BattleOutcome::Lost, Focus::MyGate};
    auto lostIf = [&](bool condition) { return condition ? std::optional(lost) : std::nullopt; };
    switch (scene->battleMode) {
        case BattleMode::Player:
        case BattleMode::Player1:
        case BattleMode::PlayerWithoutReport:
            if (hasFallen(scene->enemyGate)) return End{BattleOutcome::Won, Focus::EnemyGate};
            return lostIf(hasFallen(scene->myGate));
        case BattleMode::Stage:
            return checkStage();
        case BattleMode::DefenceStage:
            return lostIf(hasFallen(scene->myGate));
        case BattleMode::GuildWar:
            return lostIf(!scene->myHero);
        case BattleMode::GuildRaid:
            // The enemies are looked at first, so a hero who falls together with the last of them
            // still wins the raid.
            if (std::ranges::none_of(scene->units, isEnemyArmy)) return End{BattleOutcome::Won};
            return lostIf(!scene->myHero);
        case BattleMode::TimeCrevice:
            return hasFallen(scene->myGate) ? lost : checkCrevice();
        default:
            return std::nullopt;
    }
}

// Fallen armies count for as long as they are in scene->units, since alive is not tested here;
// hasLivingEnemies can therefore be false while the field is not yet clear. Of the blocks, only
// obstacles matter.
bool BattleFinish::isFieldClear() const {
    return !scene->waves->isSpawning() && std::ranges::none_of(scene->units, [](const CBattleUnit* unit) {
        return isEnemyArmy(unit) || (unit->kind == UnitKind::Block && unit->objectType == BlockType::Obstacle);
    });
}

std::optional<BattleFinish::End> BattleFinish::checkStage() {
    BattleWaves& waves = *scene->waves;
    if (!isFieldClear()) return std::nullopt;
    // Bosses come before the sector count, so even the last sector is not won until hasBoss() is
    // false and the field is clear again.
    if (waves.hasBoss()) {
        game().PlayBGM(Music::Boss);
        doActionBoss(scene->hudLayer);
        waves.callBoss();
        return std::nullopt;
    }
    // waveSetNo counts from 0: of 3 sectors, number 1 goes up to 2 and the march starts, while
    // number 2 gives 2 + 1 >= 3 and wins.
    if (waves.waveSetNo + 1 >= waves.waveSetCount) return End{BattleOutcome::Won};
    ++waves.waveSetNo;
    scene->sectors->doNextSector();
    return std::nullopt;
}

std::optional<BattleFinish::End> BattleFinish::checkCrevice() {
    if (!isFieldClear()) return std::nullopt;
    // Unlike in checkStage, waveSetNo is compared without adding 1 and is not raised before
    // doNextSector.
    if (scene->waves->waveSetNo < scene->waves->waveSetCount) {
        scene->sectors->doNextSector();
        return std::nullopt;
    }
    scene->creviceScore.addSector(scene->remainingTime(), scene->sides.player.cost);
    return End{BattleOutcome::Won};
}

// Setting ended_ makes later checks return at once, so the first outcome stands. The timer is for
// Step::Pan: with a frameStep of 0.05 the pan lasts about 30 calls of doSlowAction.
void BattleFinish::end(const End& how) {
    ended_ = true;
    scene->battleStatus = BattleStatus::SlowMotion;
    scene->battleOutcome = how.outcome;
    endFocus_ = how.focus;
    step_ = Step::Pan;
    stepTimer_ = 1.5f;

    scene->touches->setTouch(false);
    scene->removeEffects();
    scene->hud->slideOut();
    poseUnits();
}

void BattleFinish::poseUnits() {
    for (CBattleUnit* unit : scene->units)
        if (unit->kind == UnitKind::Army && unit->alive) unit->pose("stand", true);

    CBattleUnit* hero = scene->myHero;
    if (!hero || !scene->heroes->controlled.player) return;
    // Anything but Won, TimeOver included, gives the hero the pose and the words of a defeat.
    bool won = scene->battleOutcome == BattleOutcome::Won;
    hero->pose(won ? "victory" : "dead", false);
    game().PlayVocTalk(heroVoice(hero->id, won ? HeroLine::Victory : HeroLine::Defeat));
}

// ---- The last moments

bool BattleFinish::hasLivingEnemies() const {
    return std::ranges::any_of(scene->units, [](const CBattleUnit* unit) { return isEnemyArmy(unit) && unit->alive; });
}

bool BattleFinish::checkSlowAction() const {
    const BattleWaves& waves = *scene->waves;
    return !ended_ && scene->battleMode == BattleMode::Stage && waves.waveSetCount == waves.waveSetNo + 1 &&
           !waves.hasBoss() && !waves.isSpawning() && !hasLivingEnemies();
}

void BattleFinish::setSlowAction(CBattleUnit* unit) {
    scene->battleStatus = BattleStatus::SlowMotion;
    slowUnit_ = unit;
    step_ = Step::SlowDown;
    stepTimer_ = 0;
}

void BattleFinish::doSlowAction() {
    switch (step_) {
        case Step::Pan:
            pan();
            if ((stepTimer_ -= scene->frameStep) >= 0) return;
            scene->battleStatus = BattleStatus::Reporting;
            scene->runFrames(false);
            return scene->ending->drawBattleResult();
        case Step::SlowDown:
            return slowDown();
        case Step::CloseUp:
            return closeUp();
        case Step::SpeedUp:
            return speedUp();
    }
}

void BattleFinish::pan() {
    // The front is the fallback: a gate named by endFocus_ goes before it, and so does a living
    // hero under control.
    Vec2 target{static_cast<float>(scene->myFrontX), 0};
    if (endFocus_ == Focus::MyGate)
        target = placeOf(scene->myGate);
    else if (endFocus_ == Focus::EnemyGate)
        target = placeOf(scene->enemyGate);
    else if (scene->heroes->controlled.player && scene->myHero && scene->myHero->alive)
        target = scene->myHero->position();
    scene->mapLayer->doMoveMap(target, 16);
}

Vec2 BattleFinish::slowPlace() const { return placeOf(slowUnit_); }

void BattleFinish::slowDown() {
    scene->hud->setPlayingButtons(false);
    scene->hud->holdSpeed();
    scene->touches->setTouch(false);
    _pauseActions(scene->mapLayer, true);
    Director::setTimeScale(0.01f);
    step_ = Step::CloseUp;
    pan();
}

void BattleFinish::closeUp() {
    kelMorBattleMapLayer& map = *scene->mapLayer;
    float before = map.fieldNode->position().x;
    map.doMoveMap(slowPlace(), 8);
    float after = map.fieldNode->position().x;
    // Keeps moving while the unit is far off: one at x 1500 with the field node at -1200 gives 300
    // to compare with Width. A call that did not move the map ends the wait too, or a place it
    // cannot reach would hold this step for ever.
    if (after != before && std::abs(slowPlace().x + after) >= Width) return;

    map.setWaveBG(15, 15, Director::timeScale() * 0.4f);
    // The duration shrinks with the time scale, to 0.003 at a scale of 0.01, so that slow motion
    // does not stretch the zoom.
    map.run(act::scaleTo(Director::timeScale() * 0.3f, 1.5f));
    scene->touches->setTouch(true);
    _pauseActions(&map, false);
    step_ = Step::SpeedUp;
}

void BattleFinish::speedUp() {
    stepTimer_ += scene->frameStep;
    float scale = Director::timeScale();
    // stepTimer_ is not reset in this step, so the scale climbs along with it: once the timer is
    // past 0.01 the scale becomes 0.06, and it waits for the timer to pass 0.06 before becoming
    // 0.11.
    if (stepTimer_ > scale) {
        Director::setTimeScale(std::min(scale + 0.05f, 1.0f));
        // The cap in min() yields exactly 1.0f, which this equality relies on.
        if (Director::timeScale() == 1) {
            scene->hud->restoreSpeed();
            scene->events->finishEvent();
        }
    }
    scene->mapLayer->doMoveMap(slowPlace(), 3);
}
