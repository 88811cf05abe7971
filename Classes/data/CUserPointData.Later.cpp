/*
 * Lets a CUserPointData be built with its members' initial values. The methods that use up counts,
 * set the age state or update the points only call notBuiltYet.
 */
#include "Classes/data/CUserPointData.h"

#include "Classes/common/Later.h"

CUserPointData::CUserPointData() = default;
void CUserPointData::useAttackActPointCount() { notBuiltYet(); }
void CUserPointData::useArmyLotteryCount() { notBuiltYet(); }
void CUserPointData::useItemLotteryCount() { notBuiltYet(); }
void CUserPointData::useHighArmyLotteryCount() { notBuiltYet(); }
void CUserPointData::useHighItemLotteryCount() { notBuiltYet(); }
void CUserPointData::setTeenAge(bool, int64_t) { notBuiltYet(); }
void CUserPointData::updateUserPoint() { notBuiltYet(); }
