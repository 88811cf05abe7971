#pragma once

#include "Classes/data/quests/QuestTypes.h"
#include "Classes/data/records/Record.h"

enum class RewardStep : int {
    Running = 0,
    Claimable = 1,
    Claimed = 2,  // or refused
    Finished = 3,
};

/// Where the player stands with one quest. `QuestDataManager` moves it on.
class CMissionData : public Record {
public:
    int questId = 0;
    int progress = 0;
    RewardStep rewardStep = RewardStep::Running;
    int step = 0;  // of quests with several goals
    PERIOD_TYPE periodType = PERIOD_TYPE::Permanent;
    QUEST_TYPE questType{};
    int index = 0;  // its place in a list of quests
    bool newlyCompleted = false;

    /// Tells the server the state that it has a moment later, so that several changes in a row make one request.
    void updateMission();

    int64_t listKey() const { return questId; }
};
