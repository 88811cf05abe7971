/*
 * Checks how army, hero and item cards enter the game state, and how they grow, find their wearers
 * and leave it again. Records arrive either as plain structs through the SetInit and SetCardInfo
 * calls or as packed bytes through read. Heroes and armies name their items by slot and key, and a
 * separate pass then connects them to the items, so the items have to be added before it runs.
 * Values out of range are replaced or skipped, depending on the record.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "engine/data/Bytes.h"
#include "tests/support/game/GameStateTest.h"

class CardsTest : public GameStateTest {
protected:
    // Levels and prices are kept per grade: armies are tested with grade 0, the default of a new
    // card, and items with grade 2. Other grades have no data, which some tests make use of.
    CardsTest() {
        load(TableKind::Armies,
             {{"SoldierID", Value::map({{"ID_007", Value::map({{"SoldierType", 2}})}})},
              {"Enchant", Value::map({{"0", Value::map({{"MaxLevel", 4}, {"Exp", Value::list({10, 20, 30, 40})}})}})}});
        load(TableKind::Heroes,
             {{"heroID", Value::map({{"ID_001", Value::map({{"Acting", Value::map({{"MaxActing", 10}})}})}})}});
        load(TableKind::Equipment,
             {{"EquipID", Value::map({{"ID_0021", Value::map({{"Location", 1}, {"Levelup", 15}})}})},
              {"Enchant", Value::map({{"2", Value::map({{"MaxLevel", 9},
                                                        {"SellCost", 70},
                                                        {"MergeCost", 80},
                                                        {"ExpCost", Value::list({5, 6})}})}})}});
    }

    CEquipItem* addItem(int64_t key) { return game->AddEquipItem(21, CGlobalData::Quests::Ignore, key); }
    // Returns a plain pointer although the local reference ends here; the card lives on because
    // the game keeps it in its list.
    CHeroData* addHero(int heroId) {
        auto hero = make<CHeroData>();
        hero->initData(heroId, 1);
        game->AddHeroCard(hero);
        return hero;
    }
};

// Follows one army to the top of its table. From level 1 the 35 points pay 10 for level 2 and 20
// for level 3, and 5 are left. Points that do not lift the army are not kept, as the call with 10
// shows.
TEST_F(CardsTest, ArmiesLevelUpAsFarAsTheirExperienceGoes) {
    auto army = make<CArmyData>();
    army->initData(7);
    EXPECT_EQ(army->soldierType, 2);
    EXPECT_EQ(army->needExp, 10);
    game->AddArmyCard(army);
    EXPECT_EQ(army->maxLevel, 4);

    EXPECT_FALSE(army->addArmyExp(10)) << "exactly what is needed is not enough";
    EXPECT_EQ(army->exp, 0);
    EXPECT_TRUE(army->addArmyExp(35));
    EXPECT_EQ(army->level, 3);
    EXPECT_EQ(army->exp, 5);

    // Unlike addArmyExp, ArmyLevelUp is content with exactly the 30 that level 3 needs. The 5
    // points from before do not show up in the result, which is 0.
    army->ArmyLevelUp(30);
    EXPECT_EQ(army->level, 4);
    EXPECT_EQ(army->exp, 0);
    // At the highest level the surplus is cut to the 40 which that level lists, and addArmyExp
    // then reports that nothing was gained.
    army->ArmyLevelUp(1000);
    EXPECT_EQ(army->level, 4);
    EXPECT_EQ(army->exp, 40) << "the bar is full";
    EXPECT_FALSE(army->addArmyExp(1000));
}

// Steps 523 and 524 lie on either side of the limit. Up to it a running tutorial holds the request
// back, beyond it the update is sent even though the tutorial is still running.
TEST_F(CardsTest, HeroesStayOnThisDeviceWhileTheTutorialRuns) {
    CHeroData* hero = addHero(1);
    EXPECT_EQ(hero->maxActingPoints, 10);
    game->tutorialInfo->isRunning = true;
    game->tutorialInfo->step = 523;
    hero->updateHeroData();
    EXPECT_EQ(requests.count(Command::UpdateCard), 0);
    game->tutorialInfo->step = 524;
    hero->updateHeroData();
    EXPECT_EQ(requests.count(Command::UpdateCard), 1);
}

// An id above the range becomes hero 3 and one below it hero 1, while a level of 120 falls back to
// 1 instead of the highest. The third record therefore meets a hero already in the list, who keeps
// level 5 and does not take over 8.
TEST_F(CardsTest, HeroRecordsOutOfRangeMakeAHeroAllTheSame) {
    game->SetCardInfo({.heroId = 9, .level = 120});
    game->SetCardInfo({.heroId = -1, .level = 5, .flag = 1});
    game->SetCardInfo({.heroId = 1, .level = 8});
    ASSERT_EQ(game->heroList.size(), 2u) << "a hero whom the player has is not added again";
    EXPECT_EQ(game->heroList[0]->heroId, 3);
    EXPECT_EQ(game->heroList[0]->level, 1);
    EXPECT_EQ(game->heroList[1]->heroId, 1);
    EXPECT_EQ(game->heroList[1]->level, 5);

    game->SetSlotToHero();
    EXPECT_EQ(game->currentHero, game->heroList[1]) << "the marked one";
    EXPECT_EQ(game->getHeroDataWithHeroId(-1), game->heroList[1]);
    EXPECT_EQ(game->getHeroDataWithHeroId(2), nullptr);
}

// Without heroes, SetSlotToHero makes one that fits the civilisation. The hero of the previous
// round is still set when the next begins, so he has to be replaced and not just kept.
TEST_F(CardsTest, EveryPlayerHasACurrentHero) {
    for (auto [civil, heroId] : {std::pair{1, 2}, {2, 1}, {3, 3}, {0, 0}}) {
        game->heroList.clear();
        game->civil = civil;
        game->SetSlotToHero();
        ASSERT_TRUE(game->currentHero);
        EXPECT_EQ(game->currentHero->heroId, heroId);
    }
    // The list is rebuilt from the current hero, whose own reference keeps him alive during the
    // assignment. Clearing the mark forces the choice of the first in the list.
    game->heroList = {game->currentHero.get()};
    game->currentHero->isCurrent = false;
    game->SetSlotToHero();
    EXPECT_TRUE(game->currentHero->isCurrent) << "the first, when none is marked";
}

// Places run from 1 to 10, and slot 4 fills element 3 of the team. A slot of 0, 11 or 255 puts the
// army into no place, but the card is added all the same. A record with army id 0 adds no card at
// all.
TEST_F(CardsTest, ArmyRecordsTakeTheirPlaceInTheAttackTeam) {
    struct Case {
        uint8_t slot;
        int taken;
    };
    for (auto [slot, taken] : {Case{4, 4}, {0, 0}, {11, 0}, {255, 0}}) {
        game->SetInitArmy({.armyId = 7, .level = 2, .attackSlot = slot, .exp = 6}, {{.optionType = 3}});
        const CArmyData* army = game->armyList.back();
        EXPECT_EQ(army->attackSlot, taken);
        EXPECT_EQ(army->exp, 6);
        EXPECT_EQ(army->options.size(), 1u);
    }
    EXPECT_EQ(game->attackArmySlots[3], game->armyList.front());
    game->SetInitArmy({.armyId = 0}, {});
    EXPECT_EQ(game->armyList.size(), 4u);
}

// Cards and items with the key -1 are placeholders. The index key > 0 puts the placeholder into
// element 0 and the real army into element 1; after the removal element 0 is empty, and the real
// army has not moved up.
TEST_F(CardsTest, PlaceholdersGoAndLeaveTheirPlaces) {
    for (int64_t key : {-1, 5}) {
        auto army = make<CArmyData>();
        army->armyKey = key;
        game->AddArmyCard(army);
        game->attackArmySlots[key > 0] = army;
        addItem(key);
    }
    game->RemoveDumyArmyData();
    game->RemoveDumyEquipItemData();
    ASSERT_EQ(game->armyList.size(), 1u);
    EXPECT_EQ(game->armyList[0]->armyKey, 5);
    EXPECT_FALSE(game->attackArmySlots[0]);
    EXPECT_TRUE(game->attackArmySlots[1]);
    ASSERT_EQ(game->equipItems.size(), 1u);
    EXPECT_EQ(game->equipItems[0]->itemKey, 5);
}

// Level and base value give 100 + 3 * 15 = 145, and the highest level is one below the 9 of the
// table. Item ids without a row are refused on both ways in, and AddEquipItem reports that with
// null.
TEST_F(CardsTest, ItemsAreWhatTheTablesSay) {
    game->SetInitItem({.itemId = 21, .grade = 2, .wearerSlot = 2, .baseValue = 100, .wearerHeroId = 1, .level = 3});
    game->SetInitItem({.itemId = 22});
    game->SetInitItem({.itemId = 0});
    EXPECT_EQ(game->AddEquipItem(22, CGlobalData::Quests::Count), nullptr);
    ASSERT_EQ(game->equipItems.size(), 1u) << "unknown items are not added";

    CEquipItem* item = game->equipItems[0];
    EXPECT_EQ(item->location, 1);
    EXPECT_EQ(item->value(), 145);
    EXPECT_EQ(item->maxLevel, 8);
    EXPECT_EQ(item->sellCost, 70);
    EXPECT_EQ(game->GetEquipItemMergePrice(item), 80);
    // The price for the next level is read from ExpCost with the current level as the index.
    // Levels before or after the two entries cost 0.
    for (auto [level, price] : {std::pair{-1, 0}, {0, 5}, {1, 6}, {2, 0}}) {
        item->level = level;
        EXPECT_EQ(game->GetEquipItemEnchantPrice(item), price) << level;
    }
    item->grade = 3;
    EXPECT_TRUE(game->SetEquipItemInfo(item));
    EXPECT_EQ(item->sellCost, 70) << "a grade without data changes nothing";
    EXPECT_EQ(game->GetEquipItemMergePrice(item), 0);
}

TEST_F(CardsTest, HeroesWearWhatTheyListAndNothingElse) {
    CHeroData* hero = addHero(1);
    CEquipItem* sword = addItem(100);
    CEquipItem* shield = addItem(200);
    // Only the first record can be followed. The others name an item the player does not have, no
    // item, and a slot that does not exist, and none of them may disturb the rest.
    hero->equipSlotRecords = {{1, 100}, {2, 999}, {3, -1}, {70, 200}};
    game->SetInitHeroEquipItemSlot();
    EXPECT_EQ(sword->wearerHeroId, 1);
    EXPECT_EQ(sword->wearerSlot, 1);
    EXPECT_FALSE(shield->isWorn()) << "there is no such slot";

    // The pass also takes off what is no longer listed, so it can be run again after the records
    // have changed.
    hero->equipSlotRecords = {{1, 200}};
    game->SetInitHeroEquipItemSlot();
    EXPECT_FALSE(sword->isWorn()) << "taken off";
    EXPECT_EQ(shield->wearerHeroId, 1);

    // This item has no key that a hero could list. Its own wearer fields count instead, and the
    // pass must not take it off as unlisted.
    game->SetInitItem({.itemId = 21, .wearerSlot = 3, .wearerHeroId = 1});
    game->SetInitHeroEquipItemSlot();
    EXPECT_TRUE(game->equipItems.back()->isWorn()) << "an item without a key knows its wearer itself";
}

// The link is made on both sides: the army points to the item in wornItems, with slot 1 at element
// 0, and the item stores the army's key. Slots 5 and -1 are out of range and leave the axe unworn.
TEST_F(CardsTest, ArmiesAreLedToTheirItems) {
    auto army = make<CArmyData>();
    army->armyKey = 9;
    CEquipItem* sword = addItem(100);
    CEquipItem* axe = addItem(300);
    army->equipSlotRecords = {{1, 100}, {2, 0}, {5, 300}, {-1, 300}};
    game->SetInitArmyEquipItemSlot(army);
    EXPECT_EQ(army->wornItems[0], sword);
    EXPECT_EQ(sword->wearerArmyKey, 9);
    EXPECT_FALSE(axe->isWorn());

    army->equipSlotRecords = {{1, 300}};
    game->SetInitArmyEquipItemSlot(army);
    EXPECT_EQ(army->wornItems[0], axe);
    EXPECT_FALSE(sword->isWorn()) << "another one has taken its slot";

    // Removing the worn items deletes them from the player's list instead of just taking them off.
    // The sword survives because the axe had replaced it.
    army->removeEquipItems();
    ASSERT_EQ(game->equipItems.size(), 1u);
    EXPECT_EQ(game->equipItems[0], sword);
}

// Reads a card from exactly packedSize bytes and from one byte fewer. The first shows that read
// uses up the whole record, the second that running short is reported by the reader's ok(). The
// readers look into packed, which must outlive them.
template <class Card>
static void expectToReadItsLength() {
    std::vector<uint8_t> packed(Card::packedSize, 1);
    ByteReader whole(packed), cut(std::span<const uint8_t>(packed).first(Card::packedSize - 1));
    make<Card>()->read(whole);
    make<Card>()->read(cut);
    EXPECT_TRUE(whole.ok());
    EXPECT_EQ(whole.remaining(), 0u);
    EXPECT_FALSE(cut.ok());
}

TEST_F(CardsTest, PackedRecordsMustBeWhole) {
    expectToReadItsLength<CArmyData>();
    expectToReadItsLength<CHeroData>();
    expectToReadItsLength<CEquipItem>();
    expectToReadItsLength<CResourceItem>();
}

// Writes a hero record field by field in the order in which read expects it, so the order of these
// lines is the format. The key of 2 to the 40th does not fit into 32 bits.
TEST_F(CardsTest, PackedCardsSayWhatTheyWear) {
    ByteWriter writer;
    writer.write<int64_t>(1LL << 40);
    for (uint8_t byte : {1, 22, 1, 0}) writer.write(byte);         // hero, level, current, not of the defence
    writer.write<int32_t>(17);                                     // action points
    // The year is stored as a single byte counted from 2000, so 24 stands for 2024.
    for (uint8_t byte : {24, 5, 4, 11, 0, 0}) writer.write(byte);  // their last use
    // One key for each slot from 1 on. 0 and -1 mean an empty slot and leave no record, so the
    // second record is slot 4 with key 400.
    for (int64_t key : {100, 0, -1, 400}) writer.write(key);
    auto hero = make<CHeroData>();
    ByteReader reader(writer.data());
    hero->read(reader);
    EXPECT_EQ(hero->heroKey, 1LL << 40);
    // The table gives 10 points at level 1, and the 21 levels up to 22 add one each.
    EXPECT_EQ(hero->maxActingPoints, 31);
    EXPECT_EQ(hero->actingPoints, 17);
    EXPECT_EQ(GAME_TIMEToString(hero->lastActingTime), "2024-05-04 11:00:00");
    ASSERT_EQ(hero->equipSlotRecords.size(), 2u);
    EXPECT_EQ(hero->equipSlotRecords[1].slot, 4);
    EXPECT_EQ(hero->equipSlotRecords[1].itemKey, 400);
}
