/*
 * Checks army skills by placing units at chosen x positions in a battle, setting skills or
 * conditions on them directly, and reading back the health lost and the conditions put. Passive
 * skills are put in a unit's skill slots and work as time is played, while active ones are placed
 * in chosenSkill and set off by a direct call, so chance and cooldown play no part. Shots are
 * released by AddFire and judged by when they hurt and by what they leave on the field node.
 * Damage is exact: a skill value of 100 costs a dummy 1000 health, so most totals can be read as a
 * number of hits.
 */
#include "tests/Classes/battle/skills/SkillTest.h"

namespace {

using enum ConditionType;

// ---- Passives

class PassiveTest : public SkillTest {
protected:
    // Puts a passive slot straight onto the unit, past the card tables. The range of 400 is the
    // full width of the aura, so it reaches 200 to each side of its owner. The id matters as well
    // as the kind, because auras with the same id do not add up.
    static void givePassive(CBattleUnit* unit, int id, int kind, int value, SkillTarget target = SkillTarget::OwnSide) {
        SkillSlot slot;
        slot.id = id;
        slot.passive = 1;
        slot.value = value;
        slot.data = armySkill(
            {.id = id, .conditionKind = kind, .rangeType = SkillRange::Around, .rangeValue = 400, .target = target}, 0);
        unit->skills.push_back(slot);
    }
};

// Two owners of skill 900 give 20 only once, and skill 901 adds its 5 through another kind, which
// makes 25. The far unit at 900 is 300 away from the closest owner at 600 and so lies outside the
// reach of 200.
TEST_F(PassiveTest, AnAuraLastsWhileAFriendIsNearAndNeverStacksWithItself) {
    CBattleUnit* near = dummy(Side::Player, 650);
    CBattleUnit* far = dummy(Side::Player, 900);
    givePassive(dummy(Side::Player, 500), 900, 10, 20);
    givePassive(dummy(Side::Player, 550), 900, 10, 20);
    givePassive(dummy(Side::Player, 600), 901, 8, 5);
    play(2);
    EXPECT_EQ(near->conditions[AttackUp], 25);
    EXPECT_EQ(far->conditions[AttackUp], 0);

    // The march point moves along with the position so that the two still agree. The condition
    // outlives the aura by up to half a second: it still holds after 0.4 s and has run out after
    // 0.6 s.
    near->setPosition(near->marchPoint = {1500, Lane::middle});
    play(0.4f);
    EXPECT_EQ(near->conditions[AttackUp], 25);
    play(0.2f);
    EXPECT_EQ(near->conditions[AttackUp], 0);
}

// Maps each passive kind to the condition types it puts, in their exact order, and to how long
// they last. Kinds 41 and 47 put none, and kind 77 chooses by health: type 76 at 50 percent and
// type 10 at 51.
TEST_F(PassiveTest, KindsPutTheirConditions) {
    struct Case {
        int kind;
        int hpPercent;
        std::vector<int> types;
        float seconds = 0.5f;
    };
    for (const Case& c : std::vector<Case>{{7, 100, {7}},
                                           {9, 100, {10}},
                                           {14, 100, {14}, 1},
                                           {21, 100, {22}},
                                           {25, 100, {27}},
                                           {35, 100, {36}},
                                           {41, 100, {}},
                                           {46, 100, {33, 30, 34}},
                                           {47, 100, {}},
                                           {56, 100, {56}, 1},
                                           {64, 100, {33, 63}},
                                           {77, 50, {76}},
                                           {77, 51, {10}},
                                           {90, 100, {90}}}) {
        CBattleUnit* unit = dummy(Side::Player, 500);
        // The added point lifts the 50 case slightly above its share, and kind 77 must still treat
        // it as 50 percent.
        unit->hp = plenty / 100 * c.hpPercent + 1;
        givePassive(unit, 900, c.kind, 10, SkillTarget::Self);
        // Called directly instead of through play, so that no time is taken off the new conditions
        // and remaining can be compared exactly.
        unit->doPassiveSkill(0.01f);
        std::vector<int> types;
        for (const CCondition& condition : unit->conditions.list()) {
            types.push_back(static_cast<int>(condition.type));
            EXPECT_EQ(condition.remaining, c.seconds) << c.kind;
        }
        EXPECT_EQ(types, c.types) << c.kind;
    }
}

// The drummer has two auras but one ring, as wide as the range of 400. The loner's skill reaches
// only himself and the foe is on the enemy side, so neither shows a ring.
TEST_F(PassiveTest, OnlyThePlayersAurasShowARingAndOnlyOne) {
    constexpr int ringTag = 103;
    CBattleUnit *drummer = dummy(Side::Player, 500), *loner = dummy(Side::Player, 600), *foe = dummy(Side::Enemy, 1900);
    givePassive(drummer, 900, 10, 1);
    givePassive(drummer, 901, 11, 1);
    givePassive(loner, 902, 10, 1, SkillTarget::Self);
    givePassive(foe, 900, 10, 1);
    play(0.1f);
    ASSERT_EQ(drummer->childrenWithTag(ringTag).size(), 1U);
    EXPECT_NEAR(drummer->childByTag(ringTag)->boundingBox().width, 400, 1);
    EXPECT_FALSE(loner->childByTag(ringTag) || foe->childByTag(ringTag));
}

TEST_F(PassiveTest, ASnareHoldsWhoComesNearAndIsGone) {
    // The RefPtr keeps the block readable after the battle has let go of it, which the later
    // checks of alive depend on.
    RefPtr<CBattleUnit> snare = battle->placement->addBlock(cardOf(5007), {800, Lane::middle});
    play(3);
    ASSERT_TRUE(snare->alive);
    CBattleUnit* walker = dummy(Side::Player, 760);
    ASSERT_TRUE(playUntil([&] { return walker->shackled; }, 3));
    // The snare has already given up its skill when the walker is caught, so it cannot catch a
    // second one while it is still on the field.
    EXPECT_TRUE(snare->skills.empty());
    EXPECT_TRUE(playUntil([&] { return !snare->alive; }, 1));
    EXPECT_TRUE(playUntil([&] { return !walker->shackled; }, 5));
}

// The near unit stands 100 from the keg and loses at least five times its attack in five seconds,
// while the one 160 away loses nothing. The keg must last those five seconds and be gone 1.5 s
// later.
TEST_F(PassiveTest, AKegBurnsThoseNearItUntilItIsGone) {
    RefPtr<CBattleUnit> keg = battle->placement->addBlock(cardOf(5009), {800, Lane::middle});
    CBattleUnit *near = dummy(Side::Player, 700), *far = dummy(Side::Player, 640);
    play(5);
    EXPECT_TRUE(keg->alive);
    EXPECT_GE(lost(near), 5 * keg->attack);
    EXPECT_EQ(lost(far), 0);
    EXPECT_TRUE(playUntil([&] { return !keg->alive; }, 1.5f));
}

// ---- Impacts

using ArmySkillTest = SkillTest;

// The strip starts at the caster's 500 and includes 800, but neither 499 nor 801. The hit is 30
// percent of 1000, raised by half through SkillPower, which makes 450. The triggered skill adds a
// condition but no damage, and it misses whoever evaded the main skill: nimble keeps only his own
// evasion.
TEST_F(ArmySkillTest, ReachesTheStripAheadButNotWhoEvadesAndRidersFollowIt) {
    CBattleUnit* caster = dummy(Side::Player, 500);
    CBattleUnit *behind = dummy(Side::Enemy, 499), *edge = dummy(Side::Enemy, 800), *beyond = dummy(Side::Enemy, 801);
    CBattleUnit* nimble = dummy(Side::Enemy, 600);
    nimble->conditions.add({SkillEvasion, 9, 100});
    // Run with no time passing, so that the added condition takes effect before the skill is
    // resolved.
    nimble->doCondition(0);
    caster->conditions.add({SkillPower, 9, 50});
    caster->doCondition(0);
    caster->chosenSkill = armySkill(onEnemiesAhead(0), 30);
    caster->triggeredSkills = {armySkill(onEnemiesAhead(27, 9000), 10)};
    caster->collision_army_skills();

    EXPECT_EQ(lost(edge), 450);
    EXPECT_EQ(edge->conditions.list().size(), 1U);
    EXPECT_EQ(lost(behind) + lost(beyond) + lost(nimble), 0);
    EXPECT_TRUE(beyond->conditions.list().empty());
    EXPECT_EQ(nimble->conditions.list().size(), 1U);
}

TEST_F(ArmySkillTest, AnAimedSkillLooksForAnotherTargetWhenItsOwnHasDied) {
    CBattleUnit *caster = dummy(Side::Player, 500), *dead = dummy(Side::Enemy, 520), *next = dummy(Side::Enemy, 540);
    dead->SetDeadAction();
    caster->target = dead;
    caster->chosenSkill = armySkill({}, 100);
    caster->collision_army_skills();
    EXPECT_EQ(lost(next), 1000);

    // With nobody left to aim at, the skill must clear the target and not keep pointing at a dead
    // unit.
    next->SetDeadAction();
    caster->collision_army_skills();
    EXPECT_FALSE(caster->target);
}

// Undisturbed, the skill lands five hits of 1000. Two have landed by 0.8 s, so a stun at that
// moment must leave the loss at 2000.
TEST_F(ArmySkillTest, AStunCancelsTheHitsThatAreStillToCome) {
    for (bool stunned : {false, true}) {
        CBattleUnit *noble = dummy(Side::Player, 500, 504), *victim = dummy(Side::Enemy, 700, 10);
        noble->chosenSkill = armySkill(onEnemiesAhead(0), 100);
        noble->doActArmySK(2);
        play(0.8f);
        if (stunned) noble->stun(1);
        play(2);
        EXPECT_EQ(lost(victim), stunned ? 2000 : 5000);
    }
}

TEST_F(ArmySkillTest, EveryNoblesSkillLandsBeforeHisNextBlowCutsItOff) {
    for (int id : {501, 502,  503,  504,  505,  506,  507,  508,  509,  510,  511,  512,  601,  602,
                   603, 1501, 1502, 1503, 1505, 1506, 1507, 1508, 1509, 1510, 1511, 1513, 1514, 1515}) {
        for (int slot = 1; slot <= (id < 600 ? 2 : 1); ++slot) {
            // Armies of the pass before are cleared away so that they cannot take part in this
            // one. Units of other kinds stay.
            battle->units.removeIf([](const CBattleUnit& unit) { return unit.kind == UnitKind::Army; });
            CBattleUnit *victim = dummy(Side::Player, 640), *noble = dummy(Side::Enemy, 700, id);
            // No pause between blows makes the next one due as early as possible, the hardest case
            // for a skill that is still running.
            noble->attackInterval = 0;
            noble->chosenSkill = armySkill(onEnemiesAhead(static_cast<int>(NobleSkillKind::Weaken)), 10);
            noble->doActArmySK(slot);
            ASSERT_TRUE(playUntil([&] { return noble->action != ActionCode::Skill; }, 7)) << id;
            // Looked up as soon as the action leaves Skill, with no more time played, so an effect
            // that comes late counts as a failure.
            EXPECT_TRUE(victim->conditions.find(Vulnerable)) << id << " slot " << slot;
        }
    }
}

TEST_F(ArmySkillTest, ACardWithoutAStagingGoesBackToNormal) {
    CBattleUnit* boss = dummy(Side::Enemy, 700, 1504);
    boss->chosenSkill = armySkill(onEnemiesAhead(0), 100);
    boss->doActArmySK(1);
    EXPECT_EQ(boss->action, ActionCode::Stand);
}

// Each hit puts one more MeleeGuard condition on the victim, so the length of its list is the
// number of hits. Card 34 has no special attack: the call returns false and nothing lands. The
// Bomber must not survive its own attack.
TEST_F(ArmySkillTest, SpecialAttacksHitAsOftenAsTheirFiguresSay) {
    struct Case {
        int id;
        int hits;
        bool handled = true;
    };
    for (Case c : {Case{34, 0, false}, {49, 1}, {52, 3}, {102, 1}, {103, 3}, {104, 3}, {112, 1}, {118, 1}, {450, 1}}) {
        battle->units.removeIf([](const CBattleUnit& unit) { return unit.kind == UnitKind::Army; });
        CBattleUnit *elite = dummy(Side::Player, 500, c.id), *victim = dummy(Side::Enemy, 600);
        elite->target = victim;
        elite->chosenSkill = armySkill(onEnemiesAhead(static_cast<int>(MeleeGuard)), 1);
        EXPECT_EQ(elite->doActSpecialArmySK(), c.handled) << c.id;
        play(1.5f);
        EXPECT_EQ(std::ssize(victim->conditions.list()), c.hits) << c.id;
        EXPECT_EQ(elite->alive, c.id != ArmyId::Bomber);
    }
}

// ---- Shots

using ShotTest = SkillTest;

TEST_F(ShotTest, AnArrowHurtsWhenItArrivesUnlessItsTargetHasGone) {
    CBattleUnit *archer = dummy(Side::Player, 500, 9), *victim = dummy(Side::Enemy, 800, 9);
    archer->target = victim;
    size_t nodes = battle->fieldNode()->children().size();
    // An arrow is drawn one step above its target, so giving the victim a z-order of its own makes
    // the arrow easy to find among the children.
    victim->setZOrder(BattleZ::Topmost);
    archer->AddFire();
    const auto& onField = battle->fieldNode()->children();
    auto arrow = std::ranges::find(onField, BattleZ::Topmost + 1, &Node::zOrder);
    ASSERT_NE(arrow, onField.end());
    EXPECT_GT((*arrow)->position().x, archer->position().x);
    EXPECT_EQ(lost(victim), 0);
    play(0.25f);
    EXPECT_EQ(lost(victim), 1000);

    archer->AddFire();
    // The second arrow is already in flight when its victim is moved 600 further on. It must do no
    // damage and still be removed, which the node count confirms.
    victim->setPosition(victim->marchPoint = {1400, Lane::middle});
    play(3);
    EXPECT_EQ(lost(victim), 1000);
    EXPECT_EQ(battle->fieldNode()->children().size(), nodes);
}

TEST_F(ShotTest, AShotOutlivesItsShooterHarmlessly) {
    CBattleUnit *catapult = dummy(Side::Player, 500, 14), *victim = dummy(Side::Enemy, 900);
    catapult->target = victim;
    catapult->siegeAim = victim->position();
    size_t nodes = battle->fieldNode()->children().size();
    catapult->AddFire();
    // The catapult is taken out while its shot is in the air, and its pointer must not be used
    // after this. The count was taken with the catapult on the field, so one node fewer means that
    // the shot has gone too.
    battle->units.removeIf([&](const CBattleUnit& unit) { return &unit == catapult; });
    play(1.2f);
    EXPECT_EQ(lost(victim), 0);
    EXPECT_EQ(battle->fieldNode()->children().size(), nodes - 1);
}

TEST_F(ShotTest, ASpellHitsAtOnceAndSplashesByItsConditions) {
    struct Case {
        CCondition condition;
        int neighbourLoses;
    };
    float x = 300;
    for (Case c : {Case{{SplashChance, 9, 0}, 0}, {{SplashChance, 9, 100}, 1000}, {{AlwaysSplash, 9, 40}, 400}}) {
        // Each round is set up 500 further along, which keeps its splash away from the units of
        // earlier rounds. The neighbour stands 40 behind the victim and loses the full 1000 by
        // SplashChance but 40 percent of it by AlwaysSplash.
        x += 500;
        CBattleUnit *witch = dummy(Side::Player, x - 200, 10), *victim = dummy(Side::Enemy, x, 10);
        CBattleUnit* neighbour = dummy(Side::Enemy, x + 40, 10);
        witch->conditions.add(c.condition);
        witch->doCondition(0);
        witch->target = victim;
        witch->AddFire();
        EXPECT_EQ(lost(victim), 1000);
        EXPECT_EQ(lost(neighbour), c.neighbourLoses);
    }
}

}  // namespace
