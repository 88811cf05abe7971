/*
 * Turns the touches of one finger into sideways scrolling of the shop's list. A touch stops the
 * list, moves shift it and are collected in `scrollSteps_`, and the release lets it glide on from
 * those steps. A touch without a drag sends it back to the remembered position.
 */
#include "Classes/shop/ShopFrame.h"

#include "Classes/common/drawing/Place.h"
#include "Classes/common/drawing/Touching.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cmath>

static bool isOnList(Vec2 point) { return point.y >= MidY - 240 && point.y <= MidY + 200; }

bool ShopFrame::onTouchBegan(Touch& touch) {
    if (!isOpen) return false;
    // Beside the list the touch is still claimed, but the followed finger stays the same.
    if (!isOnList(touch.position())) return true;
    finger_ = touch.id();
    scrollSteps_.clear();
    lastTouch_ = touch.position();
    // While a page loads, its pending `TabAction` hangs on this node and could be dropped with the
    // other actions.
    if (!isLoading_) contentLayer_->stopAllActions();
    return true;
}

bool ShopFrame::follows(const Touch& touch) const {
    return touch.id() == finger_ && isOnList(touch.start()) && isOpen && !isLoading_;
}

void ShopFrame::onTouchMoved(Touch& touch) {
    constexpr float shortestDrag = 10;
    if (!follows(touch)) return;
    Vec2 left = lastTouch_ - touch.position();
    // `lastTouch_` stays put until the drag begins, so small moves add up: 4, 4 and 4 make 12 and
    // start it.
    if (!touchMoved_ && std::abs(left.x) < shortestDrag && std::abs(left.y) < shortestDrag) return;
    touchMoved_ = true;
    contentLayer_->setPosition(contentLayer_->position() - Vec2{left.x, 0});
    lastTouch_ = touch.position();
    scrollSteps_.push_back(whole(left.x));
}

void ShopFrame::onTouchEnded(Touch& touch) {
    if (!follows(touch)) return;
    // A mere touch has stopped the list on its way.
    std::exchange(touchMoved_, false) ? RevisionViewLayer() : glideTo(positions_[page()], 1);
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

// Never above 0, so goods that fit on the screen do not scroll.
int ShopFrame::endOfList() const { return std::min(Width - 190 - step() * iconCount_, 0); }
