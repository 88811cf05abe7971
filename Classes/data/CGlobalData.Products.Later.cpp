/*
 * Defines showRemainPopup as a bare call of notBuiltYet.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::showRemainPopup() { notBuiltYet(); }
