/*
 * Counts the requests that want the busy indicator. The first opens it and raises a touch shield,
 * and the last one to hide schedules the closing of both. The shield is held weakly, since the
 * node tree owns it, and its presence is what isShowing reports.
 */
#include "Classes/common/popups/CPlatform.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/Singleton.h"
#include "device/ActivityCalls.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"

CPlatform* CPlatform::getInstance() { return Singleton<CPlatform>::get(); }

// ---- Busy indicator

void CPlatform::viewIndicate(std::string_view text) {
    if (backKey().aborted) return;
    if (requests_ == 0) {
        // A closing left over from the previous request would otherwise shut the indicator that
        // opens now.
        Director::unschedule(this, "IndicateHide");
        openIndicate(text);
        raiseShield();
    }
    ++requests_;
}

void CPlatform::hideIndicate() {
    // A hide too many must not push the count below zero, or the next request wouldn't find it at
    // 0 and would open nothing.
    if (requests_ > 0) --requests_;
    if (requests_ > 0) return;
    // So that it doesn't flicker between two requests in a row.
    constexpr float delay = 0.25f;
    Director::unschedule(this, "IndicateHide");
    Director::scheduleOnce(this, "IndicateHide", delay, {this, [this] {
                                                             closeIndicate();
                                                             dropShield();
                                                         }});
}

void CPlatform::hideForAll() {
    removeAllreferenceCount();
    hideIndicate();
}

void CPlatform::raiseShield() {
    // It still stands when a new request comes within the closing delay.
    if (shield_) return;
    auto shield = Layer::create();
    shield->setName("TouchShield");
    shield->setTouchEnabled(true);
    Director::topNode()->addChild(shield);
    shield_ = shield;
}

void CPlatform::dropShield() {
    if (shield_) shield_->removeFromParent();
    shield_ = nullptr;
}

// ---- Download bar

void CPlatform::viewDownloadBar() { showDownloadBar(); }
void CPlatform::progressDownloadBar(int percent, std::string_view text) { updateDownloadBar(text, percent); }
void CPlatform::removeDownloadBar() { hideDownloadBar(); }
