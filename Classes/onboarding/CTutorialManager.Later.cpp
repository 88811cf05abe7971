/*
 * Hands out the one shared manager; addTutorial and setTutorial do no more than call notBuiltYet.
 */
#include "Classes/onboarding/CTutorialManager.h"

#include "Classes/common/Later.h"
#include "Classes/common/Singleton.h"

CTutorialManager* CTutorialManager::getInstance() { return Singleton<CTutorialManager>::get(); }
void CTutorialManager::addTutorial(ETutorial) { notBuiltYet(); }
void CTutorialManager::setTutorial() { notBuiltYet(); }
