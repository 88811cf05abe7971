/*
 * Finds, counts and sets up the objects and units of the village, each through a call of
 * notBuiltYet. The lookups return plain pointers, while the war office data comes as a RefPtr. The
 * object and population records passed in are not read, and no list of the class changes here.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"
#include "Classes/data/AccountRecords.h"

void CGlobalData::SetObjectInfo(const OBJECT_INFO&, bool) { notBuiltYet(); }
void CGlobalData::SetUnitInfo(const POPULATION_INFO&) { notBuiltYet(); }
void CGlobalData::resetGameArray() { notBuiltYet(); }
// Takes a 64-bit key, as GetMakeObjectKey returns one; an int can't hold each of them.
CObjectManager* CGlobalData::GetFindObjectToKey(int64_t) const { return notBuiltYet<CObjectManager*>(); }
CObjectManager* CGlobalData::GetSelectedObject(int) const { return notBuiltYet<CObjectManager*>(); }
CUnitManager* CGlobalData::GetSelectedUnit() const { return notBuiltYet<CUnitManager*>(); }
int CGlobalData::GetObjectCount(int) const { return notBuiltYet<int>(); }
int64_t CGlobalData::GetMakeObjectKey() const { return notBuiltYet<int64_t>(); }
std::string CGlobalData::GetObjectName(int, int, int) const { return notBuiltYet<std::string>(); }
void CGlobalData::SetObjectButtonsVisble(bool) { notBuiltYet(); }
int CGlobalData::getObjArmyLevel() const { return notBuiltYet<int>(); }
CObjectManager* CGlobalData::GetFindObjectWorker() const { return notBuiltYet<CObjectManager*>(); }
// Returns an int, while GetFindObjectWorker above returns the object itself.
int CGlobalData::GetFindWorker(Vec2) const { return notBuiltYet<int>(); }
// Object and unit are both passed as pointers and left alone by this body, so no work is assigned
// here.
void CGlobalData::SetObjToWorker(CObjectManager*, CUnitManager*, Work) { notBuiltYet(); }
int CGlobalData::GetWallLevel() const { return notBuiltYet<int>(); }
void CGlobalData::SetObjectWall(int) { notBuiltYet(); }
int CGlobalData::GetWallLevelToImage(int) const { return notBuiltYet<int>(); }
// The RefPtr is returned by value, so the caller holds one of its own.
RefPtr<CActiveWarOffice> CGlobalData::GetActiveWarOfficeData(int) const {
    return notBuiltYet<RefPtr<CActiveWarOffice>>();
}
int CGlobalData::GetNeedActiveWarOfficeLevel(int, int) const { return notBuiltYet<int>(); }
