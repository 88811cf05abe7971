#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

/// Timed effects on a unit. Their values are percentages unless said. The tables may name other numbers, which do
/// nothing.
enum class ConditionType : int {
    HealOverTime = 6,  // of the unit's attack, at each interval
    GodTime = 8,
    Super = 9,
    AttackUp = 10,
    DefenceUp = 11,
    AttackSpeedUp = 12,
    MoveSpeedUp = 13,
    DamageUp = 14,
    AttackDown = 15,
    DefenceDown = 16,
    AttackSpeedDown = 17,
    MoveSpeedDown = 18,
    DamageReduction = 19,
    Dodge = 20,
    Critical = 22,
    HealOnKill = 23,
    AttackOnKill = 24,
    Shackled = 25,
    Vulnerable = 26,
    MeleeGuard = 27,
    RangedGuard = 28,
    SkillEvasion = 29,
    DamageToMonsters = 30,
    LifeSteal = 31,
    SplashChance = 32,
    DamageToNobles = 33,
    DamageToHeroes = 34,
    DamageToCommon = 35,
    SureHit = 36,
    Reflection = 37,
    Thorns = 38,
    OnlyMagicHurts = 39,
    DeathCurse = 40,
    Unstoppable = 41,  // no stun, knock-back or shackle
    Grown = 42,
    DamageToLowerRank = 48,
    DamageToEurope = 49,
    DamageToAsia = 50,
    DamageToAmerica = 51,
    Penetration = 52,
    DamageToWounded = 55,
    DamageToHealthy = 56,
    Poison = 58,  // hit points, at each interval
    Marked = 59,
    EnchantedWeapon = 61,
    Shield = 62,
    LowerRankGuard = 63,
    HealDown = 65,
    IgnoresArmyType = 66,
    DodgePierce = 67,
    HealHurts = 68,
    DamageToMelee = 69,
    DamageToRanged = 70,
    DamageToMagic = 71,
    Counter = 72,
    DamageByDefence = 73,
    HeartDrain = 74,
    HealUp = 76,
    DodgeCounter = 78,
    AlwaysSplash = 79,
    Focus = 80,  // for each attack in a row on the same target
    SplashWeakens = 81,
    SkillPower = 82,
};
inline constexpr int conditionTypeCount = 83;

struct CCondition {
    ConditionType type{};
    float remaining = 0;  // seconds
    float value = 0;
    float interval = 0;  // of those that fire again and again
    int sourceKey = 0;   // whoever refreshes his own condition finds it by this
    float elapsed = 0;
};

/// The conditions on one unit. They stack, and count from the unit's next `doCondition` on.
///
///     target->conditions.add({.type = ConditionType::AttackUp, .remaining = 5, .value = 30});
///     if (conditions[ConditionType::Unstoppable] > 0) ...
class Conditions {
public:
    void add(const CCondition& condition) { list_.push_back(condition); }
    /// The first that matches, or none.
    CCondition* find(ConditionType type) { return findBy(&CCondition::type, type); }
    CCondition* findFrom(int sourceKey) { return findBy(&CCondition::sourceKey, sourceKey); }
    /// Without what their end would bring about.
    void removeFrom(int sourceKey) {
        std::erase_if(list_, [=](const CCondition& each) { return each.sourceKey == sourceKey; });
    }
    void remove(ConditionType type) {
        std::erase_if(list_, [=](const CCondition& each) { return each.type == type; });
    }

    /// The total of a type, as of the last tick.
    int operator[](ConditionType type) const { return conditionTotals_[static_cast<int>(type)]; }
    /// Its total is 0 until the next tick.
    void spend(ConditionType type) { conditionTotals_[static_cast<int>(type)] = 0; }
    const std::vector<CCondition>& list() const { return list_; }

private:
    friend class CBattleUnit;

    template <class T>
    CCondition* findBy(T CCondition::*field, T value) {
        auto found = std::ranges::find(list_, value, field);
        return found == list_.end() ? nullptr : &*found;
    }

    std::vector<CCondition> list_;
    std::array<int32_t, conditionTypeCount> conditionTotals_{};
};
