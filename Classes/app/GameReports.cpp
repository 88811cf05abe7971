#include "Classes/app/GameReports.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/CAlertPopupLayer.h"
#include "Classes/common/CLocalizable.h"
#include "Classes/data/CGlobalData.h"

void GameReports::permissionAlert() {
    BackManager::getShared()->showNetworkErrorPop(Utility::EAlertType::Farewell,
                                                  CLocalizable::localizable("snsMan_android_001"));
}

void GameReports::startIntro() { CGlobalData::getInstance()->permissionAnswered = true; }
