/*
 * Turns the hit event of an attack animation into a blow, a shot, a splash or a skill.
 * SetAttackDamage first replaces a dead target, then follows the army path, which branches on
 * skill, id and army type, or the hero's own entry in heroStrikes. Shots leave through AddFire and
 * blows through AddDamage. A splash gathers its victims around siegeAim, which must be set
 * beforehand, and makes each of them the target for one AddDamage.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/Fever.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/Percentages.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>

namespace {

void playSound(const CBattleUnit& unit, int sound) { game().PlayEffectGain(sound, unit.soundGain); }

// Only the horizontal distance counts. The unit must have a target.
float gapToTarget(const CBattleUnit& unit) { return std::abs(unit.position().x - unit.target->position().x); }

int attackSoundOf(const CBattleUnit& army) {
    constexpr int loudNobles[] = {501, 503, 507, 508, 509};
    // The sounds of these nobles lie 408 below their ids: 501 plays 93 and 509 plays 101.
    if (army.isNoble() && std::ranges::count(loudNobles, army.id)) return army.id - 408;
    if (army.armyType == ArmyType::Melee) return BattleSound::MeleeAttack;
    return army.armyType == ArmyType::Ranged ? BattleSound::RangedAttack : BattleSound::MagicAttack;
}

// ---- Heroes

/// The first blows of his list are shots, unless the enemy has come close.
void shootOrStrike(CBattleUnit& hero, int lastShotStep, int shotSound, int strikeSound = BattleSound::MeleeAttack) {
    // Steps count from 0, so a lastShotStep of 2 makes the first three blows shots. At a gap of
    // 140 or less he strikes even then. Needs a target.
    bool shoots = hero.attackStep <= lastShotStep && gapToTarget(hero) > 140;
    playSound(hero, shoots ? shotSound : strikeSound);
    if (shoots) return hero.AddFire();
    hero.AddDamage(hero.damagePercent);
    hero.scene->mapLayer->setWaveBG(5, 0, 0.06f);
}

void strikeAndStun(CBattleUnit& hero) {
    CBattleUnit* target = hero.target;
    if (!target) return;
    if (hero.attackStep == 3 &&
        (target->armyClass == SoldierClass::Common || target->armyClass == SoldierClass::Elite)) {
        // AI releases a unit from Hit when this timer runs out, so it sets the length of the stun.
        target->actionTimer = 2;
        target->SetActions(ActionCode::Hit);
        drawExtEffect(hero);
    }
    shootOrStrike(hero, 2, BattleSound::MagicAttack, BattleSound::MagicAttack);
}

void strikeWide(CBattleUnit& hero) {
    playSound(hero, BattleSound::MeleeAttack);
    hero.scene->mapLayer->setWaveBG(0, 3, 0.03f);
    // Step 4 splashes without any luck; the other steps need the roll.
    if (!rolls(hero.conditions[ConditionType::SplashChance]) && hero.attackStep != 4)
        return hero.AddDamage(hero.damagePercent);
    // The hero himself is the centre. For Ahead, SetAttackMultiDamage takes attackRange as the
    // reach and leaves the 50 unused.
    hero.siegeAim = hero.position();
    hero.SetAttackMultiDamage(CBattleUnit::Splash::Ahead, 50);
}

void strikeByStance(CBattleUnit& hero) {
    if (!hero.target) return;
    bool shoots = hero.secondAction && gapToTarget(hero) > 140;
    playSound(hero, shoots ? BattleSound::MeleeAttack : BattleSound::MagicAttack);
    shoots ? hero.AddFire() : hero.AddDamage(hero.damagePercent);
    // Step 0 and steps beyond the table do not shake the field.
    constexpr int shakes[] = {0, 1, 2, 3, 4, 5, 1, 3, 5};  // by step
    if (int step = hero.attackStep; step > 0 && step < std::ssize(shakes))
        hero.scene->mapLayer->setWaveBG(shakes[step], shakes[step], 0.06f);
}

void strikeAndMend(CBattleUnit& hero) {
    if (!hero.target) return;
    if (hero.attackStep == 3) hero.heal(hero, hero.damagePercent);
    shootOrStrike(hero, 2, BattleSound::MagicAttack);
}

bool hasSomebodyToShoot(CBattleUnit& hero) {
    if (hero.target) return true;
    hero.target = hero.FindNearUnit();
    return hero.target && gapToTarget(hero) >= hero.attackRange;
}

void strikeWithBow(CBattleUnit& hero) {
    if (hasSomebodyToShoot(hero)) shootOrStrike(hero, 2, BattleSound::RangedAttack);
}

void strikeWithEnchantableBow(CBattleUnit& hero) {
    if (!hasSomebodyToShoot(hero)) return;
    // With the enchanted weapon, step and distance no longer matter: the target is struck
    // directly, and a wave worth half his attack runs along the field as well.
    if (hero.conditions[ConditionType::EnchantedWeapon] < 1) return shootOrStrike(hero, 4, BattleSound::RangedAttack);
    hero.AddDamage(hero.damagePercent);
    hero.scene->fires->addStraightWave(hero.side, hero.GetDamagePoint(50), hero.position());
    Skeleton* flash = drawOnField(hero, "HeroUnit08_noscreen", "attk01_super");
    if (flash) flash->setPosition(flash->position() + Vec2{0, std::trunc(hero.eventOffset.y)});
    faceRight(flash, hero.side == Side::Player);
}

/// By hero, from 1.
constexpr void (*heroStrikes[])(CBattleUnit&) = {
    strikeAndStun, strikeWide,    strikeByStance,           strikeAndMend, strikeWithEnchantableBow,
    strikeWithBow, strikeAndMend, strikeWithEnchantableBow, strikeWide};

}  // namespace

void CBattleUnit::SetAttackDamage() {
    if (!alive) return;
    // The search may find nobody and leave null here, so AddDamage and the strikes that read the
    // target test it themselves.
    if (target && !target->alive) target = FindNearUnit();
    if (kind == UnitKind::Army) strikeAsArmy();
    if (kind == UnitKind::Hero) strikeAsHero();
}

void CBattleUnit::strikeAsHero() {
    if (side == Side::Player) scene->fever->doActionFeverPoint(3);
    // A hero whose id has no entry plays his attack without any effect on others.
    if (id >= 1 && id <= std::ssize(heroStrikes)) heroStrikes[id - 1](*this);
}

// ---- Armies

void CBattleUnit::strikeAsArmy() {
    constexpr int skillThatIsShot = 10, fireBreather = 97, forgeNoble = 510;
    // There is no return here, so the last blow of a unit that spends itself is still dealt below.
    if (actionType == ActionType::SpendsItself) {
        pendingDamage = maxHp;
        SetDeadAction();
    }
    // A chosen skill takes the place of the blow. Skill 10 is the exception and goes on to the
    // ordinary strike.
    if (chosenSkill && chosenSkill->id != skillThatIsShot) {
        drawArmyActionEffect(*this);
        collision_army_skills();
        // Clearing it makes the next event an ordinary blow again; the unit with id 97 keeps the
        // skill of its first slot chosen instead.
        chosenSkill = id == fireBreather && !skills.empty() ? skills.front().data : nullptr;
        return;
    }

    if (isNoble() && target && target->isNoble()) doEventVoice(target->id);
    if (isNoble() && id == forgeNoble) {
        // The centre lies half his range ahead: with an attackRange of 200, that is 100 in front
        // of him.
        siegeAim = position() + Vec2{attackRange / 2 * static_cast<float>(forwardOf(side)), 0};
        return SetAttackMultiDamage(Splash::AheadWeakening, 50);
    }
    if (isNoble() && id == ArmyId::RaidBoss) {
        // The boss spares a target that is casting a skill. Any other fighter is pushed back by
        // 100, and the ordinary strike then follows.
        if (!target || target->action == ActionCode::Skill) return;
        if (target->isFighter()) target->setPosition(target->position() - Vec2{100, 0});
        scene->mapLayer->setWaveBG(0, 5, 0.2f);
    }
    if (armyClass == SoldierClass::Elite && (id == 102 || id == 108)) drawArmyActionEffect(*this);

    if (armyType == ArmyType::Melee) return strikeInMelee();
    if (armyType != ArmyType::Ranged && armyType != ArmyType::Magic) return;
    playSound(*this, attackSoundOf(*this));
    AddFire();
}

void CBattleUnit::strikeInMelee() {
    if (!target) return;
    playSound(*this, attackSoundOf(*this));
    float x = position().x;
    // Measured again at the moment of the hit, as the target may have moved since the swing began.
    // With a target 60 wide, a range of 40 and an own width of 50, gaps below 120 are reached.
    bool reaches = std::trunc(gapToTarget(*this)) < target->bodySize.width / 2 + attackRange + bodySize.width;
    // For a gate the gap does not count, only how near the attacker has come to that end of the
    // field.
    if (target->kind == UnitKind::Gate)
        reaches =
            side == Side::Enemy ? x <= Width + Field::gateFront : x >= static_cast<float>(scene->mapWidth - Width);
    if (!reaches) return;
    if (!rolls(conditions[ConditionType::SplashChance])) return AddDamage(damagePercent);
    siegeAim = target->position();
    SetAttackMultiDamage(Splash::Around, multiHitRange);
}

/// A noble of the player's has a line for up to three rivals, and says each once.
void CBattleUnit::doEventVoice(int otherId) {
    // By noble.
    constexpr std::array<int, 3> rivals[] = {{502, 503},      {501, 503, 507}, {501, 502},      {505, 507, 511},
                                             {504, 508, 512}, {504, 509, 510}, {502, 504, 512}, {505, 507, 511},
                                             {506, 507, 512}, {506, 507, 511}, {504, 508, 510}, {505, 507, 509}};
    int row = id - ArmyId::FirstNoble;
    if (side != Side::Player || row < 0 || row >= std::ssize(rivals)) return;
    // hasSaid_ is touched only when the rival matches, so the other lines stay available. Noble
    // 501 plays 800 for his first rival and 900 for his second; a 0 fills the rows of those with
    // only two.
    for (int line = 0; line < std::ssize(hasSaid_); ++line)
        if (rivals[row][line] == otherId && !std::exchange(hasSaid_[line], true))
            game().PlayVocTalk(id + 299 + 100 * line);
}

// ---- Splashes

std::vector<CBattleUnit*> CBattleUnit::FindAttackDamages(int reach, bool behindToo) const {
    // Victims are gathered before any of them is hit, so whatever a hit does to the list of units
    // cannot upset this walk.
    const auto forward = static_cast<float>(forwardOf(side));
    // Reach counts from siegeAim, while "behind" is judged from the unit's own x. With a reach of
    // 100, an own width of 40 and a victim's halfWidth of 20, victims up to 140 away from the aim
    // are hit.
    float x = position().x, span = static_cast<float>(reach) + bodySize.width / 2;
    bool isMelee = kind == UnitKind::Army && armyType == ArmyType::Melee;
    // A gate is also hit when its centre lies out of reach, provided the attacker's reach comes
    // near the enemy's end. Melee soldiers must have walked there themselves.
    bool reachesGate = scene->isNearEnemyEnd(side, x + (isMelee ? 0 : std::trunc(span)) * forward);

    std::vector<CBattleUnit*> found;
    const UnitList& units = scene->units;
    for (int i = 0; i < units.size(); ++i) {
        const UnitSpot& spot = units.spots()[i];
        if (spot.side == side || (!behindToo && (spot.x - x) * forward < 0)) continue;
        if (span + spot.halfWidth < std::abs(siegeAim.x - spot.x) && !(spot.kind == UnitKind::Gate && reachesGate))
            continue;
        if (CBattleUnit* other = units[i]; other->alive && !other->godTime && !other->untargetable)
            found.push_back(other);
    }
    return found;
}

/// Each victim becomes the target in turn, and the last one is meant to stay it.
void CBattleUnit::SetAttackMultiDamage(Splash mode, int reach) {
    constexpr int weakeningKey = 66;
    bool around = mode == Splash::Around || mode == Splash::AroundLesser;
    const CBattleUnit* aimedAt = target;
    // Splashes ahead use attackRange; those around use the given reach, or 50 when it is below 1.
    for (CBattleUnit* victim : FindAttackDamages(!around ? whole(attackRange) : reach >= 1 ? reach : 50, around)) {
        target = victim;
        bool isBystander = mode == Splash::AroundLesser && victim != aimedAt;
        AddDamage(isBystander ? conditions[ConditionType::AlwaysSplash] : damagePercent);
        // AddDamage has just set the marker, so this has to come after it.
        if (isBystander) victim->damageMarker = DamageMarker::Normal;

        int weakening = conditions[ConditionType::SplashWeakens];
        if (mode != Splash::AheadWeakening || weakening < 1) continue;
        // The key finds the weakening of an earlier splash; only its time is renewed, so repeated
        // splashes do not add up.
        if (CCondition* known = victim->conditions.findFrom(weakeningKey))
            known->remaining = multiHitDuration;
        else
            victim->conditions.add({.type = ConditionType::Vulnerable,
                                    .remaining = multiHitDuration,
                                    .value = static_cast<float>(weakening),
                                    .sourceKey = weakeningKey});
    }
}
