/*
 * Looks up shop products by their various names, gives them store prices and counts purchases. The
 * fixture sets the store numbers first and then builds the product list, and the tests work on
 * that list through the game object. Prices arrive under one name of a product and can be read
 * through its others.
 */
#include "Classes/data/records/ShopRecords.h"
#include "engine/services/Settings.h"
#include "tests/support/game/GameStateTest.h"

class ProductsTest : public GameStateTest {
protected:
    ProductsTest() {
        // Keys 99 and 01 share a store number, and a lookup by that number has to yield 99. The
        // overrides stand before setIapInfoList so that the list is built with them.
        Deployment::override("storeNumber_99", "0900000001");
        Deployment::override("storeNumber_01", "0900000001");
        Deployment::override("storeNumber_07", "0900000007");
        game->setIapInfoList();
    }
};

TEST_F(ProductsTest, AreFoundByAnyOfTheirNames) {
    game->setIapInfoList();
    EXPECT_EQ(game->products.size(), 23u) << "made anew, not again";
    for (auto [name, key] : {std::pair{"Pkg_001", 7}, {"qdrv_gold_7", 7}, {"0900000007", 7}, {"0900000001", 99}})
        EXPECT_EQ(game->getIapInfo_primaryKey(name), key) << name;
    // A miss looks different in the two lookups: the key alone comes back as 0, the whole record
    // with a key of -1.
    for (const char* unknown : {"Pkg_0", "", "price"}) {
        EXPECT_EQ(game->getIapInfo_primaryKey(unknown), 0) << unknown;
        EXPECT_EQ(game->getIapInfo(unknown).primaryKey, -1) << unknown;
    }
    EXPECT_EQ(game->getIapInfo_productID(11), "qdrv_gold_23");
    EXPECT_EQ(game->getIapInfo_productID(55), "");
}

TEST_F(ProductsTest, HaveThePriceThatTheStoreSays) {
    game->setIapPriceList("Ruby_100", "1 €");
    game->setIapPriceList("0900000007", "7 €");
    game->setIapPriceList("unknown", "9 €");
    EXPECT_EQ(game->getIapInfo_price(0), "1 €") << "the first bundle of cash";
    EXPECT_EQ(game->getIapInfo_price(1), "7 €") << "the first package";
    EXPECT_EQ(game->getIapInfo_price("qdrv_gold_7"), "7 €");
    EXPECT_EQ(game->getIapInfo_price_primaryKey(7), "7 €");
    EXPECT_EQ(game->getIapInfo_price_primaryKey(1), "");

    std::string euros = "1";
    for (int i = 0; i < 100; ++i) euros += "€";
    game->setIapPriceList("Ruby_100", euros);
    // The text has 1 + 100 * 3 = 301 bytes. After 84 euro signs it is 253 bytes long, and one more
    // would make 256, so the cut falls before a whole character and leaves valid UTF-8.
    EXPECT_EQ(game->getIapInfo_price(0), euros.substr(0, 1 + 84 * 3)) << "cut between characters";
}

TEST_F(ProductsTest, PurchasesAreCountedAndBringTheirPackage) {
    // The second argument is the number of purchases allowed: with 1, key 12 can be bought until
    // it has been counted once.
    EXPECT_TRUE(game->checkCashItemListBuyPosible(12, 1));
    for (int key : {9, 9, 12, 23, 3}) game->addCashItemList(key);
    EXPECT_FALSE(game->checkCashItemListBuyPosible(12, 1));
    EXPECT_EQ(game->getCashItemCount(9), 2);
    EXPECT_EQ(game->getCashItemCount(10), 0);
    EXPECT_EQ(game->levelUpPackageBought, (std::array{true, false}));
    EXPECT_EQ(requests.count(Command::GetLevelupPackageInfo), 2);
    EXPECT_FALSE(game->dailyPackages[0].isOwned);
    EXPECT_TRUE(game->dailyPackages[1].isOwned);
    EXPECT_TRUE(game->dailyPackages[2].isOwned);
    EXPECT_FALSE(game->firstPackageBought);

    game->setCashItemBuyCount(9, 0);
    // Key 10 was never bought, so there is no count to change and the 5 is dropped.
    game->setCashItemBuyCount(10, 5);
    EXPECT_EQ(game->getCashItemCount(9), 0);
    EXPECT_EQ(game->getCashItemCount(10), 0);
}
