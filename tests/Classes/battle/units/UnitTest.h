/*
 * Supplies the tests of units with an open, empty field and with helpers that put armies, heroes
 * and gates on it. Fighters are built from dummies, and these from ordinary armies whose
 * attributes are overwritten after placement, so that expected damage can be worked out by hand.
 * The field is opened in SetUp because the helpers need the battle and its placement.
 */
#pragma once

#include "Classes/battle/field/Placement.h"
#include "tests/support/game/BattleTest.h"

/// Units with round numbers on an empty field.
class UnitTest : public BattleTest {
protected:
    using Type = ConditionType;
    using Condition = std::pair<ConditionType, float>;

    void SetUp() override {
        BattleTest::SetUp();
        openEmptyField();
    }

    /// A swordsman with 1000 attack and 10000 hit points, and neither armour nor luck. He keeps to his spot and doesn't
    /// strike by himself.
    CBattleUnit* dummy(Side side, float x) {
        CBattleUnit* unit = addArmy(4, side, x);
        unit->attack = 1000;
        unit->hp = unit->maxHp = 10000;
        unit->defence = unit->critical = 0;
        unit->attackRange = 50;
        unit->behaviour = Behaviour::Walker;
        // He has already reached the point he is marching to, so he has no reason to leave it.
        unit->marchPoint = unit->position();
        return unit;
    }

    /// One who is ready to strike.
    CBattleUnit* fighter(Side side, float x, Behaviour behaviour = Behaviour::Fighter) {
        CBattleUnit* unit = dummy(side, x);
        unit->behaviour = behaviour;
        unit->attackTimer = 100;
        return unit;
    }

    CBattleUnit* addHero(int heroId, Side side, float x) {
        Vec2 place{x, Lane::middle};
        CBattleUnit* hero =
            battle->placement->addHero(game->GetBattleHeroInfo(heroId, 10), side, {place, place, ActionCode::Stand});
        // Cleared after placement, so that others can aim at the hero from the start.
        hero->untargetable = false;
        return hero;
    }

    CBattleUnit* addGate(Side side) {
        auto gate = make<CBattleUnit>();
        // The given 9000 hit points take the place of those in the table for level 1.
        gate->initMission(1, side, 9000);
        gate->setPosition(side == Side::Player ? 0 : width(), Lane::highest);
        battle->fieldNode()->addChild(gate);
        battle->units.add(gate);
        (side == Side::Player ? battle->myGate : battle->enemyGate) = gate;
        return gate;
    }

    /// They count at once.
    static void put(CBattleUnit* unit, const std::vector<Condition>& conditions) {
        for (auto [type, value] : conditions) unit->conditions.add({.type = type, .remaining = 100, .value = value});
        // A step of no length applies the conditions without using up any of their 100 remaining.
        unit->doCondition(0);
    }

    static void giveSkill(CBattleUnit* unit, const WarSkill& skill, ArmySkillRules rules) {
        // The rules are a copy, so the caller's own keep their id while these match the skill.
        rules.id = skill.id;
        unit->skills.push_back({skill, make<CArmySkillData>(rules)});
    }

    void clearField() {
        // Gates stay, because myGate and enemyGate still refer to them.
        battle->units.removeIf([](const CBattleUnit& unit) { return unit.kind != UnitKind::Gate; });
    }
    float width() const { return static_cast<float>(battle->mapWidth); }
};
