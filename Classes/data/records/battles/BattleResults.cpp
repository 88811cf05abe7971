/*
 * Empties the last battle's rewards by assigning a fresh record, which also lets go of the cards
 * it held.
 */
#include "Classes/data/records/battles/BattleResults.h"

#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CResourceItem.h"

CStageRewardInfo::CStageRewardInfo() = default;
CStageRewardInfo::~CStageRewardInfo() = default;

void CStageRewardInfo::init() { *this = CStageRewardInfo(); }
