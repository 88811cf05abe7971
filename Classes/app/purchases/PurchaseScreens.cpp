/*
 * Shows the result of a purchase wherever the player is at that moment. showPurchase tries the
 * popup on top, then the open shop, and otherwise leaves the product in remainNotice to be told
 * later. endPurchase ends the wait for the store and gives the shop its input back.
 */
#include "Classes/app/purchases/PurchaseScreens.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/quests/DevelopmentQuestPopupLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/shop/market/CShopLayer.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/scene/kelMorGameScene.h"

bool isBuyingOnPopup() {
    BackCode top = backKey().checkSubSeq();
    return top == BackCode::Package || top == BackCode::Quests;
}

// True once the notice is up, even if the popup's owner is gone and nothing can be refreshed.
static bool showOnPopup() {
    if (!isBuyingOnPopup()) return false;
    // Read before the alert opens, so that the alert can't influence the answer.
    bool isPackagePopup = backKey().checkSubSeq() == BackCode::Package;
    showNoticeAlert(localizable("kelMorStoreLayer_041"));

    if (isPackagePopup) {
        if (CPopViewLayer* host = game().popViewLayer) host->initPackagePopup(host->packageIndex);
    } else if (kelMorGameScene* village = game().gameScene) {
        if (auto* quests = village->child<DevelopmentQuestPopupLayer>("QuestPopupLayer"))
            quests->onPurchaseFinished(true);
    }
    return true;
}

// False when the shop is absent, closed or has no icon boxes; showPurchase then falls back on the
// notice.
static bool showInShop(bool isPackage) {
    CShopLayer* shop = game().shopLayer;
    if (!shop || !shop->isOpen || shop->getIconBoxCount() < 1) return false;
    shop->drawStore();
    shop->drawBuySuccess(isPackage ? CShopLayer::Delivery::ByMail : CShopLayer::Delivery::AtOnce);
    return true;
}

bool showPurchase(const IAP_PRODUCT_INFO& product) {
    if (showOnPopup() || showInShop(product.isPackage())) return true;
    RemainNotice& notice = game().remainNotice;
    notice.isDue = true;
    notice.kind = RemainNotice::Kind::ProductName;
    notice.productNumber = product.primaryKey;
    return false;
}

bool endPurchase() {
    // Reads and clears the flag in one step, so a second call returns false and doesn't hide the
    // indicator again.
    if (!std::exchange(CWebClient::getInstance()->purchase.isAwaited, false)) return false;
    CPlatform::getInstance()->hideIndicate();
    // A purchase made on a popup leaves the shop beneath it as it is.
    if (CShopLayer* shop = game().shopLayer; shop && !isBuyingOnPopup()) shop->setActive(true);
    return true;
}

void showPendingPurchaseButton(bool shown) {
    kelMorUILayer* hud = game().uiLayer;
    if (Node* button = hud ? hud->childByTag(kelMorUILayer::pendingPurchaseTag) : nullptr) button->setVisible(shown);
}
