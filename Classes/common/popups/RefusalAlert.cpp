/*
 * Shows the text for a result code in a notice alert at refusalZ, and hands onClosed to its OK
 * button.
 */
#include "Classes/common/popups/RefusalAlert.h"

#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/ErrorMessages.h"

void GuildLayer::showServerErrorCodeMessage(int resultCode, Callback<void()> onClosed) {
    Utility::CAlertPopupLayer* alert = showNoticeAlert(getErrorCodeMsg(resultCode));
    alert->setName("ErrorCodeAlertPopupLayer");
    alert->setZOrder(refusalZ);
    alert->setOKCallback(std::move(onClosed));
}
