/*
 * Starts battle events by hand or lets them come by themselves, and plays whole sector changes,
 * then checks what is left on the field. The event tests open a siege without armies and with a
 * harmless gate, place attackers at measured distances from the map's right edge, and step frames
 * until the battle leaves its Event status. The distances and head counts sit on both sides of a
 * limit, so one case refuses an event and the next starts it. The sector tests kill the enemies
 * and follow the status from SectorChange through Ready to Play.
 */
#include "Classes/app/BackManager.h"
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/events/BattleEvents.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CGateData.h"
#include "tests/Classes/battle/hud/HudTest.h"

#include <algorithm>

namespace {

class EventsTest : public HudTest {
protected:
    /// An attack on a gate in which nobody comes by himself.
    void openSiege() {
        // The records are filled here and must be overridden afterwards, before openPrepared
        // builds the battle from them.
        prepareSampleBattle({BattleMode::Player});
        // The enemy's hero comes when this time is reached, so 999 keeps him away; his own test
        // sets it to 0.
        game->matchData->plunderTime = 999;
        game->matchData->wallHP = 0;
        game->matchData->gateSkills.clear();
        game->battleInfo->enemyArmyCost = 0;
        openPrepared();
        battle->units.removeIf([](const CBattleUnit& unit) { return unit.kind == UnitKind::Army; });
        // With a gate that does no harm, lost hp can be put down to the event under test.
        battle->enemyGate->attack = 0;
    }
    // The distance is counted back from the right edge: 600 on a map 3000 wide would stand at
    // 2400. A speed of 0 keeps the attacker there, and 100000 hp let him outlive what an event
    // does to him.
    CBattleUnit* addAttacker(float beforeGate) {
        CBattleUnit* unit = addArmy(6, Side::Player, static_cast<float>(battle->mapWidth) - beforeGate);
        unit->moveSpeed = 0;
        unit->hp = unit->maxHp = 100000;
        return unit;
    }
    /// Answers how many seconds it took.
    float run(EventKind kind, int argument = 0) {
        // An event whose condition fails leaves the battle out of the Event status, so the loop
        // does not run and the answer is 0; tests read a result below 0.1 as a refusal. The loop
        // ends after 900 frames, 15 seconds, so that a stuck event cannot hang the test.
        battle->events->start(kind, argument);
        int count = 0;
        for (; battle->battleStatus == BattleStatus::Event && count < 900; ++count) frames(1);
        // Whether the event ran or was refused, the controls have to be usable afterwards.
        EXPECT_TRUE(canPress("CameraButton"));
        return static_cast<float>(count) / 60;
    }
    // Answers null while no block stands, which the barrier test uses to see that nothing fell.
    CBattleUnit* findBlock() const {
        auto found =
            std::ranges::find_if(battle->units, [](const CBattleUnit* each) { return each->kind == UnitKind::Block; });
        return found == battle->units.end() ? nullptr : found->get();
    }
};

using SectorsTest = HudTest;

}  // namespace

TEST_F(EventsTest, ArrowsRainOnThreeAttackersButNotOnTwo) {
    openSiege();
    CBattleUnit* victim = addAttacker(600);
    addAttacker(700);
    addAttacker(850);
    EXPECT_LT(run(EventKind::ArrowRain, 500), 0.1f);
    addAttacker(849);
    EXPECT_NEAR(run(EventKind::ArrowRain, 500), 3.5f, 0.1f);
    play(2.9f);
    EXPECT_GT(victim->hp, 99900);
    play(3.5f);
    EXPECT_LT(victim->hp, 99000);
}

// A hero exactly on the middle is spared, one unit further he is not. The block takes its hp from
// the argument and stands where the hero stood, while he is thrown more than 290 behind the middle
// and must take orders again afterwards.
TEST_F(EventsTest, ABarrierFallsOnlyOnAHeroBeyondTheMiddle) {
    openSiege();
    callHero();
    float middle = static_cast<float>(battle->mapWidth) / 2;
    battle->myHero->setPosition(middle, 180);
    run(EventKind::Barrier, 900);
    EXPECT_FALSE(findBlock());
    battle->myHero->setPosition(middle + 1, 180);
    run(EventKind::Barrier, 900);
    ASSERT_TRUE(findBlock());
    EXPECT_EQ(findBlock()->hp, 900);
    EXPECT_EQ(findBlock()->position().x, middle + 1);
    EXPECT_LT(battle->myHero->position().x, middle - 290);
    EXPECT_TRUE(playUntil([&] { return battle->heroes->takesOrders(); }, 5));
}

// Four attackers at 800 and one at 1200 are not enough, so the far one does not count; a fifth at
// 800 sets the blast off. The shielded one is among those five, yet godTime keeps him from being
// thrown.
TEST_F(EventsTest, ABlastNeedsFiveAndHurtsThoseWhomItThrows) {
    openSiege();
    CBattleUnit* near = addAttacker(800);
    CBattleUnit* far = addAttacker(1200);
    CBattleUnit* shielded = addAttacker(800);
    shielded->godTime = true;
    addAttacker(800);
    addAttacker(800);
    EXPECT_LT(run(EventKind::Blast, 300), 0.1f);
    addAttacker(800);
    float nearX = near->position().x, farX = far->position().x;
    run(EventKind::Blast, 300);
    // The throw and the damage are read a few frames after the event has given the battle back.
    play(0.05f);
    EXPECT_LE(near->position().x, nearX - 999);
    EXPECT_EQ(near->hp, near->maxHp - 300);
    EXPECT_EQ(far->position().x, farX);
    EXPECT_EQ(shielded->position().x, nearX);
}

TEST_F(EventsTest, TheGateSendsItsThirdAndItsFifthCardIfItHasThem) {
    openSiege();
    run(EventKind::Reinforcement);
    run(EventKind::GateGuard);
    std::vector<CBattleUnit*> sent = livingArmies(Side::Enemy);
    ASSERT_EQ(sent.size(), 2u);
    // Indices 2 and 4 are the third and fifth card, in the order in which the two events were
    // started.
    EXPECT_EQ(sent[0]->id, battle->decks.enemy[2].armyId);
    EXPECT_EQ(sent[1]->id, battle->decks.enemy[4].armyId);

    // With two cards left neither index exists, and no unit was set to stand in for the hero.
    // These kinds, and the one given only by its number, must end at once and add nobody.
    battle->decks.enemy.resize(2);
    for (EventKind kind : {EventKind::Reinforcement, EventKind::GateGuard, EventKind::EnemyUnitEnters, EventKind{7}})
        EXPECT_LT(run(kind), 0.1f);
    EXPECT_EQ(livingArmies(Side::Enemy).size(), 2u);
}

TEST_F(EventsTest, TheEnemysHeroComesAtHisTimeThrowsTheAttackersBackAndFights) {
    openSiege();
    CBattleUnit* attacker = addAttacker(700);
    float x = attacker->position().x;
    // The time is read while the battle runs, so lowering it now brings the hero without a call to
    // start.
    game->matchData->plunderTime = 0;
    ASSERT_TRUE(playUntil(BattleStatus::Event));
    ASSERT_TRUE(playUntil(BattleStatus::Play));
    EXPECT_LE(attacker->position().x, x - 599);
    EXPECT_TRUE(battle->enemyHero->isVisible());
    EXPECT_FALSE(battle->enemyHero->untargetable);
    // The gate's attack is 0, so a loss of hp shows that the hero himself is fighting.
    EXPECT_TRUE(playUntil([&] { return attacker->hp < attacker->maxHp; }));
}

TEST_F(EventsTest, AnArmyCanStandInForTheEnemysHero) {
    openSiege();
    game->battleInfo->enemyUnit = cardOf(501, 6);
    EXPECT_NEAR(run(EventKind::EnemyUnitEnters), 3.9f, 0.15f);
    ASSERT_EQ(livingArmies(Side::Enemy).size(), 1u);
    // The front can only move 600 into the field if the unit marches on after its entrance.
    EXPECT_TRUE(playUntil([&] { return battle->enemyFrontX < battle->mapWidth - 600; }));
}

TEST_F(EventsTest, AHeroWhoStillWaitsOutsideIsNotThrownOntoTheField) {
    openSiege();
    // The throw is centred on the hero's own place, so distance cannot be what spares him; he must
    // still be beyond the map's edge a second later.
    battle->events->throwBack(Side::Enemy, {.x = battle->enemyHero->position().x, .reach = 800, .spread = 1});
    play(1);
    EXPECT_GT(battle->enemyHero->position().x, battle->mapWidth);
}

// A fifth is taken from the full hp. The wounded attacker rises from 1000 by 20000 to 21000, the
// scratched one stops at his maximum, and the enemy falls from 1000 by 200 to 800, his defence
// being 0. Each button works only once.
TEST_F(EventsTest, TheBattleSkillsHealAndBurnAFifth) {
    openSiege();
    CBattleUnit* wounded = addAttacker(1500);
    CBattleUnit* scratched = addAttacker(1500);
    CBattleUnit* enemy = addArmy(6, Side::Enemy, static_cast<float>(battle->mapWidth) - 400);
    wounded->hp = 1000;
    scratched->hp -= 1;
    enemy->defence = 0;
    enemy->hp = enemy->maxHp = 1000;
    for (const char* name : {"BattleSkillButton1", "BattleSkillButton2"}) {
        press(name);
        ASSERT_TRUE(playUntil(BattleStatus::Play));
        play(0.05f);
        EXPECT_FALSE(canPress(name));
    }
    EXPECT_EQ(wounded->hp, 21000);
    EXPECT_EQ(scratched->hp, scratched->maxHp);
    EXPECT_EQ(enemy->hp, 800);
}

// ---- Sectors

TEST_F(SectorsTest, AStagesArmyMarchesOnWithoutItsConditionsToTheBoss) {
    open({BattleMode::Stage, 1, 10});
    callHero();
    CBattleUnit* soldier = addArmy(6, Side::Player, 600);
    // At 999 the shackles would outlast the test, so the soldier can only pass x = 50 in the next
    // sector if the change takes them off.
    soldier->conditions.add({.type = ConditionType::Shackled, .remaining = 999, .value = 1});
    // The battle begins in sector 0, so two changes lead to sectors 1 and 2. Pause and the back
    // key are blocked from SectorChange on and free again in Play; at Ready the soldier is back at
    // the left edge, from where he marches in.
    for (int sector : {1, 2}) {
        killEnemies();
        ASSERT_TRUE(playUntil(BattleStatus::SectorChange));
        EXPECT_FALSE(canPress("PauseButton"));
        EXPECT_TRUE(backKey().ignoresKey());
        ASSERT_TRUE(playUntil(BattleStatus::Ready));
        EXPECT_LT(soldier->position().x, 10);
        ASSERT_TRUE(playUntil(BattleStatus::Play));
        EXPECT_EQ(battle->waves->waveSetNo, sector);
        EXPECT_GT(soldier->position().x, 50);
        EXPECT_GT(battle->myHero->position().x, 50);
        EXPECT_FALSE(livingArmies(Side::Enemy).empty());
        EXPECT_TRUE(canPress("PauseButton"));
        EXPECT_FALSE(backKey().ignoresKey());
    }
    killEnemies();
    EXPECT_TRUE(playUntil([&] {
        return std::ranges::any_of(livingArmies(Side::Enemy), [](CBattleUnit* each) { return each->id == 1502; });
    }));
}

// The change must not wait for a hero who is dead. Afterwards his skills stay locked while armies
// can still be sent.
TEST_F(SectorsTest, ASectorChangesAlsoAfterTheHeroHasFallen) {
    open();
    callHero();
    kill(battle->myHero);
    play(5);
    killEnemies();
    ASSERT_TRUE(playUntil(BattleStatus::SectorChange));
    ASSERT_TRUE(playUntil(BattleStatus::Play));
    EXPECT_FALSE(canPress("SkillButton1"));
    EXPECT_TRUE(canPress("UnitButton1"));
}

TEST_F(SectorsTest, TheTimeCrevicePaysABonusAndBeginsAfresh) {
    open({BattleMode::TimeCrevice});
    float full = battle->sides.player.cost;
    press("UnitButton1");
    play(1);
    float left = battle->sides.player.cost;
    killEnemies();
    ASSERT_TRUE(playUntil(BattleStatus::SectorChange));
    // The remaining time must be read now, because elapsedTime is back at 0 when Ready is reached.
    int seconds = static_cast<int>(battle->remainingTime());
    ASSERT_TRUE(playUntil(BattleStatus::Ready));
    // The bonus is 3000, 30 for each full second left and the unspent cost without its fraction:
    // 100 seconds and a cost of 50 would give 3000 + 3000 + 50 = 6050.
    EXPECT_EQ(battle->creviceScore.total(), 3000 + 30 * seconds + static_cast<int>(left));
    EXPECT_EQ(battle->sides.player.cost, full);
    EXPECT_EQ(battle->elapsedTime, 0);
    EXPECT_TRUE(livingArmies(Side::Player).empty());
    EXPECT_EQ(battle->waves->waveSetNo, 2);
    EXPECT_EQ(battle->decks.enemy.front().armyId, 1502);
    // The population must match the armies that really stand there, so nothing of the fallen ones
    // may be carried over.
    EXPECT_EQ(battle->sides.enemy.population, std::ssize(livingArmies(Side::Enemy)));
    EXPECT_TRUE(playUntil(BattleStatus::Play));
}

TEST_F(SectorsTest, AHuntSendsItsPreyBeforeTheTimeIsUp) {
    open({BattleMode::DefenceStage});
    EXPECT_TRUE(playUntil(
        [&] {
            // The condition has a side effect: each time it is asked it first kills the enemies on
            // the field, so that they cannot hold up the prey. The limit demands the prey at least
            // 30 seconds before the end.
            killEnemies();
            return std::ranges::any_of(livingArmies(Side::Enemy), [](CBattleUnit* each) { return each->id == 1502; });
        },
        battle->timeLimit - 30));
}
