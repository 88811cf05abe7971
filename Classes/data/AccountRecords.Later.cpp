/*
 * Defines CSettingInfo::setOptions as a bare call of notBuiltYet that ignores its argument.
 */
#include "Classes/data/AccountRecords.h"

#include "Classes/common/Later.h"

void CSettingInfo::setOptions(const Value&) { notBuiltYet(); }
