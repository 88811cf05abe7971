/*
 * Reads a building's figures out of its row of static data. Levels count from 1 and list entries
 * from 0, so each lookup goes by level - 1. The aged figures and the storage capacity are built in
 * steps on the plain one.
 */
#include "Classes/village/panels/BuildingFigures.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"

std::string titleOf(const CObjectManager& building, int level) {
    std::string name = localizable(building.staticData["name"].text());
    return level < 1 ? name : formatted("%s Lv.%d", name, level);
}

int lookOf(const Value& row, int level) { return nearestEntry(row["ImageUpgade"], level - 1, level).toInt(); }

int figureOf(const CObjectManager& building, std::string_view list, int level) {
    return nearestEntry(building.staticData[list], level - 1).toInt();
}

// The cast drops the fraction: a figure of 15 at an age value of 1.5 gives 22.5, so 22.
int agedFigureOf(const CObjectManager& building, std::string_view list, int level) {
    return static_cast<int>(getAgeValue(game().age) * static_cast<float>(figureOf(building, list, level)));
}

// The share kept without a storage is added after ageing, so the player's age doesn't raise it.
int storageCapacity(const CObjectManager& storage, int level) {
    return agedFigureOf(storage, "MaxProduceSave", level) + productOf(storage.type().stores).withoutStorage;
}

bool isAtHighestLevel(const CObjectManager& building) {
    return building.getOBJ_Level() >= building.staticData["MaxUpgradeLv"].toInt();
}
