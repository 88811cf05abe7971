#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"

#include <algorithm>

QuestDataManager::LordQuest QuestDataManager::getLordQuestHighChapterAndIndex() const {
    // 1,002,004 is the fifth quest of chapter 3.
    constexpr int first = 1'000'000;
    constexpr int idsPerChapter = 1000;
    int highest = first;
    for (const CMissionData* mission : game().missions)
        if (mission->periodType == PERIOD_TYPE::Lord) highest = std::max(highest, mission->questId);
    return {(highest - first) / idsPerChapter + 1, highest % idsPerChapter + 1};
}

CMissionData* QuestDataManager::createNextLordQuest(LordQuest quest) {
    int questId = tables().getLordQuestID(quest.chapter, quest.index);
    CMissionData* mission = questId < 1 ? nullptr : game().missions.find(questId);
    if (!mission) return nullptr;
    mission->questType = static_cast<QUEST_TYPE>(tables().getQuestData(questId)["Type"].toInt());
    mission->progress = 0;
    mission->newlyCompleted = false;
    checkObjectQuestProgressValue(mission);
    return mission;
}
