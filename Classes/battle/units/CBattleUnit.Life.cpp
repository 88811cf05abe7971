/*
 * Carries out what happens to a unit's hit points and body: damage, healing, death, being thrown
 * and being fetched. SetDamage lowers hp, shows the hit and, at zero, starts the death for that
 * kind of unit; all but gates then end in doDeadUnit through a timed promise. Throws go through
 * takeOff and fly, which hold pending damage back in delayedDamage_ until SetAfterDamage returns
 * it on landing. Fetching runs from warp to SetWarpUnit to SetOtherActionStand, with godTime set
 * from the first step to the last.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/field/BattleFinish.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/hud/Banners.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/Percentages.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Log.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

// The node is gone after delay plus seconds, so callers keep that sum within the time they promise
// for doDeadUnit.
void fadeAway(Node* node, float delay, float seconds) {
    node->run(act::sequence({act::wait(delay), act::fadeOut(seconds)}));
}

void shakeBlock(CBattleUnit& block) {
    if (block.id == 0) {
        // The loop is chosen anew at each hit, from the percentage that maxHp and hp give.
        block.skeleton->play(0, _percenti64(block.maxHp, block.hp) < 40 ? "damage_loop" : "loop", true);
        return;
    }
    for (Skeleton* figure : {block.skeleton, block.secondSkeleton}) {
        if (!figure) continue;
        figure->play(0, block.hitKind == HitKind::Hero ? "damage02" : "damage", false);
        // Queued behind the single damage animation, so the block falls back into its idle loop.
        figure->queue(0, "ani", true);
    }
}

}  // namespace

// ---- Losing and gaining hit points

void CBattleUnit::SetDamage(int64_t amount, Hp effect) {
    // Cleared before the test below, so damage that meets a unit which can't be hurt is dropped
    // and not saved up for later.
    pendingDamage = 0;
    if (!canBeHurt()) return;
    if (effect == Hp::Lose && scene->battleMode != BattleMode::TutorialPreview) hp -= amount;
    if (amount != 0 && kind == UnitKind::Hero) {
        if (halvesDamage) game().PlayEffect(BattleSound::ShieldedHit);
        if (side == Side::Player && hitKind != HitKind::Gate && hitKind != HitKind::Block)
            scene->fever->doActionFeverPoint(1);
    }
    // The hit is shown before death is started: both play on track 0, and the other way round a
    // gate's damage animation would replace its fall.
    if (amount > 0 && isVisible()) showHit(amount);
    if (hp <= 0) SetDeadAction();
    // Comes after SetDeadAction, which sets hp to 0, so the gauge doesn't get a negative value.
    gauge->setHpGage();
}

void CBattleUnit::showHit(int64_t amount) {
    if (kind == UnitKind::Gate) {
        soundGain = gainAt(position().x, 0.001);
        logLine("wall gain=%f", soundGain);
        game().PlayEffectGain(BattleSound::GateHit, soundGain);
        doActionDamageWall();
    } else if (kind == UnitKind::Block) {
        shakeBlock(*this);
    } else if (kind == UnitKind::Army && id != ArmyId::RaidBoss) {
        // A swell takes 0.14 seconds. Hits that come meanwhile add none, or the scale would be
        // driven by several actions at once.
        if (scale().x == 1 && !actionByTag(swellTag))
            run(act::sequence({act::scaleTo(0.07f, 1.1f), act::scaleTo(0.07f, 1)}))->setTag(swellTag);
        // Hitting one waiting enemy sets its neighbours marching too.
        if (side == Side::Enemy && holds && scene->battleMode == BattleMode::Stage) FindAroundMoveUnit();
    }
    if (hitKind == HitKind::Army) drawHitEffect_Army(*this, hitSource);
    if (hitKind == HitKind::Hero) drawHitEffect_Hero(*this, hitSource, hitEffect);
    if (hitKind == HitKind::Noble) drawHitEffect_Noble(*this, hitSource);
    gauge->ActDamage(amount, UnitGauge::Number::Damage);
}

void CBattleUnit::doActionDamageWall() {
    if (!skeleton || !secondSkeleton) return;
    secondSkeleton->play(0, "damage_b", false);
    skeleton->play(0, "damage_a", false);
    if (side != Side::Player) return;
    doActionHitWall(*scene);
    // SetDamage has already lowered hp, so this hit counts towards the percentage.
    if (_percenti64(maxHp, hp) < 34) setBrokenWall(*this);
}

void CBattleUnit::doActionHpUp(int64_t amount) {
    if (!alive || !skeleton) return;
    amount = raisedBy(loweredBy(amount, conditions[ConditionType::HealDown]), conditions[ConditionType::HealUp]);
    if (amount < 0) return;
    // Under this condition healing turns into damage. It joins pendingDamage and leaves hp alone
    // here, and the method returns before any healing is drawn.
    if (int curse = conditions[ConditionType::HealHurts]; curse >= 1) {
        int64_t damage = _sectioni64(amount, curse);
        pendingDamage += damage;
        if (_META_INFO* own = stats()) own->dealtDamage += damage;
        damageMarker = DamageMarker::Normal;
        return ActionWhite(*this);
    }
    // With hp 950 of 1000 and an amount of 100, hp stops at 1000, while the gauge still shows 100
    // as the number.
    hp = std::min(hp + amount, maxHp);
    drawHealing(*this);
    gauge->setHpGage();
    gauge->ActDamage(amount, UnitGauge::Number::Healing);
}

void CBattleUnit::heal(CBattleUnit& unit, int64_t amount) {
    unit.doActionHpUp(amount);
    // Counts the amount offered, before conditions and the cap at maxHp have changed it.
    if (_META_INFO* own = stats()) own->healing += amount;
}

// ---- Death

void CBattleUnit::SetDeadAction() {
    // Dead from this moment for everything that tests alive, though the figure stays on to play
    // its end.
    alive = false;
    hp = 0;
    if (!skeleton) return;
    switch (kind) {
        case UnitKind::Army:
            return dieAsArmy();
        case UnitKind::Hero:
            game().PlayVocTalk(heroVoice(id, HeroLine::Defeat));
            SetDieAction();
            if (side == Side::Player) scene->hud->doActHideSkill();
            return;
        // A gate makes no promise: it keeps its skeletons and remains as a ruin.
        case UnitKind::Gate:
            game().PlayEffect(BattleSound::GateFalls);
            skeleton->play(0, "drop_a", false);
            secondSkeleton->play(0, "drop_b", false);
            return;
        case UnitKind::Block:
            skeleton->play(0, "dead", false);
            // The fade ends after 0.9 seconds, just before doDeadUnit comes at 1.
            fadeAway(this, 0.6f, 0.3f);
            fadeAway(skeleton, 0.6f, 0.3f);
            if (secondSkeleton) secondSkeleton->removeAfter(0.6f);
            return promise("death", 1, {this, &CBattleUnit::doDeadUnit});
    }
}

void CBattleUnit::dieAsArmy() {
    if (isNoble()) {
        hideAttackLayers(*this);
        game().PlayVocTalk(id + 100, soundGain);
    } else {
        game().PlayEffect(BattleSound::ArmyDies);
    }
    interrupt();
    action = ActionCode::Dropped;
    // Far longer than the 1.1 seconds until doDeadUnit, so the action doesn't run out first.
    actionTimer = 10;
    skeleton->clearTracks();
    skeleton->play(0, "drop", false);

    // Thrown backwards in shrinking hops. A player's unit 90 wide and 120 high moves 120 back with
    // a hop of 30, then 72 back with a hop of 15, then hops 10 on the spot, in 0.8 seconds.
    auto back = static_cast<float>(whole(bodySize.height) * -forwardOf(side));
    int bounce = whole(bodySize.width / 3);
    run(act::sequence({act::jumpBy(0.4f, {back, 0}, static_cast<float>(bounce), 1),
                       act::jumpBy(0.3f, {0.6f * back, 0}, static_cast<float>(bounce / 2), 1),
                       act::jumpBy(0.1f, {}, 10, 1)}));
    fadeAway(skeleton, 0.5f, 0.6f);
    promise("death", 1.1f, {this, &CBattleUnit::doDeadUnit});
    if (side == Side::Enemy && scene->battleMode == BattleMode::Stage && scene->finish->checkSlowAction())
        scene->finish->setSlowAction(this);
}

void CBattleUnit::SetDieAction() {
    interrupt();
    setZOrder(BattleZ::Effect);
    action = ActionCode::Stopped;
    actionTimer = 999;
    skeleton->stopAllActions();
    skeleton->setColor({});
    setNormalEffect(*this);
    skeleton->clearTracks();
    // The fade fills the last 0.3 seconds: an animation of 2 seconds fades from 1.7 on. If it
    // can't be played, 3 seconds are assumed.
    float seconds = skeleton->play(0, "dead", false) ? skeleton->playingLength() : 3;
    fadeAway(skeleton, seconds - 0.3f, 0.3f);
    promise("death", seconds, {this, &CBattleUnit::doDeadUnit});
}

void CBattleUnit::doDeadUnit() {
    enter(ActionCode::Stopped);
    // It may stay in the scene's list for long; its shadow must not.
    setVisible(false);
    removeAllChildren();
    // Other methods take a null skeleton as the sign that the figure is gone.
    skeleton = nullptr;
}

// ---- Being thrown

/// Ends what it does and holds its damage back. Answers the ground below it: it may be in the air already.
Vec2 CBattleUnit::takeOff(ActionCode code) {
    Vec2 from = position();
    interrupt();
    // interrupt() may bring an airborne unit down, so the place is read again after it. The unit
    // is then put back where it was, and the new flight starts from there without a jump.
    Vec2 ground = position();
    setPosition(from);
    action = code;
    delayedDamage_ = std::exchange(pendingDamage, 0);
    return ground;
}

void CBattleUnit::fly(Action* flight, Vec2 landing) {
    // The flight must end at this landing point; nothing here compares the two.
    landingY_ = landing.y;
    run(act::sequence({flight, act::call(this, &CBattleUnit::SetAfterDamage)}));
}

void CBattleUnit::SetAfterDamage() {
    landingY_.reset();
    // Added, not assigned: damage that arrived during the flight is kept.
    pendingDamage += std::exchange(delayedDamage_, 0);
}

void CBattleUnit::SetKnockBack(int spread, int distance) {
    if (!alive || !isFighter() || !skeleton) return;
    Vec2 landing = takeOff(ActionCode::Dropped);
    float seconds = Random::below(2) == 0 ? 0.4f : 0.5f;
    skeleton->play(0, "drop", false);
    // Time left from before is extended by the flight: 0.2 and a flight of 0.4 give 0.6. A
    // negative timer counts as 0.3.
    actionTimer = (actionTimer < 0 ? 0.3f : actionTimer) + seconds;

    // With distance 100 and spread 50 it lands 100 to 149 behind its ground point.
    landing.x -= static_cast<float>((distance + Random::below(spread)) * forwardOf(side));
    int inside = scene->battleMode == BattleMode::TimeCrevice ? Field::gateFront : Field::margin;
    if (landing.x < Field::margin) landing.x = static_cast<float>(inside);
    if (whole(landing.x) > scene->mapWidth - Field::margin) landing.x = static_cast<float>(scene->mapWidth - inside);
    landing.y = std::clamp<float>(landing.y, Lane::lowest, Lane::highest);
    int arc = 80 + Random::below(whole(skeleton->boundingBox().width) / 2);
    fly(act::jumpTo(seconds, landing, static_cast<float>(arc), 1), landing);
}

void CBattleUnit::knockUp() {
    if (!alive || !isFighter()) return;
    Vec2 ground = takeOff(ActionCode::Hit);
    // Slightly longer than the flight, which takes 0.9 seconds.
    actionTimer = 1;
    SetActions(ActionCode::Hit);
    fly(act::sequence({act::moveTo(0.3f, {ground.x, Height}), act::wait(0.3f), act::moveTo(0.3f, ground)}), ground);
}

// ---- Being fetched

void CBattleUnit::warp(CBattleUnit& unit) {
    // A unit still making its entrance is left alone, since its own promise will place it.
    if (!unit.alive || !unit.isFighter() || unit.action == ActionCode::Entrance) return;
    unit.interrupt();
    unit.godTime = true;
    unit.action = ActionCode::InTheAir;
    unit.skeleton->play(0, "stand", true);
    drawTeleport(unit);
    // The rest is the fetched unit's own affair: whatever becomes of the caster, it arrives.
    unit.promise("warp", 0.2f,
                 {&unit, [&unit, x = position().x, width = bodySize.width] { unit.SetWarpUnit(x, width); }});
}

void CBattleUnit::SetWarpUnit(float x, float casterWidth) {
    if (!alive) return;
    // A caster at 500 with a width of 80 gets the unit between 460 and 539. The unit keeps its own
    // y.
    setPosition(x - casterWidth / 2 + static_cast<float>(Random::below(whole(casterWidth))), position().y);
    skeleton->setOpacity(0);
    skeleton->run(act::fadeIn(0.2f));
    ActBright(*this, 0, 0.3f);
    if (Skeleton* ring = drawOnField(*this, "HeroUnit01_sk01", "sk01")) ring->setScale(casterWidth / 65);
    promise("warp", 0.3f, {this, &CBattleUnit::SetOtherActionStand});
}

void CBattleUnit::SetOtherActionStand() {
    godTime = false;
    // If something else has taken over its action meanwhile, that goes on.
    if (action == ActionCode::InTheAir) SetActions(ActionCode::Stand);
}
