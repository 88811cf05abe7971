#pragma once

#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/tables/RecordKey.h"
#include "engine/data/Documents.h"
#include "tests/support/game/GameStateTest.h"

/// An account with quests that the test makes up.
class QuestTest : public GameStateTest {
protected:
    /// Puts a quest into the tables and gives the player its mission, as the server does. A step is its goal, or the
    /// whole record.
    CMissionData* addQuest(int id, QUEST_TYPE type, PERIOD_TYPE period, std::initializer_list<Value> steps = {1}) {
        RecordKey key("id_%03d", id);
        quests.set({"Quests", std::string_view(key)},
                   Value::map({{"Type", static_cast<int>(type)}, {"PeriodType", static_cast<int>(period)}}));
        int step = 0;
        for (const Value& each : steps)
            quests.set({"Quests", std::string_view(key), "Items", std::string_view(RecordKey("step_%03d", step++))},
                       each.isNumber() ? Value::map({{"Value", each}}) : each);
        quests.add({"QuestTypes", std::string_view(RecordKey("type_%03d", static_cast<int>(type)))}, id);
        loadQuests();

        auto mission = make<CMissionData>();
        mission->questId = id;
        mission->questType = type;
        mission->periodType = period;
        game->missions.push_back(mission);
        return mission;
    }
    void loadQuests() { GameDataManager::getInstance()->addDataWithBuf(writePropertyList(quests), TableKind::Quests); }

    static QuestDataManager& manager() { return *QuestDataManager::getInstance(); }

    Value quests;
};
