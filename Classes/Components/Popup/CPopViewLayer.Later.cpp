#include "Classes/Components/Popup/CPopViewLayer.h"

#include "Classes/common/Later.h"

void CPopViewLayer::initLevelUp() { notBuiltYet(); }
void CPopViewLayer::ButtonCB() { notBuiltYet(); }
void CPopViewLayer::initActiveBuilding() { notBuiltYet(); }
void CPopViewLayer::closeActiveBuilding() { notBuiltYet(); }
void CPopViewLayer::GuidePopup(bool) { notBuiltYet(); }
void CPopViewLayer::initBattleBook() { notBuiltYet(); }
void CPopViewLayer::closeBattleBook() { notBuiltYet(); }
void CPopViewLayer::initAttacker() { notBuiltYet(); }
void CPopViewLayer::closeAttacker() { notBuiltYet(); }
void CPopViewLayer::initRanking() { notBuiltYet(); }
void CPopViewLayer::closeRanking() { notBuiltYet(); }

// Mail

void CPopViewLayer::initPost() { notBuiltYet(); }
void CPopViewLayer::closePost() { notBuiltYet(); }

// Friends and shops

void CPopViewLayer::initFriendManager() { notBuiltYet(); }
void CPopViewLayer::closeFriend() { notBuiltYet(); }
void CPopViewLayer::closeQuest() { notBuiltYet(); }
void CPopViewLayer::closeDevelopmentQuest() { notBuiltYet(); }
void CPopViewLayer::initActingShop(Callback<void()>) { notBuiltYet(); }
void CPopViewLayer::drawBuyImpossibleActingChargingPopup() { notBuiltYet(); }
void CPopViewLayer::closeActing(bool) { notBuiltYet(); }
void CPopViewLayer::initPackagePopup(int) { notBuiltYet(); }
void CPopViewLayer::closePackagePopup() { notBuiltYet(); }
void CPopViewLayer::initRoulette() { notBuiltYet(); }
void CPopViewLayer::closeRoulette() { notBuiltYet(); }

// Settings

void CPopViewLayer::initSetting() { notBuiltYet(); }
void CPopViewLayer::closeSetting() { notBuiltYet(); }
void CPopViewLayer::closeCouponPopup() { notBuiltYet(); }
void CPopViewLayer::showInterLock(int) { notBuiltYet(); }
void CPopViewLayer::showInterLockCode(std::string_view) { notBuiltYet(); }
void CPopViewLayer::closeInterLock(bool) { notBuiltYet(); }
