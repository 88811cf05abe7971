#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/BattleTypes.h"

/// The ids of gate skills and of battle skills are such kinds. Others end at once.
enum class EventKind : int {
    ArrowRain = 1,
    Barrier = 2,
    Blast = 3,
    Reinforcement = 96,
    GateGuard = 97,
    EnemyUnitEnters = 98,
    EnemyHeroEnters = 99,
    MyHeroEnters = 100,
    Fever = 101,
    Heal = 2000,
    Fire = 2001,
};

/// Staged moments, one at a time, during which the fight stands still.
class BattleEvents : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// Takes the battle over from the next frame on. The argument is a gate skill's damage or hit points.
    void start(EventKind kind, int argument = 0);
    /// One frame of it.
    void doEvent();
    /// Gives the battle back to the player, also after a slow motion.
    void finishEvent();

    /// Throws back a side's fighters who are within reach of a place, unless they are casting or can't be hurt.
    struct Shockwave {
        float x = 0;
        float reach = 0;
        int spread = 0;
        int distance = 0;
        int damage = 0;
    };
    void throwBack(Side side, const Shockwave& wave);
};
