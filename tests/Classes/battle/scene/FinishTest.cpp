/*
 * Checks when a battle ends, with what outcome, and what happens between the decision and the
 * report. The tests bring about the ending directly, by emptying hit points, moving the clock or
 * removing units, and then either call the check or let frames pass. A decided battle goes from
 * Play into SlowMotion, and afterwards it is reported or, if something is left to fight, returns
 * to Play. Wave counters and Director's time scale are shared with other parts of the battle, so
 * they are checked along the way.
 */
#include "Classes/battle/deploy/BattleWaves.h"
#include "Classes/battle/deploy/Deployer.h"
#include "Classes/battle/field/BattleFinish.h"
#include "Classes/battle/field/Placement.h"
#include "engine/services/Settings.h"
#include "engine/ui/Menu.h"
#include "tests/support/game/BattleTest.h"

class FinishTest : public BattleTest {
protected:
    void killEnemies() {
        for (CBattleUnit* unit : battle->units)
            if (unit->side == Side::Enemy && unit->alive && unit->kind != UnitKind::Gate) kill(unit);
    }
};

TEST_F(FinishTest, EachModeEndsByItsOwnRule) {
    // Single bits, so that a row can let several things happen at once and show which of them
    // counts more.
    enum Happens { MyGate = 1, EnemyGate = 2, Hero = 4, Clock = 8, GiveUp = 16, NoEnemies = 32 };
    struct Case {
        BattleMode mode;
        int happens;
        std::optional<BattleOutcome> outcome;
    };
    using enum BattleMode;
    using enum BattleOutcome;
    // An empty outcome means that the battle goes on. Rows with two events fix the precedence:
    // against a player the enemy's fallen gate outweighs one's own, but the clock and giving up
    // outweigh that gate. In a raid the hero's death loses unless no enemy is left.
    const Case cases[] = {
        {Player, MyGate, Lost},
        {Player, MyGate | EnemyGate, Won},
        {Player, EnemyGate | Clock, TimeOver},
        {Player, EnemyGate | GiveUp, Lost},
        {Player, Hero | NoEnemies, {}},
        {Stage, Hero, {}},
        {Stage, Clock, TimeOver},
        {DefenceStage, Clock, Won},
        {DefenceStage, MyGate, Lost},
        {DefenceStage, NoEnemies, {}},
        {GuildRaid, Hero, Lost},
        {GuildRaid, Hero | NoEnemies, Won},
        {TimeCrevice, Clock, {}},
        {TimeCrevice, MyGate, Lost},
        {NoReport, MyGate | EnemyGate, {}},
    };
    for (const auto& [mode, happens, outcome] : cases) {
        SCOPED_TRACE(testing::Message() << "mode " << static_cast<int>(mode) << ", " << happens);
        open({mode});
        if (happens & MyGate) battle->myGate->hp = 0;
        if (happens & EnemyGate) battle->enemyGate->hp = 0;
        if (happens & Hero) battle->myHero->hp = 0;
        if (happens & Clock) battle->elapsedTime = battle->timeLimit;
        // Takes away armies alone; gates stay, because their fall is a separate event in the
        // table.
        if (happens & NoEnemies)
            battle->units.removeIf([](auto& unit) { return unit.side == Side::Enemy && unit.kind == UnitKind::Army; });
        battle->finish->doGameOverCheck(happens & GiveUp ? BattleFinish::GiveUp::Yes : BattleFinish::GiveUp::No);

        EXPECT_EQ(battle->battleStatus, outcome ? BattleStatus::SlowMotion : BattleStatus::Play);
        // Lost is also what the outcome holds before anything is decided, so the status has to be
        // checked beside it.
        EXPECT_EQ(battle->battleOutcome, outcome.value_or(Lost));
        EXPECT_EQ(battle->gaveUp, (happens & GiveUp) != 0);
        Director::popScene();
        frames(2);
    }
}

TEST_F(FinishTest, AStageIsWonAfterItsSectorsItsBossAndASlowMotion) {
    open({BattleMode::Stage, 1, 10});
    for (int sector : {1, 2}) {
        killEnemies();
        ASSERT_TRUE(playUntil(BattleStatus::SectorChange));
        ASSERT_TRUE(playUntil(BattleStatus::Play));
        EXPECT_EQ(battle->waves->waveSetNo, sector);
    }
    killEnemies();
    frames(1);
    EXPECT_EQ(battle->battleStatus, BattleStatus::Play) << "the boss is still to come";
    // The last sector is cleared, yet the victory must wait for the boss, who doesn't come alone:
    // three enemies have to fall.
    ASSERT_TRUE(playUntil([&] { return livingArmies(Side::Enemy).size() == 3; }));

    killEnemies();
    frames(5);
    EXPECT_LT(Director::timeScale(), 0.1f);
    // The result goes to the server after the slow motion, and by then the time scale must be back
    // at 1.
    ASSERT_TRUE(playUntil([&] { return requests.count(Command::StageSocreUpdate) == 1; }));
    EXPECT_EQ(Director::timeScale(), 1);
    EXPECT_EQ(battle->battleOutcome, BattleOutcome::Won);
}

TEST_F(FinishTest, ABlockThatOutlivesTheLastEnemyIsFoughtAtThePlayersOwnSpeed) {
    Settings::set("battle_speed", true);
    open();
    // In a stage the sets count from 0, so the last one is the count less one. The crevice test
    // below sets the full count for its last sector.
    battle->waves->waveSetNo = battle->waves->waveSetCount - 1;
    killEnemies();
    battle->placement->addBlock(cardOf(5001), {1500, Lane::middle});
    ASSERT_TRUE(playUntil(BattleStatus::SlowMotion));
    ASSERT_TRUE(playUntil(BattleStatus::Play));
    // The slow motion has to give back the speed the player had chosen, 1.3, and not the plain 1.
    EXPECT_FLOAT_EQ(Director::timeScale(), 1.3f);
    EXPECT_TRUE(battle->hudLayer->findBelow<MenuItem>("SpeedButton")->isEnabled());
}

TEST_F(FinishTest, TheLastSectorOfTheCreviceAddsItsBonus) {
    open({BattleMode::TimeCrevice});
    battle->waves->waveSetNo = battle->waves->waveSetCount;
    battle->elapsedTime = battle->timeLimit - 10.5f;
    battle->sides.player.cost = 42.9f;
    battle->units.removeIf([](auto& unit) { return unit.side == Side::Enemy; });
    frames(30);
    EXPECT_EQ(battle->battleOutcome, BattleOutcome::Won);
    // The 42 comes from the gauge of 42.9, with its fraction dropped.
    EXPECT_EQ(battle->creviceScore.total(), 300 + 42 + 3000);
}

TEST_F(FinishTest, ADefenceIsLostWithItsLastBar) {
    open({BattleMode::DefenceStage});
    // Four points leave the defence standing and the fifth loses it.
    for (int i = 0; i < 4; ++i) battle->deployment->AddDefencePoint();
    frames(1);
    EXPECT_EQ(battle->battleStatus, BattleStatus::Play);
    battle->deployment->AddDefencePoint();
    frames(1);
    EXPECT_EQ(battle->battleStatus, BattleStatus::SlowMotion);
    EXPECT_EQ(battle->battleOutcome, BattleOutcome::Lost);
}

TEST_F(FinishTest, TheGuildWarsBossLosesNothingAndGrowsStronger) {
    prepareSampleBattle({BattleMode::GuildRaid});
    // The raid's sample data serves for the guild war as well; the mode is changed before the
    // battle is built from it.
    game->battleInfo->battleMode = BattleMode::GuildWar;
    openPrepared();
    CBattleUnit* boss = battle->enemyHero;
    int64_t attack = boss->attack;
    // More than 32 bits can hold, so neither the pending damage nor the total may pass through an
    // int on its way.
    boss->pendingDamage = 5'000'000'000;
    frames(3);
    EXPECT_EQ(boss->hp, boss->maxHp);
    EXPECT_EQ(battle->damageTotal, 5'000'000'000);

    boss->giveGodTime(1);
    boss->pendingDamage = 100;
    frames(3);
    EXPECT_EQ(battle->damageTotal, 5'000'000'000) << "what does no harm doesn't count";
    battle->waves->waveSetTime = 10;
    frames(3);
    // Ten seconds into the set the attack is a fifth above the one noted at the start; the
    // tolerance of 1 allows for the rounding to a whole number.
    EXPECT_NEAR(boss->attack, attack * 1.2, 1);
}
