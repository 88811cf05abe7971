/*
 * Puts the calendar on top of a parent node and remembers the login count in the settings.
 */
#include "Classes/Components/Popup/CAttendanceRewardPopupLayer.h"

#include "Classes/net/CWebClient.h"
#include "engine/services/Settings.h"

void RewardLayer::CAttendanceRewardPopupLayer::showToday(Node* parent) {
    if (auto calendar = create(AcceptToday::Yes, ViewState::Normal))
        parent->addChild(calendar, 100'000, "AttendencePopup");
    // The count is stored even when create has returned null.
    Settings::set("RewardLoginCount", CWebClient::getInstance()->getLoginCount(EAttendanceType::Login));
    Settings::flush();
}
