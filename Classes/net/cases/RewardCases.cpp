/*
 * Brings missions, level-up claims, mail and timed events in the game state up to date with the
 * server. The quest lists all flow into game.missions through SetMissionData, which updates a
 * known mission in place. takeLordQuests handles the last of them and then completes the whole: it
 * adds finished chapters, settles the reward steps and appends the level missions, in that order.
 * Claims of level-up rewards are stored first and then converted into missions.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/RewardReplies.h"
#include "Classes/social/mail/MailRules.h"
#include "engine/scene/Events.h"

#include <algorithm>
#include <map>

static constexpr int firstLordQuest = 1'000'000;

/// With its place and its event from the quest table.
static RefPtr<CMissionData> newMission(int questId, PERIOD_TYPE period) {
    // The step, progress and reward step are left to the caller.
    const Value& quest = tables().getQuestData(questId);
    auto mission = make<CMissionData>();
    mission->questId = questId;
    mission->periodType = period;
    mission->index = quest["Index"].toInt();
    mission->questType = static_cast<QUEST_TYPE>(quest["Type"].toInt());
    return mission;
}

void SetMissionData(CGlobalData& game, const CQuestInfo& quest) {
    // For most quests the last three digits are the step: 12'003 is step 3 of quest 12'000, and
    // 3'000'002 is step 2 of 3'000'000. Lord quests, from 1'000'000 up to 2'999'999, keep their
    // whole ID and get step 0.
    bool hasStep = quest.questId > 1000 && (quest.questId < firstLordQuest || quest.questId >= 3'000'000);
    int step = hasStep ? quest.questId % 1000 : 0;
    RefPtr<CMissionData> mission = newMission(quest.questId - step, quest.periodType);
    // Missions are found by the ID without its step, so the next step of a quest updates the
    // mission instead of adding another. The known object stays, with its index, and `mission`
    // points to the listed one in either case for the lines below.
    if (CMissionData* known = game.missions.find(mission->questId)) {
        known->periodType = mission->periodType;
        known->questType = mission->questType;
        mission = known;
    } else {
        game.missions.push_back(mission);
    }
    mission->step = step;
    mission->progress = quest.progress;
    mission->rewardStep = static_cast<RewardStep>(quest.status);
}

void SetMissionData(CGlobalData& game, const Value& json) {
    SetMissionData(game, CQuestInfo{.questId = json["ID"].toInt(),
                                    .periodType = static_cast<PERIOD_TYPE>(json["periodType"].toInt()),
                                    .status = json["Status"].toInt(),
                                    .progress = json["ProgressValue"].toInt()});
}

void SetPostData(CGlobalData& game, CPostData* mail, InMailBox place) {
    game.postList.insert(place == InMailBox::First ? game.postList.begin() : game.postList.end(), mail);
    // Sent after the insertion, so that listeners find the mail in the list.
    Events::send(MailBox::changed);
}

void SetPostData(CGlobalData& game, const Value& json) { SetPostData(game, make<CPostData>(json).get()); }

namespace {

// ---- Quests

void takeQuests(ServerReply& reply, const QuestListReply& list) {
    // Nothing is cleared, since several lists of quests are gathered in the same missions.
    for (const CQuestInfo& quest : list.quests) SetMissionData(reply.game, quest);
}

void takeNextQuest(ServerReply& reply, const QuestRewardReply& reward) {
    // Without a next quest the missions stay as they are.
    if (reward.next) SetMissionData(reply.game, *reward.next);
}

/// The server sends only the lord quest that is running. The chapters before it show as finished by their last quests,
/// and the book ends with the second.
void addFinishedLordChapters(CGlobalData& game) {
    constexpr int lastQuests[] = {firstLordQuest + 17, firstLordQuest + 1023};
    // Two chapters make this 3, the chapter number that stands for a finished book.
    constexpr int afterTheBook = std::size(lastQuests) + 1;
    auto chapterOf = [](const CMissionData* mission) {
        return QuestDataManager::LordQuest::withId(mission->questId).chapter;
    };
    // Starts at 4, which the loop below refuses, so without a lord quest no chapter is added. If
    // chapter 2 is running, 1'000'017 is added; at 3, 1'001'023 is added too.
    int earliest = afterTheBook + 1;
    for (const CMissionData* mission : game.missions)
        if (mission->periodType == PERIOD_TYPE::Lord) earliest = std::min(earliest, chapterOf(mission));

    for (int chapter = 1; earliest <= afterTheBook && chapter < earliest; ++chapter) {
        RefPtr<CMissionData> last = newMission(lastQuests[chapter - 1], PERIOD_TYPE::Lord);
        last->progress = 1;
        last->rewardStep = RewardStep::Finished;
        // The last three digits again: 17 for the first chapter and 23 for the second.
        last->step = last->questId % 1000;
        game.missions.push_back(last);
    }
    // Removed only now, because this mission was the sign that both chapters are finished.
    auto beyond = std::ranges::find(game.missions, afterTheBook, chapterOf);
    if (beyond != game.missions.end()) game.missions.remove(*beyond);
}

/// The server says 0 until a reward is claimed and 1 from then on.
void settleRewardStep(CMissionData* mission) {
    int goal = QuestDataManager::currentStep(mission)["Value"].toInt();
    // Without a goal any progress is enough.
    bool isReached = goal > 0 ? mission->progress >= goal : mission->progress > 0;
    // With a goal of 10 and a progress of 10, Running becomes Claimable, while a Claimable from
    // the server becomes Finished. This may run only once for a mission after it is loaded: a
    // second run would finish a reward that nobody has claimed.
    if (mission->rewardStep == RewardStep::Claimable)
        mission->rewardStep = RewardStep::Finished;
    else if (mission->rewardStep == RewardStep::Running && isReached)
        mission->rewardStep = RewardStep::Claimable;
}

/// The server keeps only their claims, by these places.
void addLevelMissions(CGlobalData& game) {
    std::map<PERIOD_TYPE, int> places;
    for (const Value& id : tables().getQuestTypeData(static_cast<int>(QUEST_TYPE::PlayerLevel)).items()) {
        auto period = static_cast<PERIOD_TYPE>(tables().getQuestData(id.toInt())["PeriodType"].toInt());
        bool hasClaims = period >= PERIOD_TYPE::LevelUpPackage1 && period <= PERIOD_TYPE::LevelUpReward;
        RefPtr<CMissionData> mission = newMission(id.toInt(), period);
        mission->questType = QUEST_TYPE::PlayerLevel;
        // The place is drawn before the search below, so a mission that is already listed still
        // uses up its number and the later ones keep theirs. Each period counts from 0 in the
        // order of the table.
        mission->index = hasClaims ? places[period]++ : 0;
        if (!game.missions.find(mission->questId)) game.missions.push_back(mission);
    }
}

/// The last of the lists of quests.
void takeLordQuests(ServerReply& reply, const QuestListReply& list) {
    // A refusal skips only this list. The missions of the earlier lists still have to be settled
    // below.
    if (reply.result == 0) takeQuests(reply, list);
    addFinishedLordChapters(reply.game);
    for (CMissionData* mission : reply.game.missions) settleRewardStep(mission);
    // Comes after the loop, so the level missions don't pass through settleRewardStep here.
    addLevelMissions(reply.game);
}

void SetLevelUpPacketInfo(ServerReply& reply, const CNetRetGetLevelupPackageInfo& packages) {
    for (size_t package = 0; package < packages.claims.size(); ++package)
        reply.game.levelUpPackageClaims[package].assign(packages.claims[package]);
    // Converted once the claims of all packages are in place.
    reply.game.convertLevelUpPackageInfoToMissionData();
}

void SetLevelUpRewardInfo(ServerReply& reply, const CNetRetSelectLevelupRewardAr& rewards) {
    reply.game.levelUpRewardClaims.assign(rewards.claims);
    reply.game.convertLevelUpRewardInfoToMissionData();
}

// ---- Mail and events

/// After a refusal the list is asked for again when the player opens his mail.
void takeMail(ServerReply& reply, const MailListReply& list) {
    CGlobalData& game = reply.game;
    // After a refusal the mails from before stay. A fresh list replaces them and loses its expired
    // mails at once.
    if (reply.result == 0) {
        game.postList = list.mails;
        MailBox::dropExpired(game.postList, game.GetGameTime());
    }
    game.setNewPost(reply.result != 0);
}

void takeBurningTimes(ServerReply& reply, const BurningTimesReply& list) {
    auto& times = reply.game.burningTimes;
    // Reset before the result is looked at, so an event that the server no longer lists, or a
    // refused list, leaves no bonus running.
    times = {};
    if (reply.result != 0) return;
    // Each kind has its own place in the table; a kind beyond its end is passed over.
    for (const auto& event : list.events)
        if (event.kind < std::ssize(times)) times[event.kind] = {true, event.percent, event.start, event.end};
}

}  // namespace

ReplyCases rewardCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::onSuccess<takeQuests>(Command::GetQuest),
        ReplyCase::onSuccess<takeQuests>(Command::GetAchievementQuest),
        ReplyCase::always<takeLordQuests>(Command::GetLordQuest),
        ReplyCase::onSuccess<takeNextQuest>(Command::GetQuestReward),
        ReplyCase::onSuccess<SetLevelUpPacketInfo>(Command::GetLevelupPackageInfo),
        ReplyCase::onSuccess<SetLevelUpRewardInfo>(Command::SelectLevelupRewardAr),
        ReplyCase::always<takeMail>(Command::GetMailList),
        ReplyCase::always<takeBurningTimes>(Command::GetHotTimeEventList),
    };
    return cases;
}
