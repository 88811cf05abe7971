/*
 * Both methods pass straight to `notBuiltYet` and change no field here.
 */
#include "Classes/village/CObjectManager.h"

#include "Classes/common/Later.h"

void CObjectManager::EndBuild(int) { notBuiltYet(); }
void CObjectManager::EndEventNow() { notBuiltYet(); }
