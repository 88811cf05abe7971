/*
 * Builds the requests for battles, stages, exploration, rankings and the time crevice, and hands
 * each to the sender under its command. Packed requests chain their fields onto a `RequestRecord`,
 * so the order of the chain is the layout of the message; others go as JSON with named fields, and
 * some consist of the command alone. Attacks, revenge and help with revenge have parallel start
 * and result requests. The methods return nothing, as the answers come separately.
 */
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/requests/Sending.h"
#include "device/ActivityCalls.h"
#include "engine/base/Log.h"

// ---- Against other players

void CWebClient::GetMatch(MatchSearch search, Cooldown cooldown) {
    // The cooldown goes first, although it is the second parameter.
    SendDataPacket(Command::GetMatch, RequestRecord().u8(cooldown).u8(search));
}

void CWebClient::BattleStart(int64_t opponentId, AttackFee fee) {
    SendDataPacket(Command::BattleStart, RequestRecord().i64(opponentId).u8(fee));
}

void CWebClient::BattleResult(BattleEnd end, const CMatchData* match) {
    // The match must not be null, as its account id names the opponent.
    SendDataPacket(Command::BattleResult, RequestRecord().i64(match->accountId).u8(end));
}

void CWebClient::RevengeBattleInfo(int64_t opponentId, int64_t logKey) {
    // The log key leads in the message, the reverse of the parameters. Both are 64-bit numbers, so
    // the compiler would not notice if they were swapped.
    SendDataPacket(Command::RevengeBattleInfo, RequestRecord().i64(logKey).i64(opponentId));
}

void CWebClient::RevengeBattleStart(int64_t opponentId, int64_t logKey, AttackFee fee) {
    SendDataPacket(Command::RevengeBattleStart, RequestRecord().i64(logKey).i64(opponentId).u8(fee));
}

void CWebClient::RevengeBattleResult(BattleEnd end, const CMatchData* match, int64_t logKey) {
    SendDataPacket(Command::RevengeBattleResult, RequestRecord().i64(logKey).i64(match->accountId).u8(end));
}

void CWebClient::HelpRevengeBattleInfo(int64_t opponentId, int64_t requestKey) {
    // The layout is that of the revenge requests, with the key of the request for help in place of
    // the log key.
    SendDataPacket(Command::HelpRevengeBattleInfo, RequestRecord().i64(requestKey).i64(opponentId));
}

void CWebClient::HelpRevengeBattleStart(int64_t opponentId, int64_t requestKey, AttackFee fee) {
    SendDataPacket(Command::HelpRevengeBattleStart, RequestRecord().i64(requestKey).i64(opponentId).u8(fee));
}

void CWebClient::HelpRevengeBattleResult(BattleEnd end, const CMatchData* match, int64_t requestKey) {
    SendDataPacket(Command::HelpRevengeBattleResult, RequestRecord().i64(requestKey).i64(match->accountId).u8(end));
}

void CWebClient::SendHelpRevenge(int64_t friendId, const CBattleLogData* log) {
    SendDataPacket(Command::SendHelpRevenge, RequestRecord().i64(log->logKey).i64(friendId));
}

void CWebClient::GetBattleDefenceReward(int64_t logKey) {
    SendDataPacket(Command::GetBattleDefenceReward, RequestRecord().i64(logKey));
}

void CWebClient::UpdateBattleMessage(int64_t battleKey, int message) {
    // The same message fills two 16-bit fields, which makes 8 + 2 + 2 = 12 bytes with the key.
    SendDataPacket(Command::UpdateBattleMessage, RequestRecord().i64(battleKey).i16(message).i16(message));
}

void CWebClient::GetBattleReward(int battleUserId, BattleEnd end, int battlePoint) {
    // Only a won battle counts as true here, and any other end as false, whereas `BattleResult`
    // sends the end itself.
    SendJsonPacket(Command::GetBattleReward, GetSendDoc({{"civil", Placeholder::int8},
                                                         {"battleResult", end == BattleEnd::Won},
                                                         {"battlePoint", battlePoint},
                                                         {"battleUserID", battleUserId}}));
}

void CWebClient::BuyBattleSkill(int resourceItem, int count) {
    SendJsonPacket(Command::BuyBattleSkill, GetSendDoc({{"itemID", resourceItem}, {"count", count}}));
}

// ---- Stages

static RequestRecord withStage(RequestRecord record, StageAddress stage) {
    // One byte each, with the type in the middle: stage 5 of chapter 2 gives 2, the type, 5. The
    // record is passed by value and returned, so callers can go on chaining.
    return record.u8(stage.chapter).u8(stage.type).u8(stage.stage);
}

static RequestRecord scoreOf(BattleEnd end, StageAddress stage) {
    // The key of the attempt comes from the game state and not from the caller, so `stageInfo`
    // must still belong to the stage just played when the result is sent.
    const std::string& attempt = game().stageInfo->stageKey;
    return withStage(RequestRecord().u8(end == BattleEnd::Won).unclosedText16(attempt, 18), stage);
}

void CWebClient::requestStageStart(StageAddress stage, StagePlay play) {
    SendDataPacket(Command::StageStart, withStage({}, stage).u8(play));
}

void CWebClient::requestDefenseBattleStart(StageAddress stage) {
    SendDataPacket(Command::DefenseBattleStart, withStage({}, stage));
}

void CWebClient::StageSocreUpdate(BattleEnd end, StageAddress stage) {
    SendDataPacket(Command::StageSocreUpdate, scoreOf(end, stage));

    // From here on it is only statistics, which do not touch the request already handed over.
    bool isWon = end == BattleEnd::Won;
    // Defence stages report both outcomes under the stage number alone. Normal ones use chapter
    // and stage, such as "3-7", for the cohort either way, but send an event only for a defeat.
    // Other types report nothing.
    if (stage.type == StageType::Defence) {
        game().ga_send_event("DEFENCE_RESULT", isWon ? "CLEAR" : "FAIL", std::to_string(stage.stage));
    } else if (stage.type == StageType::Normal) {
        std::string label = formatted("%d-%d", stage.chapter, stage.stage);
        adbrix_cohort("1", label);
        if (!isWon) game().ga_send_event("STAGE_RESULT", "FAIL", label);
    }
}

void CWebClient::DefenseStageSocreUpdate(BattleEnd end, StageAddress stage) {
    SendDataPacket(Command::DefenseBattleSocreUpdate, scoreOf(end, stage));
}

void CWebClient::requestBuyStagePoint(int count) {
    SendDataPacket(Command::BuyDefenceStagePoint, RequestRecord().u8(count));
}

void CWebClient::updateDefenseArmyInfo(const Keys& armies, const std::vector<uint8_t>& summonOrder, int64_t heroKey,
                                       int defenseMode, int plunderTime, int wallHP) {
    // The order has room for 20 bytes ahead of the fixed place at byte 100: ten keys of 8 bytes
    // take 80, and 80 + 20 = 100. A longer one would move the fields behind it, so nothing is
    // sent.
    if (!expect(summonOrder.size() <= 20, "the summon order is too long")) return;
    RequestRecord formation = RequestRecord().keys(armies, 10);
    for (uint8_t place : summonOrder) formation.u8(place);
    // The zeros keep the plunder time at byte 100 however short the order is: with three places,
    // 17 zeros follow. The last four fields don't go in the order of the parameters, so take care
    // when changing either.
    SendDataPacket(Command::UpdateDefenseInfo,
                   formation.zerosTo(100).i16(plunderTime).u8(wallHP).u8(defenseMode).i64(heroKey));
}

// ---- Exploration

void CWebClient::GoExplore(const CExploreData* explore) {
    // The exploration is an object of its own, nested under "explore" in the document. Its start
    // time goes as text, the other fields as they are.
    RequestDocument fields({{"civil", explore->civil},
                            {"heroKey", explore->heroKey},
                            {"startTime", GAME_TIMEToString(explore->startTime)},
                            {"status", explore->status},
                            {"workerKey", explore->workerKey}});
    SendJsonPacket(Command::GoExplore, GetSendDoc({{"explore", fields}}));
}

void CWebClient::RewardExplore(int civil, int rewardCostType, int cashValue) {
    // Whether cash finished the exploration is derived from the amount: 0 gives false, 30 gives
    // true. The keys are part of the message, so another spelling would make another field.
    SendJsonPacket(Command::RewardExplore, GetSendDoc({{"cashValue", cashValue},
                                                       {"civil", civil},
                                                       {"isCashComplete", cashValue > 0},
                                                       {"rewaradCoatType", rewardCostType}}));
}

// ---- Rankings and the time crevice

void CWebClient::RegistRank() {
    // All three texts are placeholders, so the request carries nothing from the caller.
    SendJsonPacket(
        Command::RegistRank,
        GetSendDoc({{"extraInfo", Placeholder::text}, {"name", Placeholder::text}, {"profileUrl", Placeholder::text}}));
}

// The server chooses the range itself.
void CWebClient::requestPVPRankingList() { SendDataPacket(Command::GetRangeRankList, RequestRecord().i32(0).i32(0)); }
void CWebClient::requestUserPVPRanking() { sendQuery(Command::MyPvpRank); }
void CWebClient::requestPVPRankingReward() { sendQuery(Command::GetRankReward); }

void CWebClient::requestCreviceStart() { sendQuery(Command::StartCrackOfTime); }

void CWebClient::requestCreviceEnd(int score, int sector) {
    // The score takes four bytes and the sector one, so a sector must fit into 0 to 255.
    SendDataPacket(Command::EndCrackOfTime, RequestRecord().i32(score).u8(sector));
}

void CWebClient::requestCreviceMyRank(bool ranking) {
    // The flag leads this request and the next two, as a byte of 1 or 0.
    SendDataPacket(Command::GetMyCrackOfTimeRanking, RequestRecord().u8(ranking));
}

void CWebClient::requestCreviceRankingList(bool ranking, int start) {
    SendDataPacket(Command::GetCrackOfTimeRankingList, RequestRecord().u8(ranking).i32(start));
}

void CWebClient::requestCreviceArmyInfo(bool ranking, int64_t playerId) {
    // The answer is unpacked by `CreviceArmiesReply`.
    SendDataPacket(Command::GetCrackOfTimeRankingArmyInfo, RequestRecord().u8(ranking).i64(playerId));
}

void CWebClient::requestCreviceRankingReward() { sendQuery(Command::GetCrackOfTimeRankReward); }
