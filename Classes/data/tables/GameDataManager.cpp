/*
 * Gives access to the one shared instance and finds objects by id, by place in a store's list or
 * by primary key. Store lists hold ids only, so a lookup by place first gets the id and then reads
 * the record by its name.
 */
#include "Classes/data/tables/GameDataTables.h"

#include "Classes/common/Singleton.h"

#include <algorithm>

GameDataManager* GameDataManager::getInstance() { return Singleton<GameDataManager>::get(); }

void GameDataManager::destroyInstance() { Singleton<GameDataManager>::destroy(); }

GameDataManager::GameDataManager() : tables(std::make_unique<Tables>()) {}
GameDataManager::~GameDataManager() = default;

const std::shared_ptr<const ArmyRows>& GameDataManager::armyRows() const {
    // Built on first use. A caller that copies the pointer keeps its rows even after the tables
    // drop theirs.
    if (!tables->armyRows)
        tables->armyRows = std::make_shared<const ArmyRows>(tables->armies.shown, tables->armyEnchants.shown);
    return tables->armyRows;
}

const EquipRows& GameDataManager::equipRows() const {
    if (!tables->equipRows) tables->equipRows.emplace(tables->equipment.shown, tables->equipEnchants.shown);
    return *tables->equipRows;
}

const Value& GameDataManager::GameDataByName(int id) const { return tables->objects[RecordKey("id_%03d", id)]; }

const Value& GameDataManager::GameDataByIndex(int index, int storeType) const {
    return GameDataByName(GetKeyByIndex(storeType, index));
}

int GameDataManager::GetKeyByIndex(int storeType, int index) const {
    // An unknown store type has size 0, so no index passes and the array of lists is not touched.
    bool exists = index >= 0 && index < GameDataMaxList(storeType);
    return exists ? tables->storeLists[storeType][index] : 0;
}

int GameDataManager::GameDataMaxList(int storeType) const {
    bool exists = storeType >= 0 && storeType < Tables::storeTypes;
    return exists ? static_cast<int>(tables->storeLists[storeType].size()) : 0;
}

const Value& GameDataManager::GetGameDataByPrimaryKey(int key) const {
    for (const auto& [name, object] : tables->objects.shown.entries()) {
        const Value* primaryKey = object.find("primary_key");
        // Objects without the field are skipped, not read as 0, so key 0 can't match them.
        if (primaryKey && primaryKey->toInt() == key) return object;
    }
    return noRecord;
}

Value nearestEntry(const Value& list, int index, const Value& standIn) {
    // An empty list must be caught first, as std::clamp needs its upper bound, here -1, not to be
    // below the lower. With five entries, index 9 gives entry 4.
    return list.empty() ? standIn : list[std::clamp(index, 0, list.size() - 1)];
}
