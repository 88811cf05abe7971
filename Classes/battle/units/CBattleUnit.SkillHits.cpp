/*
 * Carries out what a unit's chosen skill does to its target at the moment it lands. There is one
 * entry for ordinary skills and one for those of nobles, and each reads `conditionKind` in a
 * numbering of its own. Both wrap caster, target and the skill's numbers in a `SkillHit` and pick
 * one of its steps. Damage goes through `AddDamage` or straight into `pendingDamage`, and lasting
 * effects become entries in the target's conditions. `target` and `chosenSkill` must be set
 * before; without them nothing happens.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

using Type = ConditionType;

/// The kinds of skill that put the condition of their own number, and nothing special.
enum class Plain {
    // Puts the condition on any target, friend or enemy, without a hit.
    Puts,
    HelpsAllies,  // and hits enemies instead
    HitsAndPuts,
    HitsAndSlows,  // those who can be stopped
};
// Both ends of a range are included, and the number is also that of the condition. So 12 lies in
// 10 to 14, helps allies and puts condition 12. Numbers in the gaps, such as 25 or 43 to 47, go on
// to the switch in `setNormalCondition`.
constexpr struct {
    int first, last;
    Plain rule;
} plainKinds[] = {
    {7, 7, Plain::Puts},          {8, 8, Plain::HelpsAllies},   {9, 9, Plain::Puts},
    {10, 14, Plain::HelpsAllies}, {15, 16, Plain::HitsAndPuts}, {17, 18, Plain::HitsAndSlows},
    {19, 20, Plain::HelpsAllies}, {21, 21, Plain::HitsAndPuts}, {22, 22, Plain::HelpsAllies},
    {23, 24, Plain::HitsAndPuts}, {26, 26, Plain::HitsAndPuts}, {27, 28, Plain::Puts},
    {29, 29, Plain::HelpsAllies}, {30, 42, Plain::Puts},        {48, 52, Plain::Puts},
    {66, 67, Plain::Puts},
};

/// What a caster's chosen skill can do to his target.
struct SkillHit {
    // Dereferences target and skill, so both must have been checked before one is made.
    explicit SkillHit(CBattleUnit& unit)
        : caster(unit),
          target(*unit.target),
          seconds(unit.chosenSkill->durationTime),
          longer(static_cast<float>(seconds + 0.7)),
          period(unit.chosenSkill->desireTime),
          value(unit.chosenSkill->value) {}

    CBattleUnit& caster;
    CBattleUnit& target;
    const float seconds;
    const float longer;  // most conditions of nobles last so long
    // The interval for poison, healing over time and splash chance.
    const float period;
    // Its meaning depends on the step: a percentage of the attack for a hit, of the caster's hit
    // points for a drain, a distance for a dash.
    const int value;

    // A value of 0 equals `fullAttack`, and then this does the same as `hitPlainly`.
    void hit() { caster.AddDamage(value); }
    void hitPlainly() { caster.AddDamage(CBattleUnit::fullAttack); }
    bool isStoppable() const { return target.conditions[Type::Unstoppable] < 1; }

    void put(Type type) { put(type, seconds, value); }
    void put(Type type, float duration, int64_t amount, float interval = 0) {
        target.conditions.add(
            {.type = type, .remaining = duration, .value = static_cast<float>(amount), .interval = interval});
    }
    // Renews a running condition instead of adding a second: one with 2 seconds left starts again
    // at the skill's full time and value.
    void refresh(Type type) {
        CCondition* known = target.conditions.find(type);
        if (!known) return put(type);
        known->remaining = seconds;
        known->value = static_cast<float>(value);
    }
    // The mark gets the same duration as the condition, so both run out together.
    void putMarked(Type type, std::string_view figure, std::string_view animation, float y = 35) {
        put(type);
        drawMark(target, figure, animation, y, seconds);
    }

    // A helping skill that meets an enemy is a plain hit and leaves no condition. A slowing one
    // always hits, but leaves its condition only on those who can be stopped.
    void applyPlain(Type type, Plain rule) {
        bool missesAlly = rule == Plain::HelpsAllies && target.side != caster.side;
        if (missesAlly || rule == Plain::HitsAndPuts || rule == Plain::HitsAndSlows) hitPlainly();
        if (missesAlly || (rule == Plain::HitsAndSlows && !isStoppable())) return;
        // Needs the flag as well as the condition, so it can't go through `put` alone.
        if (type == Type::GodTime) return protect();
        put(type, seconds, type == Type::Super ? 0 : value);
    }

    // `canBeHurt` looks at the flag, while the condition carries the duration. One without the
    // other would protect nobody, or have no time set here.
    void protect() {
        put(Type::GodTime, seconds, 0);
        target.godTime = true;
    }

    /// Answers whether the target may be stunned or thrown after the hit.
    bool hitHard() {
        // An invulnerable target is neither hit nor stunned.
        if (target.godTime) return false;
        hit();
        return target.canBeStunned();
    }

    void stun() {
        if (hitHard()) target.stun(seconds);
    }

    // The distance is 300 and up to `spread` more, so a spread of 150 throws by 300 to 450.
    void knockBack(int spread) {
        // `hitHard` deals the damage and therefore stands last: blocks and the dead aren't even
        // hit.
        if (target.kind == UnitKind::Block || !target.alive || !hitHard()) return;
        // A frozen skeleton couldn't show the throw.
        target.skeleton->setFrozen(false);
        target.actionTimer = seconds;
        target.SetKnockBack(spread, 300);
    }

    void throwLater() {
        if (!target.isFighter()) return;
        target.stagger(seconds);
        // Captures the unit itself and not this `SkillHit`, which is long gone when the call
        // comes.
        auto SetAfterKnockBack = [&victim = target] { victim.SetKnockBack(150, 300); };
        callAfter(seconds, &target, SetAfterKnockBack);
    }

    void shackle() {
        // Callers hit first, so an unstoppable target still takes damage but gets no condition,
        // mark or sound.
        if (!isStoppable()) return;
        putMarked(Type::Shackled, "WarObject5007_noscreen", "shackle");
        game().PlayEffect(BattleSound::Shackle);
    }

    void drain() {
        // Measured by the caster's own hit points, not by his attack: with 20000 and a value of 5
        // the target is charged 1000, and the caster is healed by as much.
        int64_t amount = _sectioni64(caster.maxHp, value);
        target.pendingDamage = amount;
        caster.heal(caster, amount);
    }

    void inspire() {
        // The key combines the caster's id with the kind of condition. Casting again replaces the
        // earlier entry from that id, while casters with other ids add theirs beside it.
        int key = caster.id * conditionTypeCount + static_cast<int>(Type::AttackUp);
        target.conditions.removeFrom(key);
        target.conditions.add(
            {.type = Type::AttackUp, .remaining = seconds, .value = static_cast<float>(value), .sourceKey = key});
    }

    void warp() {
        bool leadsOn = caster.id == ArmyId::Knight || (caster.id == 1 && target.action != ActionCode::Attack);
        float x = caster.position().x;
        // Moves the goal of an elite forward to the caster, never back. For the player, a goal of
        // 500 becomes 800 with the caster at 800, and stays 500 with him at 300. Otherwise the
        // fetched unit might turn round to walk to its old goal.
        if (target.armyClass == SoldierClass::Elite && leadsOn)
            target.marchPoint.x =
                caster.side == Side::Player ? std::max(target.marchPoint.x, x) : std::min(target.marchPoint.x, x);
        caster.warp(target);
    }

    void execute() {
        bool isArmy = target.kind == UnitKind::Army;
        bool inCrevice = caster.scene->battleMode == BattleMode::TimeCrevice;
        // Blocks are spared, and so is the raid boss, except in the time crevice.
        if (target.kind == UnitKind::Block || (isArmy && !inCrevice && target.id == ArmyId::RaidBoss)) return;
        // Heroes, gates, nobles and everybody in the crevice take a hit of 300 percent instead of
        // dying outright.
        if (!isArmy || inCrevice || target.isNoble()) return caster.AddDamage(300);
        // Exactly what the target has left, so neither attack nor defence matters.
        target.pendingDamage = target.hp;
        target.damageMarker = DamageMarker::Strong;
        drawOnField(target, "effect_death", "death");
    }

    void dashBack() {
        int x = whole(caster.position().x);
        // Moves the caster towards his own end, but not past the margin: a player's unit at 500
        // with a value of 200 lands at 300.
        x = caster.side == Side::Player ? std::max(x - value, Field::margin)
                                        : std::min(x + value, caster.scene->mapWidth - Field::margin);
        caster.setPosition(static_cast<float>(x), caster.position().y);
    }
};

}  // namespace

void CBattleUnit::setNormalCondition() {
    if (!target || !chosenSkill) return;
    SkillHit skill(*this);
    CBattleUnit& other = skill.target;
    int number = chosenSkill->conditionKind;
    // The table comes first, so the switch below sees only numbers that no range covers.
    for (auto [first, last, rule] : plainKinds)
        if (number >= first && number <= last) return skill.applyPlain(Type{number}, rule);

    switch (ArmySkillKind{number}) {
        using enum ArmySkillKind;
        case Damage:
            return skill.hit();
        case Stun:
        case LongStun:
            return skill.stun();
        case KnockBack:
            return skill.knockBack(150);
        case Heal:
            // Healing is measured by the caster's attack, with his conditions.
            return heal(other, GetDamagePoint(skill.value));
        case Shackle:
            skill.hitPlainly();
            return skill.shackle();
        case GiantSlayer:
            for (Type type : {Type::DamageToNobles, Type::DamageToMonsters, Type::DamageToHeroes}) skill.put(type);
            return;
        case InspireMages:
            // Anybody but an ordinary mage gets nothing, not even a hit.
            if (other.armyType == ArmyType::Magic && !other.isNoble()) skill.put(Type::AttackUp);
            return;
        case Drain:
            return skill.drain();
        case HitAndHeal:
            skill.hitPlainly();
            // The caster's gain is a share of his own `maxHp` and doesn't depend on the damage
            // done.
            return heal(*this, _sectioni64(maxHp, skill.value));
        case HealAndInspire:
            heal(other, GetDamagePoint(skill.value));
            return skill.inspire();
        case Poison:
            if (other.godTime || other.kind == UnitKind::Block) return;
            // Fixed when it is cast, from the bare attack: 400 with a value of 25 gives 100. The
            // nobles' poison uses `GetDamagePoint`, which counts the caster's conditions too.
            return skill.put(Type::Poison, skill.seconds, _sectioni64(attack, skill.value), skill.period);
        case AntiHeal:
            if (other.isFighter()) skill.putMarked(Type::HealDown, "effect_debuff_antiheal", "effect_debuff_antiheal");
            return;
        case DeathHeal:
            if (other.kind != UnitKind::Army || other.isNoble()) return;
            return skill.putMarked(Type::HealHurts, "effect_debuff_deathheal", "effect_debuff_deathheal");
        case HeartDrain:
            skill.hitPlainly();
            // Gates and blocks are hit as well, but only fighters get the condition.
            if (!other.isFighter()) return;
            return skill.putMarked(Type::HeartDrain, "effect_debuff_heartdrain", "effect_debuff_deathheal",
                                   other.bodySize.height);
        case Freeze:
            if (!skill.isStoppable()) return;
            // Not a standstill but two slowdowns, of attack and of step, with the same value and
            // time.
            skill.put(Type::AttackSpeedDown);
            return skill.put(Type::MoveSpeedDown);
        default:
            return;
    }
}

void CBattleUnit::setNoblessCondition() {
    constexpr int sunNoble = 512;
    if (!target || !chosenSkill) return;
    SkillHit skill(*this);
    CBattleUnit& other = skill.target;
    switch (NobleSkillKind{chosenSkill->conditionKind}) {
        case NobleSkillKind::Damage:
        case NobleSkillKind::HeavyDamage:
            return skill.hit();
        case NobleSkillKind::Stun:
            return skill.stun();
        case NobleSkillKind::KnockBack:
            return skill.knockBack(150);
        case NobleSkillKind::WideKnockBack:
            return skill.knockBack(250);
        case NobleSkillKind::PoisonStun:
            if (other.godTime) return;
            // The reeling lasts a fixed 5 seconds. The poison follows even if the target can't be
            // stunned.
            if (skill.hitHard()) other.stagger(5);
            return skill.put(Type::Poison, skill.longer, GetDamagePoint(skill.value), skill.period);
        case NobleSkillKind::Warp:
            return skill.warp();
        case NobleSkillKind::DefenceUp:
            return skill.refresh(Type::DefenceUp);
        case NobleSkillKind::GodTime:
            return skill.protect();
        case NobleSkillKind::AttackUp:
            return skill.refresh(Type::AttackUp);
        case NobleSkillKind::AttackSpeedUp:
            return skill.put(Type::AttackSpeedUp, skill.seconds, 0);
        // Falls through on purpose, so rage raises both attack and speed.
        case NobleSkillKind::Rage:
            skill.put(Type::AttackUp, skill.longer, other.attack);
            drawRage(other, kind);
            [[fallthrough]];
        case NobleSkillKind::MoveSpeedUp:
            // `speedOf` reads the value as a percentage, so a unit with speed 60 gains 60 percent,
            // that is 36.
            return skill.put(Type::MoveSpeedUp, skill.longer, whole(other.moveSpeed));
        case NobleSkillKind::Heal:
            heal(other, attack);
            if (id == sunNoble) drawOnUnit(other, "WarUnit512_sk01_hit", "sk01_hit", center);
            return;
        case NobleSkillKind::KnockUp:
            // Blocks are ruled out before the hit, so they take no damage from it.
            if (other.kind != UnitKind::Block && skill.hitHard()) other.knockUp();
            return;
        case NobleSkillKind::StunThenThrow:
            // Unlike `hitHard`, this doesn't ask about `godTime` before dealing the damage.
            AddDamage(skill.value, HitLook::Plain);
            if (other.canBeStunned()) skill.throwLater();
            return;
        case NobleSkillKind::Weaken:
            skill.hitPlainly();
            return skill.put(Type::Vulnerable, skill.longer, skill.value);
        case NobleSkillKind::Execute:
            return skill.execute();
        case NobleSkillKind::Dash:
            return skill.dashBack();
        case NobleSkillKind::TrapThenThrow:
            if (!skill.hitHard()) return;
            skill.throwLater();
            return drawTrap(other, skill.seconds);
        case NobleSkillKind::Shackle:
            skill.hit();
            return skill.shackle();
        case NobleSkillKind::SlowAttacks:
            skill.hit();
            // The damage is already dealt; an unstoppable target is spared only the slowdown.
            if (!skill.isStoppable()) return;
            skill.put(Type::AttackSpeedDown, skill.longer, skill.value);
            return drawOnUnit(other, "WarUnit502_noscreen", "sk01_hit", 35);
        case NobleSkillKind::HealOverTime:
            return skill.put(Type::HealOverTime, skill.longer, skill.value, skill.period);
        case NobleSkillKind::Splash:
            skill.hit();
            // The skill's value went into the hit; the chance itself is always 100.
            return skill.put(Type::SplashChance, skill.longer, 100, skill.period);
        default:
            return;
    }
}
