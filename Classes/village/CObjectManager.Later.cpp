#include "Classes/village/CObjectManager.h"

#include "Classes/common/Later.h"
#include "Classes/data/PlainRecords.h"

CObjectManager::CObjectManager(const OBJECT_INFO&) { notBuiltYet(); }
OBJECT_INFO CObjectManager::currentRecord() const { return notBuiltYet<OBJECT_INFO>(); }
int CObjectManager::getOBJ_Level() const { return notBuiltYet<int>(); }
void CObjectManager::setOBJ_Level(int) { notBuiltYet(); }
int CObjectManager::getOBJ_ArmyCost(int) const { return notBuiltYet<int>(); }
int CObjectManager::getOBJ_HeroLeaderShip(int) const { return notBuiltYet<int>(); }
void CObjectManager::setOBJ_WORKERID(int) { notBuiltYet(); }
void CObjectManager::SetOBJINFO_DeliveryID(int64_t) { notBuiltYet(); }
void CObjectManager::EndBuild(int) { notBuiltYet(); }
void CObjectManager::EndEventNow() { notBuiltYet(); }
