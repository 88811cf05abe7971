/*
 * Watches the player and the connection while its scene is shown. A tick each second sends a
 * keep-alive after a minute of silence, and a single timer of half an hour, which a touch starts
 * anew, ends the session. Because timers rest in the background, a return compares clock times
 * instead. Both ways lead through `idleTimeIsUp` to the logout, which stops the watching before it
 * offers a restart.
 */
#include "Classes/app/CTopmostLayer.h"

#include "Classes/app/GameApplication.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/social/chat/ChatManager.h"
#include "engine/base/Clock.h"
#include "engine/draw/Pictures.h"

namespace Utility {

namespace {

constexpr float keepAliveSeconds = 60;
constexpr int idleSeconds = 1800;
constexpr std::string_view idleCheck = "IdleTimeCheckCallback";
constexpr int alertZAndTag = 1000;

}  // namespace

RefPtr<CTopmostLayer> CTopmostLayer::create() {
    Pictures::addSheet("LayoutText.plist");
    Pictures::addSheet("EffectLayer_Texture_01.plist");
    return make<CTopmostLayer>();
}

void CTopmostLayer::onEnter() {
    Layer::onEnter();
    // After the logout the layer must not keep a session alive that has ended, even if its scene
    // is entered again.
    if (loggedOut_) return;
    foregroundListener_ =
        Events::listen(GameApplication::willEnterForeground, {this, &CTopmostLayer::didReturnToForeground});
    activityListener_ = addTouchListener();
    activityListener_->kind = TouchListener::Kind::First;
    // The comma expression answers false, so the touch is noticed but not claimed, and what lies
    // below can still have it.
    activityListener_->began = {this, [this] { return startIdleTime(), false; }};
    startIdleTime();
    schedule("KeepAliveTime", 1, {this, &CTopmostLayer::KeepAliveTime});
}

void CTopmostLayer::onExit() {
    Layer::onExit();
    stopWatching();
}

void CTopmostLayer::stopWatching() {
    unscheduleAll();
    // The handle is zeroed as it is used, because `onExit` comes here a second time after a
    // logout.
    Events::remove(std::exchange(foregroundListener_, 0));
    if (activityListener_) removeTouchListener(activityListener_);
    activityListener_ = nullptr;
}

void CTopmostLayer::KeepAliveTime(float seconds) {
    // The count lies in the game's data and not in the layer, so a change of scene doesn't set it
    // back.
    float& silence = game().keepAliveTime;
    silence += seconds;
    if (silence <= keepAliveSeconds) return;
    silence = 0;
    CWebClient::getInstance()->SendKeepAlive();
}

// ---- The player is away

void CTopmostLayer::startIdleTime() {
    idleStart_ = Clock::microseconds();
    unschedule(idleCheck);
    scheduleOnce(idleCheck, idleSeconds, {this, &CTopmostLayer::idleTimeIsUp});
}

void CTopmostLayer::idleTimeIsUp() {
    // Auto-hunting goes on without touches, so it earns another full half hour instead of a
    // logout.
    if (game().getAutoHunting()) return startIdleTime();
    logoutFromServer();
}

/// Timers rest in the background.
void CTopmostLayer::didReturnToForeground() {
    // Idle time before and during the absence adds up: 600 seconds untouched and 1300 away make
    // 1900, which ends the session. Below 1800 the return itself counts as activity.
    if ((Clock::microseconds() - idleStart_) / 1'000'000 >= idleSeconds) return idleTimeIsUp();
    startIdleTime();
}

void CTopmostLayer::logoutFromServer() {
    loggedOut_ = true;
    stopWatching();
    CWebClient::getInstance()->AuthLogOut();
    ChatManager::getInstance()->closeForGood();
    // Of a session that is lost, another message tells already, or is about to.
    if (!game().networkErrorFlag) drawWaitingAlert();
}

void CTopmostLayer::drawWaitingAlert() {
    // The alert gets neither title nor message, since its text is drawn below as pictures.
    CAlertPopupLayer* alert = CAlertPopupLayer::show(EAlertType::Notice, "", this, alertZAndTag);
    alert->setTitle("");
    alert->setOKCallback(&SnsLoginLayer::restartGame);
    alert->setOKButtonLook("ui_btn_common_pop_bg04.png", 250);
    alert->setOKButtonCaption("ui_waiting_info_btn_text_01.png");

    int middle = whole(alert->height() / 2);
    drawSprite(alert, "ui_waiting_info_text_01.png", {.y = middle + 210});
    drawSprite(alert, "ui_waiting_info_text_02.png", {.y = middle + 40});
}

}  // namespace Utility
