/*
 * Hands out the one pop-up manager, whose operations only report a fault; showAbortPopup then
 * answers a null pointer, which callers must expect.
 */
#include "Classes/common/CPopupManager.h"

#include "Classes/common/Later.h"

CPopupManager* CPopupManager::getInstance() {
    static CPopupManager instance;
    return &instance;
}
void CPopupManager::showExitPopup(std::string_view, std::string_view) { notBuiltYet(); }
Utility::CAlertPopupLayer* CPopupManager::showAbortPopup(Utility::EAlertType, std::string_view) {
    return notBuiltYet<Utility::CAlertPopupLayer*>();
}
