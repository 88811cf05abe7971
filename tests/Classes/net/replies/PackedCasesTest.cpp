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

struct Row {
    std::vector<Command> commands;
    Packed record;
    std::string (*look)(Game);
    std::string expected;
};

struct PackedCasesTest : ReplyTest, testing::WithParamInterface<std::pair<Command, Row>> {
    using ReplyTest::counted;

    /// Much of what a reply could change.
    std::string state() const {
        Game g = *game;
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
        for (int kind = 0; kind < 4; ++kind) state += words("|", g.GetMedal(kind), g.GetResource(4 + kind));
        for (const CMissionData* mission : g.missions) state += words("|", mission->progress);
        return state;
    }
};

constexpr auto counted = PackedCasesTest::counted;

std::string describe(const CArmyData& army) {
    return words(army.armyKey, army.armyId, army.grade, army.level, army.exp);
}

std::vector<Row> villageRows() {
    return {
        {{GetTile},
         Packed(18).i16(0, 1).i64(2, bigKey).i16(10, 3001).u8(12, 1).i16(13, -4).i16(15, 30).u8(17, 2),
         [](Game g) {
             const OBJECT_INFO& tile = g.decorations.back()->record;
             return words(tile.objectKey, tile.objectId, tile.direction, tile.x, tile.y, tile.layerIndex,
                          tile.recordType, tile.level, tile.startTime.year);
         },
         "5000000000 3001 1 -4 30 2 11 1 1999"},
        {{ProductionComplete},
         Packed(22).i32(0, 250).i64(8, 1250).date(16, 3),
         [](Game g) { return words(g.productReward->count, g.GetGold(), g.productReward->time.day); },
         "250 1250 3"},
        {{CompleteMisteryRitual},
         Packed(40).i32(0, 60).i64(6, 1100).i64(14, 103).put(32, packedCrest(5, 2)),
         [](Game g) { return words(g.GetExp(), g.GetGold(), g.GetCash(), g.GetResource(5), counted(RitualPerformed)); },
         "0 1100 103 12 1"},
        {{GetTreasureBoxInfo},
         Packed(12).date(0, 3).date(6, 5),
         [](Game g) { return words(g.workerEventStart.day, g.workerEventEnd.day); },
         "3 5"},
    };
}

std::vector<Row> cardRows() {
    return {
        {{GetHero},
         packedList({packedHero(12, 1), packedHero(bigKey, 2)}),
         [](Game g) {
             const CHeroData& hero = *g.heroList.back();
             return words(g.heroList.size(), hero.heroKey, hero.level, hero.actingPoints, hero.maxActingPoints);
         },
         "2 5000000000 9 17 28"},
        {{GetArmyCard},
         packedList({packedArmy(1).i32(8, -1).u8(19, 1), packedArmy(2).u8(19, 11),
                     packedArmy(bigKey, 6).u8(19, 2).u8(20, 10)}),
         [](Game g) {
             return words(g.armyList.size(), !g.attackArmySlots[0], describe(*g.attackArmySlots[1]),
                          g.defenseArmySlots[9]->armyKey, g.lastNobleArmy->armyKey, g.newsInfo->newArmyKeys.size(),
                          counted(ArmyGained));
         },
         "3 1 5000000000 7 6 3 55 5000000000 5000000000 0 0"},
        {{ReqArmyCollection},
         Packed(122).u8(1, 2).u8(121, 128),
         [](Game g) { return words(g.armyCollectionBits.has(9), g.collectionRewardBits.has(167)); },
         "1 1"},
        {{ArmyGradeUp},
         Packed(214)
             .i32(18, 400)
             .i32(26, 70)
             .put(34, packedArmy(8, 3))
             .put(120, packedArmy(9).i32(8, -1))
             .put(206, packedCrest(4, 1)),
         [](Game g) {
             return words(g.GetGold(), g.GetCash(), counted(CashSpent), g.gradeUpResults.size(),
                          describe(*g.gradeUpResults[0]), g.armyList.size(), g.GetResource(4));
         },
         "400 70 30 1 8 7 3 3 55 1 1"},
        {{GetArmyGradeUpRetryInfo},
         Packed(78).i32(3, 7).u8(7, 4).i32(42, 8).u8(46, 5),
         [](Game g) {
             return words(describe(*g.gradeUpResults[0]), describe(*g.gradeUpResults[1]),
                          g.gradeUpResults[1]->maxLevel);
         },
         "0 7 4 1 0 0 8 5 1 0 30"},
        {{ArmyGradeUpRetry},
         Packed(8).i64(0, 60),
         [](Game g) { return words(g.GetCash(), counted(CashSpent)); },
         "60 40"},
        {{ChooseArmyGradeUpRetryInfo},
         Packed(1).append(packedArmy(8, 3)),
         [](Game g) { return words(describe(*g.armyList.back()), counted(ArmyGained)); },
         "8 7 3 3 55 0"},
        {{ArmyAwardOfTitle},
         Packed(56).i64(0, 31).i64(48, 300),
         [](Game g) { return words(g.GetGold(), g.lastNobleArmy->armyKey, g.armyList[0]->titleAwarded); },
         "300 31 1"},
    };
}

std::vector<Row> itemRows() {
    return {
        {{GetItemList1, GetItemList2, GetItemList3},
         Packed(1).append(packedList({packedItem(bigKey), packedItem(2).i32(8, 999)})),
         [](Game g) { return words(g.equipItems.size(), g.equipItems.back()->itemKey, counted(EquipmentGained)); },
         "2 5000000000 0"},
        {{ReqItemCollection},
         Packed(76).u8(75, 128),
         [](Game g) { return words(g.equipCollectionBits.has(607)); },
         "1"},
        {{EnchantItem, ItemTranscendence},
         Packed(25).u8(16, 3).i64(17, 800),
         [](Game g) { return words(g.GetGold()); },
         "800"},
        {{ComposeItem},
         Packed(24).i64(0, 700).append(packedItem(42)),
         [](Game g) { return words(g.GetGold(), g.equipItems.back()->itemKey, g.equipCollectionBits.has(3)); },
         "700 42 1"},
        {{ReleaseArmyItem},
         Packed(17).i64(9, 95),
         [](Game g) { return words(g.GetCash(), counted(CashSpent)); },
         "95 5"},
        {{GetCrestInfoList},
         packedList({packedCrest(4, 3), packedCrest(20, 3)}),
         [](Game g) { return words(g.GetResource(4), g.GetResource(20)); },
         "3 0"},
        {{Disassemble},
         Packed(1).append(packedList({packedCrest(4, 3), packedCrest(6, 1)})),
         [](Game g) { return words(g.GetResource(4), g.GetResource(6)); },
         "13 11"},
        {{CrestCompose}, Packed(9).i64(1, 500), [](Game g) { return words(g.GetGold()); }, "500"},
        {{ExchangeCrest, DisassembleCrest},
         packedCrest(4, 8).append(packedCrest(7, 2)).append(Packed(8).i64(0, 600)),
         [](Game g) { return words(g.GetResource(4), g.GetResource(7), g.GetGold()); },
         "8 2 600"},
        {{DisassembleEssence},
         Packed(17)
             .put(0, packedCrest(7, 1))
             .i64(8, 600)
             .u8(16, 1)
             .append(packedCrest(4, 11))
             .append(packedCrest(5, 12))
             .append(packedCrest(6, 13)),
         [](Game g) { return words(g.GetResource(7), g.GetGold(), g.GetResource(4), g.GetResource(6)); },
         "1 600 11 13"},
    };
}

std::vector<Row> shopRows() {
    auto draw = [](int kind, int currency, int count) {
        return Packed(13).u8(0, kind).u8(1, currency).i64(2, 40).i16(10, 330).u8(12, count);
    };
    return {
        {{ShopLotteryArmy},
         draw(3, 1, 2).append(packedArmy(8)).append(packedArmy(9, 6)),
         [](Game g) {
             const auto& sales = g.userPoint->drawSaleEndTimes;
             return words(g.GetGold(), g.GetCash(), g.mileage, g.newsInfo->newArmyKeys.size(), counted(ArmyDrawn),
                          counted(ArmyGained), counted(NobleArmyGained), sales[0].minute, sales[1].minute);
         },
         "1000 40 330 2 2 1 1 0 5"},
        {{ShopLotteryItem},
         draw(1, 0, 1).append(packedItem(8)),
         [](Game g) {
             return words(g.GetGold(), g.GetCash(), g.newsInfo->newItemKeys.at(0), counted(EquipmentDrawn),
                          counted(EquipmentGained), g.userPoint->drawSaleEndTimes[2].minute);
         },
         "40 100 8 1 1 5"},
        {{DailyFreeLottery},
         Packed(3).u8(0, 3).i16(1, 15).append(packedItem(8)),
         [](Game g) { return words(g.mileage, g.equipItems.back()->itemKey, g.userPoint->highItemLotteryCount); },
         "15 8 1"},
        {{GetUserLotteryDiscountInfo},
         Packed(24).date(0, 1).date(6, 2).date(12, 3).date(18, 4),
         [](Game g) { return words(g.userPoint->drawSaleEndTimes[0].day, g.userPoint->drawSaleEndTimes[3].day); },
         "1 4"},
        {{UseLotteryMileagePoint},
         Packed(2).i16(0, 20).append(packedMail(8)),
         [](Game g) { return words(g.mileage, g.rouletteMileage, g.postList.at(0)->mailKey); },
         "20 0 8"},
        {{UseRouletteMileagePoint},
         Packed(2).i16(0, 20).append(packedMail(8)),
         [](Game g) { return words(g.mileage, g.rouletteMileage, g.postList.at(0)->mailKey); },
         "0 20 8"},
        {{UseMedal}, Packed(5).u8(0, 2).i32(1, 4), [](Game g) { return words(g.GetMedal(2)); }, "4"},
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
             const CSecretShopInfo& shop = *g.secretShop;
             return words(g.GetCash(), counted(CashSpent), shop.refreshCount, shop.slotOpenCount, shop.refreshTime.day,
                          shop.refreshCountInitTime.day, shop.items.at(0)->itemId, shop.items[0]->stock,
                          shop.items[0]->salePercent);
         },
         "90 10 3 1 5 6 12 -1 30"},
        {{BuySecretShopGoods},
         Packed(14).u8(0, 1).i32(1, 12).u8(5, 0).i64(6, 90),
         [](Game g) { return words(g.GetGold(), g.GetCash()); },
         "90 100"},
        {{SecretShopSlotExpansion},
         Packed(10).u8(0, 2).u8(1, 1).i64(2, 80),
         [](Game g) { return words(g.secretShop->slotOpenCount, g.GetCash(), counted(CashSpent)); },
         "2 80 20"},
        {{GetBuyCashItemList},
         packedList({Packed(5).u8(0, 6).i32(1, 2)}),
         [](Game g) { return words(g.getCashItemCount(6)); },
         "2"},
    };
}

std::vector<Row> rewardRows() {
    auto quest = [](Game g) {
        const CMissionData& mission = *g.missions.find(3000);
        return words(mission.step, mission.periodType, mission.progress);
    };
    return {
        {{GetQuest, GetAchievementQuest, GetLordQuest},
         Packed(1).append(packedList({packedQuest(3017, 2, 0, 44)})),
         quest,
         "17 2 44"},
        {{GetQuestReward}, Packed(5).u8(4, 1).append(packedQuest(3001, 0, 0, 5)), quest, "1 0 5"},
        {{GetLevelupPackageInfo},
         Packed(16).u8(0, 2).u8(8, 4),
         [](Game g) {
             return words(g.levelUpPackageClaims[0].has(1), g.levelUpPackageClaims[1].has(1),
                          g.levelUpPackageClaims[1].has(2));
         },
         "1 0 1"},
        {{SelectLevelupRewardAr},
         Packed(8).u8(7, 128),
         [](Game g) { return words(g.levelUpRewardClaims.has(63)); },
         "1"},
        {{GetMailList},
         packedList({packedMail(1), packedMail(bigKey)}),
         [](Game g) { return words(g.postList.at(1)->mailKey, g.postList[1]->title); },
         "5000000000 Hello"},
        {{GetHotTimeEventList},
         packedList({Packed(17).u8(0, 2).i32(1, 10), Packed(17).u8(0, 4),
                     Packed(17).u8(0, 2).i32(1, 50).date(5, 3).date(11, 5)}),
         [](Game g) { return words(g.getBurningTimeValue(EBurningTimeType::Experience), g.burningTimes[0].isActive); },
         "0.5 0"},
    };
}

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

std::string describeOpponent(Game g) {
    const CMatchData& foe = *g.matchData;
    const _stItem_option& option = foe.items.at(0).options.at(1);
    std::string text =
        words(foe.level, foe.heroOfficeLevel, foe.armyOfficeLevel, foe.age, foe.wallLevel, foe.civil, foe.battlePoint,
              foe.amount, foe.accountId, foe.name, "hero", foe.heroKey, foe.heroId, foe.heroLevel,
              foe.heroEquips.size(), foe.heroEquips.at(0).slot, "army", foe.armies.at(0).slot,
              foe.armies[0].titleAwarded, foe.armies[0].equips.size(), "option", option.optionType, option.index,
              option.minValue, option.maxValue, "gate", foe.gateSkills.size(), foe.gateSkills.at(0)->skillCount,
              "defence", foe.plunderTime, foe.wallHP, foe.defenseMode);
    for (int army : foe.summonOrder) text = words(text, army);
    return words(text, "own", g.userPoint->attackActPoint, g.userPoint->attackActChargeTime.day, g.GetCash(),
                 counted(CashSpent), g.userPoint->nextSearchTime.day);
}

std::vector<Row> opponentRows() {
    std::string opponent =
        "33 4 5 3 6 2 1200 900 5000000000 Foe hero 13 2 9 1 2 army 3 1 4 option 8 1 5 9 gate 1 4 defence 40000 60 1 2 "
        "0 2 own 4 2 ";
    auto formation = [](Game g) {
        const auto& order = g.summonFormation->summonSequence;
        return words(order[0], order[1], order[19], g.heroFormation->plunderTime, g.heroFormation->wallHP,
                     g.heroFormation->defenseMode);
    };
    Packed defence = Packed(24).u8(0, 10).u8(19, 1).i16(20, 90).u8(22, 70).u8(23, 1);
    return {
        {{GetMatch},
         opponentHeader(143).i64(129, 90).date(137, 6).append(opponentLists()),
         describeOpponent,
         opponent + "90 10 6"},
        {{RevengeBattleInfo, HelpRevengeBattleInfo},
         opponentHeader(129).append(opponentLists()),
         describeOpponent,
         opponent + "100 0 0"},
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
             const CStageRewardInfo& reward = *g.stageRewardInfo;
             return words(g.GetBattlePoint(), g.GetGold(), g.userPoint->attackActPoint,
                          g.userPoint->attackActChargeTime.day, g.GetMedal(2), reward.medals.at(0), g.GetResource(5),
                          reward.resources.at(0)->resourceCount, reward.gold, g.matchData->battleKey);
         },
         "1234 1900 3 2 14 4 12 2 900 5000000000"},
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
             const LoggedArmy& army = log.attackerArmies.at(9);
             return words(log.logKey, log.state, log.battlePoint, log.plunderValue, log.defenceReward,
                          log.withoutReward, log.helpRequestCount, log.attackerId, log.attackerName,
                          log.attackerProfileId, log.attackerHeroLevel, log.emoticonId, log.messageId,
                          log.battleTime.day, army.armyId, army.level, army.grade, army.titleAwarded);
         },
         "5000000000 1 -8 300 6 0 2 78 Foe 3 20 4 5 3 7 30 5 1"},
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
             const CRevengeRequestData& call = *g.revengeRequests.at(0);
             return words(call.requestKey, call.requesterId, call.requesterName, call.targetId, call.targetName,
                          call.targetProfileId, call.targetHeroLevel, call.targetArmies.at(0).armyId,
                          call.targetArmies[0].titleAwarded);
         },
         "5000000000 78 Pal 79 Foe 3 20 7 1"},
        {{GetUserBattleRecord},
         Packed(45).i32(4, 50).i32(8, 20).i32(12, 5).i32(17, 1).i32(21, 2).i32(25, 3).i32(33, 4).i32(37, 5).i32(41, 6),
         [](Game g) {
             const CBattleRecordInfo& record = *g.battleRecord;
             return words(record.rankingRatio, record.rewardAvailable, record.attackRecord.wins,
                          record.attackRecord.losses, record.attackRecord.value, record.defenseRecord.wins,
                          record.defenseRecord.value);
         },
         "0.4 1 1 2 3 4 6"},
        {{GetDefenseInfo}, defence, formation, "9 -1 0 90 70 1"},
        {{UpdateDefenseInfo}, Packed(112).put(80, defence), formation, "9 -1 0 90 70 1"},
    };
}

std::vector<Row> stageRows() {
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
    auto rewards = [](Game g) {
        const CStageRewardInfo& reward = *g.stageRewardInfo;
        return words(g.GetMedal(0), g.GetMedal(1), g.userPoint->sweepTickets, g.GetGold(), reward.medals.at(0),
                     reward.userExp, g.GetExp(), reward.gold, reward.amounts.at(0), reward.cashBoxes.at(0),
                     reward.armies.at(0)->armyKey, reward.items.at(0)->itemKey, g.GetResource(5), counted(GoldGained),
                     counted(ArmyGained));
    };
    Packed crevice = Packed(8).u8(0, 2).i32(1, 7000).u8(7, 1);
    return {
        {{StageStart},
         Packed(58).text(0, "eighteen-units-key").i64(36, 11).i32(44, 8).date(48, 3),
         [](Game g) {
             return words(g.stageInfo->stageKey, g.currentHero->actingPoints, g.currentHero->lastActingTime.day);
         },
         "eighteen-units-key 8 3"},
        {{DefenseBattleStart},
         Packed(40).text(0, "key").i32(36, 2),
         [](Game g) { return words(g.stageInfo->stageKey, g.userPoint->stagePoint); },
         "key 2"},
        {{StageSocreUpdate}, result, rewards, "13 10 6 1500 3 40 0 200 25 2 8 9 12 225 1"},
        {{DefenseBattleSocreUpdate}, result, rewards, "10 13 0 1500 3 40 0 200 25 2 8 9 12 225 1"},
        {{GetCrackOfTimeInfo},
         crevice,
         [](Game g) { return words(g.timeCrevicePlayCount, g.timeCreviceScore, g.timeCreviceRewardReceived); },
         "2 7000 1"},
        {{StartCrackOfTime},
         Packed(16).put(0, crevice).i64(8, 70),
         [](Game g) {
             return words(g.timeCrevicePlayCount, g.GetCash(), counted(CashSpent), counted(TimeCreviceEntered));
         },
         "2 70 30 1"},
        {{EndCrackOfTime},
         Packed(18).i32(0, 9000).u8(4, 1).i64(5, 1300).i32(14, 8),
         [](Game g) {
             return words(g.timeCreviceScore, g.GetGold(), g.stageRewardInfo->gold, counted(GoldGained), g.GetMedal(1),
                          g.stageRewardInfo->medals.size());
         },
         "9000 1300 300 300 8 0"},
    };
}

std::vector<Row> guildRows() {
    auto offer = [](int slot, int key) {
        return Packed(27).u8(0, slot).i32(1, key).i32(5, 99).i32(9, 7).i32(17, 45).date(21, 2);
    };
    auto hire = [](std::string_view name) { return Packed(42).text(0, name).date(36, 3); };
    return {
        {{GetAllianceRanking},
         packedList({Packed(863).i32(0, 2).i64(8, 6).text(16, "Owls")}),
         [](Game g) { return words(g.GetGuildData(6)->name, g.GetGuildData(6)->rank); },
         "Owls 2"},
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
             const auto& lent = g.registeredArmies;
             return words(lent.at(0)->army->armyKey, lent[0]->hireCoin, lent[0]->hireLog.size(), lent.at(1)->armyKey,
                          !lent[1]->army, lent[1]->hireLog.at(0).hirerName, lent.at(2)->slot, lent[2]->hireLog.size());
         },
         "31 45 2 32 1 C 3 1"},
        {{UnRegisterAllianceArmy}, Packed(5).i32(1, 450), [](Game g) { return words(g.userPoint->guildCoins); }, "450"},
        {{GetOtherAllianceArmyInfoList},
         packedList({Packed(62).i64(1, bigKey).i32(9, 7).text(25, "Pal")}),
         [](Game g) { return words(g.guildArmyList.size(), g.guildArmyList.find(bigKey)->ownerName); },
         "1 Pal"},
        {{GetUseAllianceArmyInfo},
         Packed(9)
             .i64(0, 78)
             .u8(8, 2)
             .append(packedArmy(52).u8(16, 0).i64(54, 61))
             .append(packedList({packedItem(61).u8(31, 8)})),
         [](Game g) {
             const CGuildArmyData& hired = *g.guildArmyList.find(52);
             const _stItem_option& option = g.matchData->items.at(0).options.at(2);
             return words(hired.ownerId, hired.slot, describe(*g.attackArmySlots[9]), hired.army->guildLent,
                          hired.army->equipSlotRecords.at(0).itemKey, option.optionType, option.index);
         },
         "78 2 52 7 2 1 55 1 61 8 0"},
    };
}

std::vector<std::pair<Command, Row>> allRows() {
    std::vector<std::pair<Command, Row>> rows;
    for (auto subject : {villageRows, cardRows, itemRows, shopRows, rewardRows, opponentRows, stageRows, guildRows})
        for (const Row& row : subject())
            for (Command command : row.commands) rows.emplace_back(command, row);
    return rows;
}

void PrintTo(const Row& row, std::ostream* out) { *out << row.expected; }

}  // namespace

TEST_P(PackedCasesTest, IsAppliedBeforeItsHandlerRuns) {
    const auto& [command, row] = GetParam();
    std::string before = state();
    std::string seen;
    inHandler = [&] { seen = row.look(*game); };
    reply(command, 0, row.record);
    EXPECT_EQ(seen, row.expected);
    EXPECT_NE(state(), before) << "the two tests below would not notice this reply";
}

TEST_P(PackedCasesTest, CutShortChangesNothingAndEndsLikeALostConnection) {
    const auto& [command, row] = GetParam();
    std::string before = state();
    for (size_t size : {row.record.bytes.size() - 1, row.record.bytes.size() / 2}) {
        Packed cut = row.record;
        cut.bytes.resize(size);
        reply(command, 0, cut);
        EXPECT_TRUE(std::exchange(game->networkErrorFlag, false)) << size;
        GameStatus = G_STATUS_VILLAGE;
    }
    EXPECT_EQ(state(), before);
    EXPECT_TRUE(heardResults.empty());
}

TEST_P(PackedCasesTest, WithoutItsRecordAListIsEmptyAndOnlyWhatTheGameNeedsIsALostConnection) {
    constexpr Command lists[] = {
        GetOtherAllianceArmyInfoList, GetBuyCashItemList, GetBattleLog,
        GetMyAllianceArmyInfo,        GetCrestInfoList,   GetArmyCard,
        GetAllianceRanking,           GetItemList1,       GetMailList,
        GetRevengeRequestMessage,     GetItemList2,       GetQuest,
        GetAchievementQuest,          GetItemList3,       GetHero,
        GetHotTimeEventList,          GetLordQuest,       GetTile,
    };
    constexpr Command spared[] = {
        GetDefenseInfo,        GetUserBattleRecord,        ReqArmyCollection,      ReqItemCollection,
        GetCrackOfTimeInfo,    GetUserLotteryDiscountInfo, GetSecretShopGoodsList, GetTreasureBoxInfo,
        GetLevelupPackageInfo, SelectLevelupRewardAr,
    };
    const auto& [command, row] = GetParam();
    bool isList = std::ranges::count(lists, command) > 0;
    reply(command, 0, row.record);
    std::string before = state();
    for (const char* body : {R"({"rc":0})", R"({"rc":0,"NEW":125,"MSG":""})", R"({"rc":0,"NEW":125,"MSG":null})"}) {
        send(command);
        requests.answerAsIs(command, 200, body);
        EXPECT_EQ(!std::exchange(game->networkErrorFlag, false), isList || std::ranges::count(spared, command) > 0)
            << body;
        GameStatus = G_STATUS_VILLAGE;
    }
    if (isList) {
        before = state();
        reply(command, 0, Packed(3));
    }
    EXPECT_EQ(state(), before);
}

TEST_P(PackedCasesTest, ARefusalBooksNothingButBringsHeroesAndItems) {
    const auto& [command, row] = GetParam();
    bool isTaken = std::ranges::count(std::array{GetHero, GetItemList1, GetItemList2, GetItemList3}, command) > 0;
    std::string before = state();
    reply(command, 5, row.record);
    EXPECT_EQ(state() != before, isTaken);
    game->networkErrorFlag = false;  // a refused upgrade of an item ends the session
    before = state();
    reply(command, 5);
    EXPECT_EQ(state(), before);
    EXPECT_EQ(heardResults, (std::vector{5, 5}));
}

INSTANTIATE_TEST_SUITE_P(Every, PackedCasesTest, testing::ValuesIn(allRows()), [](const auto& test) {
    return std::string(infoOf(test.param.first).name) + std::to_string(static_cast<int>(test.param.first));
});
