/*
 * Carries out the moment a skill lands. Both collision methods read the skill from a field of the
 * caster, hand Fire skills to the scene's fires, and otherwise list candidates and treat those
 * inside the skill's area one at a time, with target pointing at the current one. Army skills
 * leave the effect to the condition setters and then repeat it for the riders in triggeredSkills.
 * Hero skills look up a row in a table of rules and apply it to each unit. The field with the
 * skill must therefore be set before the collision runs.
 */
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/skills/BattleFires.h"
#include "Classes/battle/units/Percentages.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

// ---- Army skills

namespace {

/// Whom a skill for one unit is meant for.
std::vector<CBattleUnit*> aimedAt(const CBattleUnit& caster, int sight) {
    // A living target is kept, and FindNearUnit is asked only without one. The result holds one
    // unit or none, so callers can loop over it like a list from FindUnitType.
    CBattleUnit* unit = caster.target && caster.target->alive ? caster.target.get() : caster.FindNearUnit(sight);
    if (!unit) return {};
    return {unit};
}

// The condition setters take no arguments, so the unit is handed over through target, and
// chosenSkill must already be the skill to apply.
void applyChosenSkill(CBattleUnit& caster, CBattleUnit* unit) {
    caster.target = unit;
    caster.isNoble() ? caster.setNoblessCondition() : caster.setNormalCondition();
}

}  // namespace

void CBattleUnit::collision_army_skills() {
    // This reference keeps the main skill at hand while the rider loop below puts other records
    // into chosenSkill.
    RefPtr<CArmySkillData> skill = chosenSkill;
    if (!skill) return;
    if (int power = conditions[ConditionType::SkillPower]; power > 0) skill->value += _section(skill->value, power);
    // A fire is only laid here and nobody is hit yet. An AimedZone goes to holdPoint, the others
    // start where the caster stands.
    if (skill->bObject == SkillForm::Fire)
        return scene->fires->AddFire(side, deckIndex, *skill, GetDamagePoint(skill->value),
                                     skill->id == FireKind::AimedZone ? holdPoint : position());
    if (skill->bObject != SkillForm::Hit) return;

    bool isAimed = skill->applyType == 0;
    std::vector<CBattleUnit*> candidates = isAimed ? aimedAt(*this, 0) : FindUnitType(skill->target);
    // With nobody to aim at, target becomes null rather than staying on a dead unit, and the next
    // check ends the skill.
    if (isAimed) target = candidates.empty() ? nullptr : candidates.front();
    if (isAimed && !(target && target->alive)) return;

    Rect area = FindRangeType(skill->rangeType, skill->rangeValue);
    std::vector<CBattleUnit*> reached;
    for (CBattleUnit* unit : candidates) {
        // Evasion is rolled once per candidate. A unit that evades never enters reached, so it
        // escapes the riders as well.
        bool evades = rolls(unit->conditions[ConditionType::SkillEvasion]);
        if (evades || !area.contains(unit->position())) continue;
        target = unit;
        if (!unit->alive || !unit->skeleton) continue;
        reached.push_back(unit);
        applyChosenSkill(*this, unit);
    }
    // Riders strike the units the main skill reached, with no new area test or evasion roll: two
    // riders and three reached units make six further applications.
    for (CArmySkillData* rider : triggeredSkills) {
        chosenSkill = rider;
        for (CBattleUnit* unit : reached) applyChosenSkill(*this, unit);
    }
}

// ---- Hero skills

namespace {

/// One skill on one unit.
struct Impact {
    CBattleUnit& hero;
    CBattleUnit& target;
    const CSkillDat& skill;

    /// Conditions outlast the skill's duration a little.
    float seconds() const { return static_cast<float>(skill.durationTime + 0.7); }
    // No sourceKey is given, unlike in applyPassive, whose conditions are withdrawn by that key.
    void put(ConditionType type, float lasts, float value, float interval = 0) const {
        target.conditions.add({.type = type, .remaining = lasts, .value = value, .interval = interval});
    }
};

void quake(const Impact& hit) {
    if (hit.target.canBeStunned()) shakeMap(*hit.hero.scene, {10, 0, 0.5f});
}

// A stun lasts the bare durationTime, without the 0.7 seconds that seconds() adds.
void stun(const Impact& hit) {
    if (hit.target.canBeStunned()) hit.target.stun(hit.skill.durationTime);
}

// The blow is struck here with a plain look, so the table row has Blow::None; any other Blow there
// would strike twice. Units that can't be stunned still take the damage and are only spared the
// push.
void knockBack(const Impact& hit) {
    constexpr int rainOfArrows = 7;
    if (hit.skill.id == rainOfArrows) drawHitEffect_Hero(hit.target, 5, 1);
    hit.hero.AddDamage(hit.skill.value, CBattleUnit::HitLook::Plain);
    if (!hit.target.canBeStunned()) return;
    hit.target.skeleton->setFrozen(false);
    hit.target.SetKnockBack(100, 150);
}

void teleport(const Impact& hit) {
    if (hit.target.action != ActionCode::Entrance) hit.hero.warp(hit.target);
}

void frenzy(const Impact& hit) {
    // These last durationTime + 1, while conditions listed in the table last durationTime + 0.7:
    // for 5 seconds, 6 against 5.7.
    hit.put(ConditionType::Super, hit.skill.durationTime + 1, 0);
    hit.put(ConditionType::AttackSpeedUp, hit.skill.durationTime + 1, 50);
}

void heal(const Impact& hit) {
    // At least 5 percent of the target's full health is restored: with maxHp 20000 and a
    // GetDamagePoint of 600, the heal is 1000.
    hit.hero.heal(hit.target, std::max(hit.hero.GetDamagePoint(hit.skill.value), _sectioni64(hit.target.maxHp, 5)));
    hit.put(ConditionType::DefenceUp, hit.skill.durationTime, 50);
}

void shackle(const Impact& hit) { hit.put(ConditionType::Shackled, hit.seconds(), hit.target.moveSpeed); }

void ignoreArmour(const Impact& hit) { hit.target.pendingDamage = _sectioni64(hit.hero.attack, hit.skill.value); }

// Heroes get twice the value, so 30 gives a hero 60 and other units 30. A fixed row of conditions
// couldn't tell them apart.
void haste(const Impact& hit) {
    auto value = static_cast<float>(hit.target.kind == UnitKind::Hero ? 2 * hit.skill.value : hit.skill.value);
    hit.put(ConditionType::MoveSpeedUp, hit.seconds(), value);
    hit.put(ConditionType::AttackSpeedUp, hit.seconds(), value);
}

struct HeroSkillRule {
    enum class Blow {
        None,
        Plain,
        DoubledWhenSuper,
    };
    enum class Spares {
        Nobody,
        Gods,         // altogether
        Unstoppable,  // of all but the blow
    };
    // Marks a condition that takes the skill's own value, so -1 can't be used as a real value in
    // the table.
    static constexpr int itsValue = -1;
    struct Gift {
        ConditionType type;
        int value;
        float interval = 0;
    };

    HeroSkillKind kind;
    Blow blow;
    Spares spares;
    std::vector<Gift> conditions;
    void (*more)(const Impact&) = nullptr;
};

// Returns a row of a static table, so the pointer stays valid. A kind without a row gives null,
// and collision_skills then applies nothing.
const HeroSkillRule* ruleOf(HeroSkillKind kind) {
    using enum ConditionType;
    using Kind = HeroSkillKind;
    using Blow = HeroSkillRule::Blow;
    using Spares = HeroSkillRule::Spares;
    constexpr int itsValue = HeroSkillRule::itsValue;
    // clang-format off
    static const HeroSkillRule rules[] = {
        {Kind::Damage, Blow::DoubledWhenSuper, Spares::Nobody, {}},
        {Kind::Quake, Blow::Plain, Spares::Gods, {}, quake},
        {Kind::Stun, Blow::Plain, Spares::Gods, {}, stun},
        {Kind::KnockBack, Blow::None, Spares::Gods, {}, knockBack},
        {Kind::Blessing, Blow::None, Spares::Nobody, {{AttackUp, 200}, {HealOverTime, itsValue, 1}, {Grown, 10}}},
        {Kind::Teleport, Blow::None, Spares::Nobody, {}, teleport},
        {Kind::GodShield, Blow::None, Spares::Nobody, {{GodTime, 0}}, [](const Impact& hit) { hit.target.godTime = true; }},
        {Kind::Frenzy, Blow::None, Spares::Nobody, {}, frenzy},
        {Kind::Heal, Blow::None, Spares::Nobody, {}, heal},
        {Kind::Berserk, Blow::None, Spares::Nobody,
         {{DamageReduction, itsValue}, {MoveSpeedUp, 30}, {AttackSpeedUp, 50}, {SkillEvasion, 100}, {Super, 0}}},
        {Kind::Shackle, Blow::Plain, Spares::Unstoppable, {}, shackle},
        {Kind::Mark, Blow::Plain, Spares::Unstoppable, {{Marked, 33}}},
        {Kind::PureDamage, Blow::None, Spares::Nobody, {}, ignoreArmour},
        {Kind::Haste, Blow::None, Spares::Nobody, {}, haste},
        {Kind::EnchantBow, Blow::None, Spares::Nobody, {{EnchantedWeapon, 100}, {SplashChance, 100}}},
        {Kind::Weaken, Blow::Plain, Spares::Nobody, {{AttackDown, 33}, {DefenceDown, 33}}},
        {Kind::MirrorShield, Blow::None, Spares::Nobody,
         {{Shield, itsValue}, {Reflection, itsValue}, {DamageReduction, itsValue}}},
        {Kind::FireSword, Blow::None, Spares::Nobody,
         {{EnchantedWeapon, 0}, {AttackSpeedUp, 50}, {SplashChance, 100}, {DamageToMonsters, itsValue}}},
        {Kind::AntiHeal, Blow::DoubledWhenSuper, Spares::Nobody, {{HealDown, 50}}},
        {Kind::BreakArmour, Blow::Plain, Spares::Nobody, {}, [](const Impact& hit) { hit.put(DefenceDown, 5, 33); }},
    };
    // clang-format on
    const HeroSkillRule* rule = std::ranges::find(rules, kind, &HeroSkillRule::kind);
    return rule == std::end(rules) ? nullptr : rule;
}

void apply(const HeroSkillRule& rule, const Impact& hit) {
    using Blow = HeroSkillRule::Blow;
    using Spares = HeroSkillRule::Spares;
    // Tested before the blow, so a unit in god time gets no damage, no conditions and no mark.
    if (rule.spares == Spares::Gods && hit.target.godTime) return;
    bool doubled = rule.blow == Blow::DoubledWhenSuper && hit.hero.variant == AnimationVariant::SuperWithAura;
    if (rule.blow != Blow::None) hit.hero.AddDamage(doubled ? 2 * hit.skill.value : hit.skill.value);
    // Tested after the blow, so an unstoppable unit takes the damage but neither the conditions
    // nor the mark.
    if (rule.spares == Spares::Unstoppable && hit.target.conditions[ConditionType::Unstoppable] > 0) return;

    for (const HeroSkillRule::Gift& gift : rule.conditions) {
        // With a skill value of 40, MirrorShield puts 40 for all three of its conditions, while
        // Weaken puts its fixed 33 whatever the value.
        int value = gift.value == HeroSkillRule::itsValue ? hit.skill.value : gift.value;
        hit.put(gift.type, hit.seconds(), static_cast<float>(value), gift.interval);
    }
    if (rule.more) rule.more(hit);
    drawHeroSkillMark(hit.hero, hit.target, hit.seconds());
}

void switchStance(CBattleUnit& hero) {
    hero.secondAction = !hero.secondAction;
    hero.armyType = hero.secondAction ? ArmyType::Ranged : ArmyType::Melee;
    // Worked out from baseRange each time, so repeated switching doesn't shrink it: a baseRange of
    // 500 gives 150 in melee and 500 again at range.
    hero.attackRange = hero.secondAction ? hero.baseRange : static_cast<float>(_section(whole(hero.baseRange), 30));
}

}  // namespace

// Runs once for each hit of a cast. It dereferences heroSkill at once, so doActHeroSK sets that
// first.
void CBattleUnit::collision_skills() {
    const CSkillDat& skill = *heroSkill;
    if (skill.bObject == SkillForm::StanceSwitch) return switchStance(*this);
    if (skill.bObject == SkillForm::Fire)
        return scene->fires->AddFire(side, skill, GetDamagePoint(skill.value), position());
    if (skill.bObject != SkillForm::Hit) return;

    std::vector<CBattleUnit*> candidates =
        skill.applyType == CSkillDat::singleTarget ? aimedAt(*this, skill.maxRangeValue) : FindUnitType(skill.target);
    Rect area = FindRangeType(skill.rangeType, skill.rangeValue, skill.maxRangeValue);
    const HeroSkillRule* rule = ruleOf(skill.condition);
    for (CBattleUnit* unit : candidates) {
        if (unit->kind == UnitKind::Block || !area.contains(unit->position())) continue;
        // AddDamage isn't told whom to strike, so target has to be set before the rule is applied.
        target = unit;
        if (rule && unit->alive) apply(*rule, {*this, *unit, skill});
    }
}
