#include "Classes/app/GameReports.h"

#include "Classes/app/BackManager.h"
#include "Classes/app/CPlatformMessageSender.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"

void GameReports::permissionAlert() {
    BackManager::getShared()->showNetworkErrorPop(Utility::EAlertType::Farewell,
                                                  CLocalizable::localizable("snsMan_android_001"));
}

void GameReports::startIntro() { CGlobalData::getInstance()->permissionAnswered = true; }

void GameReports::sendDeviceMessage(const std::string& message) {
    Utility::CPlatformMessageSender::getInstance()->getMessageCallback()(message);
}
