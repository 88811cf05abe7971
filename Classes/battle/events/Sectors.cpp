/*
 * Takes the battle from one sector to the next behind a dark screen. doNextSector stops the
 * frames, locks the controls and lets the units march off while the screen darkens; once it is
 * black, one of two loaders runs, depending on the battle mode. Both clear the field first, then
 * drop units and set up new enemies, and end with resume and a countdown to play. They have to run
 * in the dark, since units jump to new places and vanish.
 */
#include "Classes/battle/events/Sectors.h"

#include "Classes/app/BackManager.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/UnitCaches.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/heroes/DropItems.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

constexpr float marchSeconds = 1.5f;

void marchOn(CBattleUnit& unit) {
    unit.pose("walk", true);
    setNormalEffect(unit);
    unit.setOpacity(255);
    unit.shackled = false;
    Skeleton& body = *unit.skeleton;
    // Stopped before opacity and colour are reset, or a flash still running would change them
    // again.
    body.stopAllActions();
    body.setOpacity(255);
    body.setColor({});
    faceAhead(unit);
    // The battle's frames are halted by now, so a plain action moves the unit: 300 in 1.5 seconds.
    unit.run(act::moveBy(marchSeconds, {300, 0}));
}

void walkInFrom(CBattleUnit& unit, float x) {
    // What the unit was doing is broken off before it is moved and set walking. Only x changes, so
    // it keeps its lane.
    unit.interrupt();
    unit.variant = AnimationVariant::Plain;
    unit.setPosition(x, unit.position().y);
    unit.SetActions(ActionCode::Walk);
}

}  // namespace

void Sectors::doNextSector() {
    scene->battleStatus = BattleStatus::SectorChange;
    scene->runFrames(false);
    _enableButtons(scene, false);
    scene->hud->hideFeverButton();
    backKey().locked = true;
    for (CBattleUnit* unit : scene->units)
        if (unit->alive && (unit->kind == UnitKind::Army || unit == scene->heroes->steeredHero())) marchOn(*unit);

    auto dark = ColorLayer::create({0, 0, 0, 0});
    scene->addChild(dark, BattleZ::Front);
    bool isCrevice = scene->battleMode == BattleMode::TimeCrevice;
    // The loader is called after 1.5 + 0.5 = 2 seconds, in full darkness, and the new sector shows
    // as the layer fades out over one more second.
    dark->run(act::sequence({act::fadeIn(marchSeconds), act::wait(0.5f),
                             act::call(this, isCrevice ? &Sectors::doLoadTimeAttackSector : &Sectors::doLoadSector),
                             act::fadeOut(1), act::removeSelf()}));
}

void Sectors::doLoadSector() {
    clearField();
    scene->units.removeIf([](const CBattleUnit& unit) { return unit.kind == UnitKind::Block; });
    for (CBattleUnit* unit : scene->units) {
        // Living armies come along into the new sector, rid of their conditions, and start from
        // the left end.
        if (!unit->alive || unit->kind != UnitKind::Army) continue;
        unit->clearConditions();
        walkInFrom(*unit, 0);
    }
    scene->waves->setSectorData();
    resume(87);
    scene->countDownToPlay(1.5f, kelMorBattleScene::Camera::Free);
}

void Sectors::doLoadTimeAttackSector() {
    clearField();
    // Here no army comes along: only heroes and gates are kept.
    scene->units.removeIf(
        [](const CBattleUnit& unit) { return unit.kind != UnitKind::Hero && unit.kind != UnitKind::Gate; });
    // The deck is emptied at once, while the loop goes through the old cards.
    for (const _WAR_UNIT_INFO& card : std::exchange(scene->decks.enemy, {})) {
        // An army that the player has in his deck too keeps its skeleton and voice, as he may
        // still field it.
        if (std::ranges::count(scene->decks.player, card.armyId, &_WAR_UNIT_INFO::armyId) > 0) continue;
        removeSkeletonCache(formatted("WarUnit%03d", card.armyId));
        releaseArmyVoice(card);
    }
    scene->cardStats.enemy.clear();
    // Counted before the deployment starts afresh and the next waves are set, so that it belongs
    // to the sector just left.
    scene->creviceScore.addSector(scene->remainingTime(), scene->sides.player.cost);
    scene->deployment->startSectorAfresh();
    scene->sides.enemy.population = 0;
    scene->waves->setWaveData(scene->waves->waveSetNo + 1);
    resume(175);
    scene->countDownToPlay(2, kelMorBattleScene::Camera::AtEnemyEnd);
}

void Sectors::clearField() {
    scene->fires->clear();
    scene->drops->clear();
    scene->removeEffects();
    scene->fieldNode()->removeChildByTag(EffectTag::Trap);
    scene->fieldNode()->setPosition({});
    scene->mapLayer->stopMapLayer();
    for (CBattleUnit* unit : scene->units) {
        if (unit->kind != UnitKind::Hero || !unit->alive) continue;
        unit->skeleton->removeChildByTag(EffectTag::AddOn);
        // Heroes start 350 outside the left end, behind the armies. resume then gives the steered
        // one the point to walk to.
        walkInFrom(*unit, -350);
    }
}

void Sectors::resume(float heroPost) {
    // Set only after clearField has moved him: from -350 he walks to 87, or to 175 in a time
    // crevice.
    if (CBattleUnit* hero = scene->heroes->steeredHero()) hero->marchPoint = {heroPost, Lane::middle};
    scene->placement->setStartingUnit();
    _enableButtons(scene, true);
    scene->hud->doBattleUI();
}
