/*
 * Sets up the nodes that are as large as the window, and makes a layer's touch listener only when
 * it is first needed.
 */
#include "engine/scene/Layer.h"

#include "engine/scene/Director.h"

RefPtr<Layer> Layer::create() { return make<Layer>(); }

Layer::Layer() {
    setContentSize(Director::size);
    setAnchor({0.5f, 0.5f});
    setCornerAtPosition(true);
}

TouchListener* Layer::touchListener() {
    if (!touches_) {
        touches_ = addOwnTouchListener();
        touches_->enabled = false;
        touches_->swallows = true;
        // The handlers are virtual, so these member pointers reach a subclass's overrides.
        touches_->began = {this, &Layer::onTouchBegan};
        touches_->moved = {this, &Layer::onTouchMoved};
        touches_->ended = {this, &Layer::onTouchEnded};
        touches_->cancelled = {this, &Layer::onTouchCancelled};
    }
    return touches_;
}

void Layer::setTouchEnabled(bool enabled) {
    // Switching off a layer that has no listener yet doesn't make one.
    if (enabled || touches_) touchListener()->enabled = enabled;
}

bool Layer::isTouchEnabled() const { return touches_ && touches_->enabled; }

RefPtr<Scene> Scene::create() { return make<Scene>(); }

Scene::Scene() {
    setContentSize(Director::size);
    setAnchor({0.5f, 0.5f});
    setCornerAtPosition(true);
}
