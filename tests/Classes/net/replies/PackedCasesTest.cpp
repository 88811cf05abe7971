/*
 * Runs a table of packed replies through four tests. The row functions pair commands with a record
 * and a check, allRows flattens them to one parameter per command, and the tests send the record
 * whole, cut short, left out or with a refusal. The whole one is checked from inside the reply
 * handler; the others compare the text of state before and after. The expected numbers count from
 * a starting game with 1000 gold, 100 cash and ten of the medals and crests they add to, so
 * another start would break them.
 */
#include "Classes/app/GameStatus.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "tests/Classes/net/replies/ReplyTest.h"

#include <algorithm>

// Every packed reply that changes the game state: whole, refused, cut short and left out.

namespace {

using enum Command;
using enum QUEST_TYPE;
using Game = CGlobalData&;

// One reply layout and what it must do to the game. Commands listed together share the same bytes
// and the same check, but each is sent in a test of its own.
struct Row {
    std::vector<Command> commands;
    Packed record;
    // Gets the game as an argument because the rows are built when GoogleTest registers the tests,
    // before any fixture exists that a lambda could capture.
    std::function<void(Game)> check;
};

// The using declaration makes counted public here, so that the checks, which are plain lambdas
// outside the fixture, can reach it.
struct PackedCasesTest : ReplyTest, testing::WithParamInterface<std::pair<Command, Row>> {
    using ReplyTest::counted;

    /// Much of what a reply could change.
    std::string state() const {
        // Game is a reference type, so this reads the live game and copies nothing.
        Game g = *game;
        // Holds at least one value that each row changes, such as collection bit 607 or guild army
        // 52. A new row whose effect is missing here fails the first test; add its value to this
        // list then, or the comparisons in the other tests would prove nothing for it.
        std::string state =
            words(g.GetGold(), g.GetCash(), g.mileage, g.rouletteMileage, g.heroList.size(), g.armyList.size(),
                  g.equipItems.size(), g.postList.size(), g.missions.size(), g.decorations.size(), g.battleLogs.size(),
                  g.revengeRequests.size(), g.guilds.size(), g.gradeUpResults.size(), g.registeredArmies.size(),
                  g.boughtCashItems.size(), g.secretShop->items.size(), g.secretShop->slotOpenCount, g.timeCreviceScore,
                  g.heroFormation->wallHP, g.userPoint->guildCoins, g.userPoint->attackActPoint,
                  g.userPoint->drawSaleEndTimes[0].day, g.stageInfo->stageKey, g.matchData->name,
                  g.battleRecord->attackRecord.wins, g.workerEventEnd.day, g.burningTimes[2].percent,
                  g.armyCollectionBits.has(9), g.equipCollectionBits.has(607), g.levelUpRewardClaims.has(63),
                  g.levelUpPackageClaims[1].has(2), !g.guildArmyList.find(bigKey), !g.guildArmyList.find(52));
        // Medals 0 to 3 and crests 4 to 7, the kinds that the rows below write to.
        for (int kind = 0; kind < 4; ++kind) state += words("|", g.GetMedal(kind), g.GetResource(4 + kind));
        // The number of missions alone would not show a reply that just moves the progress of a
        // mission.
        for (const CMissionData* mission : g.missions) state += words("|", mission->progress);
        return state;
    }
};

// A constant at namespace scope needs no capture, so each check can call it directly.
constexpr auto counted = PackedCasesTest::counted;

// One line for the five values, so that a failed comparison shows the whole army at once.
std::string describe(const CArmyData& army) {
    return words("key", army.armyKey, "army", army.armyId, "grade", army.grade, "level", army.level, "exp", army.exp);
}

// Gold and cash arrive as new totals and not as differences: a record with 1250 gold leaves 1250,
// not 2250.
std::vector<Row> villageRows() {
    return {
        {{GetTile},
         Packed(18).i16(0, 1).i64(2, bigKey).i16(10, 3001).u8(12, 1).i16(13, -4).i16(15, 30).u8(17, 2),
         [](Game g) {
             // The position is signed: -4 travels as FC FF and must not come back as 65532. The
             // key is wider than 32 bits: 5000000000 read from four bytes would be 705032704.
             const OBJECT_INFO& tile = g.decorations.back()->record;
             EXPECT_EQ(tile.objectKey, bigKey);
             EXPECT_EQ(tile.objectId, 3001);
             EXPECT_EQ(tile.direction, 1);
             EXPECT_EQ(tile.x, -4);
             EXPECT_EQ(tile.y, 30);
             EXPECT_EQ(tile.layerIndex, 2);
             // This and the next two values are not in the 18 bytes, so they have to be filled in
             // while the tile is made.
             EXPECT_EQ(tile.recordType, 11);
             EXPECT_EQ(tile.level, 1);
             EXPECT_EQ(tile.startTime.year, 1999);
         }},
        {{ProductionComplete},
         Packed(22).i32(0, 250).i64(8, 1250).date(16, 3),
         [](Game g) {
             EXPECT_EQ(g.productReward->count, 250);
             EXPECT_EQ(g.GetGold(), 1250);
             EXPECT_EQ(g.productReward->time.day, 3);
         }},
        {{CompleteMisteryRitual},
         Packed(40).i32(0, 60).i64(6, 1100).i64(14, 90).put(32, packedCrest(5, 2)),
         [](Game g) {
             // The record begins with 60, yet experience must still read 0 when the handler runs.
             EXPECT_EQ(g.GetExp(), 0);
             EXPECT_EQ(g.GetGold(), 1100);
             EXPECT_EQ(g.GetCash(), 90);
             // The crest in this record is a gain: ten held and two sent make 12.
             EXPECT_EQ(g.GetResource(5), 12);
             EXPECT_EQ(counted(RitualPerformed), 1);
             // Cash spent is derived from the old and the new total, 100 - 90 = 10. The record
             // does not state it.
             EXPECT_EQ(counted(CashSpent), 10);
         }},
        {{GetTreasureBoxInfo},
         Packed(12).date(0, 3).date(6, 5),
         [](Game g) {
             EXPECT_EQ(g.workerEventStart.day, 3);
             EXPECT_EQ(g.workerEventEnd.day, 5);
         }},
    };
}

std::vector<Row> cardRows() {
    return {
        {{GetHero},
         packedList({packedHero(12, 1), packedHero(bigKey, 2)}),
         [](Game g) {
             const CHeroData& hero = *g.heroList.back();
             EXPECT_EQ(g.heroList.size(), 2u);
             EXPECT_EQ(hero.heroKey, bigKey);
             EXPECT_EQ(hero.level, 9);
             EXPECT_EQ(hero.actingPoints, 17);
             // packedHero writes no maximum, so 28 has to come from somewhere other than the
             // record.
             EXPECT_EQ(hero.maxActingPoints, 28);
         }},
        {{GetArmyCard},
         packedList({packedArmy(1).i32(8, -1).u8(19, 1), packedArmy(2).u8(19, 11),
                     packedArmy(bigKey, 6).u8(19, 2).u8(20, 10)}),
         [](Game g) {
             // Slots in the record count from one, at offset 19 for attack and 20 for defence: the
             // last army's 2 and 10 land at index 1 and 9. The first army claims attack slot 1,
             // but its id of -1 must leave index 0 empty.
             EXPECT_EQ(g.armyList.size(), 3u);
             EXPECT_FALSE(g.attackArmySlots[0]);
             EXPECT_EQ(describe(*g.attackArmySlots[1]), "key 5000000000 army 7 grade 6 level 3 exp 55");
             EXPECT_EQ(g.defenseArmySlots[9]->armyKey, bigKey);
             // The last army is the one with grade 6; the two others keep the default grade 2.
             EXPECT_EQ(g.lastNobleArmy->armyKey, bigKey);
             // Loading the list is no gain, so nothing is marked as new and no event is counted.
             EXPECT_EQ(g.newsInfo->newArmyKeys.size(), 0u);
             EXPECT_EQ(counted(ArmyGained), 0);
         }},
        {{ReqArmyCollection},
         Packed(122).u8(1, 2).u8(121, 128),
         [](Game g) {
             // Bits count from the lowest one of each byte: 2 in byte 1 is bit 8 * 1 + 1 = 9. The
             // reward bits start afresh at byte 101, so 128 in byte 121 is bit 8 * 20 + 7 = 167.
             EXPECT_TRUE(g.armyCollectionBits.has(9));
             EXPECT_TRUE(g.collectionRewardBits.has(167));
         }},
        {{ArmyGradeUp},
         Packed(214)
             .i32(18, 400)
             .i32(26, 70)
             .put(34, packedArmy(8, 3))
             .put(120, packedArmy(9).i32(8, -1))
             .put(206, packedCrest(4, 1)),
         [](Game g) {
             // The parts lie end to end: an army of 86 bytes at 34, the next at 34 + 86 = 120, and
             // the crest at 206, which ends the record at 214. The second army has the id -1 and
             // so must not appear among the results.
             EXPECT_EQ(g.GetGold(), 400);
             EXPECT_EQ(g.GetCash(), 70);
             EXPECT_EQ(counted(CashSpent), 30);
             EXPECT_EQ(g.gradeUpResults.size(), 1u);
             EXPECT_EQ(describe(*g.gradeUpResults[0]), "key 8 army 7 grade 3 level 3 exp 55");
             EXPECT_EQ(g.armyList.size(), 1u);
             // Here the crest is the new total: the ten held before become 1, not 11.
             EXPECT_EQ(g.GetResource(4), 1);
         }},
        {{GetArmyGradeUpRetryInfo},
         Packed(78).i32(3, 7).u8(7, 4).i32(42, 8).u8(46, 5),
         [](Game g) {
             // Each result takes 39 bytes, so the second id sits at 3 + 39 = 42 and the whole is
             // 78. Just id and grade are set in them; key 0, level 1 and experience 0 are what an
             // offered army shows before it is chosen.
             EXPECT_EQ(describe(*g.gradeUpResults[0]), "key 0 army 7 grade 4 level 1 exp 0");
             EXPECT_EQ(describe(*g.gradeUpResults[1]), "key 0 army 8 grade 5 level 1 exp 0");
             EXPECT_EQ(g.gradeUpResults[1]->maxLevel, 30);
         }},
        {{ArmyGradeUpRetry},
         Packed(8).i64(0, 60),
         [](Game g) {
             EXPECT_EQ(g.GetCash(), 60);
             EXPECT_EQ(counted(CashSpent), 40);
         }},
        {{ChooseArmyGradeUpRetryInfo},
         Packed(1).append(packedArmy(8, 3)),
         [](Game g) {
             EXPECT_EQ(describe(*g.armyList.back()), "key 8 army 7 grade 3 level 3 exp 55");
             // The chosen army joins the list without being counted as gained, unlike one from a
             // draw.
             EXPECT_EQ(counted(ArmyGained), 0);
         }},
        {{ArmyAwardOfTitle},
         Packed(56).i64(0, 31).i64(48, 300),
         [](Game g) {
             EXPECT_EQ(g.GetGold(), 300);
             EXPECT_EQ(g.lastNobleArmy->armyKey, 31);
             EXPECT_TRUE(g.armyList[0]->titleAwarded);
         }},
    };
}

std::vector<Row> itemRows() {
    return {
        {{GetItemList1, GetItemList2, GetItemList3},
         Packed(1).append(packedList({packedItem(bigKey), packedItem(2).i32(8, 999)})),
         [](Game g) {
             // The item with id 999 comes last in the record, but the last item held must be the
             // one before it. A list that appended the unfamiliar id would end with key 2.
             EXPECT_EQ(g.equipItems.size(), 2u);
             EXPECT_EQ(g.equipItems.back()->itemKey, bigKey);
             EXPECT_EQ(counted(EquipmentGained), 0);
         }},
        {{ReqItemCollection}, Packed(76).u8(75, 128), [](Game g) { EXPECT_TRUE(g.equipCollectionBits.has(607)); }},
        {{EnchantItem, ItemTranscendence},
         Packed(25).u8(16, 3).i64(17, 800),
         [](Game g) { EXPECT_EQ(g.GetGold(), 800); }},
        {{ComposeItem},
         Packed(24).i64(0, 700).append(packedItem(42)),
         [](Game g) {
             EXPECT_EQ(g.GetGold(), 700);
             EXPECT_EQ(g.equipItems.back()->itemKey, 42);
             EXPECT_TRUE(g.equipCollectionBits.has(3));
         }},
        {{ReleaseArmyItem},
         Packed(17).i64(9, 95),
         [](Game g) {
             EXPECT_EQ(g.GetCash(), 95);
             EXPECT_EQ(counted(CashSpent), 5);
         }},
        {{GetCrestInfoList},
         packedList({packedCrest(4, 3), packedCrest(20, 3)}),
         [](Game g) {
             // This list carries totals, so 3 replaces the ten held. Kind 20 must be passed over
             // and still read 0.
             EXPECT_EQ(g.GetResource(4), 3);
             EXPECT_EQ(g.GetResource(20), 0);
         }},
        {{Disassemble},
         Packed(1).append(packedList({packedCrest(4, 3), packedCrest(6, 1)})),
         [](Game g) {
             // Same crest records as above, but as gains: 10 + 3 = 13 and 10 + 1 = 11.
             EXPECT_EQ(g.GetResource(4), 13);
             EXPECT_EQ(g.GetResource(6), 11);
         }},
        {{CrestCompose}, Packed(9).i64(1, 500), [](Game g) { EXPECT_EQ(g.GetGold(), 500); }},
        {{ExchangeCrest, DisassembleCrest},
         packedCrest(4, 8).append(packedCrest(7, 2)).append(Packed(8).i64(0, 600)),
         [](Game g) {
             // Totals again, for two crests at fixed places with the gold after them, at offset
             // 16.
             EXPECT_EQ(g.GetResource(4), 8);
             EXPECT_EQ(g.GetResource(7), 2);
             EXPECT_EQ(g.GetGold(), 600);
         }},
        {{DisassembleEssence},
         Packed(17)
             .put(0, packedCrest(7, 1))
             .i64(8, 600)
             .u8(16, 1)
             .append(packedCrest(4, 11))
             .append(packedCrest(5, 12))
             .append(packedCrest(6, 13)),
         [](Game g) {
             // The first crest is fixed at offset 0 and is a total, as are the three appended
             // after byte 16.
             EXPECT_EQ(g.GetResource(7), 1);
             EXPECT_EQ(g.GetGold(), 600);
             EXPECT_EQ(g.GetResource(4), 11);
             EXPECT_EQ(g.GetResource(6), 13);
         }},
    };
}

std::vector<Row> shopRows() {
    // The 13 bytes that open both paid draws. The currency byte decides which balance becomes 40:
    // 1 means cash and 0 means gold, and the other balance must stay untouched. What was drawn is
    // appended after them.
    auto draw = [](int kind, int currency, int count) {
        return Packed(13).u8(0, kind).u8(1, currency).i64(2, 40).i16(10, 330).u8(12, count);
    };
    return {
        {{ShopLotteryArmy},
         draw(3, 1, 2).append(packedArmy(8)).append(packedArmy(9, 6)),
         [](Game g) {
             // The end of a sale is not in the record, so it has to be worked out when the reply
             // is applied. A draw of kind 3 moves entry 1 here, and the item draw below moves
             // entry 2.
             const auto& sales = g.userPoint->drawSaleEndTimes;
             EXPECT_EQ(g.GetGold(), 1000);
             EXPECT_EQ(g.GetCash(), 40);
             EXPECT_EQ(g.mileage, 330);
             EXPECT_EQ(g.newsInfo->newArmyKeys.size(), 2u);
             EXPECT_EQ(counted(ArmyDrawn), 2);
             // Two armies were drawn, of grade 2 and grade 6. One counts as an ordinary gain and
             // the other as a noble one.
             EXPECT_EQ(counted(ArmyGained), 1);
             EXPECT_EQ(counted(NobleArmyGained), 1);
             EXPECT_EQ(sales[0].minute, 0);
             EXPECT_EQ(sales[1].minute, 5);
         }},
        {{ShopLotteryItem},
         draw(1, 0, 1).append(packedItem(8)),
         [](Game g) {
             EXPECT_EQ(g.GetGold(), 40);
             EXPECT_EQ(g.GetCash(), 100);
             EXPECT_EQ(g.newsInfo->newItemKeys.at(0), 8);
             EXPECT_EQ(counted(EquipmentDrawn), 1);
             EXPECT_EQ(counted(EquipmentGained), 1);
             EXPECT_EQ(g.userPoint->drawSaleEndTimes[2].minute, 5);
         }},
        {{DailyFreeLottery},
         Packed(3).u8(0, 3).i16(1, 15).append(packedItem(8)),
         [](Game g) {
             EXPECT_EQ(g.mileage, 15);
             EXPECT_EQ(g.equipItems.back()->itemKey, 8);
             EXPECT_EQ(g.userPoint->highItemLotteryCount, 1);
         }},
        {{GetUserLotteryDiscountInfo},
         Packed(24).date(0, 1).date(6, 2).date(12, 3).date(18, 4),
         [](Game g) {
             EXPECT_EQ(g.userPoint->drawSaleEndTimes[0].day, 1);
             EXPECT_EQ(g.userPoint->drawSaleEndTimes[3].day, 4);
         }},
        {{UseLotteryMileagePoint},
         Packed(2).i16(0, 20).append(packedMail(8)),
         [](Game g) {
             // This row and the next send identical bytes. The command alone decides which of the
             // two mileage balances is set, and the other has to stay 0.
             EXPECT_EQ(g.mileage, 20);
             EXPECT_EQ(g.rouletteMileage, 0);
             EXPECT_EQ(g.postList.at(0)->mailKey, 8);
         }},
        {{UseRouletteMileagePoint},
         Packed(2).i16(0, 20).append(packedMail(8)),
         [](Game g) {
             EXPECT_EQ(g.mileage, 0);
             EXPECT_EQ(g.rouletteMileage, 20);
             EXPECT_EQ(g.postList.at(0)->mailKey, 8);
         }},
        {{UseMedal}, Packed(5).u8(0, 2).i32(1, 4), [](Game g) { EXPECT_EQ(g.GetMedal(2), 4); }},
        {{GetSecretShopGoodsList},
         Packed(33)
             .u8(0, 2)
             .u8(1, 3)
             .u8(2, 1)
             .date(3, 5)
             .date(9, 6)
             .i64(15, 90)
             .u8(23, 1)
             .i32(25, 12)
             .i16(29, 0xFFFF)
             .u8(31, 30),
         [](Game g) {
             // Stock is read as a signed 16-bit number, so the FFFF in the record must arrive as
             // -1 and not as 65535.
             const CSecretShopInfo& shop = *g.secretShop;
             EXPECT_EQ(g.GetCash(), 90);
             EXPECT_EQ(counted(CashSpent), 10);
             EXPECT_EQ(shop.refreshCount, 3);
             EXPECT_EQ(shop.slotOpenCount, 1);
             EXPECT_EQ(shop.refreshTime.day, 5);
             EXPECT_EQ(shop.refreshCountInitTime.day, 6);
             EXPECT_EQ(shop.items.at(0)->itemId, 12);
             EXPECT_EQ(shop.items[0]->stock, -1);
             EXPECT_EQ(shop.items[0]->salePercent, 30);
         }},
        {{BuySecretShopGoods},
         Packed(14).u8(0, 1).i32(1, 12).u8(5, 0).i64(6, 90),
         [](Game g) {
             // The byte at offset 5 names the currency as in draw: 0 sends the 90 to gold and
             // leaves cash at 100.
             EXPECT_EQ(g.GetGold(), 90);
             EXPECT_EQ(g.GetCash(), 100);
         }},
        {{SecretShopSlotExpansion},
         Packed(10).u8(0, 2).u8(1, 1).i64(2, 80),
         [](Game g) {
             EXPECT_EQ(g.secretShop->slotOpenCount, 2);
             EXPECT_EQ(g.GetCash(), 80);
             EXPECT_EQ(counted(CashSpent), 20);
         }},
        {{GetBuyCashItemList},
         packedList({Packed(5).u8(0, 6).i32(1, 2)}),
         [](Game g) { EXPECT_EQ(g.getCashItemCount(6), 2); }},
    };
}

std::vector<Row> rewardRows() {
    // Makes the check for a mission from its expected values. A quest id joins mission and step:
    // 3017 is step 17 of mission 3000, and 3001 is step 1 of it.
    auto quest = [](int step, PERIOD_TYPE period, int progress) {
        // Captured by value, since the check runs long after this call and its parameters are
        // gone.
        return [=](Game g) {
            const CMissionData& mission = *g.missions.find(3000);
            EXPECT_EQ(mission.step, step);
            EXPECT_EQ(mission.periodType, period);
            EXPECT_EQ(mission.progress, progress);
        };
    };
    return {
        {{GetQuest, GetAchievementQuest, GetLordQuest},
         Packed(1).append(packedList({packedQuest(3017, 2, 0, 44)})),
         quest(17, PERIOD_TYPE::Weekly, 44)},
        {{GetQuestReward}, Packed(5).u8(4, 1).append(packedQuest(3001, 0, 0, 5)), quest(1, PERIOD_TYPE::Permanent, 5)},
        {{GetLevelupPackageInfo},
         Packed(16).u8(0, 2).u8(8, 4),
         [](Game g) {
             // Two sets of eight bytes. The 2 in byte 0 is bit 1 of the first set, and the 4 in
             // byte 8 is bit 2 of the second, whose bits count from zero again.
             EXPECT_TRUE(g.levelUpPackageClaims[0].has(1));
             EXPECT_FALSE(g.levelUpPackageClaims[1].has(1));
             EXPECT_TRUE(g.levelUpPackageClaims[1].has(2));
         }},
        {{SelectLevelupRewardAr}, Packed(8).u8(7, 128), [](Game g) { EXPECT_TRUE(g.levelUpRewardClaims.has(63)); }},
        {{GetMailList},
         packedList({packedMail(1), packedMail(bigKey)}),
         [](Game g) {
             EXPECT_EQ(g.postList.at(1)->mailKey, bigKey);
             EXPECT_EQ(g.postList[1]->title, "Hello");
         }},
        {{GetHotTimeEventList},
         packedList({Packed(17).u8(0, 2).i32(1, 10), Packed(17).u8(0, 4),
                     Packed(17).u8(0, 2).i32(1, 50).date(5, 3).date(11, 5)}),
         [](Game g) {
             // The first and the third event share the type byte 2 with 10 and 50 percent. The
             // value must come from the third, the one that has dates: 50 / 100 = 0.5.
             EXPECT_FLOAT_EQ(g.getBurningTimeValue(EBurningTimeType::Experience), 0.5f);
             EXPECT_FALSE(g.burningTimes[0].isActive);
         }},
    };
}

// The part that match and revenge replies share. It ends at 123 + 6 = 129, so a size of 143 leaves
// room for the cash and the search time of a match. The hero fills 59 to 113; the -1 in its first
// equipment slot stands for nothing worn, and 61 is the key of the item in opponentLists. The 3
// and 1 at 113 and 115 match the three armies and one item there, so change both functions
// together.
Packed opponentHeader(size_t size) {
    return Packed(size)
        .i16(0, 33)
        .u8(2, 4)
        .u8(3, 5)
        .u8(4, 3)
        .u8(5, 6)
        .u8(6, 2)
        .i32(7, 1200)
        .i32(11, 900)
        .i64(15, bigKey)
        .text(23, "Foe")
        .put(59, packedHero(13, 2).i64(22, -1).i64(30, 61))
        .i16(113, 3)
        .i16(115, 1)
        .u8(117, 2)
        .u8(118, 1)
        .i32(119, 4)
        .date(123, 2);
}

// What follows the header, in this order: three armies, an item, a gate skill and 24 bytes of
// formation. The armies differ in their slots: the first attacks from 1 and defends from 3, the
// second just attacks, and the third defends from 1. That lets checkOpponent tell the two slot
// bytes apart.
Packed opponentLists() {
    return packedArmy(1)
        .u8(19, 1)
        .u8(20, 3)
        .u8(21, 1)
        .append(packedArmy(2).u8(19, 2))
        .append(packedArmy(3).u8(20, 1))
        .append(packedItem(61).u8(26, 8).i16(27, 5).i16(29, 9))
        .append(Packed(8).u8(0, 1).u8(4, 2).u8(5, 3).u8(6, 4).u8(7, 1))
        .append(Packed(24).u8(0, 1).u8(1, 3).u8(2, 9).u8(3, 1).i16(20, 40000).u8(22, 60).u8(23, 1));
}

// Compares the opponent with the numbers of opponentHeader and opponentLists. It is shared by
// match and revenge replies, so it leaves out cash and search time, which differ between them.
void checkOpponent(Game g) {
    const CMatchData& foe = *g.matchData;
    EXPECT_EQ(foe.level, 33);
    EXPECT_EQ(foe.heroOfficeLevel, 4);
    EXPECT_EQ(foe.armyOfficeLevel, 5);
    EXPECT_EQ(foe.age, 3);
    EXPECT_EQ(foe.wallLevel, 6);
    EXPECT_EQ(foe.civil, 2);
    EXPECT_EQ(foe.battlePoint, 1200);
    EXPECT_EQ(foe.amount, 900);
    EXPECT_EQ(foe.accountId, bigKey);
    EXPECT_EQ(foe.name, "Foe");
    EXPECT_EQ(foe.heroKey, 13);
    EXPECT_EQ(foe.heroId, 2);
    EXPECT_EQ(foe.heroLevel, 9);
    EXPECT_EQ(foe.heroEquips.size(), 1u);
    EXPECT_EQ(foe.heroEquips.at(0).slot, 2);
    // An opponent is met in defence, so the slot is the 3 at offset 20 and not the 1 at offset 19.
    EXPECT_EQ(foe.armies.at(0).slot, 3);
    EXPECT_TRUE(foe.armies[0].titleAwarded);
    EXPECT_EQ(foe.armies[0].equips.size(), 4u);

    // Options take five bytes each from offset 21 of an item, so the one written at 26 is the
    // second, with index 1.
    const _stItem_option& option = foe.items.at(0).options.at(1);
    EXPECT_EQ(option.optionType, 8);
    EXPECT_EQ(option.index, 1);
    EXPECT_EQ(option.minValue, 5);
    EXPECT_EQ(option.maxValue, 9);
    EXPECT_EQ(foe.gateSkills.size(), 1u);
    EXPECT_EQ(foe.gateSkills.at(0)->skillCount, 4);
    // Unsigned, unlike the stock of the secret shop: 40000 read as a signed 16-bit number would be
    // -25536.
    EXPECT_EQ(foe.plunderTime, 40000);
    EXPECT_EQ(foe.wallHP, 60);
    EXPECT_EQ(foe.defenseMode, 1);
    // The formation bytes 1, 3, 9 and 1 name defence slots, while the result holds positions in
    // armies. Slot 1 is the third army, slot 3 the first, and nobody stands in 9, which is
    // dropped: 2, 0, 2.
    EXPECT_EQ(foe.summonOrder, (std::vector{2, 0, 2}));

    EXPECT_EQ(g.userPoint->attackActPoint, 4);
    EXPECT_EQ(g.userPoint->attackActChargeTime.day, 2);
}

std::vector<Row> opponentRows() {
    // The player's own formation keeps its twenty entries, each lowered by one: 10 becomes 9, an
    // empty 0 becomes -1, and the 1 in the last byte becomes 0.
    auto formation = [](Game g) {
        const auto& order = g.summonFormation->summonSequence;
        EXPECT_EQ(order[0], 9);
        EXPECT_EQ(order[1], -1);
        EXPECT_EQ(order[19], 0);
        EXPECT_EQ(g.heroFormation->plunderTime, 90);
        EXPECT_EQ(g.heroFormation->wallHP, 70);
        EXPECT_EQ(g.heroFormation->defenseMode, 1);
    };
    // Both defence replies carry these 24 bytes, one from offset 0 and the other from offset 80,
    // so one check serves them.
    Packed defence = Packed(24).u8(0, 10).u8(19, 1).i16(20, 90).u8(22, 70).u8(23, 1);
    return {
        {{GetMatch},
         opponentHeader(143).i64(129, 90).date(137, 6).append(opponentLists()),
         [](Game g) {
             checkOpponent(g);
             EXPECT_EQ(g.GetCash(), 90);
             EXPECT_EQ(counted(CashSpent), 10);
             EXPECT_EQ(g.userPoint->nextSearchTime.day, 6);
         }},
        {{RevengeBattleInfo, HelpRevengeBattleInfo},
         opponentHeader(129).append(opponentLists()),
         [](Game g) {
             checkOpponent(g);
             // A revenge costs nothing here: with no cash field in the 129 bytes, the balance
             // stays 100 and no spending is counted.
             EXPECT_EQ(g.GetCash(), 100);
             EXPECT_EQ(counted(CashSpent), 0);
             EXPECT_EQ(g.userPoint->nextSearchTime.day, 0);
         }},
        {{BattleResult, RevengeBattleResult, HelpRevengeBattleResult},
         Packed(47)
             .u8(0, 1)
             .i32(1, 1234)
             .i64(5, 1900)
             .i32(13, 3)
             .date(17, 2)
             .i32(23, 14)
             .put(27, packedCrest(5, 2))
             .i32(35, 900)
             .i64(39, bigKey),
         [](Game g) {
             // Gold and the medal arrive as totals, the crest as a gain. The medal reward is the
             // difference, 14 - 10 = 4, while the gold reward of 900 has its own field at offset
             // 35.
             const CStageRewardInfo& reward = *g.stageRewardInfo;
             EXPECT_EQ(g.GetBattlePoint(), 1234);
             EXPECT_EQ(g.GetGold(), 1900);
             EXPECT_EQ(g.userPoint->attackActPoint, 3);
             EXPECT_EQ(g.userPoint->attackActChargeTime.day, 2);
             EXPECT_EQ(g.GetMedal(2), 14);
             EXPECT_EQ(reward.medals.at(0), 4);
             EXPECT_EQ(g.GetResource(5), 12);
             EXPECT_EQ(reward.resources.at(0)->resourceCount, 2);
             EXPECT_EQ(reward.gold, 900);
             EXPECT_EQ(g.matchData->battleKey, bigKey);
         }},
        {{GetBattleLog},
         packedList({Packed(151)
                         .i64(0, bigKey)
                         .u8(8, 1)
                         .i32(9, -8)
                         .i32(13, 300)
                         .i32(17, 6)
                         .i32(21, 2)
                         .i64(25, 78)
                         .text(33, "Foe")
                         .u8(69, 3)
                         .u8(70, 20)
                         .i16(71, 4)
                         .i16(73, 5)
                         .date(75, 3)
                         .i32(135, 7)
                         .u8(139, 30)
                         .u8(140, 5)
                         .u8(150, 1)}),
         [](Game g) {
             const CBattleLogData& log = *g.battleLogs.at(0);
             // Fills the last of ten armies to prove the step between them. They take six bytes
             // each from 81, so number 9 starts at 81 + 54 = 135. Their title bytes follow as a
             // separate row from 141, which puts the last at 150.
             const LoggedArmy& army = log.attackerArmies.at(9);
             EXPECT_EQ(log.logKey, bigKey);
             EXPECT_EQ(log.state, 1);
             EXPECT_EQ(log.battlePoint, -8);
             EXPECT_EQ(log.plunderValue, 300);
             EXPECT_EQ(log.defenceReward, 6);
             EXPECT_FALSE(log.withoutReward);
             EXPECT_EQ(log.helpRequestCount, 2);
             EXPECT_EQ(log.attackerId, 78);
             EXPECT_EQ(log.attackerName, "Foe");
             EXPECT_EQ(log.attackerProfileId, 3);
             EXPECT_EQ(log.attackerHeroLevel, 20);
             EXPECT_EQ(log.emoticonId, 4);
             EXPECT_EQ(log.messageId, 5);
             EXPECT_EQ(log.battleTime.day, 3);
             EXPECT_EQ(army.armyId, 7);
             EXPECT_EQ(army.level, 30);
             EXPECT_EQ(army.grade, 5);
             EXPECT_TRUE(army.titleAwarded);
         }},
        {{GetRevengeRequestMessage},
         packedList({Packed(174)
                         .i64(0, bigKey)
                         .i64(8, 78)
                         .text(16, "Pal")
                         .i64(52, 79)
                         .text(60, "Foe")
                         .u8(96, 3)
                         .u8(97, 20)
                         .i32(104, 7)
                         .u8(164, 1)}),
         [](Game g) {
             // Two names of 18 units take 36 bytes each, which puts the next fields at 52 and 96.
             // The title bytes again stand behind all ten armies: 104 + 60 = 164.
             const CRevengeRequestData& call = *g.revengeRequests.at(0);
             EXPECT_EQ(call.requestKey, bigKey);
             EXPECT_EQ(call.requesterId, 78);
             EXPECT_EQ(call.requesterName, "Pal");
             EXPECT_EQ(call.targetId, 79);
             EXPECT_EQ(call.targetName, "Foe");
             EXPECT_EQ(call.targetProfileId, 3);
             EXPECT_EQ(call.targetHeroLevel, 20);
             EXPECT_EQ(call.targetArmies.at(0).armyId, 7);
             EXPECT_TRUE(call.targetArmies[0].titleAwarded);
         }},
        {{GetUserBattleRecord},
         Packed(45).i32(4, 50).i32(8, 20).i32(12, 5).i32(17, 1).i32(21, 2).i32(25, 3).i32(33, 4).i32(37, 5).i32(41, 6),
         [](Game g) {
             const CBattleRecordInfo& record = *g.battleRecord;
             // The place divided by the number of players, 20 / 50. The two tallies lie 16 bytes
             // apart, at 17 and 33.
             EXPECT_FLOAT_EQ(record.rankingRatio, 0.4f);
             EXPECT_TRUE(record.rewardAvailable);
             EXPECT_EQ(record.attackRecord.wins, 1);
             EXPECT_EQ(record.attackRecord.losses, 2);
             EXPECT_EQ(record.attackRecord.value, 3);
             EXPECT_EQ(record.defenseRecord.wins, 4);
             EXPECT_EQ(record.defenseRecord.value, 6);
         }},
        {{GetDefenseInfo}, defence, formation},
        {{UpdateDefenseInfo}, Packed(112).put(80, defence), formation},
    };
}

std::vector<Row> stageRows() {
    // The result of a won stage, used for two commands. The ones from 43 to 47 go with five
    // rewards, one of each: 25 and 2 in the last eight bytes, then the appended army, item and
    // crest, whose order must hold because they are read by position.
    Packed result = Packed(56)
                        .u8(0, 1)
                        .i64(7, 1500)
                        .i32(23, 13)
                        .i32(27, 6)
                        .i32(31, 40)
                        .i32(35, 200)
                        .u8(43, 1)
                        .u8(44, 1)
                        .u8(45, 1)
                        .u8(46, 1)
                        .u8(47, 1)
                        .i32(48, 25)
                        .i32(52, 2)
                        .append(packedArmy(8))
                        .append(packedItem(9))
                        .append(packedCrest(5, 2));
    // The same bytes book a different medal per command: 13 goes to medal 0 after a stage and to
    // medal 1 after a defence, where the 6 at offset 27 must not become sweep tickets.
    auto rewards = [](int medals0, int medals1, int sweepTickets) {
        return [=](Game g) {
            const CStageRewardInfo& reward = *g.stageRewardInfo;
            EXPECT_EQ(g.GetMedal(0), medals0);
            EXPECT_EQ(g.GetMedal(1), medals1);
            EXPECT_EQ(g.userPoint->sweepTickets, sweepTickets);
            EXPECT_EQ(g.GetGold(), 1500);
            EXPECT_EQ(reward.medals.at(0), 3);
            EXPECT_EQ(reward.userExp, 40);
            // The 40 experience is kept in the reward and not yet added when the handler runs.
            EXPECT_EQ(g.GetExp(), 0);
            EXPECT_EQ(reward.gold, 200);
            EXPECT_EQ(reward.amounts.at(0), 25);
            EXPECT_EQ(reward.cashBoxes.at(0), 2);
            EXPECT_EQ(reward.armies.at(0)->armyKey, 8);
            EXPECT_EQ(reward.items.at(0)->itemKey, 9);
            EXPECT_EQ(g.GetResource(5), 12);
            // Counts both gold rewards, 200 + 25, and not the 500 by which the balance rose.
            EXPECT_EQ(counted(GoldGained), 225);
            EXPECT_EQ(counted(ArmyGained), 1);
        };
    };
    // The record of one reply and the first eight bytes of another, where the new cash total
    // follows.
    Packed crevice = Packed(8).u8(0, 2).i32(1, 7000).u8(7, 1);
    return {
        {{StageStart},
         Packed(58).text(0, "eighteen-units-key").i64(36, 11).i32(44, 8).date(48, 3),
         [](Game g) {
             // Eighteen characters fill the 36 bytes completely, with no zero to end them. Reading
             // has to stop at the width of the field, or the hero key behind it would run into the
             // text.
             EXPECT_EQ(g.stageInfo->stageKey, "eighteen-units-key");
             EXPECT_EQ(g.currentHero->actingPoints, 8);
             EXPECT_EQ(g.currentHero->lastActingTime.day, 3);
         }},
        {{DefenseBattleStart},
         Packed(40).text(0, "key").i32(36, 2),
         [](Game g) {
             // The opposite case: a short key ends at the first zero unit and not at the end of
             // the field.
             EXPECT_EQ(g.stageInfo->stageKey, "key");
             EXPECT_EQ(g.userPoint->stagePoint, 2);
         }},
        {{StageSocreUpdate}, result, rewards(13, 10, 6)},
        {{DefenseBattleSocreUpdate}, result, rewards(10, 13, 0)},
        {{GetCrackOfTimeInfo},
         crevice,
         [](Game g) {
             EXPECT_EQ(g.timeCrevicePlayCount, 2);
             EXPECT_EQ(g.timeCreviceScore, 7000);
             EXPECT_TRUE(g.timeCreviceRewardReceived);
         }},
        {{StartCrackOfTime},
         Packed(16).put(0, crevice).i64(8, 70),
         [](Game g) {
             EXPECT_EQ(g.timeCrevicePlayCount, 2);
             EXPECT_EQ(g.GetCash(), 70);
             EXPECT_EQ(counted(CashSpent), 30);
             EXPECT_EQ(counted(TimeCreviceEntered), 1);
         }},
        {{EndCrackOfTime},
         Packed(18).i32(0, 9000).u8(4, 1).i64(5, 1300).i32(14, 8),
         [](Game g) {
             EXPECT_EQ(g.timeCreviceScore, 9000);
             EXPECT_EQ(g.GetGold(), 1300);
             // The record has no reward field, so the gain is worked out from the totals: 1300 -
             // 1000 = 300.
             EXPECT_EQ(g.stageRewardInfo->gold, 300);
             EXPECT_EQ(counted(GoldGained), 300);
             EXPECT_EQ(g.GetMedal(1), 8);
             // The medal fell from 10 to 8, and a loss must not be listed as a reward.
             EXPECT_EQ(g.stageRewardInfo->medals.size(), 0u);
         }},
    };
}

std::vector<Row> guildRows() {
    // An offered army in 27 bytes. Its key has four bytes here, not eight as in packedArmy, so
    // bigKey would not fit.
    auto offer = [](int slot, int key) {
        return Packed(27).u8(0, slot).i32(1, key).i32(5, 99).i32(9, 7).i32(17, 45).date(21, 2);
    };
    // An entry of the hire log: a name of 18 units, then the date, 36 + 6 = 42 bytes.
    auto hire = [](std::string_view name) { return Packed(42).text(0, name).date(36, 3); };
    return {
        {{GetAllianceRanking},
         packedList({Packed(863).i32(0, 2).i64(8, 6).text(16, "Owls")}),
         [](Game g) {
             EXPECT_EQ(g.GetGuildData(6)->name, "Owls");
             EXPECT_EQ(g.GetGuildData(6)->rank, 2);
         }},
        {{GetMyAllianceArmyInfo},
         Packed(3)
             .u8(0, 3)
             .u8(1, 2)
             .u8(2, 1)
             .append(offer(1, 31))
             .append(offer(2, 32))
             .append(offer(3, 33))
             .append(hire("A"))
             .append(hire("B"))
             .append(hire("C")),
         [](Game g) {
             // Army 31 is found among the player's own, while 32 is not and leaves the offer with
             // its key but no army. The logs hold more entries than the three hires sent: A and B
             // for the first offer, C for the second, and one for the third as well.
             const auto& lent = g.registeredArmies;
             EXPECT_EQ(lent.at(0)->army->armyKey, 31);
             EXPECT_EQ(lent[0]->hireCoin, 45);
             EXPECT_EQ(lent[0]->hireLog.size(), 2u);
             EXPECT_EQ(lent.at(1)->armyKey, 32);
             EXPECT_FALSE(lent[1]->army);
             EXPECT_EQ(lent[1]->hireLog.at(0).hirerName, "C");
             EXPECT_EQ(lent.at(2)->slot, 3);
             EXPECT_EQ(lent[2]->hireLog.size(), 1u);
         }},
        {{UnRegisterAllianceArmy}, Packed(5).i32(1, 450), [](Game g) { EXPECT_EQ(g.userPoint->guildCoins, 450); }},
        {{GetOtherAllianceArmyInfoList},
         packedList({Packed(62).i64(1, bigKey).i32(9, 7).text(25, "Pal")}),
         [](Game g) {
             EXPECT_EQ(g.guildArmyList.size(), 1u);
             EXPECT_EQ(g.guildArmyList.find(bigKey)->ownerName, "Pal");
         }},
        {{GetUseAllianceArmyInfo},
         Packed(9)
             .i64(0, 78)
             .u8(8, 2)
             .append(packedArmy(52).u8(16, 0).i64(54, 61))
             .append(packedList({packedItem(61).u8(31, 8)})),
         [](Game g) {
             const CGuildArmyData& hired = *g.guildArmyList.find(52);
             // The type sits at offset 31, which is 21 + 2 * 5 and so the third option. Its index
             // is expected to be 0, unlike in a match.
             const _stItem_option& option = g.matchData->items.at(0).options.at(2);
             EXPECT_EQ(hired.ownerId, 78);
             EXPECT_EQ(hired.slot, 2);
             // A hired army goes into the last attack slot, whatever slot its owner gave it. The
             // record says level 0, which must be raised to 1.
             EXPECT_EQ(describe(*g.attackArmySlots[9]), "key 52 army 7 grade 2 level 1 exp 55");
             EXPECT_TRUE(hired.army->guildLent);
             EXPECT_EQ(hired.army->equipSlotRecords.at(0).itemKey, 61);
             EXPECT_EQ(option.optionType, 8);
             EXPECT_EQ(option.index, 0);
         }},
    };
}

// Gives each command a parameter of its own, with a copy of the row, so a failure names the
// command and not just the layout. A new row function has to be added to the list here, or its
// rows never run.
std::vector<std::pair<Command, Row>> allRows() {
    std::vector<std::pair<Command, Row>> rows;
    for (auto subject : {villageRows, cardRows, itemRows, shopRows, rewardRows, opponentRows, stageRows, guildRows})
        for (const Row& row : subject())
            for (Command command : row.commands) rows.emplace_back(command, row);
    return rows;
}

// GoogleTest finds this through the namespace of Row. Without it, a failure would print the object
// as raw bytes.
void PrintTo(const Row& row, std::ostream* out) { *out << row.record.bytes.size() << " bytes"; }

}  // namespace

// Shows that the game is already changed when the handler hears the result, since screens read the
// new values there.
TEST_P(PackedCasesTest, IsAppliedBeforeItsHandlerRuns) {
    const auto& [command, row] = GetParam();
    std::string before = state();
    // The check runs in the middle of reply. The comparison of heardResults below matters for it
    // too: if no handler were called, the check would be skipped without a failure.
    inHandler = [&] { row.check(*game); };
    reply(command, 0, row.record);
    EXPECT_EQ(heardResults, std::vector{0});
    EXPECT_NE(state(), before) << "the two tests below would not notice this reply";
}

// A record that ends too early must be refused as a whole: no field from its front part may be
// booked, and the handler must not hear of it.
TEST_P(PackedCasesTest, CutShortChangesNothingAndEndsLikeALostConnection) {
    const auto& [command, row] = GetParam();
    std::string before = state();
    // One byte short hits the last field, and half the size hits the middle. For the 18 bytes of
    // GetTile these are 17 and 9.
    for (size_t size : {row.record.bytes.size() - 1, row.record.bytes.size() / 2}) {
        Packed cut = row.record;
        cut.bytes.resize(size);
        reply(command, 0, cut);
        // Reads and clears the flag in one step, so the second length cannot pass on the error of
        // the first.
        EXPECT_TRUE(std::exchange(game->networkErrorFlag, false)) << size;
        // Back to the village, so that the next reply starts from the same status.
        GameStatus = G_STATUS_VILLAGE;
    }
    EXPECT_EQ(state(), before);
    EXPECT_TRUE(heardResults.empty());
}

// Sends a success without usable data. The three outcomes are an empty list, a reply that is
// quietly passed over, and a lost connection. A new command belongs in one of the two arrays
// unless it needs its record.
TEST_P(PackedCasesTest, WithoutItsRecordAListIsEmptyAndOnlyWhatTheGameNeedsIsALostConnection) {
    constexpr Command lists[] = {
        GetOtherAllianceArmyInfoList, GetBuyCashItemList, GetBattleLog,
        GetMyAllianceArmyInfo,        GetCrestInfoList,   GetArmyCard,
        GetAllianceRanking,           GetItemList1,       GetMailList,
        GetRevengeRequestMessage,     GetItemList2,       GetQuest,
        GetAchievementQuest,          GetItemList3,       GetHero,
        GetHotTimeEventList,          GetLordQuest,       GetTile,
    };
    // No lists, but the game goes on without them: what was held before stays and no error is
    // raised.
    constexpr Command spared[] = {
        GetDefenseInfo,        GetUserBattleRecord,        ReqArmyCollection,      ReqItemCollection,
        GetCrackOfTimeInfo,    GetUserLotteryDiscountInfo, GetSecretShopGoodsList, GetTreasureBoxInfo,
        GetLevelupPackageInfo, SelectLevelupRewardAr,
    };
    const auto& [command, row] = GetParam();
    bool isList = std::ranges::count(lists, command) > 0;
    // Fills the game first, so that there is something a reply without a record could wrongly wipe
    // or change.
    reply(command, 0, row.record);
    std::string before = state();
    // No record at all, an empty one and a null one must be treated alike.
    for (const char* body : {R"({"rc":0})", R"({"rc":0,"NEW":125,"MSG":""})", R"({"rc":0,"NEW":125,"MSG":null})"}) {
        send(command);
        requests.answerAsIs(command, 200, body);
        // The flag is negated: true on the left means that no connection error was raised, which
        // is expected just for the commands in either array.
        EXPECT_EQ(!std::exchange(game->networkErrorFlag, false), isList || std::ranges::count(spared, command) > 0)
            << body;
        GameStatus = G_STATUS_VILLAGE;
    }
    if (isList) {
        // For a list, the state left by the bodies above is the new measure. Three zero bytes are
        // a valid record with a count of zero, enough for the longest list header, and must lead
        // to the same state as no record.
        before = state();
        reply(command, 0, Packed(3));
    }
    EXPECT_EQ(state(), before);
}

// Sends result 5 twice, with the record and without it. The handler hears both.
TEST_P(PackedCasesTest, ARefusalBooksNothingButBringsHeroesAndItems) {
    const auto& [command, row] = GetParam();
    // These four are taken over even when the result is a refusal; the other commands must leave
    // the state as it was.
    bool isTaken = std::ranges::count(std::array{GetHero, GetItemList1, GetItemList2, GetItemList3}, command) > 0;
    std::string before = state();
    reply(command, 5, row.record);
    // Compares in both directions, so a taken record that changes nothing fails as well.
    EXPECT_EQ(state() != before, isTaken);
    game->networkErrorFlag = false;  // a refused upgrade of an item ends the session
    before = state();
    reply(command, 5);
    EXPECT_EQ(state(), before);
    EXPECT_EQ(heardResults, (std::vector{5, 5}));
}

// GoogleTest demands unique names. The number keeps commands with equal names apart, but a second
// row for the same command would repeat its name, so each command may stand in one row.
INSTANTIATE_TEST_SUITE_P(Every, PackedCasesTest, testing::ValuesIn(allRows()), [](const auto& test) {
    return std::string(infoOf(test.param.first).name) + std::to_string(static_cast<int>(test.param.first));
});
