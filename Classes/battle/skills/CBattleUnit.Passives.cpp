/*
 * Runs a unit's passive skills: auras, heals, repeated damage, and blocks or units that blow
 * themselves up. doPassiveSkill walks the slots, lets each one's clock decide whether it is due,
 * and applies it to the units in its area. Conditions carry the slot's id, by which the next round
 * withdraws them before putting them anew. A skill that goes off once ends the walk and leaves its
 * strike to collision_army_skills through chosenSkill.
 */
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/effects/UnitEffects.h"
#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/skills/Casting.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

// ---- Auras: short conditions that are renewed for as long as a unit stays near

struct Aura {
    int firstKind;
    int lastKind;
    std::vector<ConditionType> types{};  // none: the one with the number of the kind
    float seconds = 0.5f;
    bool (*reaches)(const CBattleUnit&) = nullptr;
};

bool canBeSlowed(const CBattleUnit& unit) { return unit.conditions[ConditionType::Unstoppable] < 1; }
bool isPlainMage(const CBattleUnit& unit) { return unit.armyType == ArmyType::Magic && !unit.isNoble(); }

using enum ConditionType;
/// Those that do more than put the condition of their own number for half a second.
const Aura auras[] = {
    {8, 10, {AttackUp}},
    {13, 14, {}, 1},
    {17, 18, {}, 0.5f, canBeSlowed},
    {21, 22, {Critical}},
    {25, 27, {MeleeGuard}},
    {34, 36, {SureHit}},
    {41, 42, {}, 0, [](const CBattleUnit&) { return false; }},
    {46, 46, {DamageToNobles, DamageToMonsters, DamageToHeroes}},
    {47, 47, {AttackUp}, 0.5f, isPlainMage},
    {48, 52, {}, 1},
    {55, 56, {}, 1},
    {64, 64, {DamageToNobles, LowerRankGuard}},
};
// Its kinds are never compared. What counts are the defaults: the condition with the kind's own
// number, for half a second, on whoever is in reach.
const Aura usualAura{0, 0};

const Aura& auraOf(int kind) {
    // Both ends of a row count: kind 9 falls in 8 to 10 and puts AttackUp, while kind 30 matches
    // no row and gets the usual aura.
    for (const Aura& aura : auras)
        if (kind >= aura.firstKind && kind <= aura.lastKind) return aura;
    return usualAura;
}

void applyPassive(CBattleUnit& owner, const SkillSlot& slot, CBattleUnit& unit) {
    const CArmySkillData& skill = *slot.data;
    PassiveKind kind{skill.conditionKind};
    if (kind <= PassiveKind::LastHeal) return owner.heal(unit, _sectioni64(unit.maxHp, slot.value));
    if (kind == PassiveKind::PoisonAura || kind == PassiveKind::DamageAura) {
        // Measured by the sufferer's full health, not the owner's attack: a slot value of 3 costs
        // a unit with maxHp 2000 60 points.
        unit.pendingDamage = _sectioni64(unit.maxHp, slot.value);
        if (kind == PassiveKind::PoisonAura) ActPoisoned(unit);
        return;
    }

    const Aura& aura = auraOf(skill.conditionKind);
    if (aura.reaches && !aura.reaches(unit)) return;
    auto put = [&](ConditionType type) {
        unit.conditions.add(
            {.type = type, .remaining = aura.seconds, .value = static_cast<float>(slot.value), .sourceKey = slot.id});
    };
    // A unit with 400 of 1000 health is at 40 percent and gets HealUp; with 600 it gets AttackUp.
    // Exactly 50 counts as low.
    if (kind == PassiveKind::SecondWind) return put(_percenti64(unit.maxHp, unit.hp) <= 50 ? HealUp : AttackUp);
    ConditionType own{skill.conditionKind};
    if (aura.types.empty()) put(own);
    std::ranges::for_each(aura.types, put);
    // Splash settings go to the owner, not to the unit reached; EndFire reads multiHitRange when
    // the owner's shot arrives.
    if (own == AlwaysSplash) owner.multiHitRange = skill.rangeValue;
    if (own == SplashWeakens) owner.multiHitDuration = skill.durationTime;
}

// ---- Snares and bombs

bool goesOffOnce(const CArmySkillData& skill) {
    return PassiveKind{skill.conditionKind} == PassiveKind::SelfDestruct ||
           PassiveKind{skill.conditionKind} == PassiveKind::Bomb;
}

void die(CBattleUnit& owner) {
    // This runs after a delay, in which the owner may already have been killed.
    if (owner.alive) owner.SetDeadAction();
}

// The rules are taken by value, since the record is shared by all who have the skill and the
// changes below must not reach them.
void goOff(CBattleUnit& owner, ArmySkillRules blast) {
    owner.skeleton->play(0, "attk01", false);
    if (PassiveKind{blast.conditionKind} == PassiveKind::SelfDestruct) {
        // collision_army_skills reads the number as an army skill's kind, so the passive's own
        // number is replaced.
        blast.conditionKind = static_cast<int>(ArmySkillKind::Shackle);
        afterWindUp(owner, 0.5f, &CBattleUnit::collision_army_skills);
        afterWindUp(owner, owner.skeleton->length("attk01"), die);
    } else {
        blast.bObject = SkillForm::Fire;
        blast.rangeType = SkillRange::Field;
        blast.rangeValue = 150;
        blast.desireTime = 0.5f;
        afterWindUp(owner, 1, &CBattleUnit::collision_army_skills);
        afterWindUp(owner, 5.5f, die);
        game().PlayEffect(BattleSound::Bomb);
    }
    // The steps planned above run later and find this new record then.
    owner.chosenSkill = make<CArmySkillData>(blast);
    owner.chosenSkill->value = 100;
}

/// An army's AI advances the same clock, so its passives come round twice as often as those of blocks.
bool isDue(SkillSlot& slot, float seconds) {
    if (slot.data->desireTime <= 0) return true;
    slot.clock.elapsed += seconds;
    // The period must be exceeded, not just met: with a period of 2 and steps of 0.5, the fifth
    // call is the first that is due.
    if (slot.clock.elapsed <= slot.data->desireTime) return false;
    slot.clock.elapsed = 0;
    return true;
}

}  // namespace

void CBattleUnit::doPassiveSkill(float seconds) {
    if (!alive) return;
    for (auto slot = skills.begin(); slot != skills.end(); ++slot) {
        if (!slot->passive) continue;
        const CArmySkillData& skill = *slot->data;
        if (skill.target != SkillTarget::Self && side == Side::Player && kind != UnitKind::Block)
            drawAuraRing(*this, skill.rangeValue);
        // The clock starts again even when nobody turns out to be in reach, so that turn is lost.
        if (!isDue(*slot, seconds)) continue;

        Rect area = FindRangeType(skill.rangeType, skill.rangeValue);
        for (CBattleUnit* unit : FindUnitType(skill.target)) {
            if (!area.contains(unit->position())) continue;
            unit->conditions.removeFrom(slot->id);
            if (goesOffOnce(skill)) {
                goOff(*this, skill);
                // Erasing invalidates the iterator and the skill reference, so the method has to
                // return right after.
                if (objectType == BlockType::Trap) skills.erase(slot);
                return;
            }
            applyPassive(*this, *slot, *unit);
        }
    }
}
