/*
 * Moving and box drawing both go to `notBuiltYet`, touching no field.
 */
#include "Classes/village/CUnitManager.h"

#include "Classes/common/Later.h"

void CUnitManager::StartMove() { notBuiltYet(); }
void CUnitManager::drawRandomBox() { notBuiltYet(); }
