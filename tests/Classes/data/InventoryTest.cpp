/*
 * Checks whether new armies and equipment still fit, and how many slot purchases were made. The
 * helpers fill the lists of the game state directly, and hasRoom runs the check with a callback
 * that stands for the action the player wanted. Limits are a base plus bought extras, and things
 * in use do not count against them.
 */
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "tests/support/game/GameStateTest.h"

class InventoryTest : public GameStateTest {
protected:
    using Inventory = CGlobalData::Inventory;
    using SlotKind = CGlobalData::SlotKind;

    void addArmies(int count, int attackSlot = 0, bool guildLent = false) {
        for (int i = 0; i < count; ++i) {
            auto army = make<CArmyData>();
            army->attackSlot = attackSlot;
            army->guildLent = guildLent;
            game->armyList.push_back(army);
        }
    }
    void addItems(int count, int location, int64_t wearerArmyKey = 0) {
        for (int i = 0; i < count; ++i) {
            auto item = make<CEquipItem>();
            item->location = location;
            item->wearerArmyKey = wearerArmyKey;
            game->equipItems.push_back(item);
        }
    }
    /// Whether the action went on.
    bool hasRoom(int more, Inventory inventory) {
        bool wentOn = false;
        bool warned = game->checkInventoryVolume({}, unowned([&] { wentOn = true; }), more, inventory);
        EXPECT_NE(wentOn, warned);
        return wentOn;
    }
};

TEST_F(InventoryTest, ArmiesInTheAttackTeamOrLentNeedNoRoom) {
    game->SetMaxArmySlot(90);
    game->SetExtraArmySlotCount(10);
    // The limit is 90 + 10 = 100 and only these 95 count, so 5 more fit and 6 do not. Counting the
    // three armies below as well would already refuse 5.
    addArmies(95);
    addArmies(2, 1);
    addArmies(1, 0, true);
    EXPECT_TRUE(hasRoom(5, Inventory::Armies));
    EXPECT_FALSE(hasRoom(6, Inventory::Armies));
    EXPECT_FALSE(hasRoom(6, Inventory::Both));
    EXPECT_TRUE(hasRoom(6, Inventory::Equipment));
}

TEST_F(InventoryTest, EveryKindOfEquipmentNeedsItsOwnRoom) {
    game->SetMaxItemSlot(10);
    game->SetExtraWeaponItemSlotCount(5);
    game->SetExtraArmorItemSlotCount(5);
    addItems(11, 0);
    addItems(8, 2);
    // These 20 are worn by an army and take no room. Of the rest, location 2 holds 8 of 10, so 2
    // more fit and 3 do not, although the 11 at location 0 still have 4 of 15 places free.
    addItems(20, 2, 77);
    EXPECT_EQ(game->GetMaxItemSlot(SlotKind::Weapon), 15);
    EXPECT_EQ(game->GetMaxItemSlot(SlotKind::Accessory), 10);
    EXPECT_TRUE(hasRoom(2, Inventory::Both));
    EXPECT_FALSE(hasRoom(3, Inventory::Both)) << "accessories are full";
    EXPECT_TRUE(hasRoom(3, Inventory::Armies));
}

TEST_F(InventoryTest, PurchasesAreCountedByWhatEachOneGave) {
    game->SetExtraArmySlotCount(15);
    EXPECT_EQ(game->GetArmySlotBuyTimes(), 0) << "without a table";
    // Each purchase gave 5 slots, so 15 extra slots are 3 purchases. Before the table is loaded
    // the size is unknown, and the answer has to be 0 instead of a division by nothing.
    load(TableKind::Objects, {{"ExtraSlotPrice", Value::map({{"PlusSlotCount", 5}})}});
    EXPECT_EQ(game->GetArmySlotBuyTimes(), 3);
    EXPECT_EQ(game->GetWeaponItemSlotBuyTimes(), 0);
}
