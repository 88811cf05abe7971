/*
 * Finds quests, their steps and rewards, and the lord quests of chapters. A quest's steps lie
 * under "Items" with keys such as "step_004", and a step is either one record or a list of them.
 * isMultiRewardQuest tells the two apart, and callers use it to choose between getQuestData and
 * getQuestDataList.
 */
#include "Classes/data/tables/GameDataTables.h"

#include <algorithm>

static const Value& stepOf(const Value& quest, int step) { return quest["Items"][RecordKey("step_%03d", step)]; }

const Value& GameDataManager::getQuestData() const { return tables->quests.shown; }
const Value& GameDataManager::getQuestData(int id) const { return tables->quests[RecordKey("id_%03d", id)]; }

const Value& GameDataManager::getQuestData(int id, int step) const {
    // A list is held back here and given by getQuestDataList instead, so a caller expecting one
    // record does not get several.
    return isMultiRewardQuest(id, step) ? noRecord : stepOf(getQuestData(id), step);
}
const Value& GameDataManager::getQuestDataList(int id, int step) const {
    return isMultiRewardQuest(id, step) ? stepOf(getQuestData(id), step) : noRecord;
}
bool GameDataManager::isMultiRewardQuest(int id, int step) const { return stepOf(getQuestData(id), step).isList(); }
int GameDataManager::getQuestValue(int id, int step) const { return stepOf(getQuestData(id), step)["Value"].toInt(); }

int GameDataManager::getQuestLevelSize(int id) const { return getQuestData(id)["Items"].size(); }
int GameDataManager::getQuestSize() const { return getQuestData().size(); }

int GameDataManager::getQuestSizeWithPeriodType(int period) const {
    return static_cast<int>(std::ranges::count_if(getQuestData().entries(), [&](const Value::Entry& quest) {
        const Value* type = quest.value.find("PeriodType");
        // A quest without a period type is left out, whichever period is asked for, instead of
        // being counted under a fallback number.
        return type && type->toInt() == period;
    }));
}

const Value& GameDataManager::getQuestTypeData() const { return tables->questTypes.shown; }
const Value& GameDataManager::getQuestTypeData(int type) const {
    return tables->questTypes[RecordKey("type_%03d", type)];
}
const Value& GameDataManager::getQuestRewardData() const { return tables->questRewards.shown; }

const Value& GameDataManager::getLordQuestData() const { return tables->lordQuests.shown; }
const Value& GameDataManager::getLordQuestData(int chapter) const {
    return tables->lordQuests[RecordKey("id_%03d", chapter)];
}
int GameDataManager::getLordQuestSizeWithChapter(int chapter) const {
    return getLordQuestData(chapter)["Quests"].size();
}
int GameDataManager::getLordQuestID(int chapter, int number) const {
    // The number is a place within the chapter and the result is the quest's own id: chapter 2,
    // number 3 reads "id_003" inside "id_002".
    return getLordQuestData(chapter)["Quests"][RecordKey("id_%03d", number)].toInt();
}
