/*
 * Checks what the tutorial sets up when it starts or resumes at a step. startAt() stores the step
 * and lets the game check it; the game then moves back to the start of that step's group and gives
 * the armies, levels, buildings and items the group relies on. The tests read the result from the
 * game's lists and from tutorialInfo. Other tests cover the empty start of a new account and the
 * sample battle logs.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "tests/support/game/GameStateTest.h"

class TutorialStepsTest : public GameStateTest {
protected:
    TutorialStepsTest() {
        load(TableKind::Heroes,
             {{"heroID", Value::map({{"ID_002", Value::map({{"Acting", Value::map({{"MaxActing", 20}})}})}})}});
        load(TableKind::Equipment, {{"EquipID", Value::map({{"ID_11006", Value::map({{"Levelup", 15}})}})}});
        for (int id : {Building::Temple, Building::HeroOffice, Building::ArmyOffice}) {
            OBJECT_INFO record;
            // The id doubles as the key, so levelOf() can find a building by its Building
            // constant.
            record.objectId = record.objectKey = id;
            game->SetObjectInfo(record, true);
        }
    }

    void chooseHero(int heroId) {
        auto hero = make<CHeroData>();
        hero->initData(heroId, 1);
        // Without points at first, a later refill to the 20 of the table can be seen. The hero
        // must be in the list and also be the current one, as the steps work on currentHero.
        hero->actingPoints = 0;
        game->AddHeroCard(hero);
        game->currentHero = hero;
    }
    void startAt(int step) {
        game->tutorialStep = step;
        game->checkTutorialStep();
    }
    int levelOf(int64_t building) const { return game->GetFindObjectToKey(building)->getOBJ_Level(); }
    std::vector<int> armies() const {
        std::vector<int> ids;
        for (const auto& army : game->armyList) ids.push_back(army->armyId);
        return ids;
    }
};

TEST_F(TutorialStepsTest, GoOnAtTheStartOfTheirGroup) {
    // Each pair holds the stored step and the step the lesson resumes at. A player who stopped at
    // 505 goes back to 503, and a stored 0 begins at 501.
    for (auto [step, start] :
         {std::pair{0, 501}, {501, 501}, {505, 503}, {507, 506}, {512, 511}, {517, 516}, {522, 521}, {523, 523}}) {
        startAt(step);
        EXPECT_TRUE(game->tutorialInfo->isRunning) << step;
        EXPECT_EQ(game->tutorialInfo->step, start);
    }
    // 500 and 524 lie just outside the steps that exist, so nothing is started for them.
    for (int step : {-1, 500, 524}) {
        startAt(step);
        EXPECT_FALSE(game->tutorialInfo->isRunning) << step;
    }
}

TEST_F(TutorialStepsTest, GiveArmiesLevelAndBuildings) {
    startAt(506);
    EXPECT_EQ(armies(), (std::vector{77, 10, 4, 5}));
    EXPECT_EQ(game->attackArmySlots[1]->armyId, 77);
    // The armies of the earlier group are replaced, not added to: 77 is in both lists but appears
    // once.
    startAt(511);
    EXPECT_EQ(armies(), (std::vector{76, 77, 78, 79}));
    EXPECT_EQ(game->attackArmySlots[3]->grade, 2);
    EXPECT_EQ(game->GetLevel(), 3);
    EXPECT_EQ(game->GetExp(), 320);
    EXPECT_EQ(game->stageInfo->clearedStageCount, 2);
    EXPECT_EQ(levelOf(Building::ArmyOffice), 2);
    // Only the army office is raised; the temple shows that other buildings keep their level.
    EXPECT_EQ(levelOf(Building::Temple), 1);

    game->RemoveDumyArmyData();
    EXPECT_TRUE(game->armyList.empty());
    // The slots refer to the same armies as the list, so they have to be emptied together with it.
    EXPECT_FALSE(game->attackArmySlots[3]);
}

TEST_F(TutorialStepsTest, WaitForTheChoiceOfAHero) {
    // Without a hero the step can't run, so the game queues the status AgeUp instead. Once a hero
    // is chosen the same step starts and fills his points.
    startAt(514);
    EXPECT_FALSE(game->tutorialInfo->isRunning);
    EXPECT_EQ(game->popStatus(), VillageStatus::AgeUp);
    chooseHero(2);
    startAt(514);
    EXPECT_TRUE(game->tutorialInfo->isRunning);
    EXPECT_EQ(game->currentHero->actingPoints, 20);
}

TEST_F(TutorialStepsTest, EquipTheHero) {
    chooseHero(2);
    // Set before the step starts, because the gifts are handed out inside startAt().
    game->civil = 2;
    startAt(521);
    ASSERT_EQ(game->equipItems.size(), 1u);
    EXPECT_EQ(game->equipItems.find(1)->itemId, 11006);
    EXPECT_EQ(game->equipItems.find(1)->baseValue, 135);
    // The slot refers to the item by its key, 1, and not by the item id 11006.
    EXPECT_EQ(game->currentHero->equipSlotRecords.at(0).itemKey, 1);
    EXPECT_EQ(game->currentHero->level, 2);
    EXPECT_EQ(game->GetResource(5), 9);
    EXPECT_EQ(levelOf(Building::HeroOffice), 2);
}

TEST_F(TutorialStepsTest, LeaveOtherItemsAloneWhenTheStarterItemIsUnknown) {
    chooseHero(2);
    // The same kind of item that the tutorial gives to hero 2, already owned under key 99. Had the
    // step taken it for its own gift, its key and its base value of 0 would have changed.
    CEquipItem* owned = game->AddEquipItem(11006, CGlobalData::Quests::Ignore, 99);
    game->currentHero->heroId = 1;  // his item is in no table
    startAt(516);
    EXPECT_EQ(game->equipItems.size(), 1u);
    EXPECT_EQ(owned->itemKey, 99);
    EXPECT_EQ(owned->baseValue, 0);
    EXPECT_TRUE(game->currentHero->equipSlotRecords.empty());
}

TEST_F(TutorialStepsTest, BeginWithNothing) {
    chooseHero(2);
    game->SetGold(100);
    // Gives the reset something to remove besides the hero and the gold.
    game->SetTutorialArmy(77, 0, 1);
    game->initStartData();
    EXPECT_TRUE(game->heroList.empty());
    EXPECT_TRUE(game->armyList.empty());
    EXPECT_EQ(game->GetGold(), 0);
    EXPECT_EQ(game->tutorialInfo->step, 501);

    game->initStartTutData();
    EXPECT_EQ(armies(), std::vector{75});
    // The slot and the list share one army object, so a change to one shows in the other.
    EXPECT_EQ(game->attackArmySlots[0], game->armyList[0]);
    EXPECT_EQ(game->GetResource(14), 1000);
}

TEST_F(TutorialStepsTest, TheGuideShowsSampleBattles) {
    game->debug_AddBattleLog(1);
    // The log just added is expected at position 0, before the older ones.
    EXPECT_EQ(game->battleLogs[0]->plunderValue, 0);
    game->debug_AddBattleLog(0);
    EXPECT_EQ(game->battleLogs[0]->plunderValue, 20'000);
    game->SetFood(1001);
    game->debug_AddBattleLog(0);
    // 500 is half of 1001 without the remainder; the 20,000 above came from a player without food.
    EXPECT_EQ(game->battleLogs[0]->plunderValue, 500);
    EXPECT_TRUE(game->battleLogs[0]->attackerName.starts_with("name_"));
}
