#pragma once

#include "Classes/data/quests/QuestTypes.h"
#include "engine/base/Callback.h"

#include <cstdint>
#include <string>
#include <vector>

class CMissionData;
class Value;

/// The reward for a complete set of the army collection.
struct _stRewardInfo {
    int firstArmyId = 0;
    int reward = 0;  // a `MAIL_GIFT_TYPE`
    int rewardSubType = 0;
    int rewardItemId = 0;
    int rewardItemRank = 0;
    int rewardCount = 0;
    int questId = 0;  // the row of the reward table
    bool claimed = false;
};

/// Turns what happens in the game into the progress of quests, and claims their rewards.
///
/// Whoever sees something that quests count says so, and needs to know no more:
///
///     QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, amount);
///
/// The missions themselves are in the game state.
class QuestDataManager : public Ref {
public:
    static QuestDataManager* getInstance();
    static void destroyInstance();
    /// Gives the player every permanent quest that he lacks.
    void setDatas();

    // ---- Events
    /// Some quests of a type count only events of one sub-kind. A negative amount takes nothing away.
    void addProgressValue(QUEST_TYPE type, int64_t amount, int subKind = 0);
    /// Levels are set: the progress becomes the value.
    enum class Progress { Add, Set };
    void setProgressValueWithType(QUEST_TYPE type, int64_t value, Progress how, int subKind = 0);
    void setObjectLevel(int objectId, int level);
    void buildObject(int objectId);
    /// Chapters count from 1.
    void exploreStageClear(int chapter, int stage);

    // ---- Single missions
    /// The goal of its present step, and the reward. Of several rewards, the first, which has the goal of them all.
    static const Value& currentStep(const CMissionData* mission);
    /// What it asks for, with its numbers: "Gather 1,000 gold."
    static std::string goalText(const CMissionData* mission);

    void setProgressValueWithMissionData(CMissionData* mission, int64_t amount, Progress how);
    bool isComplete(int questId) const;
    bool isComplete(const CMissionData* mission) const;
    /// Marks it as claimable and tells the player.
    void questComplete(CMissionData* mission);
    /// Goes on with the next goal after a reward; calls back a frame later.
    void nextSetQuestData(CMissionData* mission, Callback<void()> then);
    /// Raises the progress of a quest about a building's level to the level that it has. Answers the progress.
    int checkObjectQuestProgressValue(CMissionData* mission);
    void checkEnchantObject();

    // ---- Lists and badges
    /// In the game state's order, without those whose first step gives several rewards.
    std::vector<CMissionData*> getQuestListWithPeriodType(PERIOD_TYPE period) const;
    /// One of that list can be claimed.
    bool hasReward(PERIOD_TYPE period) const;
    bool isValidRewardWithBaseQuest() const;
    bool isValidRewardWithDevelopmentQuest() const;
    bool isValidRewardWithLevelUpRewardQuest() const;

    // ---- Rewards. The server is asked first, and sends them by mail. The busy indicator shows until it has answered.
    /// `next` when the quest has another goal, else `done`, also when the server refuses.
    void onReward(int questId, Callback<void()> next, Callback<void()> done);
    void onLevelUpReward(int questId, Callback<void()> done);
    void onDevelopmentQuestReward(int questId, Callback<void()> done);
    void onRewardCollect(const _stRewardInfo& reward, Callback<void()> refused);
    void showGetRewardNoticeAlert(CMissionData* mission);
    void showGetCollectionRewardNoticeAlert(const _stRewardInfo& reward);

    // ---- Lord quests, a chain of chapters. Both numbers count from 1.
    struct LordQuest {
        int chapter = 1;
        int index = 1;
        /// 1,002,004 is the fifth quest of chapter 3.
        static LordQuest withId(int questId) { return {questId / 1000 - 999, questId % 1000 + 1}; }
    };
    /// The furthest that the player has, claimed or not; the first when he has none.
    LordQuest getLordQuestHighChapterAndIndex() const;
    void onLordQuestReward(LordQuest quest, Callback<void(bool lastOfChapter)> done);
    /// Starts it, once the server has sent it; none before.
    CMissionData* createNextLordQuest(LordQuest quest);
};
