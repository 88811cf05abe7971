/*
 * Sorts buildings into kinds and works out their figures for a level. One table ties an object id
 * to its kind and to the field of CActiveObject that holds its level cap; kindOf and levelCapOf
 * both search it through known. The figures go through entryOf, which keeps a level within its
 * list.
 */
#include "Classes/village/panels/BuildingKind.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/VillageChest.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"

#include <algorithm>

namespace {

struct KnownBuilding {
    int objectId;
    BuildingKind kind;
    // A pointer to a member, not a number: the table names the field, and levelCapOf reads it from
    // the record it is given. Null for a building without a cap.
    int CActiveObject::*cap = nullptr;
};
// The two production buildings stand here as Other because kindOf tells producers by their product
// before it searches the table. Their rows serve levelCapOf.
constexpr KnownBuilding knownBuildings[] = {
    {Building::GoldProduction, BuildingKind::Other, &CActiveObject::goldBuildingLevel},
    {Building::FoodProduction, BuildingKind::Other, &CActiveObject::foodBuildingLevel},
    {Building::GoldStorage, BuildingKind::GoldStorage, &CActiveObject::goldStoreLevel},
    {Building::FoodStorage, BuildingKind::FoodStorage, &CActiveObject::foodStoreLevel},
    {Building::Temple, BuildingKind::Wonder},
    {Building::HeroOffice, BuildingKind::HeroOffice, &CActiveObject::heroLevel},
    {Building::WorkerHouse, BuildingKind::WorkerHouse},
    {Building::ExplorersCamp, BuildingKind::ExplorersCamp},
    {Building::ArmyOffice, BuildingKind::ArmyOffice, &CActiveObject::soldierLevel},
    {Building::Workshop, BuildingKind::Workshop},
    {Building::GuildHall, BuildingKind::GuildHall},
};

// An id that isn't in the table gets Other and no cap. The answer is a copy, since that entry is
// made on the spot.
KnownBuilding known(int objectId) {
    const auto* found = std::ranges::find(knownBuildings, objectId, &KnownBuilding::objectId);
    return found == std::end(knownBuildings) ? KnownBuilding{objectId, BuildingKind::Other} : *found;
}

}  // namespace

// The order counts: a mystery building is Mystery even when it produces gold or food, and the
// table is asked last.
BuildingKind kindOf(const CObjectManager& building) {
    if (building.isMystery) return BuildingKind::Mystery;
    if (building.product == Resource::Gold) return BuildingKind::GoldProducer;
    if (building.product == Resource::Food) return BuildingKind::FoodProducer;
    return known(building.objectId()).kind;
}

std::string titleOf(const CObjectManager& building, int level) {
    std::string name = CLocalizable::localizable(building.staticData["name"].text());
    return level < 1 ? name : formatted("%s Lv.%d", name, level);
}

// A row without a list of looks uses the level itself as the number of the look.
int lookOf(const Value& row, int level) {
    return row["ImageUpgade"].empty() ? level : entryOf(row["ImageUpgade"], level).toInt();
}

// Levels outside the list take its nearest end. With 5 entries, level 7 becomes 5 and reads index
// 4; level 0 would give -1 and is raised to index 0.
const Value& entryOf(const Value& list, int level) { return list[std::max(std::min(level, list.size()) - 1, 0)]; }

int figureOf(const CObjectManager& building, std::string_view list, int level) {
    return entryOf(building.staticData[list], level).toInt();
}

int agedFigureOf(const CObjectManager& building, std::string_view list, int level) {
    return static_cast<int>(getAgeValue(CGlobalData::getInstance()->age) *
                            static_cast<float>(figureOf(building, list, level)));
}

// Whatever isn't the gold storage is reckoned as one for food. Only the building's own share grows
// with the age.
int storageCapacity(const CObjectManager& storage, int level) {
    int withoutStorage = storage.objectId() == Building::GoldStorage ? VillageChest::gold : VillageChest::food;
    return agedFigureOf(storage, "MaxProduceSave", level) + withoutStorage;
}

bool isAtHighestLevel(const CObjectManager& building) {
    return building.getOBJ_Level() >= building.staticData["MaxUpgradeLv"].toInt();
}

// 0 stands both for an id that the table lacks and for a building without a cap; the test also
// keeps a null member pointer from being followed.
int levelCapOf(int objectId, const CActiveObject& wonderLevel) {
    auto cap = known(objectId).cap;
    return cap ? wonderLevel.*cap : 0;
}
