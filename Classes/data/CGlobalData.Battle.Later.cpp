/*
 * Five methods around attacks, stages and the battle log, each a bare call of notBuiltYet. Their
 * arguments are not read.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::goAttack(BattleMode) { notBuiltYet(); }
void CGlobalData::goExploreStage(int, int) { notBuiltYet(); }
void CGlobalData::SetInitBattleLog(const _stBATTLE_LOG&) { notBuiltYet(); }
void CGlobalData::setMercSaveCache() const { notBuiltYet(); }
void CGlobalData::setMercLoadCache() { notBuiltYet(); }
