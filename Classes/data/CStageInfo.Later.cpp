/*
 * Gives init a body that just calls notBuiltYet.
 */
#include "Classes/data/CStageInfo.h"

#include "Classes/common/Later.h"

void CStageInfo::init() { notBuiltYet(); }
