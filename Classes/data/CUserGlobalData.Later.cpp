/*
 * Hands out one shared CUserGlobalData, while its visiting and account methods only call
 * notBuiltYet.
 */
#include "Classes/data/CUserGlobalData.h"

#include "Classes/common/Later.h"

CUserGlobalData* CUserGlobalData::getInstance() {
    // Made on the first call; destroyInstance doesn't release this reference.
    static RefPtr<CUserGlobalData> instance(new CUserGlobalData());
    return instance;
}
void CUserGlobalData::destroyInstance() { notBuiltYet(); }
void CUserGlobalData::getVisitFriendDatas(int64_t) { notBuiltYet(); }
void CUserGlobalData::setWebClientAccountIDWithMy(Account) { notBuiltYet(); }
CUserGlobalData::CUserGlobalData() = default;
CUserGlobalData::~CUserGlobalData() = default;
