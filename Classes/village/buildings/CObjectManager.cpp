#include "Classes/village/buildings/CObjectManager.h"

#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <limits>

/// A building made on this device has this key until it gets one of its own.
static constexpr int64_t withoutKey = -1;
static constexpr uint8_t mysteryRecord = 8;

/// The highest level that the list knows counts for all above it.
static int valueOfLevel(const Value& levels, int level, int otherwise) {
    return levels.empty() ? otherwise : levels[std::clamp(level - 1, 0, levels.size() - 1)].toInt();
}

CObjectManager::CObjectManager(const OBJECT_INFO& from)
    : record(from),
      objState(from.state),
      isServerData(from.objectKey != withoutKey),
      mapCell{static_cast<float>(from.x), static_cast<float>(from.y)},
      level_(from.level) {
    if (!isServerData) record.objectKey = CGlobalData::getInstance()->GetMakeObjectKey();
    record.itemCount = std::max(record.itemCount, 0);
    bool possible = record.runTime >= 0 && record.runTime <= std::numeric_limits<int>::max();
    if (!possible) record.runTime = 0;
}

OBJECT_INFO CObjectManager::currentRecord() const {
    OBJECT_INFO current = record;
    current.state = objState;
    current.level = static_cast<uint8_t>(level_);
    return current;
}

bool CObjectManager::SetOBJECT() {
    staticData = GameDataManager::getInstance()->GameDataByName(objectId());
    if (staticData.empty()) {
        logLine("ERROR ID:%d", objectId());
        return false;
    }
    isMystery = staticData["Event"].toInt() > 0;
    product = staticData["MakeProduce"].toInt();
    footprint = staticData["type"].toInt();
    drawLayer = staticData["layer"].toInt();
    record.layerIndex = static_cast<uint8_t>(drawLayer);
    record.objectType = static_cast<uint8_t>(staticData["Object_Type"].toInt());
    if (record.recordType == 0) record.recordType = isMystery ? mysteryRecord : OBJECT_INFO::tileRecord;
    removeAllChildren();

    int pictureIndex = valueOfLevel(staticData["ImageUpgade"], level_, level_);
    std::string picture = CGlobalData::getInstance()->GetObjectName(objectId(), pictureIndex);
    if (!Pictures::frame(picture)) Pictures::addSheet(picture.substr(0, picture.size() - 4) + ".plist");
    showFrame(picture);
    setAnchor({0, 0});
    setName(formatted("Building%d", objectId()));
    mapCell = {static_cast<float>(record.x), static_cast<float>(record.y)};
    setFlipX(isMirrored());
    return true;
}

int CObjectManager::getOBJ_Level() const { return std::max(isRising() ? level_ - 1 : level_, 0); }

void CObjectManager::setOBJ_Level(int level) { level_ = level; }

int CObjectManager::getOBJ_ArmyCost(int level) const { return valueOfLevel(staticData["CostLevel"], level, 50); }

int CObjectManager::getOBJ_HeroLeaderShip(int level) const { return valueOfLevel(staticData["Leadership"], level, 10); }

int CObjectManager::getFinishPrice() const {
    int length = isRising() ? static_cast<int>(record.runTime) : staticData["PlayTime"].toInt() * 60;
    return calTimeToSSEN(length, CGlobalData::getInstance()->GetCurrentGTime(record.startTime));
}

void CObjectManager::setOBJ_WORKERID(int villagerIndex) { workerIndex = villagerIndex; }

void CObjectManager::SetOBJINFO_DeliveryID(int64_t villagerKey) { record.workerKey = villagerKey; }
