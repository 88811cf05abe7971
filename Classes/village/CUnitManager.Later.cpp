#include "Classes/village/CUnitManager.h"

#include "Classes/common/Later.h"

CUnitManager::CUnitManager(const POPULATION_INFO&) { notBuiltYet(); }
void CUnitManager::SetWork(int) { notBuiltYet(); }
void CUnitManager::releaseFromWork() { notBuiltYet(); }
void CUnitManager::setRandomBox() { notBuiltYet(); }
void CUnitManager::removeRandomBox() { notBuiltYet(); }
