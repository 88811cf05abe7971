#pragma once

#include "Classes/battle/BattlePart.h"
#include "Classes/battle/BattleTypes.h"
#include "Classes/battle/skills/SkillData.h"

#include <vector>

class CBattleUnit;

/// The command over both heroes: their skills, their steering, and the camera that follows.
class BattleHeroes : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// A side's hero has entered and is steered; new units then appear beside him.
    PerSide<bool> controlled;
    bool autoCamera = true;

    // ---- Skills

    PerSide<std::vector<RefPtr<CSkillDat>>> heroSkills;
    /// Appends the skills of a card to a side's.
    void initSkillData(const _WAR_HERO_INFO& card, Side side);
    void doActHeroSK(int index, CSkillDat* skill, Side side);
    /// Lets the battle go on after a skill that has frozen it.
    void doEndHeroSK();
    /// The enemy's hero has found a target, and may cast something.
    void checkEnemyHeroSK(CBattleUnit& hero);

    // ---- Every played frame

    void doMoveHero();
    /// Of an opponent who is steered from outside.
    void doMoveEnmyHero();
};
