/*
 * Follows the player's progress through the stages and the start of a stage battle. The
 * constructor loads small stage and army tables. The progress tests then work on a CStageInfo of
 * their own, fed by victories or by server records, while the battle tests go through the game,
 * which fills its stageInfo and battleInfo and switches the global GameStatus.
 */
#include "Classes/app/GameStatus.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "tests/support/game/GameStateTest.h"

/// Three chapters of two stages each, and three defence stages.
class StageProgressTest : public GameStateTest {
protected:
    StageProgressTest() {
        Value unit = Value::map({{"ID", 12}, {"LV", 1}, {"Rank", 2}});
        Value stage =
            Value::map({{"TimeAtk", 90},
                        {"MapNumber", 3},
                        {"NeedActivePoint", 7},
                        {"Sector", Value::list({Value::map({{"MapSize", 2400}}), Value::map({{"MapSize", 1}})})},
                        {"Reward", Value::map({{"Gold", 50}, {"winXP", 20}})},
                        {"Enemy", Value::list({unit})},
                        {"Object", Value::list({unit})},
                        {"difficulty_hp", 50}});
        // The second stage of each chapter has no enemies: it can be won in the records but not be
        // played.
        Value empty = stage;
        empty.erase("Enemy");
        Value chapter = Value::map({{"ID_001", stage}, {"ID_002", empty}});
        load(TableKind::Stages,
             {{"DESTORY_DATA", Value::map({{"ID_000", chapter}, {"ID_001", chapter}, {"ID_002", chapter}})},
              {"DEFENCE_DATA", Value::map({{"ID_001", stage}, {"ID_002", stage}, {"ID_003", stage}})}});
        load(TableKind::Armies,
             {{"SoldierID",
               Value::map(
                   {{"ID_012", Value::map({{"Status", Value::list({Value::map({{"Hp", 100}, {"Attack", 10}})})}})}})}});
        // GameStatus is a global that outlives a test. Starting from the village lets a test see
        // whether a battle was begun.
        GameStatus = G_STATUS_VILLAGE;
    }

    // winStage() takes the stage from these two fields, so they are set first. Chapters count from
    // 0 here, stages from 1.
    void win(int chapter, int stage) {
        info.chapter = chapter;
        info.stageNumber = stage;
        info.winStage();
    }
    static Value cleared(int type, int chapter, int stage) {
        return Value::map({{"stageType", type}, {"chapter", chapter}, {"stageID", stage}});
    }

    CStageInfo info;
};

TEST_F(StageProgressTest, VictoriesOpenTheNextStageAndChapter) {
    win(0, 3);
    win(1, 1);
    EXPECT_EQ(info.clearedStageCount, 0) << "neither was open";
    win(0, 1);
    EXPECT_EQ(info.clearedStageCount, 1);
    EXPECT_FALSE(info.chapterCleared);
    // The second of two stages completes chapter 0, so the count starts again at 0 for the next
    // chapter. Winning stage 1 of chapter 0 once more must not count there.
    win(0, 2);
    EXPECT_EQ(info.lastClearedChapter, 0);
    EXPECT_EQ(info.clearedStageCount, 0);
    EXPECT_TRUE(info.chapterCleared);
    win(0, 1);
    EXPECT_EQ(info.clearedStageCount, 0) << "won before";

    win(1, 2);
    // No chapter follows the last one, so lastClearedChapter stays at 1 and the count is set to 20
    // instead of going back to 0.
    win(2, 2);
    EXPECT_EQ(info.lastClearedChapter, 1);
    EXPECT_EQ(info.clearedStageCount, 20) << "all there is";

    info.stageNumber = 2;
    info.winDefenceStage();
    EXPECT_EQ(info.clearedDefenceStages, 2);
    info.stageNumber = 3;
    info.winDefenceStage();
    EXPECT_EQ(info.clearedDefenceStages, 2);
}

TEST_F(StageProgressTest, TheServerNamesClearedStagesInAnyOrder) {
    // The furthest stage wins whatever the order: chapter 2 with stage 5 gives 1 completed chapter
    // and 5 stages, and the later, smaller records don't lower that. The record of type 7 is
    // ignored despite its high numbers.
    for (const Value& stage : {cleared(0, 2, 5), cleared(0, 1, 20), cleared(0, 2, 3), cleared(7, 9, 9)})
        info.setClearedStage(stage);
    EXPECT_EQ(info.lastClearedChapter, 1);
    EXPECT_EQ(info.clearedStageCount, 5);

    // For defence stages the number is that of the stage reached, so 5 means 4 cleared, and the 2
    // that follows doesn't lower it.
    info.setClearedStage(cleared(1, 0, 5));
    info.setClearedStage(cleared(1, 0, 2));
    EXPECT_EQ(info.clearedDefenceStages, 4);
}

TEST_F(StageProgressTest, AStageIsPlayedAsTheTablesHaveIt) {
    game->burningTimes[3] = {.isActive = true, .percent = 25, .start = {2024, 5, 4}, .end = {2024, 5, 5}};
    game->goExploreStage(1, 1);
    EXPECT_EQ(game->stageInfo->needActivePoint, 5) << "7 less a quarter, cut";
    EXPECT_EQ(game->stageInfo->rewardGold, 50);
    ASSERT_EQ(game->stageInfo->enemyUnits.size(), 1u);
    // The difficulty adds 50 percent to the 100 health of enemies. Their attack and the health of
    // objects stay as in the table.
    EXPECT_EQ(game->stageInfo->enemyUnits[0].hp, 150);
    EXPECT_EQ(game->stageInfo->enemyUnits[0].attack, 10);
    EXPECT_EQ(game->stageInfo->objectUnits[0].hp, 100);

    EXPECT_EQ(GameStatus, G_STATUS_GO_BATTLE);
    const CBattleInfo& battle = *game->battleInfo;
    EXPECT_EQ(battle.battleMode, BattleMode::Stage);
    EXPECT_EQ(battle.timeLimit, 90);
    // Taken from the first sector; the second one's size of 1 is not used.
    EXPECT_EQ(battle.mapSize, 2400);
    EXPECT_EQ(battle.guildScore, 5);
    ASSERT_EQ(battle.enemyArmies.size(), 1u);
    EXPECT_EQ(battle.enemyArmies[0].armyId, 12);
}

TEST_F(StageProgressTest, AStageWithoutRewardsGivesNoneOfTheStageBefore) {
    CStageInfo& played = *game->stageInfo;
    // The same object is filled twice, so rewards that the second stage doesn't mention must be
    // set back to 0.
    played.setStage(Value::map({{"Reward", Value::map({{"Gold", 50}, {"winXP", 20}})}}));
    EXPECT_EQ(played.winExp, 20);
    played.setStage(Value::map({{"MapNumber", 3}}));
    EXPECT_EQ(played.rewardGold, 0);
    EXPECT_EQ(played.winExp, 0);
}

TEST_F(StageProgressTest, NoBattleStartsWithoutAStageOrEnemies) {
    // Stage 2 has no enemies and stage 3 is not in the table; both leave the player in the
    // village.
    for (int stage : {2, 3}) game->goExploreStage(0, stage);
    EXPECT_EQ(GameStatus, G_STATUS_VILLAGE);
}
