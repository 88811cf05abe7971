/*
 * Gives nine methods of BattleEnding and BattlePreview a body that does nothing but call
 * notBuiltYet(), so that their callers link; none of them reads or changes a field of its object
 * here.
 */
#include "Classes/battle/results/BattleEnding.h"
#include "Classes/battle/results/BattlePreview.h"
#include "Classes/common/Later.h"

void BattleEnding::drawBattleResult() { notBuiltYet(); }
void BattleEnding::drawDrawPoint() { notBuiltYet(); }
void BattleEnding::changeAutoHuntingCB() { notBuiltYet(); }

void BattlePreview::doPreView() { notBuiltYet(); }
void BattlePreview::doPreViewSection2() { notBuiltYet(); }
void BattlePreview::doPreViewSkip() { notBuiltYet(); }
void BattlePreview::readyShowTime() { notBuiltYet(); }
void BattlePreview::setShowTimeData() { notBuiltYet(); }
void BattlePreview::endShowTime() { notBuiltYet(); }
