/*
 * Ties a pop-up's life on screen to its entry in the back key's list.
 */
#include "Classes/common/popups/Popup.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"

bool Popup::initWithDim(uint8_t opacity) {
    setTouchEnable(true);
    return initWithColor({0, 0, 0, opacity});
}

void Popup::show(Node* parent, int z, BackCode code) {
    if (code != BackCode::None) backKey().pushPopup(this, code);
    parent->addChild(this, z, z);
}

void Popup::close() {
    if (closed_) return;
    closed_ = true;
    // Callbacks and the removal may drop the last other reference, so this one keeps the object
    // alive to the end.
    RefPtr<Popup> self(this);
    closing();
    backKey().forget(this);
    removeFromParent();
}

void Popup::onEnter() {
    closed_ = false;
    ColorLayer::onEnter();
}

void Popup::cleanup() {
    // Also reached when the pop-up goes without close.
    backKey().forget(this);
    sheets_.unload();
    ColorLayer::cleanup();
}
