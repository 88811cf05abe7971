/*
 * Reads and changes gold, food, cash and other stocks through calls of notBuiltYet. No balance is
 * checked or changed in these bodies, so an amount passed in has no effect of its own here.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

// Gold is 64 bits wide while its maximum below is an int, so compare the two in the wider type.
int64_t CGlobalData::GetGold() const { return notBuiltYet<int64_t>(); }
int CGlobalData::getMaxGold() const { return notBuiltYet<int>(); }
int CGlobalData::getMaxFood() const { return notBuiltYet<int>(); }
// Changes of gold and cash take a Report, those of food do not.
void CGlobalData::AddGold(int64_t, Report) { notBuiltYet(); }
void CGlobalData::AddFood(int64_t) { notBuiltYet(); }
void CGlobalData::AddCash(int64_t, Report) { notBuiltYet(); }
void CGlobalData::UseGold(int64_t, Report) { notBuiltYet(); }
void CGlobalData::UseFood(int64_t) { notBuiltYet(); }
void CGlobalData::UseCash(int64_t, Report) { notBuiltYet(); }
// Resources are chosen by a number and held in an int; medals below are chosen the same way but
// are 64 bits wide.
int CGlobalData::GetResource(int) const { return notBuiltYet<int>(); }
void CGlobalData::SetResource(int, int) { notBuiltYet(); }
void CGlobalData::AddResource(int, int) { notBuiltYet(); }
void CGlobalData::UseResource(int, int) { notBuiltYet(); }
int64_t CGlobalData::GetMedal(int) const { return notBuiltYet<int64_t>(); }
void CGlobalData::SetMedal(int, int64_t) { notBuiltYet(); }
int CGlobalData::GetBattlePoint() const { return notBuiltYet<int>(); }
void CGlobalData::SetBattlePoint(int) { notBuiltYet(); }
int CGlobalData::GetWeaponPoint() const { return notBuiltYet<int>(); }
CMakeItemData* CGlobalData::getMakeItem(int) const { return notBuiltYet<CMakeItemData*>(); }
void CGlobalData::setMakeItem(int, const _GAME_TIME&, int) { notBuiltYet(); }
int CGlobalData::getResourceProductionAge() const { return notBuiltYet<int>(); }
