/*
 * Generates the constructor and destructor behind the includes of the record classes; init only
 * calls notBuiltYet.
 */
#include "Classes/data/CBattleInfo.h"

#include "Classes/common/Later.h"
#include "Classes/data/BattleLogRecords.h"
#include "Classes/data/CArmyData.h"

CBattleInfo::CBattleInfo() = default;
CBattleInfo::~CBattleInfo() = default;
void CBattleInfo::init() { notBuiltYet(); }
