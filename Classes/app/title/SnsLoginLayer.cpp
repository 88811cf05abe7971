/*
 * Takes the player through a sign-in on the title and then gives control back to it. `checkLogin`
 * goes on with an account that is already there, and otherwise opens the selector or starts the
 * edition's own channel through `login`. The way back is `connectServer`, which sends the title on
 * to the server, or `returnToTitle`, which has it draw its login button again. Both take this
 * layer off the title first, so the next sign-in works with a new one. The static methods need no
 * layer, because they work on the device's channels, the server client and the game's state.
 */
#include "Classes/app/title/SnsLoginLayer.h"

#include "Classes/app/BackManager.h"
#include "Classes/app/purchases/PurchaseRecovery.h"
#include "Classes/app/purchases/PurchaseScreens.h"
#include "Classes/app/title/kelMorMenuScene.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "device/ActivityCalls.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

namespace {

constexpr std::string_view selectorName = "loginSelector";
constexpr size_t shortestAccountId = 5;

int ownChannel() { return CWebClient::getInstance()->getPlatformType(); }

/// Facebook's account alone never logs in by itself.
bool hasAccountToLogInWith() {
    return checkGooglePlaySignIn() || checkKakaoOpen() || check_cc_login() || check_dasquin_login() ||
           check_uc_login() || check_360_login();
}

}  // namespace

RefPtr<SnsLoginLayer> SnsLoginLayer::create() {
    auto layer = make<SnsLoginLayer>();
    layer->setName(nodeName);
    return layer;
}

// Null while the layer hangs on nothing or on some other node, so callers test it before use.
kelMorMenuScene* SnsLoginLayer::title() const { return dynamic_cast<kelMorMenuScene*>(parent()); }

void SnsLoginLayer::drawLoginButton() {
    if (title()) title()->drawLoginButton();
}

void SnsLoginLayer::removeSelf() {
    closeLoginSelector(Redraw::No);
    removeFromParent();
}

// ---- Signing in

bool SnsLoginLayer::getLoginState() { return checkFacebookLogin() || hasAccountToLogInWith(); }

void SnsLoginLayer::checkLogin() {
    // Facebook's account isn't counted here. A player who has that one alone goes on to the
    // selector or to `login`, which turns his channel into `LoginButton`.
    if (hasAccountToLogInWith()) return connectServerWithSetID();
    if (ownChannel() == Channel::None) return showLoginSelector();
    login(ownChannel());
}

void SnsLoginLayer::login(int channel) {
    // With one of these two signed in, no second sign-in starts: `GooglePlay` (2) becomes
    // `LoginButton` (5), and the title draws its button. A guest keeps his choice.
    if (channel != Channel::Guest && (checkFacebookLogin() || checkGooglePlaySignIn())) channel = Channel::LoginButton;
    // Closes for 2 and for 4 to 9. `Facebook` (1) and `GooglePlayOverSelector` (3) leave the
    // selector open behind their sign-in.
    bool closesSelector = channel == Channel::GooglePlay || (channel >= Channel::Guest && channel <= Channel::SecondCc);
    if (closesSelector) closeLoginSelector(Redraw::No);

    switch (channel) {
        case Channel::Facebook:
            return facebook_login();
        case Channel::GooglePlay:
        case Channel::GooglePlayOverSelector:
            return googlePlay_signIn();
        case Channel::Guest:
            if (title()) title()->drawGuestLoginPopup();
            return;
        case Channel::LoginButton:
            return drawLoginButton();
        case Channel::Kakao:
            return kakao_login();
        case Channel::Cc:
        case Channel::SecondCc:
            return cc_login(Settings::getBool("isNotAutoLogin_cc"));
        case Channel::DasQuin:
            return dasquin_login(Settings::getBool("isNotAutoLogin_cc"));
        default:
            return;
    }
}

void SnsLoginLayer::connectServerWithSetID() {
    // A saved id wins over what the channel says now, so a change of account needs KM_KA_ID
    // emptied first. A guest passes without any id, and the client then gets the empty text.
    if (Settings::getText("KM_KA_ID").empty() && !Settings::getBool("isGuestMode")) {
        std::string account = getSnsID();
        // An empty id fails here too. Four characters end in the farewell alert with nothing saved
        // and no connection scheduled; five are enough.
        if (account.size() < shortestAccountId) {
            backKey().aborted = false;
            return backKey().showNetworkErrorPop(Utility::EAlertType::Farewell, localizable("CWebClient_026"));
        }
        Settings::save("KM_KA_ID", account);
    }
    CWebClient::getInstance()->m_KakaoID = Settings::getText("KM_KA_ID");
    scheduleOnce("connectServer", 1, {this, &SnsLoginLayer::connectServer});
}

void SnsLoginLayer::endSignIn() {
    // A channel may know the player a moment later. One that never does isn't asked in every frame.
    constexpr float pause = 1;
    getLoginState() ? returnToTitle() : scheduleOnce("returnToTitle", pause, {this, &SnsLoginLayer::returnToTitle});
}

void SnsLoginLayer::returnToTitle() {
    // Fetched before `removeSelf`, after which the layer has no parent to ask and may itself be
    // destroyed. Nothing below that call may use a member.
    kelMorMenuScene* menu = title();
    removeSelf();
    // The title may need a sign-in again right away. Since this layer has left, `channels()` then
    // adds a fresh one instead of finding the old.
    if (menu) menu->drawLoginButton();
}

void SnsLoginLayer::connectServer() {
    kelMorMenuScene* menu = title();
    removeSelf();
    if (menu) menu->connectServer();
}

// ---- The selector

bool SnsLoginLayer::isSelectorShown() const { return childByName(selectorName); }

void SnsLoginLayer::showLoginSelector() {
    // A publisher's edition knows one channel only.
    if (ownChannel() >= Channel::Kakao && ownChannel() <= Channel::Sdk360) return drawLoginButton();
    // A second selector would bear the same name, and closing takes away just one.
    if (isSelectorShown()) return;

    auto selector = ColorLayer::create({0, 0, 0, 190});
    addChild(selector, 0, std::string(selectorName));
    TouchListener* touches = selector->addTouchListener();
    // The dark layer claims each touch and passes none on, so what lies under it on the title
    // can't be pressed meanwhile.
    touches->swallows = true;
    touches->began = [] { return true; };

    SetButton(selector, "social_google.png", {this, [this] { login(ownChannel()); }},
              {.name = "AccountButton", .x = 532, .y = 401, .z = frontZ});
    // `login` closes the selector before the title asks its question, so declining has to bring
    // the title's button back.
    SetButton(selector, "social_guest.png", {this, [this] { login(Channel::Guest); }},
              {.name = "GuestButton", .x = 748, .y = 401, .z = frontZ});
    // Opening the selector took "Touch to Start" off the title. Without the redraw there would be
    // nothing left to touch.
    SetButton(selector, "sns_close.png", {this, [this] { closeLoginSelector(Redraw::Yes); }},
              {.name = "CloseButton", .x = 1216, .y = 669, .z = frontZ});
    _putStr(selector, center, 258, localizable("snsLoginLayer_000"), Style::outlined.sized(35));
}

void SnsLoginLayer::closeLoginSelector(Redraw redraw) {
    if (Node* selector = childByName(selectorName)) selector->removeFromParent();
    if (redraw == Redraw::Yes && title()) title()->drawLoginSelectorButton();
}

// ---- The account

void SnsLoginLayer::logout() {
    // One call signs out of two channels at most: Facebook or else Google Play, and after that the
    // first of the others that has an account.
    if (checkFacebookLogin())
        facebook_logout();
    else if (checkGooglePlaySignIn())
        googlePlay_signOut();

    if (checkKakaoOpen()) return kakao_logout();
    if (check_cc_login()) return cc_logout();
    if (check_dasquin_login()) return dasquin_logout();
    if (check_360_login()) sdk360_logout();
}

void SnsLoginLayer::guest2Member() {
    CWebClient* client = CWebClient::getInstance();
    // The client holds the new identity before the request is made. The saved KM_KA_ID and
    // isGuestMode aren't touched by this method itself.
    client->isGuest = false;
    client->m_KakaoID = getSnsID();
    client->Guest2Member();
}

void SnsLoginLayer::restartGame() {
    // Put off so that the caller has returned before the restart begins, even if it belongs to a
    // node that the restart takes down.
    Director::runLater([] { CPopupManager::getInstance()->restart(); });
}

std::string SnsLoginLayer::getServerCode() {
    return CWebClient::getInstance()->serverType == ServerType::Live ? "qdrv1" : "qdrv999";
}

// ---- The publisher's store

void SnsLoginLayer::afterDasquinIapBuy() {
    forgetOpenPurchase();
    // The callback captures nothing, so it doesn't matter whether the title or this layer still
    // exists when the answer comes. It goes by `delivered` alone and leaves the number unread.
    game().handleVerifyDasQuinPurchaseList([](int, bool delivered) {
        // Comes first for both outcomes: the player has stopped waiting, whether he is warned or
        // shown his goods.
        endPurchase();
        if (!delivered) {
            showPendingPurchaseButton(true);
            CPopupManager::getInstance()->showWarningPopup(localizable("CWebClient_015"));
            return;
        }
        forgetOpenPurchase();
        // The product is taken from `remainNotice`, which must describe this purchase by now. The
        // answer of `showPurchase` can be dropped, because the village tells of a success that no
        // open screen could show.
        showPurchase(game().getIapInfo(game().remainNotice.productNumber));
    });
}
