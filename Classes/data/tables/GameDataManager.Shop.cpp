/*
 * Reads prices, reward lists and shop records out of the loaded tables, without changing or
 * caching anything. Getters for a single value go through the getter of the record or list around
 * it, so a missing entry passes through as an empty record and ends as 0. The references point
 * into the shown side of a table, which holds the localised texts, not into the copy kept as
 * loaded.
 */
#include "Classes/data/tables/GameDataTables.h"

#include <algorithm>

int GameDataManager::getInAppProductPriceFromPlist(int key) const {
    // Matches the "primary_key" field, not the record's name, so this walks the objects until one
    // fits. An unknown key gives a price of 0.
    return GetGameDataByPrimaryKey(key)["NeedRes"]["1"].toInt();
}

int GameDataManager::getShopEventTab(int tab) const {
    // A tab that is listed twice counts as 2, so the count is brought down to 1.
    return std::ranges::count(tables->events["eventTab"].items(), tab, &Value::toInt) ? 1 : 0;
}

const Value& GameDataManager::getExtraSlotPriceData() const { return tables->extraSlotPrices.shown; }
int GameDataManager::getExtraSlotPrice(int purchase) const {
    // Purchases count from 0: with three prices, 0 to 2 have one, and getMaxSlotBuyTimes answers
    // 3.
    return tables->extraSlotPrices["Prices"][purchase].toInt();
}
int GameDataManager::getPlusSlotCount() const { return tables->extraSlotPrices["PlusSlotCount"].toInt(); }
int GameDataManager::getMaxSlotBuyTimes() const { return tables->extraSlotPrices["Prices"].size(); }

const Value& GameDataManager::getMileageRewardData() const { return tables->mileage.shown; }
const Value& GameDataManager::getMileageRewardInfoList() const { return tables->mileage["MilesageRewards"]; }
const Value& GameDataManager::getMileageRewardInfoByRank(int rank) const { return getMileageRewardInfoList()[rank]; }
int GameDataManager::getMaxMileageValue() const { return tables->mileage["MaxMileageValue"].toInt(); }
int GameDataManager::getMileageValueByRank(int rank) const {
    // The rank is a position in the list, from 0 to getMileageRewardDataCount() - 1.
    return getMileageRewardInfoByRank(rank)["MileageValue"].toInt();
}
int GameDataManager::getMileageRewardDataCount() const { return getMileageRewardInfoList().size(); }

const Value& GameDataManager::getRouletteMileageRewardData() const { return tables->rouletteMileage.shown; }
const Value& GameDataManager::getRouletteMileageRewardInfoList() const {
    return tables->rouletteMileage["MilesageRewards"];
}
const Value& GameDataManager::getRouletteMileageRewardInfoByRank(int rank) const {
    return getRouletteMileageRewardInfoList()[rank];
}
int GameDataManager::getRouletteMaxMileageValue() const { return tables->rouletteMileage["MaxMileageValue"].toInt(); }
int GameDataManager::getRouletteMileageValueByRank(int rank) const {
    return getRouletteMileageRewardInfoByRank(rank)["MileageValue"].toInt();
}
int GameDataManager::getRouletteMileageRewardDataCount() const { return getRouletteMileageRewardInfoList().size(); }

const Value& GameDataManager::getPackageInfo() const { return tables->packages["Package"]; }
// Id 7 looks up "id_007".
const Value& GameDataManager::getSecretItemData(int id) const { return tables->secretItems[RecordKey("id_%03d", id)]; }
const Value& GameDataManager::getSecretItemPriceData() const { return tables->secretItemPrices.shown; }
const Value& GameDataManager::getRouletteData() const { return tables->roulette.shown; }
const Value& GameDataManager::getAttendanceRewardData() const { return tables->attendanceRewards.shown; }
