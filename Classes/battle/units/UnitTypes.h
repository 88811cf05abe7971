#pragma once

#include "Classes/data/records/battles/WarCards.h"

#include <cstdint>

// What the numbers of a card and of its units mean.

/// What a unit is doing.
enum class ActionCode : uint8_t {
    None = 0,
    Stand = 1,
    Walk = 2,
    WalkToTarget = 3,
    Attack = 4,
    Defend = 5,
    Skill = 8,
    SpecialSkill = 9,
    Hit = 12,  // until the action timer has run out
    Entrance = 17,
    InTheAir = 18,
    Change = 25,
    Structure = 90,  // a gate or a block
    StandUp = 95,
    Dropped = 97,
    LightHit = 98,
    Stopped = 99,
};

/// `SoldierType`. Each beats the next, and the last the first.
enum class ArmyType : int { None = 0, Melee = 1, Ranged = 2, Magic = 3 };

/// `SoldierType2`.
enum class SoldierClass : int { None = 0, Common = 1, Elite = 2, Noble = 3, HeroDouble = 9 };
constexpr bool isNoble(const ArmyTraits& card) { return SoldierClass{card.soldierType2} == SoldierClass::Noble; }

/// `AiType`.
enum class Behaviour : int { Fighter = 0, Guard = 1, Healer = 2, Rusher = 3, Walker = 4, Siege = 5 };

/// `ActionType`.
enum class ActionType : int { Normal = 0, SpendsItself = 1 };

/// `ObjectType` of a block.
enum class BlockType : int { Obstacle = 0, Scenery = 1, Trap = 2 };

/// `SummonType`: how many units of a card may come. Other values set no limit.
enum class SummonType : int { Counted = 0, OncePerBattle = 1, OneAtATime = 2 };

/// `SummonPosition`.
enum class Entrance : int { WalksIn = 0, Appears = 1 };

/// What a card's `Combine` gives when it fights for its own civilisation.
enum class CombineBonus : int { Cost = 1, DamageReduction = 2, Attack = 3 };

/// What a guild's store sells: each is worth a tenth.
enum class StoreSkill : int { Attack = 1, Defence = 2, Hp = 3, MaxCost = 4, HeroCoolDown = 5 };

/// Which animations a unit plays, and what it shows with them.
enum class AnimationVariant : int {
    Plain = 0,
    Super = 1,
    HeroAura = 3,
    SuperWithAura = 4,
    BossAura = 5,
    BossMist = 6,
    Transformed = 7,
    SkillShot = 8,
    ArmyAura = 9,
    NobleAura = 10,
    Enchanted = 11,
};

/// Percentages from the options of cards and items, whose types count from 1.
enum class Ability : int {
    DamageToCommon = 0,  // all but nobles
    DamageToEurope = 1,
    DamageToAsia = 2,
    DamageToAmerica = 3,
    DamageToMonsters = 4,
    Dodge = 5,
    Penetration = 6,
    LifeSteal = 7,
    AttackSpeed = 8,
    Reflection = 9,
    DamageReduction = 10,
};
inline constexpr int abilityCount = 11;

/// Who struck the last blow, which decides how it is drawn.
enum class HitKind : int { Army = 0, Hero = 1, Gate = 2, Noble = 3, Block = 9 };
/// How the next damage number looks.
enum class DamageMarker : int { Weak = 0, Normal = 1, Strong = 2 };

/// Armies that the rules know by name.
namespace ArmyId {
enum : int {
    Knight = 6,
    GateCatapult = 87,  // gates shoot as it does
    Bomber = 450,
    HeroDouble = 451,
    FirstNoble = 501,
    FirstBoss = 1500,
    RaidBoss = 1505,
    FirstMonster = 2001,
    ShieldedBlock = 5003,
    UnbreakableBlock = 5008,
};
}
