/*
 * Finds purchases that are paid but not delivered, has the server deliver them and credits the
 * results to the game's data. Both ways in, checkRemain and tryHandleIncompletedPurchase, go
 * through handleVerifyDasQuinPurchaseList, which starts a PurchaseCheck. The check asks for the
 * list, has its purchases verified without waiting between them, and reports one outcome for all.
 * A flag in Settings tells whether a purchase may still be open; it is cleared after a delivery,
 * or when the server keeps answering that nothing is pending.
 */
#include "Classes/app/purchases/PurchaseRecovery.h"

#include "Classes/app/purchases/PurchaseScreens.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/ShopReplies.h"
#include "device/ActivityCalls.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

namespace {

// The flag is stored under this name, so renaming it would lose the flag of players who have a
// purchase open.
constexpr std::string_view openPurchaseKey = "isPurchasingDasQuin";

// Books one delivered product. Cash and buy count are set to the server's totals, not raised by an
// amount worked out here.
void credit(std::string_view productId, const DeliveredProductReply& totals) {
    IAP_PRODUCT_INFO product = game().getIapInfo(productId);
    bool isCash = product.primaryKey >= 1 && !product.isPackage();
    if (CWebClient::getInstance()->serverType == ServerType::Live)
        ga_sendEvent("SHOP", isCash ? "BUY_CASH" : "BUY_PKG", product.productId);

    int primaryKey = game().getIapInfo_primaryKey(productId);
    game().addCashItemList(primaryKey);
    // The reply may count the purchase under another product than the one bought; then both go
    // into the list.
    if (totals.product.primaryKey != primaryKey) game().addCashItemList(totals.product.primaryKey);
    game().setCashItemBuyCount(totals.product.primaryKey, totals.product.count);
    game().SetCash(totals.cash);
    // With several purchases, the one credited last is the one that showRemainPopup names.
    game().remainNotice.productNumber = product.primaryKey;
}

/// Has the server deliver what is paid. It may hear from the store later than the game does, so it is asked several
/// times. The busy indicator stays throughout. A check is owned by the request or the timer that it waits for.
/// It ends with the session, and then nobody hears of it: the next login asks for all that is paid.
class PurchaseCheck : public Ref {
public:
    explicit PurchaseCheck(Callback<void(int result, bool delivered)> done) : done_(std::move(done)) {}

    void askForList() {
        if (!CWebClient::getInstance()->hasSession()) return;
        CWebClient::ask(this, [this, keep = RefPtr(this)](int result, const PendingPurchasesReply& list) {
            result != 0 || list.purchases.empty() ? retryVerifyPurchaseList(result) : verifyAll(list);
        })->requestDasQuinPurchaseList();
    }

private:
    static constexpr int mostRetries = 5;

    void retryVerifyPurchaseList(int result) {
        // Counts only requests that succeeded with an empty list; a failed one says nothing about
        // what is paid.
        emptyLists_ += result == 0;
        // Compares the value before the increment, so the sixth fruitless answer ends the check:
        // one first request and five retries. The flag is cleared only if emptyLists_ is 6 by
        // then; five empty lists and one failed request leave it set.
        if (retries_++ == mostRetries) {
            // Nothing was paid: the next purchase need not wait for this one.
            if (emptyLists_ > mostRetries) forgetOpenPurchase();
            return finish(result, false);
        }
        CPlatform::getInstance()->viewIndicate();
        Director::scheduleOnce(this, "retryVerifyPurchaseList", 1, [this] {
            CPlatform::getInstance()->hideIndicate();
            askForList();
        });
    }

    void verifyAll(const PendingPurchasesReply& list) {
        if (!CWebClient::getInstance()->hasSession()) return;
        // Set before the first request goes out, because didVerify counts it down to find the last
        // answer.
        unanswered_ = list.purchases.size();
        for (const CDasQuinPurchaseInfo& purchase : list.purchases) {
            auto answered = [this, keep = RefPtr(this), purchase](int result, const DeliveredProductReply& totals) {
                if (result == 0) credit(purchase.productId, totals);
                didVerify(result);
            };
            CWebClient::ask(this, answered)->requestVerifyDasQuinPurchase(purchase.purchaseKey);
        }
    }

    // The last answer ends the check, in whatever order they come. Results 0, 7, 0 credit two
    // products, keep refusal_ at 7 and finish with delivered false: one refusal is enough for
    // that.
    void didVerify(int result) {
        if (result != 0) refusal_ = result;
        if (--unanswered_ > 0) return;
        CWebClient::getInstance()->GetPostList();
        finish(refusal_, refusal_ == 0);
    }

    void finish(int result, bool delivered) {
        if (CWebClient::getInstance()->hasSession()) done_(result, delivered);
    }

    Callback<void(int result, bool delivered)> done_;
    int retries_ = 0;
    int emptyLists_ = 0;
    size_t unanswered_ = 0;
    int refusal_ = 0;
};

// Without a delivery, the flag and the pending purchase button are left as they are here.
void showRecovery(bool delivered) {
    if (!delivered) {
        CPopupManager::getInstance()->showWarningPopup(localizable("CWebClient_015"));
        return;
    }
    // Must be set before the popup opens, as showRemainPopup chooses its text by it.
    game().remainNotice.kind = RemainNotice::Kind::ProductName;
    game().showRemainPopup();
    forgetOpenPurchase();
    showPendingPurchaseButton(false);
}

}  // namespace

bool hasOpenPurchase() { return Settings::getBool(openPurchaseKey); }

void forgetOpenPurchase() {
    if (!hasOpenPurchase()) return;
    Settings::save(openPurchaseKey, false);
}

void tryHandleIncompletedPurchase(Callback<void(bool delivered)> done) {
    CPlatform::getInstance()->hideForAll();
    Utility::CAlertPopupLayer* alert =
        CPopupManager::getInstance()->showWarningPopup(localizable("미지급 처리된 결제 여부를 확인합니다."));
    // Without an alert there is no OK to wait for, so the caller hears at once that nothing was
    // delivered.
    if (!alert) return done(false);
    alert->setOKCallback(unowned([done] {
        game().handleVerifyDasQuinPurchaseList(unowned([done](int, bool delivered) {
            showRecovery(delivered);
            done(delivered);
        }));
    }));
}

void CGlobalData::handleVerifyDasQuinPurchaseList(Callback<void(int result, bool delivered)> done) {
    make<PurchaseCheck>(std::move(done))->askForList();
}

// False means that no check was started and no notice will follow from here. After true,
// showNoticePopup runs when the check ends, delivered or not, provided the session still lasts.
bool CGlobalData::checkRemain() {
    if (CWebClient::getInstance()->marketType == MarketType::CcStore) return false;
    handleVerifyDasQuinPurchaseList({this, [this](int, bool delivered) {
                                         remainNotice.isPurchasing = false;
                                         if (delivered) {
                                             forgetOpenPurchase();
                                             remainNotice.isDue = true;
                                         }
                                         showNoticePopup();
                                     }});
    return true;
}

void CGlobalData::showRemainPopup() {
    const Value& product = tables().GetGameDataByPrimaryKey(remainNotice.productNumber);
    std::string text = remainNotice.kind == RemainNotice::Kind::ProductName
                           ? formatted(localizable("REMAIN_NOTICE"), product["name"].text())
                           : localizable("kelMorPopViewLayer_286");
    showNoticeAlert(text)->setName("RemainPopup");
}
