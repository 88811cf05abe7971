/*
 * Books the server's replies about battles into the shared CGlobalData: the player's record and
 * defence, opponents, stages and the time crevice. battleCases ties a Command to its handler.
 * Handlers entered with onSuccess do not look at the result, while those entered with always test
 * reply.result themselves. Totals go to the game and gains to stageRewardInfo, so a handler has to
 * keep the two apart. The hero list must be loaded before the defence reply, since the defending
 * hero is looked up there.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/Result.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/BattleReplies.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <numeric>

// The flag is turned round: rewardReceived true becomes rewardAvailable false. Unlike the JSON
// overload, this one leaves battlePoint as it is.
void SetBattleRecord(CGlobalData& game, const CUserBattleRecord& record) {
    game.battleRecord->rewardAvailable = !record.rewardReceived;
    game.battleRecord->attackRecord = record.attacks;
    game.battleRecord->defenseRecord = record.defences;
}

void SetBattleRecord(CGlobalData& game, const Value& json) {
    CBattleRecordInfo& record = *game.battleRecord;
    record.battlePoint = json["battlePoiont"].toInt();  // the server's spelling
    record.rewardAvailable = json["rankRewardFlag"].toInt() == 0;
    // The score comes in two forms: a list whose elements hold the counts under "Value", or a map
    // with the keys "0" and "1". In both, 0 is the attack and 1 the defence.
    const Value& score = json["score"];
    for (auto [index, count] : {std::pair{0, &record.attackRecord}, std::pair{1, &record.defenseRecord}}) {
        const Value& group = score.isList() ? score[index]["Value"] : score[std::to_string(index)];
        // A group that is no map leaves the earlier counts standing instead of zeroing them.
        if (group.isMap()) *count = {group["winCount"].toInt(), group["loseCount"].toInt(), group["value"].toInt()};
    }
}

void SetBattleLog(CGlobalData& game, const Value& json) { game.battleLogs.push_back(make<CBattleLogData>(json)); }

void SetRevengeRequestMessage(CGlobalData& game, const Value& json) {
    game.revengeRequests.push_back(make<CRevengeRequestData>(json));
}

void SetStageReward(CGlobalData& game, const Value& json) {
    CStageRewardInfo& reward = *game.stageRewardInfo;
    reward.actionPoint = json["actionPoint"].toInt();
    reward.cash = json["cash"].toInt();
    reward.gold = json["gold"].toInt();
    reward.userExp = json["userExp"].toInt();
    // Only the gain counts for the quest. The player's own gold is not changed here.
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, reward.gold);
}

// Takes the player's new total, not the gain. The gain is worked out against the number still
// held, so SetMedal must come last: with 40 held and a total of 55, the reward gets 15 and 55 is
// stored. A total that is not higher adds no entry to the reward but is stored all the same.
void SetMedalsAfterBattle(CGlobalData& game, int kind, int64_t total) {
    if (int64_t held = game.GetMedal(kind); total > held)
        game.stageRewardInfo->medals.push_back(static_cast<int>(total - held));
    game.SetMedal(kind, total);
}

namespace {

void winResource(CGlobalData& game, const CCrestInfo& gain) {
    SetResourceMakeData(game, gain);
    game.AddResource(gain.resourceId, gain.count);
}

// ---- The player's record and defence

void takeBattleLogs(ServerReply& reply, const BattleLogReply& list) {
    // Appends behind the logs already there, without looking for duplicates.
    std::ranges::copy(list.logs, std::back_inserter(reply.game.battleLogs));
}

void takeRevengeRequests(ServerReply& reply, const RevengeRequestsReply& list) {
    std::ranges::copy(list.requests, std::back_inserter(reply.game.revengeRequests));
}

// Gives the player's place as a share of all ranked players. Up to rank 100 nothing is left out:
// rank 50 of 1000 gives 0.05. Beyond that percentOffset is taken from both the rank and the total:
// rank 300 of 1100 with an offset of 100 gives 200 / 1000 = 0.2. Without a rank, or when no
// players remain to divide by, the ratio is 0.
double rankingRatioOf(const CNetRetGetUserBattleRecord& standing) {
    constexpr int ranksShownAsSuch = 100;
    double leftOut = standing.rank > ranksShownAsSuch ? standing.percentOffset : 0;
    double players = standing.rankedTotal - leftOut;
    return standing.rank < 1 || players == 0 ? 0 : (standing.rank - leftOut) / players;
}

/// Seasons change on Monday at midnight: the last such moment, or on a Monday the next one.
_GAME_TIME seasonChange(const CGlobalData& game) {
    // Days to add to today, picked by weekday with Sunday at index 0. A Wednesday has index 3 and
    // goes back 2 days, a Sunday goes back 6, and a Monday goes forward 7.
    constexpr int daysAway[] = {-6, 7, -1, -2, -3, -4, -5};  // from Sunday on
    constexpr int secondsADay = 24 * 3600;
    _GAME_TIME now = game.GetGameTime();
    // Only year, month and day are handed over, so the time of day in now plays no part in the
    // result.
    return game.AddGameTimeSec({now.year, now.month, now.day},
                               daysAway[WeekDay(now.year, now.month, now.day)] * secondsADay);
}

void takeBattleRecord(ServerReply& reply, const CNetRetGetUserBattleRecord& standing) {
    SetBattleRecord(reply.game, standing.record);
    // The ratio and the season's time are derived here and not read from the record. The latter
    // follows the game clock, so the clock must be set before this reply is handled.
    reply.game.battleRecord->rankingRatio = rankingRatioOf(standing);
    reply.game.battleRecord->seasonEndTime = seasonChange(reply.game);
}

/// What the server tells is the saved defence as well.
void takeFormation(CGlobalData& game, const DefenseInfoReply& defence) {
    // The server counts slots from 1 and the game from 0, so 1 becomes 0 and 3 becomes 2. The
    // values overwrite existing elements, so summonSequence must already be at least as long as
    // summonSlots.
    std::ranges::transform(defence.summonSlots, game.summonFormation->summonSequence.begin(),
                           [](int slot) { return slot - 1; });
    game.savedSummonFormation->summonSequence = game.summonFormation->summonSequence;
    for (CHeroFormationInfo* formation : {game.heroFormation, game.savedHeroFormation}) {
        formation->defenseMode = defence.defenseMode;
        formation->plunderTime = defence.plunderTime;
        formation->wallHP = defence.wallHP;
    }
}

void SetDefenseInfo(ServerReply& reply, const DefenseInfoReply& defence) {
    CGlobalData& game = reply.game;
    // A server that leaves the record out has nothing that a save could replace.
    game.defenceRefused = reply.result != 0 && reply.result != Result::LeftOut;
    // After a refusal the formation known so far stays in place. The search for the hero below
    // runs in either case.
    if (reply.result == 0) takeFormation(game, defence);
    // The defending hero comes from the marks on the hero cards, not from this reply. Should
    // several be marked, the last one in the list counts; if none is, both ids keep their value.
    for (const CHeroData* hero : game.heroList)
        if (hero->isDefenseHero) game.savedHeroFormation->heroId = game.heroFormation->heroId = hero->heroId;
}

void SetUpdateDefenseInfo(ServerReply& reply, const UpdatedDefenseReply& defence) {
    takeFormation(reply.game, defence);
}

// ---- Other players

void takeOpponent(ServerReply& reply, const OpponentReply& match) {
    // Shared by the search for a match and both kinds of revenge. It runs after refusals too,
    // which reset matchData and mark it as local, except when the season ends. On success the
    // opponent is copied into the existing matchData object, so whoever holds a pointer to that
    // object sees the new opponent.
    CGlobalData& game = reply.game;
    if (reply.result != 0) {
        game.matchData->init();
        game.matchData->isLocal = reply.result != Result::SeasonEnds;
        return;
    }
    *game.matchData = *match.opponent;
    game.userPoint->attackActPoint = match.attackActPoint;
    game.userPoint->attackActChargeTime = match.attackActChargeTime;
}

void takeMatch(ServerReply& reply, const CNetRetGetMatch& match) {
    takeOpponent(reply, match);
    // A failed search has been dealt with by takeOpponent. Leaving here keeps the cash and the
    // next search time as they were.
    if (reply.result != 0) return;
    SetCashAfterPaying(reply.game, match.cash);
    reply.game.userPoint->nextSearchTime = match.nextSearchTime;
}

void takeRevengeResult(ServerReply& reply, const CNetRetBattleResult& battle) {
    constexpr int plunderMedal = 2;
    CGlobalData& game = reply.game;
    game.SetBattlePoint(battle.battlePoint);
    // The reward gets what was gained, while SetGold below gets the player's new total.
    game.stageRewardInfo->gold = battle.goldGained;
    game.SetGold(battle.gold);
    game.matchData->battleKey = battle.battleKey;
    game.userPoint->attackActPoint = battle.attackActPoint;
    game.userPoint->attackActChargeTime = battle.attackActChargeTime;
    // A lost battle still updates points, gold and charge time. Resources and medals are booked
    // for a victory only.
    if (!battle.isVictory) return;
    winResource(game, battle.gained);
    SetMedalsAfterBattle(game, plunderMedal, battle.medals);
}

void takePlunderResult(ServerReply& reply, const CNetRetBattleResult& battle) {
    constexpr int64_t bracket = 200;
    takeRevengeResult(reply, battle);
    // Rounds down to a multiple of 200 to name the bracket for the statistics: 1234 points give
    // from = 1200 and the label "BP_1200~1399".
    int64_t from = battle.battlePoint - battle.battlePoint % bracket;
    reply.game.ga_send_event("PLUNDER_RESULT", formatted("BP_%d~%d", from, from + bracket - 1),
                             battle.isVictory ? "WIN" : "LOSE");
}

void takeBattleReward(ServerReply& reply) { AddResourceData(reply.game, reply.document["rewardItem"]); }

// ---- Stages

/// Opens the chapter in which the player goes on. The last one stays open when it is cleared.
void openChapter(CStageInfo& progress) {
    constexpr int everything = 20;
    // Chapters count from 0, so with five chapters the last one is 4.
    int lastChapter = tables().getChapterDestoryCount() - 1;
    if (progress.lastClearedChapter >= lastChapter) {
        progress.chapter = progress.lastClearedChapter;
        return;
    }
    progress.chapter = progress.lastClearedChapter + 1;
    // The count belongs to the chapter just chosen. While stages are left in it, the player stays
    // there.
    if (progress.clearedStageCount < tables().getStageDestoryCount(progress.chapter)) return;
    if (progress.chapter == lastChapter) {
        // The last chapter has no successor, so it stays the current one with a fixed count, and
        // lastClearedChapter is not moved on.
        progress.clearedStageCount = everything;
    } else {
        // The old number is stored before chapter goes up: with chapter 2 finished,
        // lastClearedChapter becomes 2 and chapter 3. The count then starts again at 0, since it
        // refers to the new chapter.
        progress.lastClearedChapter = progress.chapter++;
        progress.clearedStageCount = 0;
    }
}

void takeClearedStages(ServerReply& reply) {
    for (const Value& stage : reply.document["stageList"].items()) reply.game.stageInfo->setClearedStage(stage);
    // Comes after the loop, so that the chapter is chosen with all stages of the reply entered.
    openChapter(*reply.game.stageInfo);
}

/// A refusal too may say how many action points the hero really has.
void takeStageStart(ServerReply& reply, const StageStartReply& start) {
    CGlobalData& game = reply.game;
    if (reply.result == 0) game.stageInfo->stageKey = start.stageKey;
    // A refusal may come without this record. The hero is looked up only when it was read, and an
    // unknown key ends the handler without changes to a hero.
    CHeroData* hero = reply.read<StageStartReply>() ? game.getHeroDataWithKey(start.heroKey) : nullptr;
    if (!hero) return;
    hero->actingPoints = start.actingPoints;
    hero->lastActingTime = start.lastActingTime;
    // Called last, when the hero already has his new points and time.
    game.updateCurrentHero(hero->heroId);
}

void takeDefenceStart(ServerReply& reply, const DefenseStartReply& start) {
    reply.game.stageInfo->stageKey = start.stageKey;
    reply.game.userPoint->stagePoint = start.stagePoint;
}

/// The experience is only noted for the result screen, which books it.
void takeStageResult(CGlobalData& game, const StageResultReply& stage, int medalKind) {
    // Common end of stage and defence battles, which differ here only in the kind of medal.
    // Without isRewarded the player's gold and medals stay as they are and the reward shows 0 gold
    // and experience, but drops, cards and resources are still taken.
    CStageRewardInfo& reward = *game.stageRewardInfo;
    if (stage.isRewarded) {
        game.SetGold(stage.gold);
        SetMedalsAfterBattle(game, medalKind, stage.medals);
    }
    reward.gold = stage.isRewarded ? stage.goldGained : 0;
    reward.userExp = stage.isRewarded ? stage.expGained : 0;
    reward.amounts = stage.goldDrops;
    reward.cashBoxes = stage.cashBoxes;

    // SetArmyData and SetItemData append each card to these reward lists themselves. Emptying them
    // first keeps cards from an earlier battle or from loading out of this result.
    reward.armies.clear();
    for (CArmyData* army : stage.armies) SetArmyData(game, army, IsNew::Yes);
    reward.items.clear();
    for (CEquipItem* item : stage.items) SetItemData(game, item, IsNew::Yes);
    reward.resources.clear();
    for (const CCrestInfo& gain : stage.resources) winResource(game, gain);

    // The collections are checked once all cards of the battle have been handed over.
    game.checkAddArmyCollection();
    game.checkAddEquipCollection();
    // The quest counts the gold of the battle plus the single drops: 500 gained with drops of 20
    // and 30 make 550. The int64_t start value makes the whole sum run in 64 bits.
    int64_t gold = std::accumulate(reward.amounts.begin(), reward.amounts.end(), int64_t{reward.gold});
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, gold);
}

// Kinds of medal as GetMedal and SetMedal take them. Plunder uses kind 2, set in
// takeRevengeResult.
constexpr int stageMedal = 0;
constexpr int defenceMedal = 1;  // the time crevice gives it too

void SetStageUpdateData(ServerReply& reply, const StageResultReply& stage) {
    reply.game.userPoint->sweepTickets = stage.sweepTickets;
    takeStageResult(reply.game, stage, stageMedal);
}

void SetDefenseStageUpdateData(ServerReply& reply, const StageResultReply& stage) {
    takeStageResult(reply.game, stage, defenceMedal);
}

// ---- The time crevice

void takeCrevice(ServerReply& reply, const CreviceInfoReply& crevice) {
    reply.game.timeCrevicePlayCount = crevice.playCount;
    reply.game.timeCreviceScore = crevice.score;
    reply.game.timeCreviceRewardReceived = crevice.rewardReceived;
}

// Books the entry: the state of the crevice, the cash left after paying, and one step of quest
// progress.
void takeCreviceStart(ServerReply& reply, const CreviceStartReply& start) {
    takeCrevice(reply, start.info);
    SetCashAfterPaying(reply.game, start.cash);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::TimeCreviceEntered, 1);
}

void takeCreviceEnd(ServerReply& reply, const CreviceEndReply& end) {
    CGlobalData& game = reply.game;
    // The stored score is replaced only by a new best, so a weaker run leaves it alone.
    if (end.isNewBest) game.timeCreviceScore = end.score;
    // The reward shows what SetGoldAfterGain returns, cut to int, not the total that is passed in.
    game.stageRewardInfo->gold = static_cast<int>(SetGoldAfterGain(game, end.gold));
    SetMedalsAfterBattle(game, defenceMedal, end.medals);
}

}  // namespace

// Pairs commands with handlers. A handler moved from onSuccess to always must first learn to test
// reply.result, because takeRevengeResult and others book their values without asking. The table
// is static and so outlives the call.
ReplyCases battleCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::onSuccess<takeBattleLogs>(Command::GetBattleLog),
        ReplyCase::onSuccess<takeRevengeRequests>(Command::GetRevengeRequestMessage),
        ReplyCase::onSuccess<takeBattleRecord>(Command::GetUserBattleRecord),
        ReplyCase::always<SetDefenseInfo>(Command::GetDefenseInfo),
        ReplyCase::onSuccess<SetUpdateDefenseInfo>(Command::UpdateDefenseInfo),
        ReplyCase::always<takeMatch>(Command::GetMatch),
        ReplyCase::always<takeOpponent>(Command::RevengeBattleInfo),
        ReplyCase::always<takeOpponent>(Command::HelpRevengeBattleInfo),
        ReplyCase::onSuccess<takePlunderResult>(Command::BattleResult),
        ReplyCase::onSuccess<takeRevengeResult>(Command::RevengeBattleResult),
        ReplyCase::onSuccess<takeRevengeResult>(Command::HelpRevengeBattleResult),
        ReplyCase::onSuccess<takeBattleReward>(Command::GetBattleReward),
        ReplyCase::onSuccess<takeClearedStages>(Command::GetAllStageList),
        ReplyCase::always<takeStageStart>(Command::StageStart),
        ReplyCase::onSuccess<takeDefenceStart>(Command::DefenseBattleStart),
        ReplyCase::onSuccess<SetStageUpdateData>(Command::StageSocreUpdate),
        ReplyCase::onSuccess<SetDefenseStageUpdateData>(Command::DefenseBattleSocreUpdate),
        ReplyCase::onSuccess<takeCrevice>(Command::GetCrackOfTimeInfo),
        ReplyCase::onSuccess<takeCreviceStart>(Command::StartCrackOfTime),
        ReplyCase::onSuccess<takeCreviceEnd>(Command::EndCrackOfTime),
    };
    return cases;
}
