/*
 * Turns package and reward records into missions and checks collections, by name only: the bodies
 * call notBuiltYet and change no field.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::convertLevelUpPackageInfoToMissionData() { notBuiltYet(); }
void CGlobalData::convertLevelUpRewardInfoToMissionData() { notBuiltYet(); }
void CGlobalData::checkAddArmyCollection(Badge) { notBuiltYet(); }
void CGlobalData::checkAddEquipCollection() { notBuiltYet(); }
bool CGlobalData::checkArmyCollectionReward(int) const { return notBuiltYet<bool>(); }
