/*
 * Checks how large a blow is, what it does to both sides, and how units are thrown, warped and
 * killed. blow() has one unit strike the other and takes the pending damage away before it reaches
 * the hit points, so blows can be repeated against an unchanged target. Tests about landing and
 * dying let time run with play() instead, because pending damage is only settled then. reset()
 * puts two fresh units 60 apart and has to come before each case that must not inherit conditions,
 * hit points or statistics.
 */
#include "engine/skeleton/Skeleton.h"
#include "tests/Classes/battle/units/UnitTest.h"

namespace {

class DamageTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        reset();
    }

    void reset() {
        clearField();
        a = dummy(Side::Player, 500);
        t = dummy(Side::Enemy, 560);
    }
    /// What one blow takes from the target.
    int64_t blow(int percent = 100) {
        a->target = t;
        a->AddDamage(percent);
        // Taking the damage out leaves the target's hit points as they were. A blow that would
        // kill can therefore be struck again with the same result.
        return std::exchange(t->pendingDamage, 0);
    }
    int countBlowsOf(int64_t damage) {
        int count = 0;
        for (int i = 0; i < 1000; ++i) count += blow() == damage;
        return count;
    }

    CBattleUnit* a = nullptr;
    CBattleUnit* t = nullptr;
};

}  // namespace

TEST_F(DamageTest, ConditionsAndTraitsChangeABlowOfAThousand) {
    using enum ConditionType;
    using Unit = CBattleUnit&;
    // Each row starts from attack 1000 and armour 0. Armour lets through 3000 / (3000 + armour),
    // so 3000 halves the blow. Penetration of 90 counts as 75: it leaves 1000 of 4000, and 3000 /
    // 4000 makes 750. Raising and lowering are multiplied one after the other, 1000 * 1.5 * 0.8 =
    // 1200. The civilisation row adds 20 and the whole part of 5.9 to reach 25 percent.
    const struct {
        const char* what;
        int64_t damage;
        std::vector<Condition> onAttacker{}, onTarget{};
        // Sets up plain fields of the units. By default it does nothing, so a row may leave it
        // out.
        void (*change)(Unit attacker, Unit target) = [](Unit, Unit) {};
    } cases[] = {
        {"plain", 1000},
        {"armour", 500, {}, {}, [](Unit, Unit t) { t.defence = 3000; }},
        {"negative armour", 1000, {}, {}, [](Unit, Unit t) { t.defence = -2000; }},
        {"lowered after raised", 1200, {{AttackUp, 50}, {AttackDown, 20}}},
        {"armour up and down", 500, {}, {{DefenceUp, 100}, {DefenceDown, 50}}, [](Unit, Unit t) { t.defence = 3000; }},
        {"penetration ends at 75", 750, {{Penetration, 90}}, {}, [](Unit, Unit t) { t.defence = 4000; }},
        {"strong", 1650, {{DamageToRanged, 10}}, {}, [](Unit, Unit t) { t.armyType = ArmyType::Ranged; }},
        {"weak", 500, {{DamageToRanged, 10}}, {}, [](Unit, Unit t) { t.armyType = ArmyType::Magic; }},
        {"types ignored", 1000, {{IgnoresArmyType, 1}}, {}, [](Unit, Unit t) { t.armyType = ArmyType::Magic; }},
        {"melee guard", 700, {}, {{MeleeGuard, 30}, {RangedGuard, 60}}, [](Unit a, Unit) { a.attackRange = 150; }},
        {"ranged guard", 400, {}, {{MeleeGuard, 30}, {RangedGuard, 60}}, [](Unit a, Unit) { a.attackRange = 151; }},
        {"healthy", 1200, {{DamageToWounded, 10}, {DamageToHealthy, 20}}},
        {"wounded", 1100, {{DamageToWounded, 10}, {DamageToHealthy, 20}}, {}, [](Unit, Unit t) { t.hp = 4999; }},
        {"only magic, raised later", 2, {{DamageUp, 100}}, {{OnlyMagicHurts, 1}}},
        {"magic", 1500, {}, {{OnlyMagicHurts, 1}}, [](Unit a, Unit) { a.armyType = ArmyType::Magic; }},
        {"civilisation",
         1250,
         {{DamageToEurope, 20}, {DamageToAsia, 70}},
         {},
         [](Unit a, Unit t) { t.civil = 2, a.abilities[1] = 5.9f; }},
        {"monster", 1300, {{DamageToMonsters, 30}}, {}, [](Unit, Unit t) { t.id = 2001; }},
        {"common", 1100, {{DamageToCommon, 10}, {DamageToNobles, 50}, {DamageToHeroes, 70}, {DamageToMonsters, 30}}},
        {"noble",
         1500,
         {{DamageToCommon, 10}, {DamageToNobles, 50}},
         {},
         [](Unit a, Unit t) { t.armyClass = SoldierClass::Noble, a.abilities[0] = 30; }},
        {"lower rank", 1400, {{DamageToLowerRank, 40}}, {{LowerRankGuard, 25}}, [](Unit a, Unit) { ++a.rank; }},
        {"higher rank", 750, {{DamageToLowerRank, 40}}, {{LowerRankGuard, 25}}, [](Unit, Unit t) { ++t.rank; }},
        {"by armour", 800, {{DamageByDefence, 10}}, {}, [](Unit, Unit t) { t.defence = 3000; }},
        {"reduced", 700, {}, {{DamageReduction, 20}}, [](Unit, Unit t) { t.abilities[10] = 10; }},
        {"always at least 1", 1, {}, {{DamageReduction, 300}}},
        {"vulnerable and marked", 1800, {}, {{Vulnerable, 20}, {Marked, 50}}},
        {"critical", 2000, {{Critical, 101}}},
        {"halved", 500, {}, {}, [](Unit, Unit t) { t.halvesDamage = true; }},
        {"god time", 0, {}, {{GodTime, 0}}},
    };
    for (const auto& each : cases) {
        reset();
        each.change(*a, *t);
        put(a, each.onAttacker);
        put(t, each.onTarget);
        EXPECT_EQ(blow(), each.damage) << each.what;
        // The statistics count a blow when it is struck, even though blow() then keeps it from
        // landing.
        EXPECT_EQ(a->stats()->dealtDamage, each.damage) << each.what;
    }
}

TEST_F(DamageTest, WhatABlowDoesToTheAttacker) {
    using enum ConditionType;
    // Percentages of the blow of 1000 return to the attacker: Reflection 10 and Counter 25 cost
    // him 350. Whether a blow kills is judged by the target's hit points at that moment, so 1001
    // sets off neither HealOnKill nor DeathCurse, and 1000 does. The healing is then 5 percent of
    // his maximum, 500, and the curse takes the 4000 he has left.
    const struct {
        std::vector<Condition> onAttacker, onTarget;
        int64_t targetHp, loses, gains;
    } cases[] = {
        {{}, {{Thorns, 30}}, 9000, 300, 0},
        {{}, {{Reflection, 10}, {Counter, 25}}, 9000, 350, 0},
        {{{LifeSteal, 20}}, {}, 9000, 0, 200},
        {{}, {{HeartDrain, 50}}, 9000, 0, 1000},
        {{{HealOnKill, 5}}, {{DeathCurse, 1}}, 1001, 0, 0},
        {{{HealOnKill, 5}}, {}, 1000, 0, 500},
        {{}, {{DeathCurse, 1}}, 1000, 4000, 0},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        reset();
        a->hp = 4000;
        t->hp = each.targetHp;
        put(a, each.onAttacker);
        put(t, each.onTarget);
        blow();
        EXPECT_EQ(a->pendingDamage, each.loses);
        EXPECT_EQ(a->hp - 4000, each.gains);
        EXPECT_EQ(a->stats()->healing, each.gains);
    }
    // The curse of the last case is spent.
    a->pendingDamage = 0;
    put(a, {{AttackOnKill, 10}});
    // The target still has 1000 hit points, since blow() took none away, so this is a kill once
    // more.
    blow();
    EXPECT_EQ(a->pendingDamage, 0);
    EXPECT_EQ(a->attack, 1100);
}

TEST_F(DamageTest, NobodyDodgesMoreThanSixBlowsInTen) {
    put(t, {{Type::Dodge, 95}, {Type::DodgeCounter, 1}});
    // A dodged blow deals 0. Although 95 is asked for, only about six in ten are dodged.
    int dodged = countBlowsOf(0);
    EXPECT_NEAR(dodged, 590, 50);
    // DodgeCounter 1 returns one percent of the attack, 10, for each blow that was dodged.
    EXPECT_EQ(a->pendingDamage, dodged * 10);
    put(a, {{Type::DodgePierce, 101}});
    // About as many blows as were dodged before now deal three times the damage.
    EXPECT_NEAR(countBlowsOf(3000), 590, 50);
    put(a, {{Type::SureHit, 1}});
    // SureHit overrules the dodge, so each of the 1000 blows is a plain one.
    EXPECT_EQ(countBlowsOf(1000), 1000);
}

TEST_F(DamageTest, ExecutionsLookAtWhatIsLeft) {
    // The named constants are passed in place of a percentage. The first takes what hit points
    // there are, the second one less.
    EXPECT_EQ(blow(CBattleUnit::kills), 10000);
    EXPECT_EQ(blow(CBattleUnit::leavesOneHp), 9999);
    EXPECT_EQ(blow(CBattleUnit::fullAttack), 1000);
    EXPECT_EQ(blow(250), 2500);
    t->hp = 1;
    // Leaving one hit point would mean a blow of 0 here, but the blow still counts 1.
    EXPECT_EQ(blow(CBattleUnit::leavesOneHp), 1);
}

TEST_F(DamageTest, GreatDamageDoesNotOverflow) {
    t->defence = 3000;
    // Armour of 3000 halves the damage to four billion, more than a 32-bit signed integer can
    // hold.
    EXPECT_EQ(t->AddFireDamage(8'000'000'000, 0), 4'000'000'000);
    t->hp = t->maxHp = 5'000'000'000;
    t->SetKnockBack(1, 100);
    // Damage met by a throw is taken on landing, so it passes through that path in full width too.
    play(0.7f);
    EXPECT_EQ(t->hp, 1'000'000'000);
}

TEST_F(DamageTest, SplashesReachThoseAroundTheirAim) {
    // The aim is at 560, so 460 lies 100 behind it and 670 lies 110 ahead, the farthest that is
    // still reached. The friend right at the aim is never hurt.
    CBattleUnit* behind = dummy(Side::Enemy, 460);
    CBattleUnit* edge = dummy(Side::Enemy, 670);
    CBattleUnit* beyond = dummy(Side::Enemy, 671);
    CBattleUnit* ally = dummy(Side::Player, 560);
    auto splash = [&](CBattleUnit::Splash mode) {
        a->target = t;
        a->siegeAim = t->position();
        a->SetAttackMultiDamage(mode, 0);
        std::vector<int64_t> losses;
        for (CBattleUnit* unit : {t, behind, edge, beyond, ally})
            losses.push_back(std::exchange(unit->pendingDamage, 0));
        return losses;
    };
    using Losses = std::vector<int64_t>;
    put(a, {{Type::AlwaysSplash, 30}, {Type::SplashWeakens, 20}});
    EXPECT_EQ(splash(CBattleUnit::Splash::Ahead), (Losses{1000, 0, 1000, 0, 0}));
    EXPECT_EQ(splash(CBattleUnit::Splash::Around), (Losses{1000, 1000, 1000, 0, 0}));
    // The target takes the full blow, and the others take the 30 percent of AlwaysSplash.
    EXPECT_EQ(splash(CBattleUnit::Splash::AroundLesser), (Losses{1000, 300, 300, 0, 0}));

    a->multiHitDuration = 3;
    splash(CBattleUnit::Splash::AheadWeakening);
    // The second splash renews the weakening and does not add to it, so it is still 20 and not 40
    // after two of its three seconds.
    splash(CBattleUnit::Splash::AheadWeakening);
    t->doCondition(2);
    EXPECT_EQ(t->conditions[Type::Vulnerable], 20);
}

TEST_F(DamageTest, HealingIsLoweredThenRaisedAndMayHurt) {
    t->hp = 100;
    // The 90 counts as 60 only, which leaves 40 of 100, and half more on top makes 60.
    put(t, {{Type::HealDown, 90}, {Type::HealUp, 50}});
    t->doActionHpUp(100);
    EXPECT_EQ(t->hp, 160);
    put(t, {{Type::HealHurts, 50}});
    // The healing is worked out as 60 as before, but half of it becomes damage and nothing is
    // restored.
    t->doActionHpUp(100);
    EXPECT_EQ(t->hp, 160);
    EXPECT_EQ(t->pendingDamage, 30);
    a->hp -= 1;
    a->doActionHpUp(100);
    EXPECT_EQ(a->hp, a->maxHp);
}

TEST_F(DamageTest, DamageThatCannotLandIsGoneAndNotCounted) {
    t->giveGodTime(0.5f);
    t->interrupt();
    // Set directly, as if a blow had got through just before the protection began. It has to
    // vanish without being counted, and the interruption must not make the god time last.
    t->pendingDamage = 700;
    play(1);
    EXPECT_FALSE(t->godTime);
    EXPECT_EQ(t->hp, t->maxHp);
    EXPECT_EQ(t->stats()->takenDamage, 0);

    // With Keep the hit points stay as they are, and in TutorialPreview even a deadly amount takes
    // none.
    t->SetDamage(700, CBattleUnit::Hp::Keep);
    battle->battleMode = BattleMode::TutorialPreview;
    t->SetDamage(70000);
    EXPECT_EQ(t->hp, t->maxHp);
}

TEST_F(DamageTest, EveryKindOfUnitDiesInItsOwnWay) {
    CBattleUnit* hero = addHero(1, Side::Enemy, 1500);
    CBattleUnit* gate = addGate(Side::Enemy);
    // Held by a RefPtr of its own, so that it can still be looked at after it has left the field.
    RefPtr<CBattleUnit> block = battle->placement->addBlock(cardOf(5001), {1200, Lane::middle});
    // Each gets 20 more than it has, yet the hit points end at 0 and not below.
    for (CBattleUnit* unit : {t, hero, gate, block.get()}) unit->SetDamage(unit->hp + 20);
    battle->enemyGate = nullptr;
    EXPECT_EQ(t->hp, 0);
    EXPECT_EQ(t->action, ActionCode::Dropped);
    EXPECT_EQ(hero->action, ActionCode::Stopped);
    play(0.9f);
    // A soldier is flung back by 1.6 times his body height as he dies, while the hero stops on the
    // spot.
    EXPECT_NEAR(t->position().x, 560 + 1.6f * t->bodySize.height, 1);
    // Nothing brings it back, or keeps it from leaving.
    t->stun(1);
    t->SetKnockBack(1, 100);
    t->interrupt();
    play(1);
    for (CBattleUnit* unit : {t, hero, block.get()}) {
        EXPECT_EQ(unit->action, ActionCode::Stopped);
        EXPECT_FALSE(unit->skeleton);
        EXPECT_FALSE(unit->isVisible());
    }
    // The gate keeps its skeleton, unlike the others.
    EXPECT_TRUE(gate->skeleton);
}

TEST_F(DamageTest, AThrownUnitTakesAllItsDamageWhenItLands) {
    t->pendingDamage = 100;
    t->SetKnockBack(1, 300);
    play(0.2f);
    // This sets the damage and does not add to it. The first 100 must already be in the keeping of
    // the throw, or they would be lost. The landing takes both together, 10000 - 120 = 9880.
    t->pendingDamage = 20;
    t->SetKnockBack(1, 300);
    play(0.3f);
    EXPECT_EQ(t->hp, 10000);
    // Gives the unit somewhere to go, so that it walks off once it has recovered.
    t->marchPoint = {};
    ASSERT_TRUE(playUntil([&] { return t->hp == 9880; }, 0.4f));
    EXPECT_EQ(t->position().y, Lane::middle);
    EXPECT_GT(t->position().x, 860);
    EXPECT_TRUE(playUntil([&] { return t->action == ActionCode::Walk; }, 2));
}

TEST_F(DamageTest, AFlightThatIsCutShortEndsOnTheGround) {
    for (bool isCutShort : {false, true}) {
        reset();
        t->pendingDamage = 100;
        t->knockUp();
        play(0.4f);
        EXPECT_GT(t->position().y, 600);
        // A stun in mid-air replaces the flight. The unit must still come down to its lane and
        // take the 100 that were waiting for the landing.
        if (isCutShort) t->stun(1);
        play(0.6f);
        EXPECT_EQ(t->position(), (Vec2{560, Lane::middle}));
        EXPECT_EQ(t->hp, 9900);
    }
}

TEST_F(DamageTest, NobodyIsThrownOffTheFieldAndNoGateAtAll) {
    for (auto [mode, x] : {std::pair{BattleMode::TimeCrevice, 350}, {BattleMode::NoReport, 175}}) {
        reset();
        battle->battleMode = mode;
        a->SetKnockBack(100, 400);
        // The limit is the one of the mode in which the throw began, since the mode is changed
        // back before time runs. From 500 a throw of 400 would end at 100, but it stops at 350 or
        // at 175.
        battle->battleMode = BattleMode::NoReport;
        play(0.55f);
        EXPECT_EQ(a->position().x, x);
    }
    CBattleUnit* gate = addGate(Side::Enemy);
    // Neither a throw nor a warp moves a gate or changes its action.
    gate->SetKnockBack(100, 400);
    a->warp(*gate);
    play(1);
    EXPECT_EQ(gate->position().x, width());
    EXPECT_EQ(gate->action, ActionCode::Structure);
}

TEST_F(DamageTest, AWarpEndsAlsoWhenItsCasterIsGone) {
    t->setPosition(1500, Lane::middle);
    a->warp(*t);
    EXPECT_TRUE(t->godTime);
    // The battle lets go of the caster in the middle of the warp, so the rest must not depend on
    // him. The test does not use the pointer again either and compares with his old place, 500.
    battle->units.removeIf([&](const CBattleUnit& unit) { return &unit == a; });
    play(0.3f);
    // Even an interruption on the way must leave the unit out of the air, no longer in god time
    // and near the goal.
    t->interrupt();
    ASSERT_TRUE(playUntil([&] { return !t->godTime; }, 0.3f));
    EXPECT_NEAR(t->position().x, 500, 32);
    EXPECT_NE(t->action, ActionCode::InTheAir);
}
