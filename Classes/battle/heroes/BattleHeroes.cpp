/*
 * Brings the heroes into the battle and steers them. The player's hero obeys only after `enter`
 * has set `controlled.player`; until then `doMoveHero` merely lets the camera follow the front.
 * Afterwards it moves the camera with him, handles the drops and passes the touch steering to
 * `steer`. The enemy's hero goes through the same `steer`, with the direction that `retHeroMove`
 * has stored in `remoteSteering_`.
 */
#include "Classes/battle/heroes/BattleHeroes.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/field/Placement.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/DropItems.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

namespace {

using Steering = BattleTouches::Steering;

constexpr int cameraSlowness = 16;

bool canBeSteered(const CBattleUnit& hero) {
    using enum ActionCode;
    return hero.alive && hero.action != Skill && hero.action != Hit && hero.action != StandUp && hero.action != Dropped;
}

void startWalking(CBattleUnit& hero) {
    Node* field = hero.scene->fieldNode();
    // An attack that is cut short would otherwise leave its effects on the field.
    field->removeChildByTag(EffectTag::HeroAttack);
    field->removeChildByTag(EffectTag::HeroAttack + 1);
    hero.interrupt();
    hero.attackStep = 0;
    hero.SetActions(ActionCode::Walk);
    if (hero.variant == AnimationVariant::HeroAura || hero.variant == AnimationVariant::SuperWithAura)
        drawHeroActionEffect(hero, hero.skeleton->playing());
}

void steer(CBattleUnit& hero, Steering way) {
    if (!canBeSteered(hero)) return;
    float end = way == Steering::Right ? static_cast<float>(hero.scene->mapWidth) : 0;
    // At the end of the map a held direction counts as none, so he stops there.
    if (way != Steering::None && !hero.hasReached(end)) {
        hero.marchPoint = {end, hero.position().y};
        // Only on the change to walking; repeated in every call, it would keep interrupting him
        // and start the walk over.
        if (hero.action != ActionCode::Walk) startWalking(hero);
    } else if (hero.action == ActionCode::None || hero.action == ActionCode::Walk) {
        // His own position as the goal keeps him from marching on. Other actions, such as an
        // attack, aren't cut short by letting go.
        hero.marchPoint = hero.position();
        hero.SetActions(ActionCode::Stand);
        faceAhead(hero);
    }
}

}  // namespace

CBattleUnit* BattleHeroes::steeredHero() const { return controlled.player ? scene->myHero.get() : nullptr; }

bool BattleHeroes::takesOrders() const {
    using enum ActionCode;
    const CBattleUnit* hero = steeredHero();
    if (!hero || !hero->alive || scene->battleStatus != BattleStatus::Play || scene->unitsPaused) return false;
    ActionCode doing = hero->action;
    return doing != Skill && doing != SpecialSkill && doing != Hit && doing != Change && doing != Dropped;
}

// ---- Entering

void BattleHeroes::SetHeroButtonCB() {
    if (scene->battleStatus == BattleStatus::Play && !controlled.player && scene->myHero) enter();
}

void BattleHeroes::SetHeroRevivalButtonCB() {
    // He has been called before, yet is no longer there. `revived_` allows this only once.
    bool hasFallen = controlled.player && !scene->myHero;
    if (scene->battleStatus != BattleStatus::Play || !isStage(scene->battleMode) || !hasFallen || revived_) return;
    revived_ = true;
    // Left of the field, and his march point too, so he doesn't set off by himself.
    constexpr Vec2 outside{-MidX, Lane::middle};
    scene->myHero = scene->placement->addHero(game().battleInfo->hero, Side::Player, {outside, outside});
    enter();
}

// Shared by the first entrance and the revival. The fever points are set, not added: after 42.7 he
// has 42, whatever was there before.
void BattleHeroes::enter() {
    game().PlayEffect(BattleSound::HeroCalled);
    controlled.player = true;
    // Who waits longer for him gets his fever sooner.
    scene->fever->points = static_cast<int>(scene->elapsedTime);
    scene->events->start(EventKind::MyHeroEnters);
    scene->hud->showHeroControls(BattleHud::Arrival::WithLight);
}

// ---- Steering

void BattleHeroes::doMoveHero() {
    CBattleUnit* hero = steeredHero();
    if (!hero) return followFront();
    // The camera aims a little to the right of the hero, so that more of the way ahead is seen.
    scene->mapLayer->doMoveMap(hero->position() + Vec2{MidX / 4.0f, 0}, cameraSlowness);
    scene->drops->doMoveGetItem(*hero);
    steer(*hero, scene->touches->steering());
}

void BattleHeroes::followFront() {
    if (!autoCamera || scene->touches->isHeld()) return;
    // Without an army of the player's, the enemy's front is shown instead.
    int front = scene->myArmyCount != 0 ? scene->myFrontX : scene->enemyFrontX;
    scene->mapLayer->doMoveMap({static_cast<float>(front), 0}, cameraSlowness);
}

void BattleHeroes::doMoveEnmyHero() {
    if (scene->enemyHero) steer(*scene->enemyHero, remoteSteering_);
}

void BattleHeroes::retHeroMove(Steering way, Side side, int x) {
    // The opponent sees the field the other way round.
    if (side == Side::Enemy)
        remoteSteering_ = way == Steering::None ? way : way == Steering::Left ? Steering::Right : Steering::Left;
    else
        scene->touches->steer(way);
    // Mirrored like the direction: on a map of 2560, an x of 400 is 2160 here. He keeps his own y.
    if (CBattleUnit* opponent = scene->enemyHero)
        opponent->setPosition(static_cast<float>(scene->mapWidth - x), opponent->position().y);
}
