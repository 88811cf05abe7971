/*
 * Hands two calls to notBuiltYet, the second with a bool result.
 */
#include "Classes/data/state/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::showRemainPopup() { notBuiltYet(); }
bool CGlobalData::checkRemain() { return notBuiltYet<bool>(); }
