/*
 * The methods of CArmyData as bare calls of notBuiltYet that leave the card's fields alone.
 * CArmyData.cpp defines the same methods, so a program can link only one of the two.
 */
#include "Classes/data/CArmyData.h"

#include "Classes/common/Later.h"

void CArmyData::initData(int, int, int, int64_t) { notBuiltYet(); }
void CArmyData::ArmyLevelUp(int64_t) { notBuiltYet(); }
bool CArmyData::addArmyExp(int64_t) { return notBuiltYet<bool>(); }
void CArmyData::setArmyNeedExp() { notBuiltYet(); }
void CArmyData::setAttType(int) { notBuiltYet(); }
void CArmyData::updateArmy() { notBuiltYet(); }
void CArmyData::removeEquipItems() { notBuiltYet(); }
bool CArmyData::isReadySummonSequence() const { return notBuiltYet<bool>(); }
