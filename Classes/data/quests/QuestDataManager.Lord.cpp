/*
 * Finds how far the lord quests have come and readies the mission for a given chapter and index.
 */
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"

#include <algorithm>

QuestDataManager::LordQuest QuestDataManager::getLordQuestHighChapterAndIndex() const {
    // Without any lord mission this lowest id is what gets turned into chapter and index.
    int highest = 1'000'000;
    for (const CMissionData* mission : game().missions)
        if (mission->periodType == PERIOD_TYPE::Lord) highest = std::max(highest, mission->questId);
    return LordQuest::withId(highest);
}

CMissionData* QuestDataManager::createNextLordQuest(LordQuest quest) {
    int questId = tables().getLordQuestID(quest.chapter, quest.index);
    // An id below 1 means no such quest. The mission must already be in the game state, as none is
    // created here.
    CMissionData* mission = questId < 1 ? nullptr : game().missions.find(questId);
    if (!mission) return nullptr;
    mission->questType = static_cast<QUEST_TYPE>(tables().getQuestData(questId)["Type"].toInt());
    mission->progress = 0;
    mission->newlyCompleted = false;
    // Needs the progress at 0 first, since it only ever raises it to what the village already has.
    checkObjectQuestProgressValue(mission);
    return mission;
}
