#include "Classes/shop/ShopFrame.h"

#include "Classes/common/drawing/Place.h"
#include "Classes/common/drawing/Touching.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cmath>

bool ShopFrame::onTouchBegan(Touch& touch) {
    if (!isOpen) return false;
    scrollSteps_.clear();
    touchMoved_ = false;
    lastTouch_ = touch.position();
    touchZone_ = lastTouch_.y > MidY + 200 ? Zone::Above : lastTouch_.y < MidY - 240 ? Zone::Below : Zone::List;
    if (touchZone_ == Zone::List && !isLoading_) contentLayer_->stopAllActions();
    return true;
}

void ShopFrame::onTouchMoved(Touch& touch) {
    constexpr float shortestDrag = 10;
    if (touchZone_ != Zone::List || !isOpen || isLoading_) return;
    Vec2 left = lastTouch_ - touch.position();
    if (!touchMoved_ && std::abs(left.x) < shortestDrag && std::abs(left.y) < shortestDrag) return;
    touchMoved_ = true;
    contentLayer_->setPosition(contentLayer_->position() - Vec2{left.x, 0});
    lastTouch_ = touch.position();
    scrollSteps_.push_back(whole(left.x));
}

void ShopFrame::onTouchEnded(Touch&) {
    if (touchZone_ != Zone::List || !isOpen || isLoading_) return;
    // A mere touch has stopped the list on its way.
    touchMoved_ ? RevisionViewLayer() : glideTo(positions_[page()], 1);
}

/// Lets the list run out, and come to rest with a good at its left edge.
void ShopFrame::RevisionViewLayer() {
    Glide glide = glideAfter(scrollSteps_, whole(contentLayer_->position().x), step(), endOfList());
    glideTo(glide.target, glide.seconds);
}

void ShopFrame::glideTo(int x, float seconds) {
    rememberPosition(x);
    contentLayer_->run(act::ease(Ease::ExponentialOut, act::moveTo(seconds, {static_cast<float>(x), 0})));
}

int ShopFrame::endOfList() const { return std::min(Width - 190 - step() * iconCount_, 0); }
