/*
 * Checks how experience turns into levels and what a new level sets off. Most tests load a small
 * table first, because level limits, hero points and unlocked objects are looked up there, and
 * then call AddExpPoint or SetLevelUp on the game state. The effects are read back from the queue
 * of village statuses, from Settings, from the heroes and from the calls caught on their way to
 * the phone.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "engine/services/Settings.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/game/GameStateTest.h"

#include <limits>

class LevelTest : public GameStateTest {
protected:
    /// Experience at the end of each level.
    void levelsEndAt(std::initializer_list<Value> experience) {
        load(TableKind::Objects, {{"Exptable", Value::list(experience)}});
        game->SetNextExp(1);
    }
};

TEST_F(LevelTest, ALargeGainClimbsSeveralLevels) {
    levelsEndAt({100, 250, 450, 700});
    game->AddExpPoint(40);
    EXPECT_EQ(game->GetLevel(), 1);
    EXPECT_EQ(game->getExpPercent(), 40);

    // The total is now 300, past 100 and 250 but short of 450, so the level is 3. That level spans
    // 450 - 250 = 200 points, of which 50 are gained, hence 25 percent.
    game->AddExpPoint(260);
    EXPECT_EQ(game->GetLevel(), 3);
    EXPECT_EQ(game->GetNextExp(), 450);
    EXPECT_EQ(game->GetNextInternalExp(), 200);
    EXPECT_EQ(game->getExpPercent(), 25);
    // One status is queued for each level climbed, so a jump over two levels announces both.
    EXPECT_EQ(game->popStatus(), VillageStatus::LevelUp);
    EXPECT_EQ(game->popStatus(), VillageStatus::LevelUp);
    EXPECT_EQ(game->popStatus(), VillageStatus::Nothing);
}

TEST_F(LevelTest, EndsWithTheTable) {
    levelsEndAt({100, 250});
    for (int gain = 0; gain < 2; ++gain) {
        // The largest gain is added twice, so the total must not overflow into a negative number.
        // Two entries allow two climbs, and the level stays at 3.
        game->AddExpPoint(std::numeric_limits<int>::max());
        EXPECT_EQ(game->GetLevel(), 3) << "nothing says when that ends";
    }
}

TEST_F(LevelTest, StaysWithoutATable) {
    game->AddExpPoint(10);
    EXPECT_EQ(game->GetLevel(), 1);
}

TEST_F(LevelTest, EndsAt60) {
    // The table has 80 entries, each already passed by 10 points, so only the fixed cap can stop
    // the climb.
    load(TableKind::Objects, {{"Exptable", Value::listOf(std::vector<Value>(80, 5))}});
    game->AddExpPoint(10);
    EXPECT_EQ(game->GetLevel(), 60);
    game->AddExpPoint(10);
    // At the cap a further gain is dropped: the total stays 10 and does not become 20.
    EXPECT_EQ(game->GetExp(), 10);
}

TEST_F(LevelTest, RestsTheHeroesAndMarksNewArmies) {
    load(TableKind::Heroes,
         {{"heroID", Value::map({{"ID_001", Value::map({{"Acting", Value::map({{"MaxActing", 20}})}})}})}});
    load(TableKind::Armies, {{"SoldierID", Value::map({{"ID_007", Value::map({{"ActiveLevel", 8}})}})}});
    auto hero = make<CHeroData>();
    hero->initData(1, 4);
    hero->actingPoints = 10;
    game->AddHeroCard(hero);

    // While the state is quiet, a new level neither refills heroes nor queues a status nor marks
    // the shop.
    game->isQuiet = true;
    game->SetLevelUp(7);
    EXPECT_EQ(hero->actingPoints, 10);
    EXPECT_EQ(game->popStatus(), VillageStatus::Nothing);
    EXPECT_FALSE(Settings::getBool("RVX_SHOP_NEWITEM"));

    game->isQuiet = false;
    // Level 8 is the ActiveLevel of the army in the table, which is why the shop gets its mark.
    // The hero's points rise from 10 to 23, above the table's plain 20.
    game->SetLevelUp(8);
    EXPECT_EQ(hero->actingPoints, 23);
    EXPECT_TRUE(Settings::getBool("RVX_SHOP_NEWITEM"));
}

TEST_F(LevelTest, ThePublisherAndTheStoreHearOfIt) {
    CWebClient::getInstance()->accountId = 42;
    CaughtCalls phone;
    for (int level : {4, 5, 30}) game->SetLevelUp(level);
    // Three levels cause five calls, so some levels report more than the level itself. Level 4
    // sends a single call, which puts the one for level 5 at index 1.
    ASSERT_EQ(phone.calls.size(), 5u);
    EXPECT_EQ(phone.calls[1], "dasquin_SetLevelUp 5");
    EXPECT_TRUE(phone.calls[2].starts_with("dasquin_AddTutorialCompletion 42")) << phone.calls[2];
    EXPECT_EQ(phone.calls[4], "unLockAchievement_count 3");
}

TEST_F(LevelTest, AllowsMoreAndMore) {
    load(TableKind::Objects,
         {{"Tech", Value::map({{"ActiveWonder", Value::list({1, 3})},
                               {"ActiveWall", Value::list({5})},
                               {"ActiveEvolution", Value::list({1, 4})},
                               {"ActiveUnitSlot", Value::list({0, 2, 9})},
                               {"ActiveNewObject",
                                Value::map({{"Europe", Value::list({Value::list({2001}), Value::list({2002, 2003}),
                                                                    Value::list({2004})})}})}})}});
    // Civil 2 selects the Europe list in the table above.
    game->civil = 2;
    RefPtr<CActiveObject> first = game->GetActiveData(1);
    EXPECT_EQ(first->wonderLevel, 1);
    EXPECT_EQ(first->wallLevel, 5);
    EXPECT_FALSE(first->evolution);
    // New objects are looked up one entry further than the wonder level: level 1 gives the second
    // list, while the wonder comes from the first entry.
    EXPECT_EQ(first->newObjects, (std::vector{2002, 2003}));
    EXPECT_EQ(first->unitSlots, (std::vector{0, 2, 9}));

    RefPtr<CActiveObject> second = game->GetActiveData(2);
    EXPECT_EQ(second->wonderLevel, 3);
    // The wall list has a single entry, so level 2 lies past its end and reads 0. In the same way
    // level 3 finds no new objects.
    EXPECT_EQ(second->wallLevel, 0);
    EXPECT_TRUE(second->evolution);
    EXPECT_EQ(second->newObjects, std::vector{2004});
    EXPECT_TRUE(game->GetActiveData(3)->newObjects.empty());
}
