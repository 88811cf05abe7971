#include "Classes/onboarding/CTutorialManager.h"

#include "Classes/common/Later.h"

CTutorialManager* CTutorialManager::getInstance() {
    static CTutorialManager instance;
    return &instance;
}
void CTutorialManager::addTutorial(ETutorial) { notBuiltYet(); }
