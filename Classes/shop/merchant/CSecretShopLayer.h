#pragma once

#include "Classes/app/BackKeyTarget.h"
#include "engine/scene/Layer.h"

class CSecretTableView;
class GoldGauge;
class Label;
class PictureCounter;
class SPopupLayer;
class Skeleton;
enum class SecretShopRefresh : int;
enum class VillageStatus : int;
namespace Shop {
struct Price;
}

/// The wandering merchant's tent: a few goods that change with time or for cash, and come by mail. It is made for each
/// visit, and closes itself.
class CSecretShopLayer : public Layer, public BackKeyTarget {
public:
    static RefPtr<CSecretShopLayer> create();
    bool initSecretShop();

    /// It fades away; `closeSecretShop` takes it away at once.
    void closeAction();
    void closeSecretShop();
    void didPressBackKey() override { closeAction(); }

    void update(float seconds) override;

private:
    void drawSecretShop();
    void drawTimer(Node* panel);
    void drawRefreshButton(Node* panel);
    void drawShopList(Node* panel);
    void initResButton();
    void leaveFor(VillageStatus page);
    void setRefreshPrice();
    void showCountdown(int seconds);
    void drawTalkBox(std::string_view key);
    void didTouchSlot(int slot);

    // CSecretShopLayer.Buying.cpp
    void refreshCB();
    void refreshItemList(SecretShopRefresh kind);
    void refreshForFree();
    void drawUnlockPopup(int slot);
    void buySecretItemSlot(int slot);
    void drawBuyPopup(int slot);
    void buySecretItem(int slot, int goodsId);
    void drawSuccessPopup(std::string_view name);
    void askQuestion(std::string_view titleKey, std::string_view question, Callback<void()> yes);
    void showPopup(SPopupLayer* popup);
    void closePopup();
    /// Otherwise the player is told what he lacks, and `again` runs when he has bought it.
    bool canPay(const Shop::Price& price, Callback<void()> again = {});

    WeakPtr<Skeleton> merchant_;
    WeakPtr<CSecretTableView> list_;
    WeakPtr<GoldGauge> gold_;
    WeakPtr<PictureCounter> cash_;
    WeakPtr<Label> countdown_, refreshPrice_;
    WeakPtr<Node> bubble_;
    WeakPtr<SPopupLayer> popup_;
    int shownSeconds_ = -1;
    float silence_ = 0;
    float refreshPause_ = 0;  // until the free refresh may be asked for again
    bool awaitsList_ = false;
    bool isClosing_ = false;
};
