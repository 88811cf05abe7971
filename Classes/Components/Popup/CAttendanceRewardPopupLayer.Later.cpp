/*
 * create and setForceClose both go straight to notBuiltYet, and their parameters are unnamed
 * because nothing reads them.
 */
#include "Classes/Components/Popup/CAttendanceRewardPopupLayer.h"

#include "Classes/common/Later.h"

using RewardLayer::CAttendanceRewardPopupLayer;

RefPtr<CAttendanceRewardPopupLayer> CAttendanceRewardPopupLayer::create(AcceptToday, ViewState) {
    return notBuiltYet<RefPtr<CAttendanceRewardPopupLayer>>();
}
void CAttendanceRewardPopupLayer::setForceClose(bool) { notBuiltYet(); }
