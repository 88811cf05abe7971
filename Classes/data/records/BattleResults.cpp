/*
 * Constructs and destroys the stage reward record, and resets it by assigning a freshly built one.
 */
#include "Classes/data/records/BattleResults.h"

#include "Classes/data/records/CArmyData.h"
#include "Classes/data/records/CEquipItem.h"
#include "Classes/data/records/CResourceItem.h"

CStageRewardInfo::CStageRewardInfo() = default;
CStageRewardInfo::~CStageRewardInfo() = default;

void CStageRewardInfo::init() { *this = CStageRewardInfo(); }
