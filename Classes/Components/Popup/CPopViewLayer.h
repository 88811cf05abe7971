#pragma once

#include "Classes/common/drawing/ClippingLayer.h"

/// The layer that most of the village's pop-ups are drawn on. Between them it is empty.
class CPopViewLayer : public ClippingLayer {
public:
    static RefPtr<CPopViewLayer> create() { return make<CPopViewLayer>(); }
    /// A level-up, a guide picture or new buildings: the tutorial waits for them.
    bool isShown() const { return shown_; }

    void initLevelUp();
    /// The level-up's button.
    void ButtonCB();
    void initActiveBuilding();
    void closeActiveBuilding();
    void GuidePopup(bool first);

    void initBattleBook();
    void closeBattleBook();
    void initAttacker();
    void closeAttacker();
    void initRanking();
    void closeRanking();
    void initPost();
    void closePost();
    void initFriendManager();
    void closeFriend();
    void closeQuest();
    void closeDevelopmentQuest();

    void initActingShop(Callback<void()> done = {});
    void drawBuyImpossibleActingChargingPopup();
    void closeActing(bool backToVillage);
    void initPackagePopup(int package);
    int packageIndex = 1;  // the one that is shown
    void closePackagePopup();
    void initRoulette();
    void closeRoulette();

    void initSetting();
    void closeSetting();
    void closeCouponPopup();
    /// These three for the second host, "interLockPop", that links accounts.
    void showInterLock(int state);
    void showInterLockCode(std::string_view code);
    void closeInterLock(bool logIn);

private:
    bool shown_ = false;
};
