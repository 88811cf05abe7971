/*
 * Asks about event times through notBuiltYet. None of these methods is const, so they can't be
 * called on a const CGlobalData.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

bool CGlobalData::isBurningTime(EBurningTimeType) { return notBuiltYet<bool>(); }
// A call without a type picks this one, a call with a type the one above.
bool CGlobalData::isBurningTime() { return notBuiltYet<bool>(); }
float CGlobalData::getBurningTimeValue(EBurningTimeType) { return notBuiltYet<float>(); }
bool CGlobalData::isWorkerEventTime() { return notBuiltYet<bool>(); }
