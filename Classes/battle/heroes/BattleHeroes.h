#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/BattleTypes.h"
#include "Classes/battle/field/BattleTouches.h"
#include "Classes/battle/skills/SkillData.h"
#include "engine/base/Callback.h"

#include <vector>

class CBattleUnit;
class Node;

/// The command over both heroes: their entry, their skills, their steering, and the camera that follows.
class BattleHeroes : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// A side's hero has entered and is steered; new units then appear beside him.
    PerSide<bool> controlled;
    bool autoCamera = true;
    /// The player's, from his entry until he falls.
    CBattleUnit* steeredHero() const;
    /// He is there and free to begin a skill.
    bool takesOrders() const;

    // ---- Entering (BattleHeroes.cpp)

    /// Calls the player's hero onto the field.
    void SetHeroButtonCB();
    /// Once in a stage, a fallen hero can come again.
    void SetHeroRevivalButtonCB();

    // ---- Every played frame

    void doMoveHero();
    /// Of an opponent who is steered from outside.
    void doMoveEnmyHero();
    /// A command from outside, in place of a finger. It tells the opponent's place too, from his own end of the field.
    void retHeroMove(BattleTouches::Steering way, Side side, int x);

    // ---- Skills (BattleHeroes.Skills.cpp)

    PerSide<std::vector<RefPtr<CSkillDat>>> heroSkills;
    /// Appends the skills of a card to a side's.
    void initSkillData(const _WAR_HERO_INFO& card, Side side);
    /// Casts a skill if it is ready, and starts its cool-down.
    bool retHeroSkill(int index, Side side);
    /// The player's hero first poses for a moment, while the battle stands still.
    void doActHeroSK(int index, CSkillDat* skill, Side side);
    /// The battle stands still for so long, while the player's hero performs his last skill.
    void doActSpecialSkill(float seconds);
    /// The same for the enemy's, as long as his animation takes.
    void doActEnemyHero();
    /// Lets the battle go on after a skill that has frozen it.
    void doEndHeroSK();
    /// The same before its time, if there is such a skill.
    void breakOffSkill();
    /// The enemy's hero has found a target, and may cast something.
    void checkEnemyHeroSK(CBattleUnit& hero);

private:
    void enter();
    void followFront();
    void castForEnemy(int index, CSkillDat* skill);
    void performFrozen(CBattleUnit& hero, CSkillDat* skill);
    void afterFreeze(float seconds, Callback<void(Node*)> then);

    bool revived_ = false;
    BattleTouches::Steering remoteSteering_ = BattleTouches::Steering::None;
};
