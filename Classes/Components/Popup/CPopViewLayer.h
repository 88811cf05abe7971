#pragma once

#include "Classes/common/drawing/ClippingLayer.h"

#include <vector>

/// The layer that most of the village's pop-ups are drawn on. Between them it is empty.
///
/// Each pop-up is a `VillagePopup`, and its entries here are defined at the end of its own source file:
///
///     void CPopViewLayer::initRanking() { open<RankingPopup>(); }
///     void CPopViewLayer::closeRanking() { close<RankingPopup>(); }
class CPopViewLayer : public ClippingLayer {
public:
    static RefPtr<CPopViewLayer> create() { return make<CPopViewLayer>(); }

    template <class Kind, class... Args>
    Kind* open(Args&&... args) {
        RefPtr<Kind> popup = make<Kind>(std::forward<Args>(args)...);
        addChild(popup);
        popup->open();
        return popup;
    }
    /// The open pop-up of this class, or none.
    template <class Kind>
    Kind* opened() const {
        for (Node* child : children())
            if (auto* popup = dynamic_cast<Kind*>(child)) return popup;
        return nullptr;
    }
    template <class Kind>
    void close() {
        if (Kind* popup = opened<Kind>()) popup->close();
    }

    /// A level-up, a guide picture or new buildings: the tutorial and the village's queue wait for them.
    bool isShown() const { return childByTag(newsTag); }
    static constexpr int newsTag = 9999;

    /// The player rises from this level. Several levels at once are one level-up.
    void riseFrom(int level);
    void initLevelUp();
    /// The level-up's button.
    void ButtonCB();
    void releaseLevelUp();
    std::vector<int> newlyActiveIds;  // what the last level-up has unlocked, until it is shown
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

    void initActingShop(Callback<void()> done = {});
    void drawBuyImpossibleActingChargingPopup();
    void closeActing();
    /// Counted from 1. When the pop-up is open, it only draws the package anew.
    void initPackagePopup(int package);
    int packageIndex = 1;  // the one that is shown
    void closePackagePopup();
    void initRoulette();
    void closeRoulette();

    void initSetting();
    void closeSetting();

private:
    int celebratedLevel_ = 0;
    int levelBefore_ = 0;  // the next level-up; 0 while none is due
};
