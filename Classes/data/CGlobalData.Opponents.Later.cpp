/*
 * Three ways to set up an opponent, each a bare call of notBuiltYet.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::tutMatch() { notBuiltYet(); }
void CGlobalData::randomMatch() { notBuiltYet(); }
void CGlobalData::setTrialDat() { notBuiltYet(); }
