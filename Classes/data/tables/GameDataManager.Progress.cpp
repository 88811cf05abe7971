/*
 * Reads stages, prices, player experience and tutorials from the shared tables. Stage records sit
 * in named sections of one stage table under keys such as "ID_003", while experience is a plain
 * list of running totals by level.
 */
#include "Classes/data/tables/GameDataTables.h"

#include <algorithm>

const Value& GameDataManager::getPvpData() const { return tables->stages["PVP_DATA"]; }

const Value& GameDataManager::getStageDefence(int number) const {
    return tables->stages["DEFENCE_DATA"][RecordKey("ID_%03d", number)];
}
int GameDataManager::getStageDefenceCount() const { return tables->stages["DEFENCE_DATA"].size(); }

const Value& GameDataManager::getChapterStageDestorys(int chapter) const {
    return tables->stages["DESTORY_DATA"][RecordKey("ID_%03d", chapter)];
}
const Value& GameDataManager::getStageDestory(int chapter, int stage) const {
    // Two lookups with the same key shape: chapter 2, stage 5 is "ID_002", then "ID_005" inside
    // it.
    return getChapterStageDestorys(chapter)[RecordKey("ID_%03d", stage)];
}
int GameDataManager::getStageDestoryCount(int chapter) const { return getChapterStageDestorys(chapter).size(); }
int GameDataManager::getChapterDestoryCount() const { return tables->stages["DESTORY_DATA"].size(); }

const Value& GameDataManager::getTimeAttackStage(int number) const {
    return tables->stages["TIMEATTACK_DATA"][RecordKey("ID_%03d", number)];
}

int GameDataManager::getPrice(std::string_view name) const { return tables->stages["PRICE_DATA"][name].toInt(); }

int GameDataManager::getMaxExpLevel() const { return static_cast<int>(tables->experience.size()); }

int GameDataManager::getNextExpValue(int level) const {
    // Level 1 is entry 0, and levels out of range use the nearest end. The empty list is answered
    // first, because clamp needs its lower bound not to exceed the upper.
    return getMaxExpLevel() == 0 ? 0 : tables->experience[std::clamp(level, 1, getMaxExpLevel()) - 1];
}

int GameDataManager::getNextIntervalExpValue(int level) const {
    // Without this cut, a level past the end would subtract the last total from itself and give 0.
    level = std::min(level, getMaxExpLevel());
    // Totals 100, 250, 450 give 100 for level 1, 150 for level 2, and 200 for level 3 and beyond.
    return getNextExpValue(level) - (level > 1 ? getNextExpValue(level - 1) : 0);
}

int GameDataManager::getActingNeedCash(int purchases) const { return tables->acting["NeedCache"][purchases].toInt(); }
int GameDataManager::getActingChargeValue() const { return tables->acting["Charge"].toInt(); }
int GameDataManager::getMaxChargeValue() const { return tables->acting["MaxDayChargeCount"].toInt(); }

const Value& GameDataManager::getWonderData() const { return tables->wonders.shown; }

const Value& GameDataManager::getWarOfficeData(int) const { return noRecord; }

const Value& GameDataManager::getTutorialVectorData(int number) const {
    return tables->tutorial[RecordKey("ID_%03d", number)];
}
const Value& GameDataManager::getPreviewData() const { return tables->tutorial["id_PreView"]; }
