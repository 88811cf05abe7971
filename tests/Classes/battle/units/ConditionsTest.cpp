/*
 * Checks how conditions add up, run out and show on a unit, and what the skills of elites and
 * nobles do to their target. The tests on skills go through cast(), which builds a fresh caster
 * and target, gives the caster a skill of one kind and applies it. check() does this for a table
 * of cases and compares pending damage, new conditions and healing. caster and unit are replaced
 * by each cast, so a value needed from an earlier unit has to be read beforehand.
 */
#include "Classes/battle/units/UnitGauge.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/Classes/battle/units/UnitTest.h"

namespace {

class ConditionsTest : public UnitTest {
protected:
    using Put = std::tuple<int, float, float>;  // type, seconds, value

    void SetUp() override {
        UnitTest::SetUp();
        unit = dummy(Side::Player, 500);
    }

    /// A skill of four seconds with the value 50, on a target with half of its hit points.
    void cast(SoldierClass casterClass, int kind, Side targetSide = Side::Enemy,
              const std::vector<Condition>& before = {}) {
        // The units of the last cast are gone after this, so both pointers are set anew before
        // anything reads them.
        clearField();
        caster = dummy(Side::Player, 500);
        caster->armyClass = casterClass;
        // The caster's 2000 and the target's 5000 make the sum of 7000 that check() counts on.
        // Both are below their maximum, so healing has room to show.
        caster->hp = 2000;
        caster->target = unit = dummy(targetSide, 900);
        unit->hp = 5000;
        put(unit, before);
        caster->chosenSkill =
            make<CArmySkillData>(ArmySkillRules{.conditionKind = kind, .durationTime = 4, .desireTime = 1});
        caster->chosenSkill->value = 50;
        castAgain();
    }
    // The same kind number means different things in the two classes: 6 heals for an elite, but
    // puts a condition for a noble.
    void castAgain() { caster->isNoble() ? caster->setNoblessCondition() : caster->setNormalCondition(); }

    // Lists only conditions with less than 100 seconds left. Those given by put() last longer, so
    // what a case sets up in advance does not mix with what the skill adds.
    std::vector<Put> conditions() const {
        std::vector<Put> all;
        for (const CCondition& each : unit->conditions.list())
            if (each.remaining < 100) all.emplace_back(static_cast<int>(each.type), each.remaining, each.value);
        return all;
    }

    // What a cast should lead to. Conditions are given as type, seconds and value, and an empty
    // list demands that none was added.
    struct Case {
        int kind;
        int64_t damage;
        std::vector<Put> puts{};
        int64_t healing = 0;
        Side side = Side::Enemy;
        std::vector<Condition> before{};
    };
    void check(SoldierClass casterClass, const std::vector<Case>& cases) {
        for (const Case& each : cases) {
            SCOPED_TRACE(each.kind);
            cast(casterClass, each.kind, each.side, each.before);
            EXPECT_EQ(unit->pendingDamage, each.damage);
            EXPECT_EQ(conditions(), each.puts);
            EXPECT_EQ(caster->stats()->healing, each.healing);
            // Damage is still pending at this point and has not touched the hit points, so the sum
            // may grow only by the healing, whichever of the two received it.
            EXPECT_EQ(unit->hp + caster->hp, 7000 + each.healing);
        }
    }

    CBattleUnit* caster = nullptr;
    CBattleUnit* unit = nullptr;
};

}  // namespace

TEST_F(ConditionsTest, TheyAddUpAndRunOutOneByOne) {
    // After the first 0.25 seconds the 400 has run out, while the 20 has exactly no time left and
    // still counts. That gives 50.9, read as 50. After the second step only 30.9 is left, read as
    // 30, and after the third nothing.
    unit->conditions.add({.type = Type::AttackUp, .remaining = 0.25f, .value = 20});
    unit->conditions.add({.type = Type::AttackUp, .remaining = 0.5f, .value = 30.9f});
    unit->conditions.add({.type = Type::AttackUp, .remaining = 0.2f, .value = 400});
    // Types without a place among the known ones must do no harm and still run out, so that the
    // list ends up empty.
    for (int outside : {-1, 83}) unit->conditions.add({.type = Type{outside}, .remaining = 0.5f, .value = 1});
    for (int total : {50, 30, 0}) {
        unit->doCondition(0.25f);
        EXPECT_EQ(unit->conditions[Type::AttackUp], total);
    }
    EXPECT_TRUE(unit->conditions.list().empty());
}

TEST_F(ConditionsTest, SomeTotalsHaveALimit) {
    // Three times 45 is 135, which only type 16 shows in full. The others are cut at their limit,
    // and type 25 does not add up at all but stays at 45.
    for (auto [type, total] : {std::pair{15, 50}, {65, 60}, {26, 100}, {68, 100}, {76, 100}, {16, 135}, {25, 45}}) {
        put(unit, {{Type{type}, 45}, {Type{type}, 45}, {Type{type}, 45}});
        EXPECT_EQ(unit->conditions[Type{type}], total) << type;
    }
}

TEST_F(ConditionsTest, TheirEndUndoesWhatTheyDid) {
    auto state = [&] { return std::tuple(unit->godTime, unit->shackled, unit->scale().x, unit->variant); };
    // Running out and being cleared are two different paths and must leave the unit in the same
    // state. Stepping by 101 seconds outlasts what put() gives.
    for (bool isCleared : {false, true}) {
        unit->variant = AnimationVariant::Transformed;
        put(unit, {{Type::GodTime, 0}, {Type::Shackled, 1}, {Type::Grown, 50}, {Type::Super, 0}});
        // Growing by 50 shows as a scale of 1.5.
        EXPECT_EQ(state(), std::tuple(true, true, 1.5f, AnimationVariant::Transformed));
        isCleared ? unit->clearConditions() : unit->doCondition(101);
        EXPECT_EQ(state(), std::tuple(false, false, 1.0f, AnimationVariant::Plain));
        EXPECT_EQ(unit->conditions[Type::Shackled], 0);
    }
}

TEST_F(ConditionsTest, PoisonAndHealingComeInBeats) {
    unit->hp = 5000;
    unit->conditions.add({.type = Type::Poison, .remaining = 3.5f, .value = 120, .interval = 1});
    unit->conditions.add({.type = Type::HealOverTime, .remaining = 2.5f, .value = 10, .interval = 1});
    play(5);
    // Only whole intervals count: 3.5 seconds of poison make three beats of 120, and 2.5 seconds
    // of healing make two beats of 100. The half interval at the end brings nothing, which leaves
    // 4840.
    EXPECT_EQ(unit->hp, 5000 - 3 * 120 + 2 * 100);
}

TEST_F(ConditionsTest, TheFirstTwoIconsShow) {
    Node* icons = unit->childByTag(UnitGauge::iconsTag);
    // Three conditions of two types give a single icon: a repeated type gets no second one, and
    // one of the two types has none.
    put(unit, {{Type::Dodge, 1}, {Type::DefenceUp, 1}, {Type::DefenceUp, 1}});
    ASSERT_EQ(icons->children().size(), 1u);
    put(unit, {{Type::AttackUp, 1}, {Type::MoveSpeedUp, 1}});
    ASSERT_EQ(icons->children().size(), 2u);
    // Icons stand 32 apart from the left. With two places taken, the last condition gets no icon.
    EXPECT_EQ(icons->childByTag(11)->position(), (Vec2{-32, 45}));
    EXPECT_EQ(icons->childByTag(10)->position(), (Vec2{0, 45}));
    unit->clearConditions();
    EXPECT_TRUE(icons->children().empty());
}

TEST_F(ConditionsTest, WhatTheSkillsOfArmiesDo) {
    const std::vector<Condition> unstoppable{{Type::Unstoppable, 1}};
    // A value of 50 means half of the caster's attack of 1000, hence 500 where a skill strikes or
    // heals by it. Kind 10 raises a friend but only strikes an enemy. An unstoppable target still
    // takes the damage of kinds 18 and 25 without getting their condition. Where two conditions
    // are listed, their order counts too.
    check(SoldierClass::Elite, {{0, 500},
                                {4, 0},
                                {6, 0, {}, 500, Side::Player},
                                {8, 0, {{8, 4, 0}}, 0, Side::Player},
                                {9, 0, {{9, 4, 0}}},
                                {10, 0, {{10, 4, 50}}, 0, Side::Player},
                                {10, 1000},
                                {15, 1000, {{15, 4, 50}}},
                                {18, 1000, {{18, 4, 50}}},
                                {18, 1000, {}, 0, Side::Enemy, unstoppable},
                                {25, 1000, {{25, 4, 50}}},
                                {25, 1000, {}, 0, Side::Enemy, unstoppable},
                                {42, 0, {{42, 4, 50}}},
                                {43, 0},
                                {46, 0, {{33, 4, 50}, {30, 4, 50}, {34, 4, 50}}},
                                {47, 0},
                                {53, 5000, {}, 5000},
                                {54, 1000, {}, 5000},
                                {57, 0, {{10, 4, 50}}, 500, Side::Player},
                                {58, 0, {{58, 4, 500}}},
                                {65, 0, {{65, 4, 50}}},
                                {68, 0, {{68, 4, 50}}},
                                {74, 1000, {{74, 4, 50}}},
                                {75, 0, {{17, 4, 50}, {18, 4, 50}}},
                                {76, 0}});
}

TEST_F(ConditionsTest, WhatTheSkillsOfNoblesDo) {
    // Read now, because check() clears the field and this unit with it.
    float speed = unit->moveSpeed;
    // Some conditions last the 4 seconds of the skill, others 0.7 longer. Type 13 gets the unit's
    // whole speed as its value and not the skill's 50.
    check(SoldierClass::Noble, {{1, 500},
                                {6, 0, {{11, 4, 50}}},
                                {7, 0, {{8, 4, 0}}},
                                {8, 0, {{10, 4, 50}}},
                                {9, 0, {{12, 4, 0}}},
                                {10, 0, {{13, 4.7f, speed}}},
                                {11, 0, {}, 1000},
                                {12, 0, {{10, 4.7f, 1000}, {13, 4.7f, speed}}},
                                {13, 0},
                                {18, 1000, {{26, 4.7f, 50}}},
                                {19, 5000},
                                {22, 500, {{25, 4, 50}}},
                                {23, 500, {{17, 4.7f, 50}}},
                                {24, 0, {{6, 4.7f, 50}}},
                                {25, 500, {{32, 4.7f, 100}}},
                                {1514, 500, {{58, 4.7f, 500}}}});
    cast(SoldierClass::Noble, 20);
    // This kind moves the caster himself, 50 back from 500.
    EXPECT_EQ(caster->position().x, 450);
}

TEST_F(ConditionsTest, SomeSkillsRefreshWhatOthersStack) {
    using enum SoldierClass;
    for (auto [casterClass, kind, count] :
         {std::tuple{Noble, 6, 1u}, {Noble, 8, 1u}, {Elite, 57, 1u}, {Elite, 10, 2u}}) {
        cast(casterClass, kind, Side::Player);
        // Three seconds later the first condition has 1 second left. A skill that refreshes leaves
        // one condition with 4 seconds, and one that stacks leaves both, the new one last.
        unit->doCondition(3);
        castAgain();
        EXPECT_EQ(conditions().size(), count) << kind;
        EXPECT_EQ(unit->conditions.list().back().remaining, 4) << kind;
    }
}

TEST_F(ConditionsTest, WhoIsStunnedOrThrownRecoversUnlessHeCannotBeStopped) {
    using enum SoldierClass;
    for (auto [casterClass, kind, isThrown] : {std::tuple{Elite, 1, false},
                                               {Elite, 3, true},
                                               {Noble, 2, false},
                                               {Noble, 1503, true},
                                               {Noble, 16, false},
                                               {Noble, 17, true},
                                               {Noble, 21, true},
                                               {Noble, 1514, false}}) {
        SCOPED_TRACE(kind);
        // Being unstoppable prevents the stun or the throw, but not the damage of 500.
        cast(casterClass, kind, Side::Enemy, {{Type::Unstoppable, 1}});
        EXPECT_EQ(unit->action, ActionCode::Stand);
        EXPECT_EQ(unit->pendingDamage, 500);

        cast(casterClass, kind);
        // A thrown unit sets out walking after it has landed. Without speed it stays where it
        // fell, so the distance of at least 300 can still be read.
        unit->moveSpeed = 0;
        play(0.9f);
        EXPECT_NE(unit->action, ActionCode::Stand);
        play(5);
        EXPECT_EQ(unit->action, isThrown ? ActionCode::Walk : ActionCode::Stand);
        EXPECT_EQ(unit->position().x >= 1200, isThrown);
        EXPECT_LE(unit->hp, 4500);
        // The skeleton is lifted during some of these actions and has to be back at the unit's
        // feet.
        EXPECT_EQ(unit->skeleton->position().y, 0);
    }
}
