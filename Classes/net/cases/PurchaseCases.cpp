/*
 * Leads a purchase from the server's key through the store to the delivery of the goods, and shows
 * what came of a coupon. openStore saves the key and starts the store's purchase; deliverPurchase
 * takes the verdict on the receipt, updates the totals and fetches the mail. Because the key is
 * kept in the settings, a purchase that was cut short can be settled later, by a command whose
 * answer names the product itself. Refusals that settle nothing stop the game with a farewell
 * message. ResponseReceiptConfirm takes the answer of a separate receipt service.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/purchases/PurchaseScreens.h"
#include "Classes/app/purchases/ReceiptQueue.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/net/Result.h"
#include "Classes/net/replies/ReplyCase.h"
#include "device/ActivityCalls.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Http.h"
#include "engine/services/Settings.h"

namespace {

void sayFarewell(std::string_view message) { backKey().showNetworkErrorPop(Utility::EAlertType::Farewell, message); }

void abortGame(std::string_view message) {
    // Set before the message appears, so whatever runs along with the popup already finds the
    // error status.
    GameStatus = G_STATUS_NETWORK_ERROR;
    sayFarewell(message);
}

// ---- The key of a purchase

void openStore(ServerReply& reply) {
    if (reply.result != 0) return sayFarewell(localizable("CWebClient_003"));
    // The two commands name the key differently, but it is stored as "OTP" in both cases. Only the
    // dated one also stores the day.
    bool isDated = reply.command == Command::BeforeGetOneStorePurchaseVerify;
    std::string key = reply.document[isDated ? "tid" : "OTP"].toText();
    Settings::set("OTP", key);
    if (isDated) {
        CalendarTime today = Clock::localTime(Clock::secondsShown());
        // Month and day are padded to two digits, so the fifth day of the third month ends in
        // 0305.
        Settings::set("OTP_TIME", formatted("%d%02d%02d", today.year, today.month, today.day));
    }
    // Written out before the store opens, so the key is still there if the game ends during the
    // purchase.
    Settings::flush();

    const CWebClient& client = *CWebClient::getInstance();
    const std::string product = reply.game.getIapInfo_productID(client.purchase.primaryKey);
    if (client.getPlatformType() != Channel::DasQuin) return iap_buy(key, product);
    dasquin_StartPurchase(key, product, std::to_string(reply.game.GetLevel()), SnsLoginLayer::getServerCode());
}

// ---- Receipts

/// After any other result the receipt may be good, and the game can't go on as if nothing had happened.
bool isFinal(int result) {
    return result == 0 || result == Result::NoSuchPurchase || result == Result::ReceiptUsed ||
           result == Result::PurchaseClosed;
}

/// The purchase whose key is still stored. Its request names no product, the server's answer does.
bool isStoredPurchase(const ServerReply& reply) {
    return reply.command == Command::GetOneStorePurchaseVerifyRemainTran;
}

void showRefusedReceipt(int result) {
    std::string message = localizable(result == Result::ReceiptUsed ? "CWebClient_027" : "CWebClient_015");
    // The store has reported an older purchase of the same product in place of the new one.
    if (isFinal(result))
        showNoticeAlert(message);
    else
        abortGame(message);
}

void endStoredPurchase(const ServerReply& reply) {
    // The key goes only after a final answer; after any other it stays, so that the purchase can
    // be asked about again.
    if (isFinal(reply.result)) CWebClient::getInstance()->initOTP();
    // Reached only with a refusal. These two results leave a fixed notice waiting to be shown,
    // while the others show one at once.
    if (reply.result != Result::NoSuchPurchase && reply.result != Result::PurchaseClosed)
        return reply.game.showNoticePopup();
    reply.game.remainNotice.isDue = true;
    reply.game.remainNotice.kind = RemainNotice::Kind::FixedText;
}

void takeTotals(CGlobalData& game, const Value& totals) {
    if (totals.has("list")) game.setCashItemBuyCount(totals["primaryKey"].toInt(), totals["buyCount"].toInt());
    // Both keys may come. Each is compared with the cash left by the one before, so nothing counts
    // twice: with 100 owned, an updatedCash and a totalCash of 150 count 50 once. A lower total is
    // set, but not counted as bought.
    for (const char* key : {"updatedCash", "totalCash"}) {
        if (!totals.has(key)) continue;
        int64_t before = game.GetCash();
        game.SetCash(totals[key].toInt64());
        if (game.GetCash() > before)
            QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::CashBought, game.GetCash() - before);
    }
}

void deliverPurchase(ServerReply& reply) {
    CWebClient& client = *CWebClient::getInstance();
    CGlobalData& game = reply.game;
    // Product and choice are read before endPurchase, which ends the state that they are taken
    // from.
    const std::string productId =
        isStoredPurchase(reply) ? reply.document["inAppItemID"].text() : client.purchase.productId;
    const bool isChosen = client.purchase.isAwaitedAs(productId);
    // Called before the result is looked at, so that the waiting ends after a refusal too.
    const bool wasAwaited = endPurchase();
    if (reply.result != 0) {
        if (isStoredPurchase(reply)) return endStoredPurchase(reply);
        // A refused receipt that nobody was waiting for, such as one sent again from the queue,
        // passes without a message.
        if (wasAwaited) showRefusedReceipt(reply.result);
        return;
    }

    client.payProduct(productId);
    if (isStoredPurchase(reply)) ReceiptQueue::getInstance()->close(productId);  // there may be no receipt of it
    // If this is the product awaited, the entry that the player chose counts; otherwise the entry
    // is looked up by the product's ID.
    const int primaryKey = isChosen ? client.purchase.primaryKey : game.getIapInfo_primaryKey(productId);
    const IAP_PRODUCT_INFO product = game.getIapInfo(primaryKey);
    // Purchases on other servers stay out of the statistics.
    if (client.serverType == ServerType::Live)
        game.ga_send_event("SHOP", product.isPackage() ? "BUY_PKG" : "BUY_CASH", product.itemId);
    game.addCashItemList(primaryKey);
    takeTotals(game, reply.document);
    client.GetPostList();  // which is how the goods come

    // showPurchase has to stand first: behind the other condition it would be skipped for
    // purchases that aren't stored ones. The general notice appears only if a stored purchase had
    // no screen of its own.
    if (!showPurchase(product) && isStoredPurchase(reply)) game.showNoticePopup();
}

// ---- Coupons

void showCouponResult(ServerReply& reply) {
    // Both kinds of used coupon share one text; other refusals get the general one.
    bool isUsedUp = reply.result == Result::CouponUsed || reply.result == Result::CouponUsedUp;
    const char* refusal = isUsedUp ? "kelMorPopViewLayer_285" : "kelMorPopViewLayer_153";
    Popup* alert = showNoticeAlert(localizable(reply.result == 0 ? "kelMorPopViewLayer_152" : refusal));
    backKey().pushPopup(alert, BackCode::Notice);
    backKey().aborted = false;
}

}  // namespace

ReplyCases purchaseCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::always<openStore>(Command::BeforeGetOneStorePurchaseVerify),
        ReplyCase::always<openStore>(Command::GetOTPKey),
        ReplyCase::always<deliverPurchase>(Command::GetOneStorePurchaseVerify),
        ReplyCase::always<deliverPurchase>(Command::GetAOSPurchaseVerify),
        ReplyCase::always<deliverPurchase>(Command::GetIOSPurchaseVerify),
        ReplyCase::always<deliverPurchase>(Command::GetCCPlayPurchaseVerify),
        ReplyCase::always<deliverPurchase>(Command::GetOneStorePurchaseVerifyRemainTran),
        ReplyCase::always<showCouponResult>(Command::RewardCoupon),
    };
    return cases;
}

void CWebClient::ResponseReceiptConfirm(const HttpResponse& response) {
    // Each check relies on the one before: a response that arrived, then a JSON object, then a
    // status of 0. The first that fails ends the game with its own message.
    if (!response.ok()) return abortGame(localizable("CWebClient_017"));
    Value answer = readJson(response.body, "the receipt service's answer");
    if (!answer.isMap()) return abortGame(localizable("CWebClient_018"));
    if (answer["status"].toInt() != 0) {
        // The detail goes only to the log; the player sees the message.
        logLine("receipt confirm fail detail: %s", answer["detail"].text());
        return abortGame(formatted(localizable("CWebClient_019"), answer["message"].text()));
    }
    const Value& products = answer["product"];
    // Of several products the last in the list is consumed: of three, the one at index 2.
    consumeProduct(products[products.size() - 1]["product_id"].text());
}
