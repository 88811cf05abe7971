/*
 * Looks up equipment, resource items and collection rows in the shared tables. Equipment keys have
 * four digits and capitals ("ID_0012"), resource keys three and small letters ("id_012"), so the
 * two cannot be swapped. Most getters return references into the tables; the searches by item type
 * build new vectors.
 */
#include "Classes/data/tables/GameDataTables.h"

const Value& GameDataManager::getAllItemData() const { return tables->equipment.shown; }
const Value& GameDataManager::getItemData(int id) const { return tables->equipment[RecordKey("ID_%04d", id)]; }
const Value& GameDataManager::getItemEnchantData(int grade) const {
    return tables->equipEnchants[RecordKey("%d", grade)];
}

const Value& GameDataManager::getItemOptionTierData(int location) const {
    // The names are the table's own; "armor" holds what weapons need.
    constexpr const char* keys[] = {"armor", "jewel", "weapon"};
    // A location outside 0 to 2 has no name in the array and gets the empty record.
    return location >= 0 && location <= 2 ? tables->equipOptionTierCosts[keys[location]] : noRecord;
}

const Value& GameDataManager::getResourceData(int id) const {
    // The record count serves as the highest id, which relies on ids running from 1 without gaps:
    // with 40 records, id 41 is turned away before the lookup.
    bool inTable = id >= 1 && id <= tables->resources.shown.size();
    return inTable ? tables->resources[RecordKey("id_%03d", id)] : noRecord;
}

const Value& GameDataManager::getMakeResourceData(int slot) const {
    return tables->makeResources[RecordKey("id_%02d", slot)];
}

std::vector<int> GameDataManager::getResourceItemIdsWithItemType(int type, int otherType) const {
    std::vector<int> ids;
    for (const auto& [key, item] : tables->resources.shown.entries()) {
        int itemType = item["itemType"].toInt();
        // An otherType of -1 means no second type; without that test it would match items whose
        // itemType is -1. Ids come out in the table's own order.
        if (itemType == type || (otherType != -1 && itemType == otherType)) ids.push_back(RecordKey::numberOf(key));
    }
    return ids;
}

std::vector<std::pair<int, Value>> GameDataManager::getResourceItemWithItemType(int type) const {
    std::vector<std::pair<int, Value>> items;
    for (int id : getResourceItemIdsWithItemType(type))
        items.emplace_back(id, tables->resources[RecordKey("id_%03d", id)]);
    return items;
}

const Value& GameDataManager::getAttributeData() const { return tables->attributes.shown; }
const Value& GameDataManager::getWeaponOptionData() const { return tables->weaponOptions.shown; }
const Value& GameDataManager::getCustomizeWeaponData() const { return tables->customizeWeapons.shown; }
const Value& GameDataManager::getResourceGuideData() const { return tables->resourceGuide.shown; }
const Value& GameDataManager::getCollectionData() const { return tables->collections.shown; }

const std::vector<stArmyCollectionTable>& GameDataManager::getArmyCollectionRows() const {
    return tables->armyCollectionRows;
}
int GameDataManager::getArmyCollectionRow(int armyId, int grade) const {
    auto found = tables->armyCollectionPlaces.find({armyId, grade});
    // The place is an index into getArmyCollectionRows(), and -1 means that this army and grade
    // have no row.
    return found == tables->armyCollectionPlaces.end() ? -1 : found->second;
}
const std::vector<stArmyCollectRewardTable>& GameDataManager::getArmyCollectRewardRows() const {
    return tables->armyCollectRewardRows;
}
