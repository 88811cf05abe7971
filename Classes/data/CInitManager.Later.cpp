/*
 * Hands out one shared CInitManager, whose other methods here do no more than call notBuiltYet. No
 * reset happens in these bodies, and no clock is read.
 */
#include "Classes/data/CInitManager.h"

#include "Classes/common/Later.h"

CInitManager* CInitManager::getInstance() {
    // Built on the first call and kept until the program ends, since destroyInstance doesn't touch
    // this reference.
    static RefPtr<CInitManager> instance(new CInitManager());
    return instance;
}
void CInitManager::destroyInstance() { notBuiltYet(); }
void CInitManager::init() { notBuiltYet(); }
void CInitManager::resetInitTime() { notBuiltYet(); }
// The template argument names the type that notBuiltYet has to return.
bool CInitManager::isInitEnable() const { return notBuiltYet<bool>(); }
CalendarTime CInitManager::getCurrentTimeStruct() const { return notBuiltYet<CalendarTime>(); }
void CInitManager::resetQuest(PERIOD_TYPE) { notBuiltYet(); }
void CInitManager::resetGuildArmy() { notBuiltYet(); }
void CInitManager::resetDefenseBattle() { notBuiltYet(); }
void CInitManager::resetGuildWar() { notBuiltYet(); }
void CInitManager::resetTimeCrevice() { notBuiltYet(); }
void CInitManager::resetFreeLottery() { notBuiltYet(); }
void CInitManager::resetFriendCheerup() { notBuiltYet(); }
void CInitManager::resetPackageAndAttendanceReward() { notBuiltYet(); }
void CInitManager::checkTime() { notBuiltYet(); }
