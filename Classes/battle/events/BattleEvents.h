#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/BattleTypes.h"

#include <span>

class CBattleUnit;
class Node;
enum class Letterbox;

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

private:
    /// Something to do after a wait, during which the camera may go to the one who enters.
    struct Step {
        void (BattleEvents::*act)();
        float wait = 0;
        int cameraSlowness = 0;
    };
    static std::span<const Step> stepsOf(EventKind kind);

    void initEventLayer(float seconds, Letterbox look);
    void shake(int strength, float seconds);

    // Gate skills
    bool isGateSkillDue() const;
    void openGateSkill();
    void showGateCutIn();
    void markArrowRain();
    void startArrowRain();
    void dropBarrier();
    void showBlast();
    void blast();
    void sendReinforcement();
    void sendGateGuard();

    // Somebody enters
    CBattleUnit* placeEntrant();
    void openEntry();
    void showEntryLight();
    void land();
    void closeEntry();

    // The player's own
    void openFever();
    void showFeverBand();
    void startFever();
    void openBattleSkill();
    void showBattleSkill();
    void applyBattleSkill();

    EventKind kind_{};
    int argument_ = 0;
    std::span<const Step> steps_;  // that are still to come
    float stepTimer_ = 0;
    WeakPtr<Node> layer_;
    WeakPtr<CBattleUnit> entrant_;
};
