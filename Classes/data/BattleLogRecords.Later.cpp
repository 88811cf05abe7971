/*
 * Both records are constructed by a call of notBuiltYet alone; the Value isn't read.
 */
#include "Classes/data/BattleLogRecords.h"

#include "Classes/common/Later.h"

CBattleLogData::CBattleLogData(const Value&) { notBuiltYet(); }
CRevengeRequestData::CRevengeRequestData(const Value&) { notBuiltYet(); }
