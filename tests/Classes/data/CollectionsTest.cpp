/*
 * Checks how the game state records the armies and equipment a player has had, and when a complete
 * set of armies offers its reward. The fixture writes two binary tables and then has the data
 * manager load them, so the files must exist before the load calls. Tests hand over cards through
 * own, which runs the collection check, and then read the bits or ask for a reward by its
 * ActiveCivil number.
 */
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Bytes.h"
#include "tests/support/game/GameStateTest.h"

class CollectionsTest : public GameStateTest {
protected:
    /// The collection has armies 100 to 105 in grade 5, and rewards for the last two sets of three.
    void SetUp() override {
        GameStateTest::SetUp();
        ByteWriter armies;
        for (int i = 0; i < 6; ++i) {
            // A row is nine bytes: two 32-bit numbers and a grade. The collection bits go by a
            // row's position, so army 100 + i belongs to bit i.
            armies.write<int32_t>(i);
            armies.write<int32_t>(100 + i);
            armies.write<uint8_t>(5);
        }
        ByteWriter rewards;
        // Four numbers make a reward, and the last three are rows of the collection. The second
        // reward thus needs rows 3, 4 and 5, armies 103 to 105.
        for (int row : {0, 1, 2, 3, 0, 3, 4, 5}) rewards.write<int32_t>(row);
        write("ArmyCollectionTable.sfc", armies);
        write("ArmyCollectionRewardTable.sfc", rewards);
        GameDataManager::getInstance()->loadArmyCollectionTable();
        GameDataManager::getInstance()->loadArmyCollectRewardTable();
    }
    void write(std::string_view name, const ByteWriter& rows) {
        files.write(name, {reinterpret_cast<const char*>(rows.data().data()), rows.size()});
    }

    void own(int army, int grade = 5) {
        auto card = make<CArmyData>();
        card->armyId = army;
        card->grade = grade;
        game->armyList.push_back(card);
        game->checkAddArmyCollection();
    }
    static Value set(int civil, std::initializer_list<int> armies, int soldierType = 1) {
        Value set = Value::map({{"ActiveCivil", civil}, {"SoldierType", soldierType}});
        for (int army : armies) set.add({"Unit"}, Value::map({{"ID", army}, {"Grade", 5}}));
        return set;
    }
};

TEST_F(CollectionsTest, RemembersEveryArmyThatThePlayerHasHad) {
    game->collectionRewardChecked = true;
    own(101);
    own(102, 4);
    own(100);
    own(700);
    EXPECT_FALSE(game->collectionRewardChecked);
    game->armyList.clear();
    game->checkAddArmyCollection();
    // Bit 1 outlives the cleared list. Army 102 came in grade 4 instead of 5, 700 is in no row,
    // and row 0 stays unmarked although army 100 was owned.
    for (int i = 0; i < 6; ++i) EXPECT_EQ(game->armyCollectionBits.has(i), i == 1) << i;
}

TEST_F(CollectionsTest, RemembersEquipmentOnceThePlayerIsThere) {
    // Item 1 leads to bit 599, which is accepted; 600 and 0 are refused, and item 4 has no record
    // at all.
    load(TableKind::Equipment, {{"EquipID", Value::map({{"ID_0001", Value::map({{"collect", 599}})},
                                                        {"ID_0002", Value::map({{"collect", 600}})},
                                                        {"ID_0003", Value::map({{"collect", 0}})}})}});
    for (int id : {1, 2, 3, 4}) {
        auto item = make<CEquipItem>();
        item->itemId = id;
        item->itemKey = id;
        game->equipItems.push_back(item);
    }
    game->checkAddEquipCollection();
    EXPECT_FALSE(game->equipCollectionBits.has(599));
    CWebClient::getInstance()->isLoggedIn = true;
    game->checkAddEquipCollection();
    EXPECT_TRUE(game->equipCollectionBits.has(599));
    EXPECT_FALSE(game->equipCollectionBits.has(600));
    EXPECT_FALSE(game->equipCollectionBits.has(0));
}

TEST_F(CollectionsTest, ACompleteSetWaitsUntilItsRewardIsClaimed) {
    load(TableKind::Collections, {{"Collect", Value::map({{"1", set(2, {103, 104, 105})},
                                                          {"2", set(1, {101, 102})},
                                                          {"3", set(6, {103, 104, 105})},
                                                          {"4", set(7, {103, 104, 105}, 4)}})}});
    for (int army : {101, 102, 103, 104}) own(army);
    EXPECT_FALSE(game->checkArmyCollectionReward(2));
    own(105);
    EXPECT_TRUE(game->checkArmyCollectionReward(2));
    EXPECT_FALSE(game->checkArmyCollectionReward(1)) << "sets of two have no reward";
    EXPECT_FALSE(game->checkArmyCollectionReward(6)) << "this one is for nobles";
    EXPECT_TRUE(game->checkArmyCollectionReward(7));
    // Reward bits go by position in the reward table, so 1 is the reward for rows 3 to 5.
    game->collectionRewardBits.mark(1);
    EXPECT_FALSE(game->checkArmyCollectionReward(2));
}
