/*
 * Checks whom units attack, how fast they strike, which skill fires and how far they walk. Tests
 * place a few units at exact spots and then either call AI() or doMoveUnit() on one of them with a
 * chosen time step, or let the battle run with play(). Since targets may be picked at random,
 * targetsOf() repeats the choice and returns the set of units picked. It relies on makeReady(),
 * which ends the current action and fills the attack timer, so that AI(0) can attack at once. Many
 * positions lie one unit inside or outside a limit, so a changed number there usually changes the
 * meaning of the test.
 */
#include "Classes/battle/units/HeroStyles.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/Classes/battle/units/UnitTest.h"

#include <set>

namespace {

// The set holds nullptr for a try without an attack. Comparing with Units{nullptr} therefore
// demands that no try led to an attack, and a set without nullptr demands that each one did.
class BehaviourTest : public UnitTest {
protected:
    using Units = std::set<CBattleUnit*>;

    /// All whom it picks in many tries; none among them when it attacks nobody.
    static Units targetsOf(CBattleUnit* unit) {
        Units targets;
        // If two targets were equally likely, 40 tries would miss one of them about once in 500
        // billion runs.
        for (int i = 0; i < 40; ++i) {
            makeReady(unit);
            unit->AI(0);
            targets.insert(unit->action == ActionCode::Attack ? unit->target.get() : nullptr);
        }
        return targets;
    }
    static void makeReady(CBattleUnit* unit) {
        // A running attack has to end first, or AI() would find the unit busy instead of choosing
        // anew. The timer is then far beyond the pauses used in these tests.
        unit->interrupt();
        unit->SetActions(ActionCode::Stand);
        unit->attackTimer = 100;
    }
};

}  // namespace

// ---- Targets

TEST_F(BehaviourTest, ShortArmsStrikeAnybodyInReachAndLongOnesTheNearest) {
    // An enemy unit looks towards smaller x, so the one at 1010 stands behind it. The units at
    // 990, 980 and 970 are ruled out as a friend, as untargetable and as dead. At range 170 the
    // unit 230 away is reached and the one 231 away is not, so the reach is the range plus 60.
    // From 171 on only the nearest is picked, and with 30 the reach of 90 falls short of the
    // nearest, 100 away.
    CBattleUnit* unit = fighter(Side::Enemy, 1000);
    dummy(Side::Player, 1010);
    dummy(Side::Enemy, 990);
    dummy(Side::Player, 980)->untargetable = true;
    dummy(Side::Player, 970)->alive = false;
    CBattleUnit* farthest = dummy(Side::Player, 770);
    CBattleUnit* nearest = dummy(Side::Player, 900);
    dummy(Side::Player, 769);
    unit->attackRange = 170;
    EXPECT_EQ(targetsOf(unit), (Units{nearest, farthest}));
    unit->attackRange = 171;
    EXPECT_EQ(targetsOf(unit), Units{nearest});
    unit->attackRange = 30;
    EXPECT_EQ(targetsOf(unit), Units{nullptr});
}

// One step decides here: from width() - 351 nobody is attacked, from width() - 350 the defender
// is. The second enemy, at width() - 175, is passed over even when the defender is dead and the
// gate is the only other choice.
TEST_F(BehaviourTest, AtTheEnemysEndTheGateComesLast) {
    CBattleUnit* gate = addGate(Side::Enemy);
    CBattleUnit* unit = fighter(Side::Player, width() - 351);
    CBattleUnit* defender = dummy(Side::Enemy, width() - 176);
    dummy(Side::Enemy, width() - 175);
    EXPECT_EQ(targetsOf(unit), Units{nullptr});
    unit->setPosition(width() - 350, Lane::middle);
    EXPECT_EQ(targetsOf(unit), Units{defender});
    defender->alive = false;
    EXPECT_EQ(targetsOf(unit), Units{gate});
    EXPECT_TRUE(playUntil([&] { return gate->hp == 8000; }, 2));
    // From the same spot the gate is no target at all in this mode.
    battle->battleMode = BattleMode::DefenceStage;
    EXPECT_EQ(targetsOf(unit), Units{nullptr});
}

// A range of 400 covers the units 100, 250 and 350 away, so the choice depends on the behaviour
// alone. Guard takes the nearest, Siege the farther of the two soldiers, Rusher the hero, and
// Walker attacks nobody.
TEST_F(BehaviourTest, EachBehaviourHasItsOwnTargets) {
    CBattleUnit* near = dummy(Side::Enemy, 600);
    CBattleUnit* far = dummy(Side::Enemy, 750);
    CBattleUnit* hero = addHero(1, Side::Enemy, 850);
    for (auto [behaviour, target] : {std::pair{Behaviour::Guard, near},
                                     {Behaviour::Siege, far},
                                     {Behaviour::Rusher, hero},
                                     {Behaviour::Walker, nullptr}}) {
        CBattleUnit* unit = fighter(Side::Player, 500, behaviour);
        unit->attackRange = 400;
        EXPECT_EQ(targetsOf(unit), Units{target}) << static_cast<int>(behaviour);
    }
}

TEST_F(BehaviourTest, AShackledUnitStrikesOnlyInMeleeAndGoesNowhere) {
    CBattleUnit* unit = fighter(Side::Player, 500);
    CBattleUnit* enemy = dummy(Side::Enemy, 560);
    put(unit, {{Type::Shackled, 1}});
    EXPECT_EQ(targetsOf(unit), Units{enemy});
    // The enemy is still 60 away, so only the army type now keeps the shackled unit from
    // attacking.
    unit->armyType = ArmyType::Ranged;
    EXPECT_EQ(targetsOf(unit), Units{nullptr});
    unit->marchPoint.x = 0;
    unit->doMoveUnit(1);
    EXPECT_EQ(unit->position(), (Vec2{500, Lane::middle}));
}

// The healer stops where the foremost friend is just in reach: 1000 less 30 and less his range of
// 200 is 770. Moved to 790, he has both wounded in reach and picks the farther one. Once that one
// is whole he turns to the other, so being in reach is not enough without a wound.
TEST_F(BehaviourTest, AHealerFollowsTheFrontAndMendsTheFarthestWound) {
    CBattleUnit* healer = addArmy(12, Side::Player, 300);
    healer->attackRange = 200;
    CBattleUnit* near = dummy(Side::Player, 900);
    CBattleUnit* far = dummy(Side::Player, 1000);
    play(12);
    EXPECT_NEAR(healer->position().x, 1000 - 30 - 200, 5);
    healer->setPosition(790, Lane::middle);
    near->hp = far->hp = 5000;
    EXPECT_EQ(targetsOf(healer), Units{far});
    far->hp = far->maxHp;
    EXPECT_EQ(targetsOf(healer), Units{near});
    EXPECT_TRUE(playUntil([&] { return near->hp != 5000; }, 3));
    EXPECT_GT(near->hp, 5000);
}

TEST_F(BehaviourTest, GatesShootOnlyBetweenPlayers) {
    CBattleUnit* gate = addGate(Side::Player);
    CBattleUnit* enemy = dummy(Side::Enemy, gate->attackRange / 2);
    // Even 100 seconds at once give the gate no target, because the mode is not Player.
    gate->AI(100);
    EXPECT_FALSE(gate->target);
    battle->battleMode = BattleMode::Player;
    gate->AI(0);
    // The shot was begun in Player mode. It still lands although the mode has changed back before
    // time runs.
    battle->battleMode = BattleMode::NoReport;
    EXPECT_TRUE(playUntil([&] { return enemy->hp < enemy->maxHp; }, 2));
}

// A strip is the left edge and the width of the reached area, and both depend on the side a unit
// faces. Type 5 with width 101 starts at 500 for the player's unit, but at 900 - 101 = 799 for the
// enemy. Types 7 and 8 are centred and use the whole half of 101, which gives 900 - 50 = 850. Type
// 7 is empty for the enemy, who has no target, and so is type 9.
TEST_F(BehaviourTest, SkillsReachAStripOfTheField) {
    CBattleUnit* mine = dummy(Side::Player, 500);
    CBattleUnit* enemy = dummy(Side::Enemy, 900);
    mine->target = enemy;
    using Strip = std::pair<float, float>;
    for (auto [unit, type, strip] : {std::tuple{mine, 0, Strip{0, width()}},
                                     {mine, 1, {500, width()}},
                                     {enemy, 1, {0, 900}},
                                     {mine, 2, {0, 500}},
                                     {enemy, 2, {900, width()}},
                                     {mine, 5, {500, 101}},
                                     {enemy, 5, {799, 101}},
                                     {enemy, 8, {850, 101}},
                                     {mine, 7, {850, 101}},
                                     {enemy, 7, {0, 0}},
                                     {mine, 9, {0, 0}}}) {
        Rect reached = unit->FindRangeType(SkillRange{type}, 101);
        EXPECT_EQ(Strip(reached.x, reached.width), strip) << type;
    }
    // A third argument stands in for the missing target: 400 ahead of 900 is 500, and half of the
    // width of 100 leads to 450.
    EXPECT_EQ(enemy->FindRangeType(SkillRange::AroundTarget, 100, 400).x, 450);
}

TEST_F(BehaviourTest, SkillsChooseAmongTheLiving) {
    // The lists are compared as a whole and in order, so a unit left over on the field would break
    // them, and so would another order of placing.
    clearField();
    CBattleUnit* self = dummy(Side::Enemy, 900);
    CBattleUnit* common = dummy(Side::Player, 500);
    CBattleUnit* noble = addArmy(cardOf(501, 6), Side::Player, 400);
    CBattleUnit* hero = addHero(1, Side::Player, 300);
    CBattleUnit* gate = addGate(Side::Player);
    dummy(Side::Player, 600)->alive = false;
    self->target = hero;
    // The list for type 10 includes the gate and the one for 15 does not. Type 99 gives the unit
    // itself and its target. The dead unit at 600 turns up in no list.
    for (auto [type, units] : {std::pair{1, std::vector<CBattleUnit*>{}},
                               {2, {hero}},
                               {3, {self}},
                               {4, {common, noble}},
                               {6, {common}},
                               {8, {noble}},
                               {10, {common, noble, hero, gate}},
                               {11, {}},
                               {13, {self}},
                               {15, {common, noble, hero}},
                               {99, {self, hero}}})
        EXPECT_EQ(self->FindUnitType(SkillTarget{type}), units) << type;
}

// ---- Attacks

TEST_F(BehaviourTest, AttackSpeedChangesBothThePauseAndTheBlow) {
    dummy(Side::Enemy, 560);
    // The two values are set against each other: 50 faster and 10 slower make 40, so the pause of
    // 2 drops to 1.6 and the blow plays at speed 1.4. The other rows show the limits. At 300 the
    // pause stops at 1 and the speed at 2, and at 60 slower the speed stays at 0.5 instead of 0.4.
    for (auto [faster, slower, pause, speed] :
         {std::tuple{0.0f, 0.0f, 2.0f, 1.0f}, {50, 10, 1.6f, 1.4f}, {300, 0, 1, 2}, {0, 60, 2.6f, 0.5f}}) {
        CBattleUnit* unit = fighter(Side::Player, 500);
        put(unit, {{Type::AttackSpeedUp, faster}, {Type::AttackSpeedDown, slower}});
        unit->attackInterval = 2;
        unit->attackTimer = 0;
        // The two calls enclose the end of the pause, with the unit still waiting 0.01 before it
        // and attacking 0.01 after it.
        unit->AI(pause - 0.01f);
        EXPECT_EQ(unit->action, ActionCode::Stand);
        unit->AI(0.02f);
        EXPECT_EQ(unit->action, ActionCode::Attack);
        EXPECT_FLOAT_EQ(unit->skeleton->speed(), speed);
    }
}

TEST_F(BehaviourTest, BlowsOnTheSameTargetGrowWithFocus) {
    CBattleUnit* unit = fighter(Side::Player, 500);
    CBattleUnit* enemy = dummy(Side::Enemy, 560);
    put(unit, {{Type::Focus, 10}});
    for (int count = 0; count < 13; ++count) {
        makeReady(unit);
        unit->AI(0);
        unit->SetAttackDamage();
        // Each earlier blow on the same target adds 10 percent, up to ten of them: the first deals
        // 1000, the fourth 1300, and from the eleventh on it stays at 2000. Taking the pending
        // damage out each time lets the next blow be measured alone.
        EXPECT_EQ(std::exchange(enemy->pendingDamage, 0), 1000 + 100 * std::min(count, 10));
    }
}

TEST_F(BehaviourTest, AnAttackThatIsReplacedLandsNoBlow) {
    CBattleUnit* enemy = dummy(Side::Enemy, 560);
    for (ActionCode code : {ActionCode::Skill, ActionCode::Hit, ActionCode::Dropped, ActionCode::LightHit,
                            ActionCode::Defend, ActionCode::Change}) {
        CBattleUnit* unit = dummy(Side::Player, 500);
        unit->target = enemy;
        unit->SetActions(ActionCode::Attack);
        // The attack has begun but its blow has not landed yet. The new action must drop that blow
        // for good, so the enemy is still whole after two seconds.
        unit->SetActions(code, 1);
        EXPECT_EQ(unit->action, code);
        play(2);
        EXPECT_EQ(unit->action, ActionCode::Stand) << static_cast<int>(code);
        EXPECT_EQ(enemy->hp, enemy->maxHp) << static_cast<int>(code);
    }
}

TEST_F(BehaviourTest, ASkillThatEndsDuringAStunEndsWithTheStun) {
    CBattleUnit* unit = dummy(Side::Player, 500);
    unit->stagger(3);
    // The skill would be over after 1 second, but the stun lasts 3. The unit keeps the skill
    // action until the stun has passed, and must not be stuck in it afterwards.
    unit->SetActions(ActionCode::Skill, 1);
    play(2.9f);
    EXPECT_EQ(unit->action, ActionCode::Skill);
    play(0.2f);
    EXPECT_EQ(unit->action, ActionCode::Stand);
}

TEST(HeroStyleTest, HeroesGoRoundTheirBlows) {
    // Each list gives the step that follows the step of that index. Hero 1 goes 0, 1, 2, 3 and
    // back to 0, and has a second round of 4, 5, 6. Step 7 follows itself and belongs to neither
    // round.
    for (auto [heroId, following] : {std::pair{1, std::vector{1, 2, 3, 0, 5, 6, 4, 7}},
                                     {2, {1, 2, 3, 4, 0}},
                                     {3, {1, 2, 3, 4, 0, 6, 7, 5, 8}},
                                     {7, {1, 2, 0, 4, 5, 3}},
                                     {8, {1, 2, 3, 0, 5, 4}}}) {
        auto count = static_cast<int>(following.size());
        for (int step = 0; step < count; ++step)
            EXPECT_EQ(styleOfHero(heroId).stepAfter(step, count), following[step]) << heroId << " " << step;
    }
}

TEST_F(BehaviourTest, HeroesChangeTheirBlowsWhenTheEnemyIsNear) {
    // An enemy 199 away counts as near and one 200 away does not. A hero with a near step of his
    // own jumps to it, and falls back to 0 when the enemy is farther off. Those listed with 1
    // simply keep the step they were given.
    for (auto [heroId, nearStep] : {std::pair{1, 4}, {2, 1}, {3, 1}, {6, 5}, {7, 3}, {8, 4}}) {
        clearField();
        CBattleUnit* hero = addHero(heroId, Side::Player, 500);
        CBattleUnit* enemy = dummy(Side::Enemy, 699);
        hero->attackRange = 400;
        hero->attackStep = 1;
        targetsOf(hero);
        EXPECT_EQ(hero->attackStep, nearStep) << heroId;
        enemy->setPosition(700, Lane::middle);
        targetsOf(hero);
        EXPECT_EQ(hero->attackStep, nearStep == 1 ? 1 : 0) << heroId;
    }
}

TEST_F(BehaviourTest, AHeroWhoRestsHeals) {
    CBattleUnit* hero = addHero(1, Side::Player, 500);
    hero->maxHp = 10000;
    hero->hp = 100;
    // He gains 200 in this time, which is 2 percent of his 10000 hit points.
    play(6.2f);
    EXPECT_EQ(hero->hp, 300);
}

// ---- Which skill fires

TEST_F(BehaviourTest, ANobleRollsOnlySkillsThatHaveCooledDown) {
    // The enemy stands 300 away. Skill 903 needs no cooldown, yet the first action is a plain
    // attack, so that distance does not count as near.
    dummy(Side::Enemy, 800);
    CBattleUnit* noble = addArmy(cardOf(502, 6), Side::Player, 500);
    noble->attackRange = 400;
    noble->skills.clear();
    giveSkill(noble, {.id = 901, .activeChance = 100, .coolTime = 5, .value = 77}, {.trigger = SkillTrigger::OnAttack});
    giveSkill(noble, {.id = 902, .activeChance = 100}, {.precede = 901, .trigger = SkillTrigger::AfterSkill});
    giveSkill(noble, {.id = 903, .activeChance = 100}, {.trigger = SkillTrigger::OnNearAttack});
    giveSkill(noble, {.id = 904, .passive = 1, .activeChance = 100},
              {.conditionKind = 41, .trigger = SkillTrigger::OnAttack});
    makeReady(noble);
    // Skill 901 cools for 5 seconds. After 4.9 it is not rolled, and the next 0.2 make it ready.
    // The passive 904 is never chosen in its place.
    noble->AI(4.9f);
    EXPECT_EQ(noble->action, ActionCode::Attack);
    makeReady(noble);
    noble->AI(0.2f);
    EXPECT_EQ(noble->action, ActionCode::Skill);
    EXPECT_EQ(std::pair(noble->chosenSkill->id, noble->chosenSkill->value), std::pair(901, 77));
    // Firing starts the cooldown again from 0.
    EXPECT_EQ(noble->skills[0].clock.elapsed, 0);
    // Each call moves on to what comes next: first 902, which names 901 as the skill it follows,
    // and then the plain attack.
    noble->SetActionMove();
    EXPECT_EQ(noble->chosenSkill->id, 902);
    noble->SetActionMove();
    EXPECT_EQ(noble->action, ActionCode::Attack);
}

TEST_F(BehaviourTest, ANobleMayAnswerABlowInsteadOfTakingIt) {
    CBattleUnit* attacker = dummy(Side::Enemy, 560);
    CBattleUnit* noble = addArmy(cardOf(502, 6), Side::Player, 500);
    noble->skills.clear();
    giveSkill(noble, {.id = 901, .activeChance = 100}, {.trigger = SkillTrigger::WhenHit});
    attacker->target = noble;
    // The blow sets off the skill, whose chance is 100, and is itself cancelled. The second blow
    // comes while the answer is under way and does count.
    attacker->AddDamage(100);
    EXPECT_EQ(noble->action, ActionCode::Skill);
    EXPECT_EQ(noble->pendingDamage, 0);
    attacker->AddDamage(100);
    EXPECT_GT(noble->pendingDamage, 0);
}

TEST_F(BehaviourTest, AnEliteCountsItsBlows) {
    dummy(Side::Enemy, 560);
    CBattleUnit* elite = addArmy(103, Side::Player, 500);
    elite->skills.clear();
    giveSkill(elite, {.id = 901, .activeChance = 100}, {.trigger = SkillTrigger::WithSkill});
    // For this trigger activeChance is a count and not a percentage: 3 makes blows 3 and 6 a
    // skill.
    giveSkill(elite, {.id = 902, .activeChance = 3}, {.trigger = SkillTrigger::EveryNthAttack});
    for (int blow = 1; blow <= 6; ++blow) {
        makeReady(elite);
        elite->AI(0);
        EXPECT_EQ(elite->action, blow % 3 == 0 ? ActionCode::Skill : ActionCode::Attack) << blow;
        // One entry after each blow means that the list does not grow from blow to blow.
        EXPECT_EQ(elite->triggeredSkills.size(), 1u);
    }
}

// ---- Walking

TEST_F(BehaviourTest, ConditionsChangeThePace) {
    // The percentages are set against each other, so 50 faster and 20 slower turn 100 into 130. At
    // 150 slower the unit stands still and does not walk backwards.
    for (auto [faster, slower, step] : {std::tuple{0.0f, 0.0f, 100}, {50, 20, 130}, {0, 150, 0}}) {
        clearField();
        CBattleUnit* unit = dummy(Side::Enemy, 1000);
        unit->moveSpeed = 100;
        unit->marchPoint.x = 0;
        put(unit, {{Type::MoveSpeedUp, faster}, {Type::MoveSpeedDown, slower}});
        unit->doMoveUnit(1);
        EXPECT_FLOAT_EQ(unit->position().x, static_cast<float>(1000 - step));
    }
}

TEST_F(BehaviourTest, OnlyAWalkerGetsPastAnEnemy) {
    dummy(Side::Enemy, 700);
    CBattleUnit* rusher = fighter(Side::Player, 500, Behaviour::Rusher);
    CBattleUnit* walker = fighter(Side::Player, 550, Behaviour::Walker);
    rusher->marchPoint.x = walker->marchPoint.x = 900;
    play(6);
    // The rusher is held up 31 before the enemy at 700, while the walker reaches his march point
    // behind it.
    EXPECT_NEAR(rusher->position().x, 669, 1.5);
    EXPECT_EQ(walker->position().x, 900);
}

TEST_F(BehaviourTest, ACrowdSpreadsOverTheLanesAndReachesFurther) {
    CBattleUnit* last = fighter(Side::Player, 500);
    last->marchPoint.x = 2000;
    for (float x : {502.0f, 504.0f, 506.0f}) dummy(Side::Player, x)->marchPoint.x = 2000;
    CBattleUnit* enemy = dummy(Side::Enemy, 500 + 110 + 74);
    EXPECT_EQ(targetsOf(last), Units{nullptr});
    // The step is too short to bring the unit nearer. What lets it reach the enemy now is the
    // crowd around it, which this move takes into account.
    last->doMoveUnit(0.001f);
    EXPECT_EQ(targetsOf(last), Units{enemy});
    kill(enemy);
    play(4);
    std::vector<CBattleUnit*> crowd = livingArmies(Side::Player);
    for (CBattleUnit* one : crowd) {
        EXPECT_NEAR(one->position().y, Lane::middle, 30);
        // They share the narrow strip around the middle lane, yet no two stand within 7 of each
        // other.
        for (CBattleUnit* other : crowd) EXPECT_TRUE(one == other || one->position().distance(other->position()) > 7);
    }
}

TEST_F(BehaviourTest, EachModeHasItsOwnEndOfTheField) {
    // In the first two modes the unit stops 350 before the end. In Stage and GuildRaid it comes in
    // again at the opposite end, at 0 or at width(). Reaching the end also makes it targetable
    // again.
    for (auto [mode, side, from, to] : {std::tuple{BattleMode::Player, Side::Player, width() - 355, width() - 350},
                                        {BattleMode::TimeCrevice, Side::Enemy, 355, 350},
                                        {BattleMode::Stage, Side::Player, width() - 15, 0},
                                        {BattleMode::GuildRaid, Side::Enemy, 5, width()}}) {
        battle->battleMode = mode;
        clearField();
        CBattleUnit* unit = dummy(side, from);
        unit->untargetable = true;
        // The march point lies 500 ahead, beyond the end, so it is the field that stops the unit.
        unit->marchPoint.x = from + static_cast<float>(500 * forwardOf(side));
        unit->doMoveUnit(0.2f);
        EXPECT_EQ(unit->position().x, to);
        EXPECT_FALSE(unit->untargetable);
    }
    battle->battleMode = BattleMode::DefenceStage;
    clearField();
    CBattleUnit* hero = addHero(1, Side::Player, width() - 50);
    hero->marchPoint.x = width();
    for (int i = 0; i < 9; ++i) hero->doMoveUnit(0.1f);
    EXPECT_NEAR(hero->position().x, width(), 10);

    CBattleUnit* gate = addGate(Side::Player);
    game->stageInfo->castleHp = 5;
    CBattleUnit* intruder = dummy(Side::Enemy, 105);
    intruder->marchPoint.x = -50;
    // The intruder is taken off the field when he gets through, and the gate loses a single hit
    // point for it.
    intruder->doMoveUnit(0.2f);
    EXPECT_FALSE(intruder->alive);
    EXPECT_EQ(intruder->action, ActionCode::Stopped);
    EXPECT_EQ(gate->hp, 8999);
}

TEST_F(BehaviourTest, SentriesWaitUntilTheySeeAnEnemyOrOneOfThemIsHit) {
    auto sentry = [&](float x) {
        CBattleUnit* unit = fighter(Side::Enemy, x);
        unit->holds = true;
        unit->holdPoint = unit->marchPoint;
        return unit;
    };
    CBattleUnit* sentries[] = {sentry(1100), sentry(1400), sentry(1550), sentry(1600)};
    dummy(Side::Player, 500);
    play(0.1f);
    battle->battleMode = BattleMode::Stage;
    // The unit at 1400 does not react to an enemy 900 away.
    EXPECT_EQ(sentries[1]->marchPoint.x, 1400);
    sentries[1]->SetDamage(1);
    // The hit at 1400 also rouses the sentry 150 away, but not the one 200 away. Those who are
    // roused march for -50, and the last one keeps his post.
    for (int i = 0; i < 4; ++i) EXPECT_EQ(sentries[i]->marchPoint.x, i < 3 ? -50 : 1600) << i;
}

TEST_F(BehaviourTest, WhatHappensOffTheScreenIsQuieter) {
    // The field node moves against the view, so its negated position is the left edge of what is
    // seen.
    float left = -battle->fieldNode()->position().x;
    // The gain drops by 0.5 for each 100 beyond the edge: 1380 is 100 past 1280 and gives 0.5, -50
    // gives 0.75. It never falls below 0.05, as 1500 shows.
    for (auto [x, gain] : {std::pair{1280.0f, 1.0f}, {1380, 0.5f}, {-50, 0.75f}, {1500, 0.05f}}) {
        CBattleUnit* unit = dummy(Side::Player, left + x);
        unit->AI(0);
        EXPECT_FLOAT_EQ(unit->soundGain, gain);
    }
}
