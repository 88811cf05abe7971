#include "Classes/common/CToastManager.h"

#include "Classes/common/Later.h"

CCompleteToastManager* CCompleteToastManager::getInstance() {
    static CCompleteToastManager instance;
    return &instance;
}
void CCompleteToastManager::showMessage(std::string_view, std::string_view) { notBuiltYet(); }
