/*
 * Resets a stage reward by assigning a fresh one over it. The constructor and destructor are
 * generated here, behind the includes of the army and item classes.
 */
#include "Classes/data/BattleResults.h"

#include "Classes/data/CArmyData.h"
#include "Classes/data/CEquipItem.h"
#include "Classes/data/CResourceItem.h"

CStageRewardInfo::CStageRewardInfo() = default;
CStageRewardInfo::~CStageRewardInfo() = default;

void CStageRewardInfo::init() { *this = CStageRewardInfo(); }
