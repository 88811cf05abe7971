#include "Classes/common/popups/Popup.h"

#include "Classes/app/BackManager.h"

bool Popup::initWithDim(uint8_t opacity) {
    setTouchEnable(true);
    return initWithColor({0, 0, 0, opacity});
}

void Popup::close() {
    if (closed_) return;
    closed_ = true;
    RefPtr<Popup> self(this);
    closing();
    if (!backKey().forget(this)) takeCodeAway();
    removeFromParent();
}

void Popup::onEnter() {
    closed_ = false;
    ColorLayer::onEnter();
}

void Popup::cleanup() {
    backKey().forget(this);
    ColorLayer::cleanup();
}
