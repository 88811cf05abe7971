/*
 * Checks how gold, food, cash and resource items are limited, gained and spent, and which workshop
 * slot is busy. Gold and food depend on the storages, which the fixture adds with a given level.
 * Gold is limited when it is read, so the stored amount can be higher than the one shown, and the
 * order of setting gold and adding storages matters in these tests.
 */
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "tests/support/game/GameStateTest.h"

#include <limits>

class ResourcesTest : public GameStateTest {
protected:
    void addStorage(int objectId, int level) {
        OBJECT_INFO record;
        record.objectId = objectId;
        record.level = static_cast<uint8_t>(level);
        auto storage = make<CObjectManager>(record);
        // The list holds the capacity by level, starting with level 1: level 1 adds 1000, level 2
        // adds 2000 and level 0 adds nothing.
        storage->staticData.set("MaxProduceSave", Value::list({1000, 2000}));
        game->storageBuildings.push_back(storage);
    }
};

TEST_F(ResourcesTest, StoragesSayHowMuchThereCanBe) {
    EXPECT_EQ(game->getMaxGold(), 3000);
    EXPECT_EQ(game->getMaxFood(), 500);
    addStorage(Building::GoldStorage, 2);
    addStorage(Building::GoldStorage, 0);
    addStorage(Building::FoodStorage, 1);
    // 3000 without storages + 2000 for level 2 + 0 for level 0 = 5000. For food it is 500 + 1000 =
    // 1500.
    EXPECT_EQ(game->getMaxGold(), 5000);
    EXPECT_EQ(game->getMaxFood(), 1500);

    load(TableKind::Objects, {{"dwIDs", Value::map({{"id_1003", Value::map({{"ActiveLevel", 5}})}})}});
    EXPECT_EQ(game->getMaxGold(), 3000) << "the player's level doesn't allow a storage yet";
    game->SetLevel(5);
    EXPECT_EQ(game->getMaxGold(), 5000);
}

TEST_F(ResourcesTest, GoldIsNotLostWhileTheStoragesAreUnknown) {
    game->SetGold(4800);
    // Reading limits the 4800 to 3000 but doesn't overwrite it, so the full amount shows once the
    // storage is known.
    EXPECT_EQ(game->GetGold(), 3000);
    addStorage(Building::GoldStorage, 2);
    EXPECT_EQ(game->GetGold(), 4800);
}

TEST_F(ResourcesTest, SpendingLowersWhatIsShown) {
    game->SetGold(4800);
    game->UseGold(500);
    // The price comes off the 3000 that are shown, not the 4800 behind them. Otherwise 4300 would
    // be left and the display would stay at 3000.
    EXPECT_EQ(game->GetGold(), 2500);
}

TEST_F(ResourcesTest, GainsStopAtTheStorage) {
    game->SetGold(2900);
    // Just 100 of the 500 fit, and the other 400 are lost for good. The second gain changes
    // nothing and therefore sends no request.
    game->AddGold(500, Report::ToServer);
    EXPECT_EQ(game->GetGold(), 3000);
    game->AddGold(500, Report::ToServer);
    EXPECT_EQ(game->GetGold(), 3000);
    EXPECT_EQ(requests.count(Command::UpdateResource), 1) << "nothing was gained the second time";
    addStorage(Building::GoldStorage, 2);
    EXPECT_EQ(game->GetGold(), 3000) << "a larger storage doesn't bring back what was lost";

    game->SetFood(450);
    game->AddFood(100);
    EXPECT_EQ(game->GetFood(), 500);
    // Food set above its limit of 500 is shown in full, and a gain must not pull it down to the
    // limit.
    game->SetFood(800);
    game->AddFood(100);
    EXPECT_EQ(game->GetFood(), 800);
}

TEST_F(ResourcesTest, NothingFallsBelowZero) {
    game->SetGold(300);
    game->UseGold(500);
    EXPECT_EQ(game->GetGold(), 0);
    game->SetFood(300);
    game->UseFood(500);
    EXPECT_EQ(game->GetFood(), 0);
    game->SetCash(30);
    game->AddCash(-50);
    EXPECT_EQ(game->GetCash(), 0);
}

TEST_F(ResourcesTest, NegativePricesGiveNothing) {
    game->UseGold(-100);
    game->UseFood(-100);
    game->UseCash(-100);
    // All three began at 0, so a price that paid out would make the sum positive.
    EXPECT_EQ(game->GetGold() + game->GetFood() + game->GetCash(), 0);
    game->SetResource(7, 10);
    game->UseResource(7, -100);
    EXPECT_EQ(game->GetResource(7), 10);
}

TEST_F(ResourcesTest, ResourceItemsAreCounted) {
    game->SetResource(7, 50);
    game->UseResource(7, 20);
    EXPECT_EQ(game->GetResource(7), 30);
    game->UseResource(7, 80);
    EXPECT_EQ(game->GetResource(7), 0);
    game->AddResource(8, 5);
    // The sum would overflow an int, so it stays at the largest value.
    game->AddResource(8, std::numeric_limits<int>::max());
    EXPECT_EQ(game->GetResource(8), std::numeric_limits<int>::max());
    // Spending an item the player doesn't have creates no entry, and neither does setting 26. Item
    // 7 keeps its entry with a count of 0, so 7 and 8 make two.
    game->UseResource(9, 5);
    game->SetResource(26, 5);
    EXPECT_EQ(game->resourceItems.size(), 2u);
}

TEST_F(ResourcesTest, KnowWhichSlotOfTheWorkshopIsAtWork) {
    load(TableKind::ResourceItems, {{"MakeResourceID", Value::map({{"id_02", Value::map({{"maketime", 10}})}})}});
    game->makeItems = {make<CMakeItemData>()};
    game->makeItems[0]->slot = 2;
    game->setMakeItem(2, game->GetGameTime(), 1);
    // maketime is in minutes: 10 are 600 seconds, so slot 2 is still at work after 599 and idle,
    // reported as 0, one second later.
    now += 599;
    EXPECT_EQ(game->getResourceProductionAge(), 2);
    now += 1;
    EXPECT_EQ(game->getResourceProductionAge(), 0);
    // With an amount of 0 the slot counts as idle at once, although its 10 minutes have just
    // begun.
    game->setMakeItem(2, game->GetGameTime(), 0);
    now += 1;
    EXPECT_EQ(game->getResourceProductionAge(), 0);
}
