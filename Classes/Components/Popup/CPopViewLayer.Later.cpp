/*
 * Holds the entries for the settings, coupon and interlock pop-ups, each of which only calls
 * notBuiltYet and reads none of its arguments.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"

#include "Classes/common/Later.h"

// Mail


// Settings

void CPopViewLayer::initSetting() { notBuiltYet(); }
void CPopViewLayer::closeSetting() { notBuiltYet(); }
void CPopViewLayer::closeCouponPopup() { notBuiltYet(); }
void CPopViewLayer::showInterLock(int) { notBuiltYet(); }
void CPopViewLayer::showInterLockCode(std::string_view) { notBuiltYet(); }
void CPopViewLayer::closeInterLock(bool) { notBuiltYet(); }
