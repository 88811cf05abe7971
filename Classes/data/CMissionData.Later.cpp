/*
 * Gives updateMission a body that calls notBuiltYet and uploads nothing itself.
 */
#include "Classes/data/CMissionData.h"

#include "Classes/common/Later.h"

void CMissionData::updateMission() { notBuiltYet(); }
