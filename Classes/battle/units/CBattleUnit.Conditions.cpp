/*
 * Keeps a unit's timed conditions and works out their effects anew on each tick. doCondition
 * zeroes the totals and walks the list: what has run out is ended and erased, the rest is summed
 * again by applyCondition, so a total needs no undoing when its condition ends. Flags, scale and
 * looks are not sums and are taken back by endCondition. The last methods stun a unit by cutting
 * off its action and holding it in Hit until actionTimer runs out.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/base/Random.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

using Type = ConditionType;

/// The highest total of each type.
float capOf(Type type) {
    // Two AttackDown conditions of 30 therefore count as 50, not 60.
    switch (type) {
        case Type::AttackDown:
            return 50;
        case Type::HealDown:
            return 60;
        case Type::Vulnerable:
        case Type::HealHurts:
        case Type::HealUp:
            return 100;
        default:
            return 1e9f;  // so that sums of a few totals still fit
    }
}

bool isDue(CCondition& condition, float seconds) {
    condition.elapsed += seconds;
    // The excess is dropped, so at most one beat falls in a tick: with an interval of 1 second and
    // ticks of 0.3, it comes after 1.2.
    if (condition.elapsed <= condition.interval) return false;
    condition.elapsed = 0;
    return true;
}

}  // namespace

void CBattleUnit::doCondition(float seconds) {
    conditions.conditionTotals_.fill(0);
    // Nothing called from here may add or remove entries, since the list is being walked.
    std::erase_if(conditions.list_, [&](CCondition& condition) {
        condition.remaining -= seconds;
        bool hasExpired = condition.remaining < 0;
        hasExpired ? endCondition(condition.type) : applyCondition(condition, seconds);
        return hasExpired;
    });
    gauge->showConditions(conditions);
}

void CBattleUnit::clearConditions() {
    for (const CCondition& condition : std::exchange(conditions.list_, {})) endCondition(condition.type);
    // With the list now empty, this zeroes the totals and refreshes the gauge.
    doCondition(0);
}

void CBattleUnit::applyCondition(CCondition& condition, float seconds) {
    auto index = static_cast<int>(condition.type);
    // Types 1 to 5 last their time but add nothing to the totals.
    if (index < 0 || (index >= 1 && index <= 5) || index >= conditionTypeCount) return;
    int32_t& total = conditions.conditionTotals_[index];
    switch (condition.type) {
        case Type::HealOverTime:
            if (isDue(condition, seconds)) heal(*this, _sectioni64(attack, static_cast<int>(condition.value)));
            return;
        case Type::Poison:
            if (!alive || !isDue(condition, seconds)) return;
            pendingDamage = static_cast<int64_t>(condition.value);
            return ActPoisoned(*this);
        case Type::GodTime:
            godTime = true;
            return;
        case Type::Shackled:
            shackled = true;
            total = 0;  // the last one counts
            break;
        case Type::Grown:
            setScale(1 + condition.value / 100);
            break;
        default:
            break;
    }
    // The bounds also keep the sum within what an int32_t can hold.
    total = static_cast<int32_t>(std::clamp(static_cast<float>(total) + condition.value, -1e9f, capOf(condition.type)));
}

void CBattleUnit::endCondition(ConditionType type) {
    if (type == Type::GodTime) godTime = false;
    if (type == Type::Shackled) shackled = false;
    if (type == Type::Grown) setScale(1);
    if (type != Type::Super && type != Type::EnchantedWeapon && type != Type::Shield) return;

    variant = AnimationVariant::Plain;
    if (!skeleton || !alive) return;
    if (type != Type::Super) return skeleton->removeFromSlot(type == Type::Shield ? "sub_root" : "_swords");
    // An attack that is under way then ends with this animation, so there has to be one.
    if (skeleton->length("super_back") <= 0) return;
    skeleton->play(0, "super_back", false);
    skeleton->queue(0, "stand", true);
}

// stun and stagger do not ask this themselves; the caller has to.
bool CBattleUnit::canBeStunned() const {
    return action != ActionCode::Skill && conditions[Type::Unstoppable] < 1 && id != ArmyId::RaidBoss;
}

// The random part, up to 0.4 seconds, lets units stunned together recover at different moments.
void CBattleUnit::stun(float seconds) { stagger(seconds + 0.1f * static_cast<float>(Random::below(5))); }

void CBattleUnit::stagger(float seconds) {
    if (!alive || !isFighter()) return;
    interrupt();
    // Overwrites the time left, so a short stagger also cuts a longer one.
    actionTimer = seconds;
    SetActions(ActionCode::Hit);
}
