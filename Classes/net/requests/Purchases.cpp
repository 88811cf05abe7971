/*
 * Leads a store purchase from the tap on a price to its settlement. requestOTP records what is
 * awaited and then either asks the server for a key or opens the store directly. The
 * requestReceiptConfirm methods pass the store's proof to the server through sendReceipt, while
 * payProduct and consumeProduct serve the end of a purchase. They share the member purchase and
 * the saved setting "OTP"; the failure popups give the purchase up through endPurchase.
 */
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/purchases/PurchaseScreens.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/requests/Sending.h"
#include "Classes/net/wire/RequestQueue.h"
#include "device/ActivityCalls.h"
#include "engine/data/Utf.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

// ---- The start

void CWebClient::requestOTP(int primaryKey) {
    // The key of one that was given up would open the store for this one.
    queue_->cancel([](const auto& request) { return request.command == Command::BeforeGetOneStorePurchaseVerify; });
    // Recorded before the early exits below, because isAwaitedAs compares incoming products with
    // this key. Each of those exits takes the mark back through endPurchase.
    purchase.primaryKey = primaryKey;
    purchase.isAwaited = true;
    // Lost while his finger was on the price: no answer would come.
    if (game().networkErrorFlag) return void(endPurchase());
    const std::string product = game().getIapInfo_productID(primaryKey);
    // This edition lacks UC's store, and any other first has to say what it sells.
    if (getPlatformType() == Channel::Uc || product.empty()) return iap_connectFailPopup();

    bool needsServersKey = getPlatformType() == Channel::DasQuin || marketType == MarketType::OneStore ||
                           marketType == MarketType::CcStore;
    // With these stores the method ends after the request, and iap_buy below is not reached; the
    // store is not opened from here.
    if (needsServersKey)
        return SendJsonPacket(
            Command::BeforeGetOneStorePurchaseVerify,
            RequestDocument({{"LoginKey", loginKey}, {"primaryKey", primaryKey}, {"inAppItemID", product}}));
    // Written before the store opens, so that it is there when requestReceiptConfirm_apple reads
    // it for its request. initOTP empties it again.
    Settings::save("OTP", "OTP");
    iap_buy("TID", product);
}

// ---- Receipts

bool CWebClient::Purchase::isAwaitedAs(std::string_view product) const {
    // A product missing from the price table has a negative key and is accepted as long as some
    // purchase is awaited, since there is nothing to compare it with. A known one must be a name
    // of the ordered product: while key 3 is awaited, a listed product that key 3 does not go by
    // is turned down.
    const bool isKnown = game().getIapInfo(product).primaryKey >= 0;
    return isAwaited && (!isKnown || game().getIapInfo(primaryKey).hasName(product));
}

/// A store that has no number for the order says "aaaa"; the start of the receipt tells such orders apart.
static std::string orderId(std::string_view given, std::string_view receipt) {
    // Only "aaaa" with a receipt of more than 10 characters gets the addition. With a shorter
    // receipt "aaaa" goes out alone, and a real order number stays unchanged.
    bool lacksNumber = given == "aaaa" && receipt.size() > 10;
    return std::string(given) + std::string(lacksNumber ? Utf::fitting(receipt, 5) : "");
}

static void sendReceipt(Command command, RequestDocument request, std::string_view product,
                        const RequestDocument& proof, std::string_view order) {
    // Kept in the shared purchase before sending, so the product's name is still at hand after
    // this call has returned. The price below comes from the game's own table and not from the
    // store.
    CWebClient::getInstance()->purchase.productId = product;
    SendJsonPacket(command, request.add({{"inAppItemID", product},
                                         {"price", game().getIapInfo_price(product)},
                                         {"verify", proof},
                                         {"marketOrderID", order}}));
}

void CWebClient::requestReceiptConfirm_onestore(std::string_view product, std::string_view appId,
                                                std::string_view signData, std::string_view transaction) {
    // Stored first because orderId reads it in the next line. The resulting order goes into both
    // txid and marketOrderID, so the two agree even when part of the receipt was added.
    purchase.receipt = signData;
    std::string order = orderId(transaction, purchase.receipt);
    sendReceipt(Command::GetOneStorePurchaseVerify, GetSendDoc(), product,
                RequestDocument({{"appid", appId}, {"signdata", signData}, {"txid", order}}), order);
}

void CWebClient::requestReceiptConfirm_google(std::string_view key, std::string_view message,
                                              std::string_view signature, std::string_view product,
                                              std::string_view order) {
    // For this store the signature plays the part of the receipt, so it is also what tells "aaaa"
    // orders apart.
    purchase.receipt = signature;
    sendReceipt(Command::GetAOSPurchaseVerify, GetSendDoc(), product,
                RequestDocument({{"aipKey", key}, {"message", message}, {"signature", signature}}),
                orderId(order, purchase.receipt));
}

void CWebClient::requestReceiptConfirm_apple(std::string_view product, std::string_view receipt,
                                             std::string_view order) {
    purchase.receipt = receipt;
    // Here the order is passed on as given, without orderId, and the saved "OTP" and the player's
    // level go along.
    sendReceipt(Command::GetIOSPurchaseVerify,
                GetSendDoc({{"OTP", Settings::getText("OTP")}, {"level", game().GetLevel()}}), product,
                RequestDocument({{"itemID", product}, {"receiptData", receipt}}), order);
}

void CWebClient::requestReceiptConfirm_cc(std::string_view product, std::string_view transaction) {
    sendReceipt(Command::GetCCPlayPurchaseVerify, GetSendDoc(), product,
                RequestDocument({{"transactionNo", transaction}}), orderId(transaction, purchase.receipt));
}

void CWebClient::ReqOneStorePurchaseVerifyRemainTran() {
    // Relies on saved settings and not on the member purchase, so it can ask about a transaction
    // that is no longer held in memory.
    SendJsonPacket(Command::GetOneStorePurchaseVerifyRemainTran,
                   RequestDocument({{"LoginKey", loginKey},
                                    {"date", Settings::getText("OTP_TIME")},
                                    {"appID", Deployment::text("secondStoreAppId")},
                                    {"tid", Settings::getText("OTP")}}));
}

void CWebClient::requestDasQuinPurchaseList() { sendQuery(Command::GetDasQuinPurchaseInfoList); }

void CWebClient::requestVerifyDasQuinPurchase(int64_t purchaseKey) {
    SendDataPacket(Command::GetDasQuinPurchaseVerify, RequestRecord().i64(purchaseKey));
}

// ---- The end

static std::string digitsOf(std::string price) {
    constexpr std::string_view won = "₩";
    // The won sign takes more than one byte in UTF-8, so it is cut out by its full length, again
    // and again until none is left; commas go afterwards. "₩1,200" becomes "1200", while other
    // signs and decimal points stay.
    for (size_t at; (at = price.find(won)) != std::string::npos;) price.erase(at, won.size());
    std::erase(price, ',');
    return price;
}

void CWebClient::payProduct(std::string_view productId, std::string_view order) {
    IAP_PRODUCT_INFO product = game().getIapInfo(productId);
    // OneStore purchases are reported under the product id as it came in, those of other stores
    // under the item id from the table.
    std::string code = marketType == MarketType::OneStore ? std::string(productId) : product.itemId;
    // Only the live server reports to Adbrix, so purchases on other servers stay out of its
    // figures.
    if (serverType == ServerType::Live) adbrix_purchase(order, code, digitsOf(product.price));

    // requestReceiptConfirm_cc reads this field without setting it, so a finished purchase must
    // not leave its receipt behind for the next order.
    purchase.receipt.clear();
    initOTP();
}

void CWebClient::initOTP() {
    // The setting is emptied later and not during this call, so code that runs straight after
    // initOTP can still read the old value. The lambda captures nothing and does not depend on the
    // client object.
    Director::runLater([] { Settings::save("OTP", ""); });
}

// Without its name, the store might settle one that was never delivered.
void CWebClient::consumeProduct(std::string_view product) {
    if (!product.empty()) iap_consume(product);
}

void CWebClient::iap_errorPopup(StoreError error) {
    // Comes before the choice below, so the purchase is ended for a passing error as well as for a
    // final one.
    endPurchase();
    const std::string message = localizable("CWebClient_025");
    // The game goes on below a passing one, so what it asks the server must not be held back.
    if (error == StoreError::Passing) {
        CPopupManager::getInstance()->showWarningPopup(message);
        return;
    }
    // Any other error puts the whole game into the network error state and shows the farewell
    // alert, so play does not continue as it does after a passing one.
    GameStatus = G_STATUS_NETWORK_ERROR;
    backKey().showNetworkErrorPop(Utility::EAlertType::Farewell, message);
}

void CWebClient::iap_connectFailPopup() {
    // Ends the purchase before the notice appears, so requestOTP can simply return this call when
    // the store cannot be used.
    endPurchase();
    showNoticeAlert(localizable("kelMorPopViewLayer_158"))->setName("iapConnectFailPopup");
}
