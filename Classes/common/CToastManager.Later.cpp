/*
 * Hands out the manager of completion toasts, whose showMessage only reports a fault: nothing is
 * queued, and isShowing stays false for it.
 */
#include "Classes/common/CToastManager.h"

#include "Classes/common/Later.h"

#include "engine/scene/Actions.h"

CToastManager::CToastManager() = default;
CToastManager::~CToastManager() = default;
CCompleteToastManager* CCompleteToastManager::getInstance() {
    static RefPtr<CCompleteToastManager> instance(new CCompleteToastManager());
    return instance;
}
void CCompleteToastManager::showMessage(std::string_view, std::string_view) { notBuiltYet(); }
