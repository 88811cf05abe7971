/*
 * Works out what one hit costs its victim. AddDamage sends a Blow through armour, army types,
 * guards, bonuses, reductions, dodging, draining, the reward for a kill and the critical roll, and
 * queueDamage then adds the result to the victim's pendingDamage; hp itself is not lowered here.
 * What the victim gives back lands on the attacker's pendingDamage in the same pass. AddFireDamage
 * is the short way for fires, to which only halving and armour apply.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/Percentages.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>

namespace {

using Type = ConditionType;

void playSound(int sound) { game().PlayEffect(sound); }

/// A condition and the ability that does the same.
int totalOf(const CBattleUnit& unit, Type type, Ability ability) {
    return whole(static_cast<float>(unit.conditions[type]) + unit.ability(ability));
}

int64_t attackOf(const CBattleUnit& unit) {
    // Raised first and then lowered: 1000 with 50 percent up and 20 percent down gives 1200, not
    // 1300.
    return loweredBy(raisedBy(unit.attack, unit.conditions[Type::AttackUp]), unit.conditions[Type::AttackDown]);
}

int64_t defenceOf(const CBattleUnit& unit) {
    return loweredBy(raisedBy(unit.defence, unit.conditions[Type::DefenceUp]), unit.conditions[Type::DefenceDown]);
}

int64_t throughArmour(int64_t attack, int64_t defence) {
    constexpr int64_t halvingDefence = 3000;
    // A defence of 3000 halves the attack; 1000 against 1500 leaves 666. Negative defence counts
    // as 0, so the result never exceeds the attack. Multiplying first keeps the integer division
    // from losing more than the last fraction.
    return attack * halvingDefence / (std::max<int64_t>(defence, 0) + halvingDefence);
}

int64_t afterHalving(const CBattleUnit& victim, int64_t damage) {
    // halvingPercent is the share taken off: with 30, a damage of 100 becomes 70.
    return victim.halvesDamage ? _sectioni64(damage, 100 - victim.halvingPercent) : damage;
}

void queueDamage(CBattleUnit& victim, int64_t damage, DamageMarker marker) {
    // Hits that arrive before the loss is taken add up, while the marker is that of the last one.
    victim.pendingDamage += damage;
    victim.damageMarker = marker;
    ActionWhite(victim);
    if (damage > 30000) logLine("damage warrning!");
}

void recordHit(CBattleUnit& victim, HitKind kind, int effect, int source) {
    victim.hitKind = kind;
    victim.hitEffect = effect;
    victim.hitSource = source;
}

bool beats(ArmyType one, ArmyType other) {
    using enum ArmyType;
    return (one == Melee && other == Ranged) || (one == Ranged && other == Magic) || (one == Magic && other == Melee);
}

/// One hit on its way from the attacker's strength to the victim's loss. The order of its steps matters: each rounds.
struct Blow {
    CBattleUnit& attacker;
    CBattleUnit& victim;
    int64_t damage = 0;
    DamageMarker marker = DamageMarker::Normal;

    void raise(int percent) { damage = raisedBy(damage, percent); }
    void lower(int percent) { damage = loweredBy(damage, percent); }
    void raiseIf(bool applies, Type bonus) {
        if (applies) raise(attacker.conditions[bonus]);
    }

    void pierceArmour(int percent) {
        // A percent below 1 takes the full attack.
        int64_t strength = percent >= 1 ? attacker.GetDamagePoint(percent) : attackOf(attacker);
        // Penetration lowers the defence before the armour formula: 4000 pierced by 50 percent
        // counts as 2000, so an attack of 1000 leaves 600. The cap of 75 always keeps a quarter of
        // the defence.
        int penetration = std::min(totalOf(attacker, Type::Penetration, Ability::Penetration), 75);
        damage = std::max<int64_t>(throughArmour(strength, loweredBy(defenceOf(victim), penetration)), 1);
    }

    void compareArmyTypes() {
        if (attacker.kind != UnitKind::Army || victim.kind != UnitKind::Army) return;
        // Skips the advantage and disadvantage as well as the three bonuses against single army
        // types below.
        if (attacker.conditions[Type::IgnoresArmyType] != 0) return;
        if (beats(attacker.armyType, victim.armyType)) {
            raise(50);
            marker = DamageMarker::Strong;
        } else if (beats(victim.armyType, attacker.armyType)) {
            lower(50);
            marker = DamageMarker::Weak;
        }
        raiseIf(victim.armyType == ArmyType::Melee, Type::DamageToMelee);
        raiseIf(victim.armyType == ArmyType::Ranged, Type::DamageToRanged);
        raiseIf(victim.armyType == ArmyType::Magic, Type::DamageToMagic);
    }

    void meetGuards() {
        constexpr int longestMelee = 150, thornsReach = 100;
        int distance = whole(attacker.attackRange);
        // A hero who can shoot may also strike from close by.
        if (attacker.kind == UnitKind::Hero && distance > longestMelee) {
            float front =
                attacker.position().x + attacker.bodySize.width * static_cast<float>(forwardOf(attacker.side));
            distance = whole(std::abs(front - victim.position().x));
        }
        // A distance of exactly 150 still counts as melee.
        int guard = victim.conditions[distance > longestMelee ? Type::RangedGuard : Type::MeleeGuard];
        lower(guard);
        if (distance > longestMelee && guard >= 1) playSound(BattleSound::ShotDeflected);
        // Thorns take their share of the damage as it stands here, after the guard but before the
        // bonuses: 20 percent of 400 gives back 80.
        if (distance > thornsReach || victim.conditions[Type::Thorns] < 1) return;
        playSound(BattleSound::Thorns);
        attacker.pendingDamage = _sectioni64(damage, victim.conditions[Type::Thorns]);
        attacker.damageMarker = DamageMarker::Normal;
    }

    void addBonuses(int& sameTargetCount) {
        // At exactly half of maxHp neither of these two applies.
        raiseIf(victim.hp < victim.maxHp / 2, Type::DamageToWounded);
        raiseIf(victim.hp > victim.maxHp / 2, Type::DamageToHealthy);
        if (victim.conditions[Type::OnlyMagicHurts] >= 1) {
            playSound(BattleSound::Thorns);
            // The steps that follow still work on this 1, so DamageByDefence can lift it again.
            if (attacker.armyType != ArmyType::Magic) damage = 1;
        }
        if (!victim.isNoble()) raise(whole(attacker.ability(Ability::DamageToCommon)));
        // Each raise works on the result of the one before: two bonuses of 50 percent turn 1000
        // into 2250, not 2000.
        if (victim.civil == Civil::Europe) raise(totalOf(attacker, Type::DamageToEurope, Ability::DamageToEurope));
        if (victim.civil == Civil::Asia) raise(totalOf(attacker, Type::DamageToAsia, Ability::DamageToAsia));
        if (victim.civil == Civil::America) raise(totalOf(attacker, Type::DamageToAmerica, Ability::DamageToAmerica));
        if (victim.id >= ArmyId::FirstMonster)
            raise(totalOf(attacker, Type::DamageToMonsters, Ability::DamageToMonsters));
        raiseIf(victim.isNoble(), Type::DamageToNobles);
        raiseIf(victim.kind == UnitKind::Hero, Type::DamageToHeroes);
        raiseIf(victim.armyClass == SoldierClass::Common, Type::DamageToCommon);
        raiseIf(victim.rank < attacker.rank, Type::DamageToLowerRank);
        raise(attacker.conditions[Type::DamageUp]);
        if (int focus = attacker.conditions[Type::Focus]; focus >= 1) {
            // The count is passed by reference, so the cap is written back to the unit. A focus of
            // 5 gives 20 percent at a count of 4 and at most 50.
            sameTargetCount = std::min(sameTargetCount, 10);
            raise(focus * sameTargetCount);
        }
        // Takes the victim's bare defence, without its conditions, and comes last so that the
        // bonuses above do not multiply it.
        if (int share = attacker.conditions[Type::DamageByDefence]; share >= 1)
            damage += _section(victim.defence, share);
    }

    void meetReductions() {
        lower(totalOf(victim, Type::DamageReduction, Ability::DamageReduction));
        if (victim.rank > attacker.rank) lower(victim.conditions[Type::LowerRankGuard]);
    }

    void strikeBack(int64_t strength, int percent) {
        if (percent < 1) return;
        int64_t amount = _sectioni64(strength, percent);
        // Goes straight to pendingDamage and not through AddDamage, so a counter blow can be
        // neither dodged nor answered in turn.
        attacker.pendingDamage += amount;
        attacker.damageMarker = DamageMarker::Normal;
        if (_META_INFO* stats = victim.stats()) stats->dealtDamage += amount;
    }

    bool isDodged() {
        // A sure hit also spares the attacker the counter blow for a dodge.
        if (attacker.conditions[Type::SureHit] >= 1) return false;
        // However much dodge comes together, the chance stays at 60 at most.
        int chance = std::min(totalOf(victim, Type::Dodge, Ability::Dodge) + victim.dodge, 60);
        if (chance <= getRand(100, 0)) return false;
        strikeBack(victim.GetDamagePoint(100), victim.conditions[Type::DodgeCounter]);
        // DodgePierce turns a dodge that has succeeded into a hit of three times the damage. The
        // counter blow above has been dealt by then.
        if (attacker.conditions[Type::DodgePierce] <= getRand(100, 0)) return true;
        damage *= 3;
        return false;
    }

    void healAttacker(int64_t base, int percent) {
        if (percent >= 1) attacker.heal(attacker, std::max<int64_t>(_sectioni64(base, percent), 1));
    }

    void drainAndReflect() {
        // Life steal and reflection are reckoned before Vulnerable, Marked and the critical roll,
        // so those do not increase them.
        healAttacker(damage, totalOf(attacker, Type::LifeSteal, Ability::LifeSteal));
        // The condition is the victim's, but the share is of the attacker's own maxHp, with 1000
        // as the limit.
        if (int drain = victim.conditions[Type::HeartDrain]; drain >= 1)
            attacker.heal(attacker, std::min<int64_t>(_sectioni64(attacker.maxHp, drain), 1000));
        // Gates may heal from a hit but take nothing back for it.
        if (attacker.kind == UnitKind::Gate) return;
        strikeBack(damage, totalOf(victim, Type::Reflection, Ability::Reflection));
        strikeBack(victim.GetDamagePoint(100), victim.conditions[Type::Counter]);
    }

    void rewardKill() {
        if (victim.conditions[Type::DeathCurse] >= 1) {
            // Spent at once, so that one curse takes one attacker with it.
            victim.conditions.spend(Type::DeathCurse);
            attacker.pendingDamage = attacker.hp;
            attacker.damageMarker = DamageMarker::Strong;
            drawOnField(attacker, "effect_death", "death");
            playSound(BattleSound::DeathCurse);
        }
        healAttacker(attacker.maxHp, attacker.conditions[Type::HealOnKill]);
        // Changes attack itself and not a condition, so kills build on each other: two at 10
        // percent turn 100 into 121.
        attacker.attack = raisedBy(attacker.attack, attacker.conditions[Type::AttackOnKill]);
    }

    void rollCritical() {
        int chance = attacker.critical + attacker.conditions[Type::Critical];
        // Without any chance there is no roll at all.
        if (chance < 1 || chance <= getRand(100, 0)) return;
        damage *= 2;
        victim.gauge->noteCritical();
    }
};

}  // namespace

// The attack with its conditions, before any armour: 800 at 150 percent gives 1200.
int64_t CBattleUnit::GetDamagePoint(int percent) const { return _sectioni64(attackOf(*this), percent); }

void CBattleUnit::AddDamage(int percent, HitLook look, int effect) {
    if (!target || !target->alive) return;
    CBattleUnit& victim = *target;
    if (victim.kind == UnitKind::Gate && scene->battleMode == BattleMode::DefenceStage) return;
    if (victim.godTime) return drawHitEffect_God(victim);
    // The noble's answer has already begun when this returns true; nothing of the hit remains.
    if (victim.isNoble() && victim.FindArmySK()) return;

    Blow blow{*this, victim};
    blow.pierceArmour(percent);
    blow.compareArmyTypes();
    blow.meetGuards();
    blow.addBonuses(sameTargetCount_);
    blow.meetReductions();
    // Ends the hit before draining, reflection and the reward for a kill.
    if (blow.isDodged()) return victim.gauge->ActDog();
    blow.drainAndReflect();
    blow.raise(victim.conditions[Type::Vulnerable]);
    blow.raise(victim.conditions[Type::Marked]);
    // Judged by the damage so far, before the critical roll and the halving.
    if (blow.damage >= victim.hp) blow.rewardKill();
    blow.rollCritical();

    // The two special percents replace only the amount; the steps above have run for them too,
    // with their healing and counter blows.
    int64_t damage = percent == kills ? victim.hp : percent == leavesOneHp ? victim.hp - 1 : blow.damage;
    damage = std::max<int64_t>(afterHalving(victim, damage), 1);
    if (_META_INFO* own = stats()) own->dealtDamage += damage;
    // The cast below relies on HitKind and UnitKind having matching values for all kinds that get
    // there.
    if (look == HitLook::Plain)
        recordHit(victim, HitKind::Army, 0, id);
    else
        recordHit(victim, isNoble() ? HitKind::Noble : HitKind{static_cast<int>(kind)},
                  kind == UnitKind::Hero ? effect : static_cast<int>(armyType), id);
    queueDamage(victim, damage, blow.marker);
}

int64_t CBattleUnit::AddFireDamage(int64_t value, int fireKind) {
    constexpr int flameOfThirdHero = 3;
    // Called on the victim. Halving comes before armour here, while AddDamage does it last: a
    // value of 1000, halved by 50 percent and met by a defence of 3000, leaves 250.
    int64_t damage = throughArmour(afterHalving(*this, value), defenceOf(*this));
    if (fireKind == flameOfThirdHero) {
        drawHitEffect_Hero(*this, 3, 1);
    } else if (fireKind == FireKind::Tornado) {
        recordHit(*this, HitKind::Hero, 1, 3);
    } else if (fireKind == FireKind::BuffAura) {
        drawHitEffect_Hero(*this, 1, 1);
        recordHit(*this, HitKind::Hero, 2, 1);
    } else {
        recordHit(*this, HitKind::Army, 0, 0);
    }
    queueDamage(*this, damage, DamageMarker::Normal);
    // No dealtDamage is credited here; the caller gets the amount instead.
    return damage;
}
