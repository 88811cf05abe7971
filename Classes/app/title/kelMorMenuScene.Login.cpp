/*
 * Leads the player from the title's first button to the version check with the server.
 * `checkLoginMode` picks the entry: a choice of channel, a button that logs in, or a sign-in
 * without any touch. A touch on the login button runs `doLoginSeq`, which sends guests straight to
 * `checkVersion` and others through `SnsLoginLayer`, whose `connectServer` comes back to the one
 * here. `touchLogin_` carries the player's consent to be a guest from the question to that
 * decision. `offerLoginAgain` undoes a started login and returns to the button.
 */
#include "Classes/app/title/kelMorMenuScene.h"

#include "Classes/app/GameStatus.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/services/Settings.h"

#include <algorithm>

namespace {

// Also the mark by which `removeTouchToStart` knows its nodes: any other child of the title at
// this z would be removed with them, unless it has the Kakao button's tag.
constexpr int buttonZ = 1'000'000;
constexpr int buttonY = 140;
constexpr int touchAreaTag = 1;
constexpr int kakaoTag = 1000;
constexpr const char* selectorText = "LoginSelectorButton";
constexpr const char* loginText = "TouchScreen";
constexpr TextStyle invitation{.size = 35, .outline = black, .kerning = 3};

/// The edition without a channel of its own, whose players all begin as guests.
constexpr int guestsOnly = 12;

bool isEdition(std::initializer_list<int> channels) {
    return std::ranges::count(channels, CWebClient::getInstance()->getPlatformType()) > 0;
}

/// All of its players sign in: nobody is a guest.
bool isPublishersEdition() { return isEdition({Channel::Cc, Channel::DasQuin, Channel::SecondCc, Channel::Uc}); }

void removeTouchToStart(Node* title) {
    for (Node* child : title->children())
        if (child->zOrder() == buttonZ && child->tag() != kakaoTag) child->removeFromParent();
}

}  // namespace

void kelMorMenuScene::checkLoginMode() {
    if (isEdition({Channel::Kakao, Channel::Cc, Channel::Uc, Channel::DasQuin})) {
        Settings::save("isShowLoginSelector", true);
    } else if (!Settings::getBool("isFirstLoginCheck")) {
        // Until isFirstLoginCheck is set, an id from before is dropped. `connectServerWithSetID`
        // asks the channel for an id just when none is saved, so a leftover would win over the
        // account chosen now.
        Settings::save("KM_KA_ID", "");
        return drawLoginSelectorButton();
    }
    if (isEdition({Channel::Kakao}) || isPublishersEdition()) Settings::save("isGuestMode", false);
    // Kakao's players and known guests get a button to touch. Whoever is left goes to his channel
    // at once.
    if (isEdition({Channel::Kakao}) || Settings::getBool("isGuestMode")) return drawLoginButton();
    startPlatformLogin();
}

SnsLoginLayer* kelMorMenuScene::channels() {
    // The layer removes itself when a sign-in is through, so it is looked up or made anew on each
    // call. A pointer to it shouldn't be kept.
    if (!childByName(SnsLoginLayer::nodeName)) addChild(SnsLoginLayer::create());
    return child<SnsLoginLayer>(SnsLoginLayer::nodeName);
}

void kelMorMenuScene::startPlatformLogin() { channels()->checkLogin(); }

// ---- What the player touches

void kelMorMenuScene::drawTouchToStart(const char* textName, const char* buttonName, MenuItem::Function touched) {
    // The selector's and the login's button share one place, and the new one replaces whichever
    // was there.
    removeTouchToStart(this);
    Label* text = _putStr(this, MidX, buttonY, "Touch to Start", invitation, buttonZ);
    text->setName(textName);
    text->run(doFadeRepeat(100, 255, 1, 0.5f));

    MenuItem* area = SetButton(this, "ui_btn_login.png", std::move(touched),
                               {.name = buttonName, .z = buttonZ, .tag = touchAreaTag, .press = Press::Nothing});
    // Each factor is the wanted size over the picture's: a picture 200 wide that has to cover 800
    // gets 4. The area takes the full height and all but 500 of the width, and stays invisible
    // while it takes touches.
    area->setScale((Width - 500) / area->width(), Height / area->height());
    area->setOpacity(0);
}

void kelMorMenuScene::drawLoginSelectorButton() {
    if (isEdition({guestsOnly})) {
        Settings::save("isShowLoginSelector", true);
        return drawLoginButton();
    }
    auto openSelector = [this] {
        removeTouchToStart(this);
        channels()->showLoginSelector();
    };
    drawTouchToStart(selectorText, "SelectorButton", {this, openSelector});
}

void kelMorMenuScene::drawLoginButton() {
    // There is no channel to sign in to, so `doLoginSeq` must come out as guest whatever the
    // channels answer.
    if (isEdition({guestsOnly})) touchLogin_ = true;
    bool isSignedIn = SnsLoginLayer::getLoginState();
    // No button here, since a touch could lead nowhere. The channel's answer reaches `endSignIn`,
    // which comes back to this method, and so it goes round until somebody is signed in.
    if (!isSignedIn && isPublishersEdition()) return startPlatformLogin();
    if (!isSignedIn && !touchLogin_ && isEdition({Channel::Kakao}))
        return Settings::getText("KM_KA_ID").empty() ? drawKakaoButton() : startPlatformLogin();

    auto logIn = [this](Node* button) {
        game().PlayEffect(Effect::Button);
        childByName(loginText)->setVisible(false);
        // Hidden and disabled before the login starts, so that a second touch can't start another.
        // `doLoginSeq` stays last: with Facebook alone signed in it can lead back to
        // `drawLoginButton`, which replaces this text and button.
        static_cast<MenuItem*>(button)->setEnabled(false);
        doLoginSeq();
    };
    drawTouchToStart(loginText, "LoginButton", {this, logIn});
}

void kelMorMenuScene::drawKakaoButton() {
    if (childByName("kakaoBtn")) return;
    auto signIn = [this] {
        removeChildByTag(kakaoTag);
        startPlatformLogin();
    };
    // The name goes to the button's parent, because that is the title's own child, which the check
    // at the top looks for.
    SetButton(this, "kakao_btn.png", {this, signIn},
              {.name = "KakaoButton", .y = buttonY, .z = buttonZ, .tag = kakaoTag})
        ->parent()
        ->setName("kakaoBtn");
}

void kelMorMenuScene::drawGuestLoginPopup() {
    using Utility::CAlertPopupLayer;
    CAlertPopupLayer* question =
        CAlertPopupLayer::show(Utility::EAlertType::Question, localizable("CAttendanceRewardPopupLayer_001"));
    auto agree = [this] {
        // Set before the button is drawn, because `drawLoginButton` reads it: in Kakao's edition
        // it would otherwise ask for a sign-in. The guest still has to touch the screen to log in.
        touchLogin_ = true;
        drawLoginButton();
    };
    auto decline = [this] {
        touchLogin_ = false;
        drawLoginSelectorButton();
    };
    question->setOKCallback({this, agree});
    question->setCancelCallback({this, decline});
}

// ---- To the server

void kelMorMenuScene::doLoginSeq() {
    const bool isSignedIn = SnsLoginLayer::getLoginState();
    if (!isSignedIn && isPublishersEdition()) return offerLoginAgain();
    // From here on the back key no longer offers to leave, until `offerLoginAgain` clears this.
    isLoginStarted_ = true;
    // Signed in without consent to be a guest gives a member; the other three combinations give a
    // guest.
    bool asGuest = touchLogin_ || !isSignedIn;
    CWebClient::getInstance()->isGuest = asGuest;
    Settings::save("isGuestMode", asGuest);
    asGuest ? checkVersion() : startPlatformLogin();
}

void kelMorMenuScene::connectServer() {
    if (isPublishersEdition() && !SnsLoginLayer::getLoginState()) return offerLoginAgain();
    // Needed although `doLoginSeq` sets it too: `checkLoginMode` can start a sign-in that gets
    // here without it.
    CWebClient::getInstance()->isGuest = false;
    checkVersion();
}

void kelMorMenuScene::offerLoginAgain() {
    isLoginStarted_ = false;
    CWebClient::getInstance()->m_KakaoID.clear();
    drawLoginButton();
}

void kelMorMenuScene::checkVersion() {
    // The intro has used this up, and the nickname pop-up needs it again. The phase changes in the
    // same call, before the next frame could draw the intro a second time.
    onceDone_ = false;
    // Set before the request, so that it can't overwrite a phase that the reply sets.
    // `updateFrame` does nothing in this one.
    GameStatus = G_STATUS_LOGIN;
    CWebClient::getInstance()->VersionCheck();
}
