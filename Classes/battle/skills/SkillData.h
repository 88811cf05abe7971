#pragma once

#include "Classes/data/records/battles/WarCards.h"
#include "engine/base/Ref.h"

/// `Sk_Target`: whom a skill may reach. Only the living count.
enum class SkillTarget : int {
    OwnHeroes = 1,
    OtherHeroes = 2,
    OwnArmies = 3,
    OtherArmies = 4,
    OwnCommon = 5,
    OtherCommon = 6,
    OwnElite = 7,  // and nobles
    OtherElite = 8,
    OwnSide = 9,
    OtherSide = 10,
    Self = 13,
    OwnSideButGates = 14,
    OtherSideButGates = 15,
    SelfAndTarget = 99,
};

/// `Sk_RangeType`: where it reaches them.
enum class SkillRange : int {
    Field = 0,
    AllAhead = 1,
    AllBehind = 2,
    WholeField = 3,
    Screen = 4,
    Ahead = 5,
    Around = 6,
    AroundTarget = 7,
    AroundSelf = 8,
};

/// `Sk_Trigger`: when an army's active skill fires.
enum class SkillTrigger : int {
    OnAttack = 1,
    WhenHit = 2,
    EveryNthAttack = 3,
    OnNearAttack = 4,
    AfterSkill = 5,  // the one that `precede` names
    WithSkill = 9,   // rides on the hit of another
};

/// `Sk_bObject`.
enum class SkillForm : int { Hit = 0, Fire = 1, StanceSwitch = 2 };

// `Sk_Condition` means something else for each kind of skill. For armies and passives, a number that is not named here
// mostly puts the `ConditionType` of the same number.

enum class ArmySkillKind : int {
    Damage = 0,
    Stun = 1,
    LongStun = 2,
    KnockBack = 3,
    Heal = 6,
    Shackle = 25,
    GiantSlayer = 46,
    InspireMages = 47,
    Drain = 53,
    HitAndHeal = 54,
    HealAndInspire = 57,
    Poison = 58,
    AntiHeal = 65,
    DeathHeal = 68,
    HeartDrain = 74,
    Freeze = 75,
};

enum class NobleSkillKind : int {
    Damage = 0,
    HeavyDamage = 1,
    Stun = 2,
    KnockBack = 3,
    Warp = 5,
    DefenceUp = 6,
    GodTime = 7,
    AttackUp = 8,
    AttackSpeedUp = 9,
    MoveSpeedUp = 10,
    Heal = 11,
    Rage = 12,
    KnockUp = 16,
    StunThenThrow = 17,
    Weaken = 18,
    Execute = 19,
    Dash = 20,
    TrapThenThrow = 21,
    Shackle = 22,
    SlowAttacks = 23,
    HealOverTime = 24,
    Splash = 25,
    WideKnockBack = 1503,
    PoisonStun = 1514,
};

enum class PassiveKind : int {
    LastHeal = 6,  // all up to this one heal
    PoisonAura = 43,
    SelfDestruct = 44,
    Bomb = 45,
    GiantSlayer = 46,
    InspireMages = 47,
    DamageAura = 60,
    Nobility = 64,
    SecondWind = 77,
};

enum class HeroSkillKind : int {
    Damage = 0,
    Quake = 1,
    Stun = 2,
    KnockBack = 3,
    Blessing = 4,
    Teleport = 5,
    GodShield = 7,
    Frenzy = 8,
    Heal = 11,
    Berserk = 12,
    Shackle = 17,
    Mark = 18,
    PureDamage = 19,
    Haste = 20,
    EnchantBow = 21,
    Weaken = 22,
    MirrorShield = 23,
    FireSword = 24,
    AntiHeal = 25,
    BreakArmour = 26,
};

/// How an army skill works.
struct ArmySkillRules {
    int id = 0;
    int applyType = 0;  // 0: the caster's target alone
    int conditionKind = 0;
    float durationTime = 0;
    float desireTime = 0;  // the period of what repeats
    int precede = 0;
    SkillRange rangeType{};
    int rangeValue = 0;
    SkillTarget target{};
    SkillTrigger trigger{};
    SkillForm bObject{};
};

/// All who have a skill share one record.
class CArmySkillData : public Ref, public ArmySkillRules {
public:
    explicit CArmySkillData(const ArmySkillRules& rules) : ArmySkillRules(rules) {}

    int value = 0;  // of whoever cast it last
};

/// Seconds since a skill last fired.
struct CCoolTime {
    float elapsed = 0;
};

/// A skill of one unit.
struct SkillSlot : WarSkill {
    RefPtr<CArmySkillData> data;  // always there
    CCoolTime clock{};

    bool isCooledDown() const { return static_cast<float>(coolTime) <= clock.elapsed; }
};

/// A skill of one side's hero.
class CSkillDat : public Ref {
public:
    static constexpr int specialSlot = 9;
    /// What the special skill is cast as, in place of its position in the list.
    static constexpr int specialIndex = 99;
    static constexpr int singleTarget = 9;

    int id = 0;
    int slot = 0;
    int value = 0;
    float coolTime = 0;
    float sinceUse = 0;
    bool isReady() const { return sinceUse > coolTime; }

    SkillForm bObject{};
    HeroSkillKind condition{};
    int applyType = 0;
    SkillTarget target{};
    SkillRange rangeType{};
    int rangeValue = 0;
    int maxRangeValue = 0;
    float durationTime = 0;
    float desireTime = 0;
    float godTime = 0;
};
