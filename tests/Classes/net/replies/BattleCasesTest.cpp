/*
 * Checks what server replies about matches, battles and stages leave in the game state. Most tests
 * write numbers at byte offsets of a packed record, hand it to reply() with a command and a result
 * code, and compare the state with one string of space-separated words. Bytes that a test doesn't
 * set stay zero. The last test calls the loaders directly with parsed JSON. Amounts that no reply
 * sets, such as 1000 gold or 10 medals, are what the state starts with.
 */
#include "Classes/net/cases/Loaders.h"
#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "tests/Classes/net/replies/ReplyTest.h"
#include "tests/support/CaughtCalls.h"

using enum Command;
using BattleCasesTest = ReplyTest;

TEST_F(BattleCasesTest, TheRatioLeavesOutTheTopAndNeverDividesByZero) {
    // Row one takes the top out of both sides: (150 - 50) / (300 - 50) = 0.4. Row two is plain 100
    // / 200 = 0.5, so the subtraction doesn't apply to every rank. The last two rows have a
    // divisor of zero, with no players or with players equal to the top, and must give 0.
    for (auto [players, rank, top, ratio] :
         {std::tuple{300, 150, 50, 0.4}, {200, 100, 50, 0.5}, {50, 0, 5, 0.0}, {0, 20, 0, 0.0}, {50, 150, 50, 0.0}}) {
        reply(GetUserBattleRecord, 0, Packed(45).i32(4, players).i32(8, rank).i32(12, top));
        EXPECT_DOUBLE_EQ(game->battleRecord->rankingRatio, ratio) << players << ' ' << rank;
    }
}

TEST_F(BattleCasesTest, TheSeasonChangesOnMonday) {
    // A Wednesday, the last second of a Sunday and the first of a Monday: the result must change
    // exactly at midnight.
    for (auto [today, monday] : {std::pair{"2024-05-01 09:30:00", "4 29 0"},
                                 {"2024-05-05 23:59:59", "4 29 0"},
                                 {"2024-05-06 00:00:00", "5 13 0"}}) {
        // The clock has to be set before the reply, because the record carries no date and the
        // season's end is worked out from the current time.
        now = secondsOf(today);
        reply(GetUserBattleRecord, 0, Packed(45));
        const _GAME_TIME& time = game->battleRecord->seasonEndTime;
        EXPECT_EQ(words(time.month, time.day, time.hour), monday) << today;
    }
}

TEST_F(BattleCasesTest, AFailedSearchForgetsTheLastOpponent) {
    reply(GetMatch, 0, Packed(143).text(23, "Foe").i16(113, 1).append(packedArmy(1).u8(19, 4).u8(20, 2)));
    EXPECT_EQ(game->matchData->armies.at(0).slot, 4);  // without a defence, his attack team fights
    // A refusal without a body still has to clear the opponent stored by the reply before.
    reply(GetMatch, 259);
    EXPECT_EQ(words(game->matchData->name.size(), game->matchData->isLocal), "0 0");
    // Refused revenge information sets isLocal, which the refused search above left at 0.
    reply(RevengeBattleInfo, 260);
    EXPECT_TRUE(game->matchData->isLocal);
}

TEST_F(BattleCasesTest, ADefeatBringsNeitherCrestsNorMedals) {
    CaughtCalls phone;
    Packed defeat = Packed(47).i32(1, 1234).i64(5, 1000).i32(23, 14).put(27, packedCrest(5, 2));
    // Byte 0 stays zero, which makes this a defeat. The 14 medals and the two crests in the record
    // must then be ignored, while the 1234 battle points are taken.
    reply(RevengeBattleResult, 0, defeat);
    // The revenge result goes first because it must report nothing; after the ordinary result the
    // list would no longer be empty.
    EXPECT_TRUE(phone.calls.empty());
    reply(BattleResult, 0, defeat);
    EXPECT_EQ(words(game->GetBattlePoint(), game->GetMedal(2), game->GetResource(5)), "1234 10 10");
    EXPECT_TRUE(phone.calls.at(0).ends_with("PLUNDER_RESULT BP_1200~1399 LOSE")) << phone.calls[0];
}

TEST_F(BattleCasesTest, TheDefenceIsLedByTheLastMarkedHero) {
    // Byte 11 marks hero 2. Hero 3 comes later in the list but has no mark, so he is passed over.
    reply(GetHero, 0, packedList({packedHero(12, 2).u8(11, 1), packedHero(13, 3)}));
    reply(GetDefenseInfo, 0, Packed(24));
    EXPECT_EQ(game->heroFormation->heroId, 2);
}

TEST_F(BattleCasesTest, TheOpenChapterFollowsFromTheClearedStages) {
    // Chapters ID_000 to ID_004 with ten stages each; the table must be loaded before the replies,
    // as it decides whether a next chapter exists.
    Value chapters;
    for (int chapter = 0; chapter < 5; ++chapter)
        for (int stage = 1; stage <= 10; ++stage)
            chapters.set({formatted("ID_%03d", chapter), formatted("ID_%03d", stage), "MapSize"}, 1);
    load(TableKind::Stages, {{"DESTORY_DATA", chapters}});

    // Stage 9 of chapter 2 leaves that chapter open with 9 cleared; stage 10 opens chapter 3 with
    // none. There is no chapter 5 in the table, so the last two rows both stay at chapter 4.
    for (auto [chapter, stage, expected] :
         {std::tuple{2, 9, "1 2 9"}, {2, 10, "2 3 0"}, {4, 10, "3 4 20"}, {5, 1, "4 4 1"}}) {
        // Resets the progress so that no row builds on the one before.
        game->stageInfo->init();
        reply(GetAllStageList, 0, formatted(R"({"stageList": [{"chapter": %d, "stageID": %d}]})", chapter, stage));
        const CStageInfo& progress = *game->stageInfo;
        EXPECT_EQ(words(progress.lastClearedChapter, progress.chapter, progress.clearedStageCount), expected);
    }
}

TEST_F(BattleCasesTest, ARefusedStageCorrectsTheHerosPointsOnlyWhenItNamesThem) {
    game->currentHero->heroKey = 0;
    reply(StageStart, 7);
    EXPECT_EQ(game->currentHero->actingPoints, 60);
    // Only the 2 at offset 44 is taken from a refusal; the stage key in the same record must not
    // be stored.
    reply(StageStart, 7, Packed(58).text(0, "key").i32(44, 2));
    EXPECT_EQ(words(game->currentHero->actingPoints, game->stageInfo->stageKey.size()), "2 0");
}

TEST_F(BattleCasesTest, AStageWithoutRewardStillBringsItsDrops) {
    reply(GetArmyCard, 0, packedList({packedArmy(8)}));
    // The 1500 and the 13 in the record must not replace the 1000 gold and 10 medals. The 6
    // tickets and the 25 gold for the quest count still arrive.
    reply(StageSocreUpdate, 0,
          Packed(52).i64(7, 1500).i32(23, 13).i32(27, 6).i32(31, 40).i32(35, 200).u8(43, 1).i32(48, 25));
    const CStageRewardInfo& reward = *game->stageRewardInfo;
    EXPECT_EQ(words(game->GetGold(), game->GetMedal(0), game->userPoint->sweepTickets, reward.gold, reward.userExp,
                    reward.armies.size(), counted(QUEST_TYPE::GoldGained)),
              "1000 10 6 0 0 0 25");
}

TEST_F(BattleCasesTest, AWorseRunKeepsTheCreviceScore) {
    game->timeCreviceScore = 500;
    // 300 is below the stored 500 and is dropped. The record holds the new total of 12 medals, so
    // the reward lists 12 - 10 = 2.
    reply(EndCrackOfTime, 0, Packed(18).i32(0, 300).i64(5, 1000).i32(14, 12));
    EXPECT_EQ(words(game->timeCreviceScore, game->stageRewardInfo->medals.at(0)), "500 2");
}

TEST_F(BattleCasesTest, OpponentsAndRecordsCanComeAsJson) {
    // Level 30 is the player's and 9 the hero's. Of the three skills only the last has both a
    // nonzero ID and the use flag, so it is the first gate skill.
    SetMatch(
        *game,
        readJson(R"({"AccountID": 5000000000, "Civil": 2, "Age": 3, "Level": 30, "BattlePoint": 900, "GateLevel": 4,
        "barrackLevel": 5, "PlunderValue": 600, "nickName": "Foe", "Hero": {"cID": 2, "lv": 9, "sk": 13, "ei": {"1": 61}},
        "Armys": {"armyCardList": {"a": {"aID": 7, "Grade": 2, "lv": 3, "si": 4, "opt": {"0": {"value": 8}}}}},
        "euipItemList": [{"ik": 61, "ID": 21, "Opt": [{"Type": 6, "index": 2}]}],
        "DefenceSkills": [{"ID": 1}, {"ID": 0, "useFlag": 1}, {"ID": 2, "Level": 3, "useFlag": 1}],
        "isSetDefenseArmyList": true, "defenseArmySlotIndexAr": [0, 0]})"));
    const CMatchData& foe = *game->matchData;
    EXPECT_EQ(words(foe.accountId, foe.civil, foe.age, foe.level, foe.battlePoint, foe.wallLevel, foe.armyOfficeLevel,
                    foe.amount, foe.name),
              "5000000000 2 3 30 900 4 5 600 Foe");
    EXPECT_EQ(words(foe.heroLevel, foe.heroEquips.at(0).itemKey, foe.armies.at(0).slot,
                    foe.armies[0].options.at(0).optionValue, foe.items.at(0).options.at(0).index,
                    foe.gateSkills.at(0)->skillLevel, foe.summonOrder.size()),
              "9 61 4 8 0 3 2");

    // The score may be a list of wrapped entries or an object keyed by index. The second call
    // names only entry 1, the defence, so the 2 attack wins stay. A rankRewardFlag of 1 means that
    // no reward is available.
    SetBattleRecord(
        *game, readJson(R"({"battlePoiont": 800, "score": [{"Value": {"winCount": 2}}, {"Value": {"value": 3}}]})"));
    SetBattleRecord(*game, readJson(R"({"battlePoiont": 810, "rankRewardFlag": 1, "score": {"1": {"loseCount": 4}}})"));
    const CBattleRecordInfo& record = *game->battleRecord;
    EXPECT_EQ(words(record.battlePoint, record.rewardAvailable, record.attackRecord.wins, record.defenseRecord.losses),
              "810 0 2 4");
}
