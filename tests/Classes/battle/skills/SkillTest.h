/*
 * Gives tests of skills a battle on an empty field, where units neither strike nor walk of their
 * own accord and skills are filled in by hand. Units made here go through pacify(), so a change in
 * hit points or place comes from what the test itself sets off. armySkill(), onEnemiesAhead() and
 * heroSkill() build the skill records, and lost() reads the outcome.
 */
#pragma once

#include "Classes/battle/field/Placement.h"
#include "Classes/battle/skills/BattleFires.h"
#include "engine/base/Log.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/support/game/BattleTest.h"

/// An empty field, and units that do nothing unless they are told to.
class SkillTest : public BattleTest {
protected:
    static constexpr int64_t plenty = 1'000'000;

    // The base sets up the battle first. What was missing until then is forgotten, so the check in
    // the destructor counts only resources missed from here on.
    void SetUp() override {
        BattleTest::SetUp();
        forgetMissingResources();
        openEmptyField();
    }
    ~SkillTest() override { EXPECT_EQ(missingResources(), std::vector<std::string>()); }

    static CBattleUnit* pacify(CBattleUnit* unit) {
        unit->hp = unit->maxHp = plenty;
        unit->attack = 1000;
        unit->defence = unit->critical = unit->dodge = 0;
        // With the timer at 0 and a pause of a million seconds, no attack falls due within a test.
        unit->attackInterval = 1e6f;
        unit->attackTimer = 0;
        unit->marchPoint = unit->position();
        unit->untargetable = false;
        unit->skills.clear();
        return unit;
    }
    CBattleUnit* dummy(Side side, float x, int armyId = 2) { return pacify(addArmy(armyId, side, x)); }
    CBattleUnit* hero(int heroId, float x, Side side = Side::Player) {
        // This is a copy, so the hero in battleInfo keeps his own id and attackInfo.
        _WAR_HERO_INFO card = game->battleInfo->hero;
        card.heroId = heroId;
        card.attackInfo = {};
        Vec2 place{x, Lane::middle};
        CBattleUnit* unit = pacify(battle->placement->addHero(card, side, {place, place, ActionCode::Stand}));
        (side == Side::Player ? battle->myHero : battle->enemyHero) = unit;
        return unit;
    }

    static RefPtr<CArmySkillData> armySkill(const ArmySkillRules& rules, int value) {
        auto skill = make<CArmySkillData>(rules);
        skill->value = value;
        return skill;
    }
    static ArmySkillRules onEnemiesAhead(int kind, int width = 300) {
        return {.applyType = 1,
                .conditionKind = kind,
                .durationTime = 2,
                .rangeType = SkillRange::Ahead,
                .rangeValue = width,
                .target = SkillTarget::OtherSide};
    }
    static RefPtr<CSkillDat> heroSkill(HeroSkillKind kind, int value, SkillTarget target = SkillTarget::OtherSide) {
        auto skill = make<CSkillDat>();
        skill->condition = kind;
        skill->value = value;
        skill->target = target;
        skill->durationTime = 2;
        skill->godTime = 0.5f;
        return skill;
    }

    /// With what the next move step will take.
    static int64_t lost(const CBattleUnit* unit) { return unit->maxHp - unit->hp + unit->pendingDamage; }
};
