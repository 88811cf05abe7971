/*
 * Turns an ActionCode into what the unit shows and into the moment it ends. Each new state passes
 * through enter, which drops the callbacks of the one before; then a looping, one-shot or timed
 * animation starts. One-shots end through the skeleton's end listener and timed ones through a
 * tagged delayed call, and both lead back to SetActionMove, which lets the unit look for its next
 * attack. While an attack plays, its skeleton events land the blows through SetAttackDamage. A
 * stop from outside goes through interrupt, which also halts every running movement.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/HeroStyles.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

using Variant = AnimationVariant;

/// The name of an animation for a hero whose special skill has changed him.
std::string superOf(std::string animation, Variant variant) {
    return variant == Variant::Super || variant == Variant::SuperWithAura ? animation + "_super" : animation;
}

bool carriesAddOn(Variant variant) {
    return variant == Variant::BossAura || variant == Variant::BossMist || variant == Variant::ArmyAura ||
           variant == Variant::NobleAura;
}

void shout(const CBattleUnit& hero) {
    const HeroStyle& style = styleOfHero(hero.id);
    int nearStep = style.nearVoiceStep;
    // The marker stands for the final entry of the list, whatever its length: with five entries it
    // becomes step 4.
    if (nearStep == HeroStyle::last) nearStep = static_cast<int>(hero.attackList.size()) - 1;
    if (hero.attackStep == nearStep) game().PlayVocTalk(heroVoice(hero.id, HeroLine::NearAttack));
    if (hero.attackStep == style.farVoiceStep) game().PlayVocTalk(heroVoice(hero.id, HeroLine::FarAttack));
}

/// Shows what goes with an attack, and answers the animation that the unit plays for it.
std::string dressAttack(CBattleUnit& unit, std::string animation) {
    if (unit.kind == UnitKind::Hero) {
        logLine("acton=%s, attack_value %d", animation, unit.damagePercent);
        if (unit.variant == Variant::HeroAura) drawHeroActionEffect(unit, animation);
        shout(unit);
        // The suffix comes before the skeleton effect, so that effect is asked for under the very
        // name the hero will play.
        animation = superOf(animation, unit.variant);
        drawHeroEffectSkeleton(unit, animation);
        return animation;
    }
    if (unit.variant == Variant::ArmyAura || unit.variant == Variant::NobleAura)
        drawArmyAdditionEffect(unit, animation);
    if (unit.variant == Variant::Transformed) animation += "_sk01";
    if (unit.isNoble())
        drawNobleActionAttk(unit, animation);
    else if (unit.armyClass <= SoldierClass::Elite)
        drawArmyActionAttk(unit, animation);
    return animation;
}

}  // namespace

// Does nothing for the dead, for those who are no fighters and for units without a figure. Asking
// again for Attack, Defend, LightHit or InTheAir while it lasts changes nothing, so callers may
// repeat themselves; Skill, Hit and the other timed actions start over.
void CBattleUnit::SetActions(ActionCode code, int skillNumber) {
    if (!alive || !isFighter() || !skeleton) return;
    using enum ActionCode;
    switch (code) {
        case Stand:
            return keepPlaying(code, secondAction ? "stand02" : "stand");
        case Walk:
        case WalkToTarget:
            return keepPlaying(code, "walk");
        case Attack:
            if (action != Attack) startAttack();
            return;
        case Defend:
            if (action == Defend) return;
            enter(code);
            return playOnce("defense", &CBattleUnit::finishDefence);
        case Skill:
            return startTimed(code, superOf(formatted("sk%02d", skillNumber), variant));
        case SpecialSkill:
            return startTimed(code, "super");
        case Change:
            return startTimed(code, "change");
        case Hit:
            enter(code);
            skeleton->play(0, "damage", false);
            // Queued so that the figure stands after the blow, while the action stays Hit until AI
            // sees actionTimer fall below 0.
            skeleton->queue(0, superOf("stand", variant), true);
            return;
        case LightHit:
            return flinch();
        case InTheAir:
            if (action == InTheAir) return;
            enter(code);
            skeleton->play(0, "sky", true);
            return faceRight(skeleton, isFlippedX());
        case StandUp:
            enter(code);
            if (variant == Variant::NobleAura) drawArmyAdditionEffect(*this, "standup");
            // A figure that is already seen standing or walking does not get up a second time, but
            // the half second passes all the same.
            if (std::string now = skeleton->playing(); now != "stand" && now != "walk")
                skeleton->play(0, superOf("standup", variant), false);
            return resumeAfter(0.5f);
        case Dropped:
            enter(code);
            if (variant == Variant::HeroAura || variant == Variant::NobleAura) drawHeroActionEffect(*this, "drop");
            // AI also makes him stand up as soon as actionTimer is below 0, so the shorter of the
            // two decides how long he lies.
            return playOnce(superOf("drop", variant), &CBattleUnit::SetActionStandUp);
        default:
            return;
    }
}

/// Whatever was to end the action before must not end this one.
void CBattleUnit::enter(ActionCode code) {
    action = code;
    resumeDue_ = false;
    // The tag covers the delayed calls of playOnce and resumeAfter; the listeners cleared below
    // cover the animations.
    stopActionsByTag(endOfActionTag);
    if (!skeleton) return;
    // Who reels stands a little higher than the others.
    if (isFighter()) skeleton->setPosition(width() / 2, code == ActionCode::Hit ? height() / 2 : 0);
    skeleton->setEventListener(nullptr);
    skeleton->setEndListener(nullptr);
    // Undoes the speed that startAttack sets, which is meant for the attack alone.
    skeleton->setSpeed(1);
}

void CBattleUnit::keepPlaying(ActionCode code, std::string animation) {
    if (action != code) enter(code);
    animation = variant == Variant::Transformed ? animation + "_sk01" : superOf(std::move(animation), variant);
    // The variant can change while the name stays the same, as from Plain to ArmyAura. Then the
    // effect is drawn once and the animation runs on without a restart.
    bool playsAlready = skeleton->playing() == animation;
    if (playsAlready && shownVariant_ == variant) return;

    shownVariant_ = variant;
    bool stands = code == ActionCode::Stand;
    if (carriesAddOn(variant)) drawArmyAdditionEffect(*this, animation);
    if (stands && (variant == Variant::HeroAura || variant == Variant::SuperWithAura))
        drawHeroActionEffect(*this, animation);
    if (playsAlready) return;
    skeleton->play(0, animation, true);
    faceRight(skeleton, stands ? side == Side::Player : isFlippedX());
}

void CBattleUnit::playOnce(std::string_view animation, void (CBattleUnit::*then)()) {
    if (skeleton->play(0, animation, false)) return skeleton->setEndListener({this, then});
    // What the figure lacks would never end.
    callAfter(0.5f, this, then)->setTag(endOfActionTag);
}

void CBattleUnit::resumeAfter(float seconds) {
    callAfter(seconds, this, &CBattleUnit::SetActionMove)->setTag(endOfActionTag);
}

void CBattleUnit::startAttack() {
    enter(ActionCode::Attack);
    // With an empty list, or a step outside it, the unit makes the plain attack at 100 percent.
    bool isListed = attackStep >= 0 && attackStep < std::ssize(attackList);
    damagePercent = isListed ? attackList[attackStep].damagePercent : 100;
    std::string animation = dressAttack(*this, isListed ? attackList[attackStep].action : "attk");
    // Only the figure falls back to the plain attack; the effects were already drawn under the
    // missing name.
    if (skeleton->length(animation) <= 0) {
        reportMissing("animation", skeleton->data()->name() + " " + animation);
        animation = "attk";
    }

    faceAhead(*this);
    skeleton->clearTracks();
    // From here on everything has to come after enter, which would clear both listeners and put
    // the speed back to 1.
    playOnce(animation, &CBattleUnit::onCompleteAttackListener);
    skeleton->setEventListener({this, &CBattleUnit::onEventListener});
    // A bonus of 40 percent plays the attack at 1.4 times the speed; the clamp keeps it between
    // 0.5 and 2.
    skeleton->setSpeed(1 + std::clamp(attackSpeedPercent(), -50.0f, 100.0f) / 100);
    gauge->SetHitAction();
    // The wait for the next attack counts from the start of this one, not from its end.
    attackTimer = 0;
}

// These actions end by the clock and not by the end listener, so the unit comes back even when its
// figure lacks the animation; attackInterval then serves as the length.
void CBattleUnit::startTimed(ActionCode code, std::string_view animation) {
    enter(code);
    skeleton->clearTracks();
    bool plays = skeleton->play(0, animation, false);
    faceRight(skeleton, code == ActionCode::Change ? isFlippedX() : side == Side::Player);
    if (code == ActionCode::SpecialSkill)
        resumeAfter(styleOfHero(id).specialSeconds);
    else
        resumeAfter(plays ? skeleton->playingLength() : attackInterval);
}

void CBattleUnit::flinch() {
    if (kind == UnitKind::Hero || action == ActionCode::LightHit) return;
    if (action == ActionCode::Hit && skeleton->playing() == "damage") return;
    // A unit that is being held in Hit keeps that code, so actionTimer still decides when it is
    // released.
    enter(action == ActionCode::Hit ? ActionCode::Hit : ActionCode::LightHit);
    playOnce("damage", &CBattleUnit::SetActionMove);
    skeleton->queue(0, superOf("stand", variant), true);
}

// ---- When an action ends

void CBattleUnit::onEventListener(const SkeletonEvent& event) {
    constexpr int falcon = 99;
    // Stored before the strike, because the strike may read it, as the enchanted bow does to place
    // its flash.
    eventOffset = {static_cast<float>(event.number), event.real};
    if (event.name == "hit_falcon") hitSource = falcon;
    SetAttackDamage();
}

// The step advances only when the animation runs to its end, so an attack that was broken off is
// repeated. Nobles go through their list in a circle, melee soldiers draw a step at random, and
// other soldiers keep theirs.
void CBattleUnit::onCompleteAttackListener() {
    auto count = static_cast<int>(attackList.size());
    if (kind == UnitKind::Hero)
        attackStep = styleOfHero(id).stepAfter(attackStep, count);
    else if (isNoble())
        attackStep = attackStep + 1 < count ? attackStep + 1 : 0;
    else if (armyType == ArmyType::Melee)
        attackStep = Random::below(count);
    SetActionMove();
}

void CBattleUnit::finishDefence() {
    // Must be zeroed first, or SetActionMove would only note that a resume is due.
    actionTimer = 0;
    SetActionMove();
}

void CBattleUnit::SetActionStandUp() { SetActions(ActionCode::StandUp); }

void CBattleUnit::SetActionMove() {
    if (!alive || !isFighter()) return;
    // A stun or another hold is still running; AI calls again once it has run out.
    if (actionTimer > 0) {
        resumeDue_ = true;
        return;
    }
    enter(ActionCode::Stand);
    // A GodTime condition that is still running sets this again at the next doCondition.
    godTime = false;
    // The slot is emptied before the cast, so a chained skill is cast once.
    if (castNobleSkill(std::exchange(chainedSkillSlot_, 0))) return;
    bool searches = kind == UnitKind::Hero || behaviour == Behaviour::Fighter || behaviour == Behaviour::Guard;
    if (searches && FindAttack() && kind == UnitKind::Hero && side == Side::Enemy)
        scene->heroes->checkEnemyHeroSK(*this);
    // enter changes only the state. If nothing else has begun by now, the standing animation still
    // has to be started.
    if (action == ActionCode::Stand) SetActions(ActionCode::Stand);
}

void CBattleUnit::interrupt() {
    // Stopping the swelling halfway would leave the unit at whatever size it had reached.
    if (actionByTag(swellTag)) setScale(1);
    stopAllActions();
    enter(action);
    // The movement that would have brought the unit down was just stopped, so it is set on its
    // landing height at once.
    if (!landingY_) return;
    setPosition(position().x, *landingY_);
    SetAfterDamage();
}

void CBattleUnit::giveGodTime(float seconds) {
    godTime = true;
    promise("godTime", seconds, {this, &CBattleUnit::FinishGodTime});
}

void CBattleUnit::FinishGodTime() { godTime = false; }

void CBattleUnit::pose(std::string_view animation, bool loop) {
    if (!alive || !skeleton) return;
    interrupt();
    // Set after interrupt, which enters the old code once more. With None, AI's closing part finds
    // nothing to end, so the pose holds until another action is set.
    action = ActionCode::None;
    skeleton->play(0, animation, loop);
}
