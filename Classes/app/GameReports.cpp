/*
 * Turns what the activity reports into changes of the game's state. Sign-in reports are judged by
 * the player id in the web client: depending on it, a login goes on, a guest becomes a member, or
 * the game restarts for another player. Purchases become entries in the receipt queue, each with a
 * function that sends its request when its turn comes. The remaining reports are handed to the
 * pop-ups, the chat or the latest device request.
 */
#include "Classes/app/GameReports.h"

#include "Classes/app/BackManager.h"
#include "Classes/app/CPlatformMessageSender.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/purchases/PurchaseScreens.h"
#include "Classes/app/purchases/ReceiptQueue.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/social/chat/ChatManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "device/ActivityCalls.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

namespace {

// The title is recognised by the name of a child in the running scene. Null means that the player
// is elsewhere, or that no scene runs.
Node* runningTitle() {
    Node* scene = Director::runningScene();
    return scene ? scene->childByName("kelMorMenuScene") : nullptr;
}

SnsLoginLayer* loginLayer() {
    Node* title = runningTitle();
    return title ? title->child<SnsLoginLayer>(SnsLoginLayer::nodeName) : nullptr;
}

/// Publishers' channels sign in without a question, unless the player has signed out.
void askAtNextSignIn(bool asks) {
    // On other channels the setting stays untouched, whatever `asks` says.
    int channel = CWebClient::getInstance()->getPlatformType();
    if (channel == Channel::Cc || channel == Channel::DasQuin || channel == Channel::Uc || channel == Channel::Sdk360)
        Settings::set("isNotAutoLogin_cc", asks);
}

/// For another player, and at once: what is reported next is his.
void beginAnew() {
    // Wipes what was remembered of the last player before the restart, which would otherwise find
    // the old guest marks and id.
    for (const char* key : {"isGuestMode", "isGuestModePopup", "isFirstLoginCheck", "Agreed_UserDefaultKey"})
        Settings::set(key, false);
    Settings::set("KM_KA_ID", "");
    CPopupManager::getInstance()->restart();
}

}  // namespace

// ---- Signing in and out

void GameReports::afterLogin() {
    const std::string account = getSnsID();
    const std::string& player = CWebClient::getInstance()->m_KakaoID;
    askAtNextSignIn(false);
    // The order of the cases matters. With player "A" signed in, a report of "A" or of an empty
    // account changes nothing, and "B" restarts the game. Without a player id but with a game
    // scene, a guest is turned into a member, and anyone else starts anew.
    if (player.empty() && !game().gameScene) {  // no login has begun
        Settings::set("KM_KA_ID", account);
        if (SnsLoginLayer* layer = loginLayer()) layer->endSignIn();
    } else if (account.empty() || account == player) {
        return;  // channels repeat themselves, for instance whenever the app comes back
    } else if (player.empty() && Settings::getBool("isGuestMode")) {
        SnsLoginLayer::guest2Member();
    } else {
        beginAnew();
    }
    Settings::flush();
}

void GameReports::loginFailed() {
    if (SnsLoginLayer* layer = loginLayer()) layer->showLoginSelector();
}

void GameReports::afterLogout() {
    CWebClient* client = CWebClient::getInstance();
    // Remembers whether there was a player and clears the id in one step. A later `afterLogin`
    // compares with this id and would take the same account for a mere repetition if it stayed.
    const bool hasBegunToLogIn = !std::exchange(client->m_KakaoID, "").empty();
    client->isGuest = true;
    Settings::set("platformType", 0);
    askAtNextSignIn(true);
    // On the title, before a login has begun, there is nothing to restart, so only the button
    // goes. A guest plays on and gets the login button in the village. Anyone else starts anew.
    if (Node* title = runningTitle(); title && !hasBegunToLogIn) {
        if (Node* button = title->childByName("logoutButton")) button->removeFromParent();
    } else if (Settings::getBool("isGuestMode")) {
        if (kelMorUILayer* hud = game().uiLayer) hud->drawPlatformLoginBtn();
    } else {
        beginAnew();
    }
    Settings::flush();
}

// ---- The store

void GameReports::initIapPrice() { game().setIapInfoList(); }

void GameReports::setIapPrice(const std::string& product, const std::string& price) {
    game().setIapPriceList(product, price);
}

void GameReports::reqIapAuth(const std::string& key, const std::string& message, const std::string& signature,
                             const std::string& product, const std::string& order) {
    // Copies all five texts, because the queue may call this after the method has returned.
    auto send = [=](Asking&& ask) { ask->requestReceiptConfirm_google(key, message, signature, product, order); };
    ReceiptQueue::getInstance()->add({.product = product, .proof = message + signature + order, .send = send});
}

// Only puts the receipt down; `afterBuy` picks it up for the "cc" store.
void GameReports::setReceiptData(const std::string& receipt) { CWebClient::getInstance()->purchase.receipt = receipt; }

void GameReports::afterBuy(const std::string& product, const std::string& appId, const std::string& signData,
                           const std::string& transaction) {
    CWebClient* client = CWebClient::getInstance();
    // An empty product stands for a purchase that was broken off: nothing is queued, and the
    // purchase is ended.
    if (product.empty()) {
        payProduct(cancelled);
        if (!isBuyingOnPopup()) client->initOTP();
        return;
    }
    // The "cc" store has handed its receipt over just before, and may hand over the next one before this is sent.
    const bool isCcStore = client->marketType == MarketType::CcStore;
    // Taken as a copy now, because the field in the client holds just one receipt at a time.
    const std::string receipt = isCcStore ? client->purchase.receipt : signData;
    auto send = [=](Asking&& ask) {
        if (!isCcStore) return ask->requestReceiptConfirm_onestore(product, appId, receipt, transaction);
        // The request below isn't given the receipt as an argument, so the copy goes back into the
        // client right before it.
        client->purchase.receipt = receipt;
        ask->requestReceiptConfirm_cc(product, transaction);
    };
    ReceiptQueue::getInstance()->add({.product = product, .proof = receipt + transaction, .send = send});
}

void GameReports::payProduct(int32_t step) {
    // Other steps need no reaction here.
    if (step == cancelled) endPurchase();
}

void GameReports::afterDasQuinIAPBuy() {
    // Before the village is there and after the session's end, the login itself asks the server for all that is paid.
    if (game().gameScene && CWebClient::getInstance()->hasSession()) SnsLoginLayer::afterDasquinIapBuy();
}

void GameReports::iapError() { CWebClient::getInstance()->iap_errorPopup(CWebClient::StoreError::Fatal); }
void GameReports::remainPopup() { CWebClient::getInstance()->iap_errorPopup(CWebClient::StoreError::Passing); }

void GameReports::iapFail() {
    endPurchase();  // or the busy indicator would lie over the message
    showNoticeAlert(localizable("snsMan_android_000"));
}

// ---- Everything else

void GameReports::closeNoticePopup() {
    // Later it would load the village a second time.
    if (runningTitle()) GameStatus = G_STATUS_LOADING;
}

void GameReports::setPopupAction(const std::string& action) { game().noticePopupAction(action); }

void GameReports::permissionAlert() {
    // Takes the way of a lost connection, with another type and text, because this too ends in an
    // abort pop-up.
    backKey().showNetworkErrorPop(Utility::EAlertType::Farewell, localizable("snsMan_android_001"));
}

void GameReports::startIntro() { game().permissionIsDue = true; }

void GameReports::reconnectNetwork(int32_t reason) { ChatManager::getInstance()->reconnectChat(reason); }

// The reply isn't cleared after use: a second message reaches the same one until another request
// replaces it.
void GameReports::sendDeviceMessage(const std::string& message) {
    Utility::CPlatformMessageSender::getInstance()->getMessageCallback()(message);
}
