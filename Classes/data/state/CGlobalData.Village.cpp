/*
 * Keeps the village's buildings, decorations and villagers and answers questions about them.
 * Records come in through SetObjectInfo and SetUnitInfo, which make an object only for a key not
 * yet known, and resetGameArray makes the objects anew from their current records. Buildings and
 * villagers refer to each other by key and by position in the list, and SetObjToWorker keeps both
 * sides in step. The other methods choose picture names, limit the wall level and read the war
 * office table.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <algorithm>
#include <unordered_set>

// ---- Records

/// Keys of buildings count for each type of record apart.
static CObjectManager* findBuilding(const KeyedList<CObjectManager>& buildings, const OBJECT_INFO& record) {
    // The quick search by key may hit a building of another record type. Only then is the whole
    // list searched for key and type together.
    CObjectManager* first = buildings.find(record.objectKey);
    if (!first || first->record.recordType == record.recordType) return first;
    auto found = std::ranges::find_if(buildings, [&](const CObjectManager* building) {
        return building->record.objectKey == record.objectKey && building->record.recordType == record.recordType;
    });
    return found == buildings.end() ? nullptr : found->get();
}

void CGlobalData::SetObjectInfo(const OBJECT_INFO& record, bool isServerData) {
    if (record.objectId <= 0) return;
    // Any layer other than 0 makes the object a decoration, which has its own list and its own
    // lookup by key alone.
    bool isDecoration = record.layerIndex != 0;
    auto& objects = isDecoration ? decorations : buildings;
    if (CObjectManager* known = isDecoration ? decorations.find(record.objectKey) : findBuilding(buildings, record)) {
        // A known object is only marked as coming from the server. The rest of the new record is
        // ignored, so local changes survive.
        known->isServerData = true;
        return;
    }
    auto object = make<CObjectManager>(record);
    object->isServerData = isServerData;
    objects.push_back(object);
}

void CGlobalData::SetUnitInfo(const POPULATION_INFO& record) {
    // The first record for a key wins; later ones are ignored.
    if (!villagers.find(record.villagerKey)) villagers.push_back(make<CUnitManager>(record));
}

// Makes every villager and building again from its record. Pointers taken from the old lists must
// not be used for the new ones, but the order stays, so positions such as selectedUnit still fit.
void CGlobalData::resetGameArray() {
    KeyedList<CUnitManager> newVillagers;
    for (const auto& villager : villagers) {
        POPULATION_INFO record = villager->record;
        record.x = static_cast<int16_t>(villager->cell.x);
        record.y = static_cast<int16_t>(villager->cell.y);
        // The villagers are done while the old buildings still stand in the list, because the key
        // of the workplace is read from the building itself.
        if (const CObjectManager* workplace = villager->workplace()) record.buildingKey = workplace->record.objectKey;
        newVillagers.push_back(make<CUnitManager>(record));
        // Carried over by hand, since the new object is made from the record alone.
        newVillagers.back()->hasRandomBox = villager->hasRandomBox;
    }
    villagers = std::move(newVillagers);

    KeyedList<CObjectManager> newBuildings;
    for (const auto& building : buildings) newBuildings.push_back(make<CObjectManager>(building->currentRecord()));
    buildings = std::move(newBuildings);
}

// ---- Finding

CObjectManager* CGlobalData::GetFindObjectToKey(int64_t key) const { return buildings.find(key); }

template <class T>
static T* at(const KeyedList<T>& list, int position) {
    // Any position outside the list, such as -1 for no selection, gives null.
    return position >= 0 && position < static_cast<int>(list.size()) ? list[position] : nullptr;
}
CObjectManager* CGlobalData::GetSelectedObject(int position) const { return at(buildings, position); }
CUnitManager* CGlobalData::GetSelectedUnit() const { return at(villagers, selectedUnit); }

int CGlobalData::GetObjectCount(int objectId) const {
    return static_cast<int>(std::ranges::count(buildings, objectId, &CObjectManager::objectId));
}

// Finds a key from 1 to 32000 that no building or decoration has. Keys of removed buildings count
// as taken too, so they are not given out again.
int64_t CGlobalData::GetMakeObjectKey() const {
    std::unordered_set<int64_t> taken(removedBuildingKeys.begin(), removedBuildingKeys.end());
    for (const auto& building : buildings) taken.insert(building->record.objectKey);
    for (const auto& decoration : decorations) taken.insert(decoration->record.objectKey);

    constexpr int highestKey = 32000;
    int key = Random::below(highestKey) + 1;
    // Walks upwards from a random start and wraps round: 7 goes to 8, and 32000 goes back to 1.
    // The count ends the walk even if every key is taken.
    for (int tried = 1; tried < highestKey && taken.contains(key); ++tried) key = key % highestKey + 1;
    return key;
}

// Without an army office the level counts as 9, not 0.
int CGlobalData::getObjArmyLevel() const { return armyOffice ? armyOffice->getOBJ_Level() : 9; }

// Looks for a building with a worker and a finish price below 99999. The loop runs on after a
// match, so the last one in the list is returned, or null if there is none.
CObjectManager* CGlobalData::GetFindObjectWorker() const {
    constexpr int tooExpensive = 99'999;
    CObjectManager* found = nullptr;
    for (const auto& building : buildings)
        if (building->workerIndex >= 0 && building->getFinishPrice() < tooExpensive) found = building;
    return found;
}

// ---- Pictures

/// The number of a civilisation's pictures is not always its own.
static int pictureSet(int civil) {
    if (civil == Civil::Asia) return 2;
    if (civil == Civil::Europe) return 1;
    return civil;
}

std::string CGlobalData::GetObjectName(int objectId, int level, MirroredLook mirrored) const {
    int set = age == 1 ? 1 : pictureSet(civil);  // in the first age all look the same
    switch (objectId) {
        case Building::Temple: {
            int trophy = getRankTropy(battleRecord->rankingRatio);
            return formatted("obj_%02d_%04d_%02d_%d.png", set, objectId, level, trophy);
        }
        case Building::HeroOffice:
        case Building::ArmyOffice:
        case Building::ExplorersCamp:
            return formatted("obj_%02d_%04d_%02d.png", set, objectId, level);
        case Building::WorkerHouse: {
            bool isKnown = civil >= Civil::Asia && civil <= Civil::America;
            // The stage follows the age and not the level: ages 2, 3 and 4 give 2, 4 and 5,
            // anything else 1. Unlike set above, the civilisation counts here even in the first
            // age.
            int stage = age == 2 ? 2 : age == 3 || age == 4 ? age + 1 : 1;
            return formatted("obj_%02d_%04d_%02d.png", isKnown ? pictureSet(civil) : 1, objectId, stage);
        }
        case Building::Workshop:
        case Building::GuildHall:
            return formatted("obj_01_%04d_01.png", objectId);
        default:
            break;
    }
    BuildingKind kind = buildingType(objectId).kind;
    if (kind == BuildingKind::Mystery) return formatted("mys_%04d.png", objectId);
    // Statues use the civilisation's own number, without the swap in pictureSet.
    if (kind == BuildingKind::Statue) return formatted("sta_%02d_%02d_%04d.png", age == 1 ? 1 : civil, age, objectId);
    if (kind == BuildingKind::Decoration)
        return formatted("dec_%04d.png", mirrored > MirroredLook::None ? static_cast<int>(mirrored) : objectId);
    // Level 0 borrows the picture of level 1: object 12 at level 0 gives obj_0012_01.png.
    return formatted("obj_%04d_%02d.png", objectId, std::max(level, 1));
}

void CGlobalData::SetObjectButtonsVisble(bool enabled) {
    for (const auto& building : buildings) _enableButtons(building, enabled);
}

// ---- Villagers at work

int CGlobalData::GetFindWorker(Vec2 place) const {
    int nearest = -1;
    int shortest = 99'999;
    for (int i = 0; i < static_cast<int>(villagers.size()); ++i) {
        auto distance = static_cast<int>(villagers[i]->position().distance(place));
        if (villagers[i]->isWorking() || distance >= shortest) continue;
        nearest = i;
        shortest = distance;
    }
    return nearest;
}

void CGlobalData::SetObjToWorker(CObjectManager* building, CUnitManager* villager, Work work) {
    if (work == Work::Assign) {
        villager->record.buildingKey = building->record.objectKey;
        villager->record.workState = 1;
        // The building stores the villager's position as well as his key. The position comes from
        // selectedUnit, so that must already point at the villager passed in.
        building->setOBJ_WORKERID(selectedUnit);
        building->SetOBJINFO_DeliveryID(villager->record.villagerKey);
        villager->SetWork(building);
        return;
    }
    const CWorldMap* map = CWorldMap::getInstance();
    // He reappears at the building he leaves.
    villager->cell = map->GetBuildingPos(building->mapCell, building->isMirrored(), building->footprint);
    villager->record.buildingKey = 0;
    villager->record.workState = static_cast<uint8_t>(work);
    // -1 is the mark for no worker; GetFindObjectWorker skips such buildings.
    building->setOBJ_WORKERID(-1);
    building->SetOBJINFO_DeliveryID(0);
    villager->releaseFromWork();
}

// ---- The wall

int CGlobalData::GetWallLevel() const {
    int highest = tables().GameDataByName(Building::CastleGate)["MaxUpgradeLv"].toInt();
    // With a highest level of 10 in the table, a stored 0 reads as 1 and a stored 14 as 10.
    return std::min(std::max(wallLevel_, 1), highest);
}

void CGlobalData::SetObjectWall(int level) {
    level = std::max(level, 1);
    SetWallLevel(level);
    // The level is stored even when no map is open; only the drawing is left out.
    if (!worldLayer || !worldLayer->gate) return;
    worldLayer->gate->setVisible(true);
    if (auto picture = GetPicture(formatted("UI_Wall_%02d.png", GetWallLevelToImage(level))))
        worldLayer->gate->setFrame(picture);
    worldLayer->drawGateTitle();
}

int CGlobalData::GetWallLevelToImage(int level) const {
    // Levels count from 1 and the entries from 0, so level 3 asks for index 2.
    return nearestEntry(tables().GameDataByName(Building::CastleGate)["ImageUpgade"], level - 1, level).toInt();
}

// ---- The war office

RefPtr<CActiveWarOffice> CGlobalData::GetActiveWarOfficeData(int level) const {
    const Value& row = tables().getWarOfficeData(level);
    auto office = make<CActiveWarOffice>();
    office->activeSoldier = row["ActiveSoldier"].toInt();
    office->heroLevel = row["HeroLv"].toInt();
    office->soldierLevel = row["SoldierLv"].toInt();
    return office;
}

// Gives the lowest level whose limit lies above the value. The limit must be greater, not equal: 5
// is enough for a value of 4 but not for 5. If no level up to 10 will do, the answer is 11.
int CGlobalData::GetNeedActiveWarOfficeLevel(int kind, int value) const {
    constexpr int highestLevel = 10;
    for (int level = 1; level <= highestLevel; ++level) {
        RefPtr<CActiveWarOffice> office = GetActiveWarOfficeData(level);
        // An unknown kind has a limit of 0, so any value from 0 up ends in 11.
        int allowed = kind == 1      ? office->heroLevel
                      : kind == 3001 ? office->soldierLevel
                      : kind == 5002 ? office->activeSoldier
                                     : 0;
        if (allowed > value) return level;
    }
    return highestLevel + 1;
}
