/*
 * Placeholder body for drawRandomBox(), which only calls notBuiltYet().
 */
#include "Classes/village/people/CUnitManager.h"

#include "Classes/common/Later.h"

void CUnitManager::drawRandomBox() { notBuiltYet(); }
