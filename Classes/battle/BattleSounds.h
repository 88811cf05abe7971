#pragma once

/// Sound effects of a battle. Those of single skills stand in the skills' tables.
namespace BattleSound {
enum : int {
    ResultButton = 5,
    Fever = 45,
    Deploy = 66,
    HeroSkill = 67,
    GateFalls = 68,
    MeleeAttack = 69,
    RangedAttack = 70,
    MagicAttack = 71,
    Shackle = 105,
    Bomb = 106,
    Thorns = 107,
    ShotDeflected = 108,
    DeathCurse = 109,
    ShieldedHit = 110,
    GateHit = 111,
    ArmyDies = 112,
    Quake = 113,
    ArrowRainLands = 114,
    ItemTaken = 115,
    FinalPhase = 116,
    HeroLands = 117,
    GateBreaks = 118,
    GateCutIn = 119,
    HeroCalled = 120,
    ArrowRain = 121,
    Barrier = 122,
    Blast = 123,
    BarrierLands = 125,
    FireCutIn = 127,
    HealCutIn = 128,
    FireSkill = 129,
    HealSkill = 130,
    Berserk = 166,
    SkillImpact = 201,
};
}

/// What a hero says. The number of the line is this plus his id.
enum class HeroLine : int {
    Entrance = 49,
    FirstSkill = 99,
    SecondSkill = 149,
    SpecialSkill = 199,
    Defeat = 249,
    Victory = 299,
    NearAttack = 349,
    FarAttack = 399,
};
constexpr int heroVoice(int heroId, HeroLine line) { return heroId + static_cast<int>(line); }
