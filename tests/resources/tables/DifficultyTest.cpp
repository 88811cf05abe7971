#include "desktop/session/PlainFighter.h"
#include "engine/data/Format.h"
#include "localserver/world/World.h"
#include "tests/support/game/PlayedTest.h"

namespace {

/// Whether the sample tables make a game: battles are really fought, by a player without a plan. The way through the
/// first two chapters is the script newplayer/FirstChapters.
class DifficultyTest : public PlayedTest {
protected:
    /// With every stage open.
    void enter(std::string account) {
        launch({.account = std::move(account)});
        session->servers().game.changeAccount([](Server::World& world) {
            world.account.stages.chapter = 8;
            world.account.stages.stage = 20;
        });
        ASSERT_TRUE(play("pace 10\ninclude ToTheVillage.play"));
    }

    bool wins(std::string_view battle) {
        EXPECT_TRUE(play(formatted("battle %s", battle)));
        const BattleOutcome outcome = fightPlainly(session->script());
        EXPECT_TRUE(play("press LeaveButton\nphase 100\nwait 1"));
        return outcome == BattleOutcome::Won;
    }
};

TEST_F(DifficultyTest, TheVeteranWinsTheLaterStages) {
    enter("Veteran");
    for (auto stage : {"stage 3 8", "stage 6 10", "stage 8 19", "stage 8 20"}) EXPECT_TRUE(wins(stage)) << stage;
}

TEST_F(DifficultyTest, TheStartingArmyWinsOnlyTheFirstOnes) {
    enter("Graduate");
    EXPECT_TRUE(wins("stage 1 1"));
    for (auto stage : {"stage 2 19", "stage 4 1"}) EXPECT_FALSE(wins(stage)) << stage;
}

TEST_F(DifficultyTest, AStrangerOfThePlayersLevelCanBeBeaten) {
    enter("Veteran");
    EXPECT_TRUE(wins("match"));
}

// Takes some minutes: for whoever changes the tables. --gtest_also_run_disabled_tests
TEST_F(DifficultyTest, DISABLED_EveryStage) {
    for (int chapter = 1; chapter <= 8; ++chapter)
        for (int stage = 1; stage <= 20; ++stage) {
            const std::string battle = formatted("stage %d %d", chapter, stage);
            enter("Veteran");
            EXPECT_TRUE(wins(battle)) << battle;
            if (chapter < 4) continue;
            enter("Graduate");
            EXPECT_FALSE(wins(battle)) << battle;
        }
}

}  // namespace
