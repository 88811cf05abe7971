/*
 * Sends the fighting cards of the army table through a whole life, once for each side: enter,
 * strike or heal, cast each active skill if the class is high enough, die and leave no trace.
 * letFight runs the cards one after another in the same battle and clears armies and fires in
 * between, and fight and useSkills drive a single card. Progress is awaited with time limits, so a
 * card that gets stuck fails under its own id.
 */
#include "Classes/data/tables/GameDataManager.h"
#include "tests/Classes/battle/skills/SkillTest.h"

namespace {

class EveryCardTest : public SkillTest {
protected:
    static std::vector<int> fighters() {
        std::vector<int> ids;
        for (const auto& [key, army] : tables().getArmyAllData().entries()) {
            // The number follows a prefix of three characters in the table key.
            int id = std::stoi(key.substr(3));
            bool isSpiritOrBlock = (id >= 2000 && id < 3000) || id >= 5000;
            if (!isSpiritOrBlock) ids.push_back(id);
        }
        return ids;
    }

    /// Against one who hits back softly, and behind a wounded friend.
    void fight(int id, Side side) {
        // Turns a distance into a field position in the side's own marching direction, so one
        // layout serves both sides: 90 ahead is 1290 for the player and 1110 for the enemy.
        auto ahead = [=](int points) { return static_cast<float>(1200 + points * forwardOf(side)); };
        CBattleUnit *unit = addArmy(id, side, ahead(0)), *mate = dummy(side, ahead(30));
        CBattleUnit* foe = addArmy(2, otherSide(side), ahead(unit->behaviour == Behaviour::Siege ? 400 : 90));
        unit->hp = unit->maxHp = foe->hp = foe->maxHp = plenty;
        mate->hp = plenty / 2;
        foe->attack = 1;
        unit->SetUnitAppear(Entrance{cardOf(id).summonPosition}, unit->position());
        if (unit->behaviour == Behaviour::Guard) unit->marchPoint = unit->position();

        // Walkers and rushers are not required to deal damage or heal. A unit may also die by its
        // own attack, which is why alive is asked again before each later step.
        bool strikes = unit->behaviour != Behaviour::Walker && unit->behaviour != Behaviour::Rusher;
        auto hasActed = [&] { return unit->stats()->dealtDamage + unit->stats()->healing > 0; };
        EXPECT_TRUE(!strikes || playUntil(hasActed, 15));
        if (unit->alive && unit->armyClass >= SoldierClass::Elite) useSkills(*unit);

        // Whatever it has done to itself and to others wears off.
        if (unit->alive) {
            EXPECT_TRUE(playUntil([&] { return unit->canBeHurt(); }, 6));
            kill(unit);
        }
        EXPECT_TRUE(playUntil([&] { return !unit->skeleton; }, 3));
        auto isFree = [&] {
            // The comparison relies on the order of ActionCode: values up to Attack count as free
            // to act.
            return foe->conditions.list().empty() && foe->action <= ActionCode::Attack && !foe->godTime;
        };
        EXPECT_TRUE(playUntil([&] { return !foe->alive || isFree(); }, 12));
    }

    void useSkills(CBattleUnit& unit) {
        // With every chance at zero, only the skill switched on below can be cast.
        for (SkillSlot& slot : unit.skills) slot.activeChance = 0;
        for (SkillSlot& slot : unit.skills) {
            if (slot.passive) continue;
            SkillTrigger trigger = slot.data->trigger;
            // A following skill is cast only along with the one before it, so both are switched
            // on. The [-1] needs such a skill never to be first in the list.
            bool follows = trigger == SkillTrigger::AfterSkill || trigger == SkillTrigger::WithSkill;
            (follows ? (&slot)[-1] : slot).activeChance = slot.activeChance =
                trigger == SkillTrigger::EveryNthAttack ? 1 : 100;
            // Puts every cooldown far in the past, so that only the chance decides.
            for (SkillSlot& each : unit.skills) each.clock.elapsed = 100;
            auto isCast = [&] {
                return unit.chosenSkill == slot.data || std::ranges::count(unit.triggeredSkills, slot.data) > 0;
            };
            EXPECT_TRUE(playUntil(isCast, 20)) << "skill " << slot.id;
            for (SkillSlot& each : unit.skills) each.activeChance = 0;
            play(0.7f);
            EXPECT_TRUE(playUntil([&] { return unit.action != ActionCode::Skill; }, 7)) << "skill " << slot.id;
        }
    }

    void letFight(const std::vector<int>& ids, Side side) {
        size_t nodes = battle->fieldNode()->children().size();
        // Keeps the test from passing on an empty or badly shortened table.
        ASSERT_GT(ids.size(), 130U);
        for (int id : ids) {
            SCOPED_TRACE(id);
            battle->elapsedTime = 0;
            fight(id, side);
            battle->units.removeIf([](const CBattleUnit& unit) { return unit.kind == UnitKind::Army; });
            battle->fires->clear();
        }
        // Gives the last effects time to finish before the nodes are counted.
        play(8);
        EXPECT_EQ(battle->fieldNode()->children().size(), nodes) << "effects have stayed";
    }
};

TEST_F(EveryCardTest, FightsAndDiesForTheEnemy) { letFight(fighters(), Side::Enemy); }

TEST_F(EveryCardTest, FightsAndDiesForThePlayer) {
    std::vector<int> ids = fighters();
    // Bosses fight only for the enemy, so their ids are left out here.
    std::erase_if(ids, [](int id) { return id >= ArmyId::FirstBoss; });
    letFight(ids, Side::Player);
}

}  // namespace
