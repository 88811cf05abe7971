/*
 * Moves one container, which carries the content and the background, inside the scroll view. A
 * touch becomes either a tap on an item or, once the finger has gone far enough, a drag; its end
 * starts a glide that runs until both axes have settled. Drags and glides place the container
 * through setContainerPosition, which tells the delegate, and then hide the items out of sight.
 * The scrolls asked for by code go round that method and the limits.
 */
#include "Classes/Components/Menu/RScrollViewController.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace {

using Delegate = RScrollViewControllerDelegate;
using Direction = RScrollViewControllerDirection;

// The timers belong to the scroll view, so that they rest while it is off the scene.
constexpr std::string_view pressTimer = "press";
constexpr std::string_view glideTimer = "glide";

constexpr int backgroundZ = 1;
constexpr int contentZ = 2;

// Judges a velocity or the pull of the spring. A velocity below 3 means that the next step is
// below 0.3, as a glide step is a tenth of it.
bool isSlow(float speed) {
    constexpr float settleThreshold = 3;
    return std::abs(speed) < settleThreshold;
}

}  // namespace

RefPtr<RScrollViewController> RScrollViewController::create() { return make<RScrollViewController>(); }

RScrollViewController::RScrollViewController() {
    scrollView_->addChild(container_);
    container_->addChild(content_, contentZ);
    TouchListener* touches = scrollView_->addTouchListener();
    touches->swallows = true;
    touches->began = {this, &RScrollViewController::onTouchBegan};
    touches->moved = {this, &RScrollViewController::onTouchMoved};
    touches->ended = {this, &RScrollViewController::onTouchEnded};
    touches->cancelled = {this, &RScrollViewController::onTouchCancelled};
    touches_ = touches;
}

void RScrollViewController::destroyController() { scrollView_->cleanup(); }

void RScrollViewController::unscheduleAll() {
    scrollView_->unschedule(pressTimer);
    scrollView_->unschedule(glideTimer);
}

void RScrollViewController::tell(void (Delegate::*news)(Vec2), Vec2 point) const {
    if (Delegate* delegate = delegate_) (delegate->*news)(point);
}

// ---- Setting up

void RScrollViewController::setScrollTouchEvent(bool on) {
    if (touches_) touches_->enabled = on;
}

void RScrollViewController::setScrollViewSize(Size size) {
    viewSize_ = size;
    calcScrollingLimitPosition();
}

void RScrollViewController::setScrollViewContentSize(Size size) {
    contentSize_ = size;
    calcScrollingLimitPosition();
}

// A view 600 wide on content 1000 wide gives -400. Content smaller than the view gives 0 and not a
// positive number, so that std::clamp in withinLimits gets its bounds in the right order.
void RScrollViewController::calcScrollingLimitPosition() {
    lowest_ = {std::min(viewSize_.width - contentSize_.width, 0.0f),
               std::min(viewSize_.height - contentSize_.height, 0.0f)};
}

Vec2 RScrollViewController::withinLimits(Vec2 position) const {
    return {std::clamp(position.x, lowest_.x, 0.0f), std::clamp(position.y, lowest_.y, 0.0f)};
}

Vec2 RScrollViewController::alongAxes(Vec2 way) const {
    return {direction_ == Direction::Vertical ? 0 : way.x, direction_ == Direction::Horizontal ? 0 : way.y};
}

// ---- What scrolls

void RScrollViewController::setScrollViewBackgroundLayer(Node* background) {
    if (!background) {
        if (backgroundHolder_) backgroundHolder_->removeFromParent();
        backgroundHolder_ = nullptr;
        return;
    }
    if (!backgroundHolder_) {
        backgroundHolder_ = Layer::create();
        container_->addChild(backgroundHolder_, backgroundZ);
    }
    backgroundHolder_->removeAllChildren();
    backgroundHolder_->addChild(background);
}

// Does nothing while there is no background, so the background has to be set first.
void RScrollViewController::setScrollViewBackgroundOffset(Vec2 offset) {
    if (backgroundHolder_) backgroundHolder_->setPosition(offset);
}

Vec2 RScrollViewController::getScrollViewBackgroundOffset() const {
    return backgroundHolder_ ? backgroundHolder_->position() : Vec2{};
}

void RScrollViewController::addScrollViewItem(RScrollViewItem* item) {
    content_->addChild(item);
    items_.push_back(item);
}

void RScrollViewController::addScrollViewItemVector(const Items& items) {
    for (RScrollViewItem* item : items) addScrollViewItem(item);
}

void RScrollViewController::removeScrollViewItem(RScrollViewItem* item) {
    if (std::erase(items_, item) == 0) return;
    // Otherwise the rest of this touch could still be told to the removed item.
    if (touchedItem_ == item) touchedItem_ = nullptr;
    content_->removeChild(item);
}

void RScrollViewController::removeAllScrollViewItem() {
    touchedItem_ = nullptr;
    for (RScrollViewItem* item : std::exchange(items_, {})) content_->removeChild(item);
}

// Turns the view into the content's coordinates by undoing both shifts. With the container at y
// -200, the content at 0 and a view 600 high, what lies between 200 and 800 is in sight.
void RScrollViewController::refreshItemVisible() {
    Rect inSight(-(content_->position() + containerPosition()), viewSize_);
    for (RScrollViewItem* item : items_) item->setOutOfRangeOnDisplay(!inSight.overlaps(item->getContentRect()));
}

// ---- Touches

bool RScrollViewController::onTouchBegan(Touch& touch) {
    Rect area = touchRect_ != Rect() ? touchRect_ : Rect(scrollView_->position(), viewSize_);
    if (!area.contains(touch.position())) return false;
    finger_ = touch.id();
    tell(&Delegate::onScrollViewTouchBegan, touch.position());
    if (!scrollEnabled_) return true;

    // Asked before unscheduleAll ends the glide. A touch that stops a glide picks no item, so it
    // can't turn into a tap.
    bool stopsGlide = scrollView_->isScheduled(glideTimer);
    unscheduleAll();
    velocity_ = overScroll_ = {};
    dragging_ = itemPressed_ = false;
    touchStart_ = touch.position();
    touchedItem_ = stopsGlide ? nullptr : getItemForTouch(touch);
    constexpr float pressDelay = 0.02f;
    if (touchedItem_) scrollView_->scheduleOnce(pressTimer, pressDelay, {this, &RScrollViewController::pressItem});
    return true;
}

// Goes from the last added item to the first, so where items overlap the later one gets the touch.
// Hidden items, such as those out of sight, get none.
RScrollViewItem* RScrollViewController::getItemForTouch(const Touch& touch) const {
    Vec2 point = content_->fromWorld(touch.position());
    for (RScrollViewItem* item : std::views::reverse(items_))
        if (item->isVisible() && item->getContentRect().contains(point)) return item;
    return nullptr;
}

void RScrollViewController::pressItem() {
    itemPressed_ = true;
    if (touchedItem_) touchedItem_->onTouchBeganItem(touchStart_);
}

// The item hears of it only if its press was already told, and only once, because the flag is
// cleared in the same step. A press still waiting for its timer just never comes.
void RScrollViewController::withdrawPress(Vec2 finger) {
    scrollView_->unschedule(pressTimer);
    if (std::exchange(itemPressed_, false) && touchedItem_) touchedItem_->onTouchMovedItem(finger);
}

void RScrollViewController::onTouchMoved(Touch& touch) {
    if (touch.id() != finger_) return;
    tell(&Delegate::onScrollViewTouchMoved, touch.position());
    if (!scrollEnabled_) return;
    constexpr float tapReach = 30;
    // On an item, a finger less than 30 from its start may still be a tap. Without an item the
    // drag begins at once, and once begun it goes on even if the finger returns.
    if (touchedItem_ && !dragging_ && touchStart_.distance(touch.position()) < tapReach) return;
    dragging_ = true;
    withdrawPress(touch.position());
    drag(alongAxes(touch.moved()));
}

// Takes one step on each axis. From y 0, the upper limit, a step of 10 leads to 10 with a velocity
// of 100; the next such step starts beyond the limit, so it leads only to 14, with a velocity of
// 50.
void RScrollViewController::drag(Vec2 way) {
    // Beyond a limit the content follows the finger reluctantly, and is flung less far.
    constexpr float followsBeyond = 0.4f, flingBeyond = 5, flingWithin = 10;
    Vec2 next = containerPosition(), within = withinLimits(next);
    for (auto axis : {&Vec2::x, &Vec2::y}) {
        bool beyond = next.*axis != within.*axis;
        next.*axis += way.*axis * (beyond ? followsBeyond : 1);
        velocity_.*axis = way.*axis * (beyond ? flingBeyond : flingWithin);
    }
    if (bounces_) {
        overScroll_ = alongAxes(next - withinLimits(next));
        overScrolled_ = overScroll_ != Vec2{};
        if (overScrolled_) tell(&Delegate::onScrollViewOverScrollDragging, overScroll_);
    } else {
        next = withinLimits(next);
    }
    setContainerPosition(alongAxes(next));
    refreshItemVisible();
}

void RScrollViewController::onTouchEnded(Touch& touch) {
    if (touch.id() != finger_) return;
    // Comes first because it also cancels a press that is still waiting, so a quick tap reaches
    // the item as onTouchEndedItem alone.
    release(touch.position());
    if (scrollEnabled_ && !dragging_ && touchedItem_) touchedItem_->onTouchEndedItem(touch.position());
}

void RScrollViewController::onTouchCancelled(Touch& touch) {
    if (touch.id() != finger_) return;
    release(touch.position());
    withdrawPress(touch.position());
}

void RScrollViewController::release(Vec2 finger) {
    tell(&Delegate::onScrollViewTouchEnded, finger);
    if (!scrollEnabled_) return;
    if (overScrolled_) tell(&Delegate::onScrollViewOverScrollReleased, overScroll_);
    unscheduleAll();
    // An axis that doesn't scroll is never moved by setContainerPosition, so waiting for it to
    // settle could keep the glide from ending.
    settledX_ = direction_ == Direction::Vertical;
    settledY_ = direction_ == Direction::Horizontal;
    auto glide = bounces_ ? &RScrollViewController::glideWithBounce : &RScrollViewController::glideWithoutBounce;
    scrollView_->schedule(glideTimer, 0, {this, glide});
}

// ---- Gliding

Vec2 RScrollViewController::takeGlideStep() {
    constexpr float friction = 0.1f;
    Vec2 step = velocity_ * friction;
    velocity_ -= step;
    return step;
}

// Adds a spring that pulls back by a fifth of the distance beyond the limit. From 50 beyond and
// without velocity, the container goes to 40, 32, 25.6, 20.48, 16.38 and 13.11; there the pull is
// below 3, and the axis jumps to its limit.
void RScrollViewController::glideWithBounce() {
    constexpr float spring = 0.2f;
    Vec2 step = takeGlideStep();
    Vec2 next = containerPosition(), within = withinLimits(next);
    Vec2 pull = (within - next) * spring;
    overScroll_ = {};
    auto advance = [&](float Vec2::*axis, bool& settled) {
        if (settled) return;
        settled = isSlow(velocity_.*axis) && isSlow(pull.*axis);
        if (settled) {
            next.*axis = pull.*axis != 0 ? within.*axis : next.*axis + step.*axis;
        } else {
            next.*axis += step.*axis + pull.*axis;
            overScroll_.*axis = next.*axis - withinLimits(next).*axis;
        }
    };
    advance(&Vec2::x, settledX_);
    advance(&Vec2::y, settledY_);

    if (overScroll_ != Vec2{}) tell(&Delegate::onScrollViewOverScrollBouncing, overScroll_);
    // A stop leaves the container where the frame before put it, and the delegate hears of no end.
    if (std::exchange(stopRequested_, false)) return scrollView_->unschedule(glideTimer);
    finishGlideStep(next);
}

void RScrollViewController::glideWithoutBounce() {
    Vec2 wanted = containerPosition() + takeGlideStep(), next = withinLimits(wanted);
    // An axis has also settled when the clamp has cut its step, that is, when it has run into a
    // limit.
    settledX_ |= next.x != wanted.x || isSlow(velocity_.x);
    settledY_ |= next.y != wanted.y || isSlow(velocity_.y);
    finishGlideStep(next);
}

void RScrollViewController::finishGlideStep(Vec2 next) {
    setContainerPosition(next);
    refreshItemVisible();
    if (!settledX_ || !settledY_) return;
    scrollView_->unschedule(glideTimer);
    tell(&Delegate::onScrollViewDidEndScrolling, next);
}

// ---- Scrolling by code

void RScrollViewController::setContainerPosition(Vec2 position) {
    // Keeps the axis that doesn't scroll. In a vertical view at (-50, -100), a position of (0,
    // -130) leads to (-50, -130).
    Vec2 stays = containerPosition() - alongAxes(containerPosition());
    container_->setPosition(stays + alongAxes(position));
    tell(&Delegate::onScrollViewContainerMoved, position);
}

void RScrollViewController::scrollBy(Vec2 offset, Motion motion, Callback<void()> completion) {
    scrollTo(containerPosition() + offset, motion, std::move(completion));
}

void RScrollViewController::scrollTo(Vec2 point, Motion motion, Callback<void()> completion) {
    scroll(point, Ease::CubicInOut, motion, std::move(completion));
}

void RScrollViewController::scrollToTop(Motion motion, Callback<void()> completion) {
    // The container has to go down for the content's upper edge to come into view, hence the
    // lowest position.
    scroll({containerPosition().x, lowest_.y}, Ease::CubicIn, motion, std::move(completion));
}

void RScrollViewController::scrollToBottom(Motion motion, Callback<void()> completion) {
    scroll({containerPosition().x, 0}, Ease::CubicIn, motion, std::move(completion));
}

void RScrollViewController::scrollToLeft(Motion motion, Callback<void()> completion) {
    scroll({0, containerPosition().y}, Ease::CubicIn, motion, std::move(completion));
}

void RScrollViewController::scrollToRight(Motion motion, Callback<void()> completion) {
    scroll({lowest_.x, containerPosition().y}, Ease::CubicIn, motion, std::move(completion));
}

// Takes the point as it is, on both axes and without the limits, and doesn't tell the delegate. At
// once, the completion is dropped.
void RScrollViewController::scroll(Vec2 point, Ease ease, Motion motion, Callback<void()> completion) {
    if (motion == Motion::AtOnce) {
        container_->setPosition(point);
        return refreshItemVisible();
    }
    constexpr float seconds = 0.3f;
    // Items are hidden by where the container stood before, so all are shown for the ride; arrive
    // then hides those that end up out of sight.
    for (RScrollViewItem* item : items_) item->setOutOfRangeOnDisplay(false);
    auto arrive = [this, completion = std::move(completion)] {
        refreshItemVisible();
        completion();
    };
    container_->run(act::sequence({act::ease(ease, act::moveTo(seconds, point)), act::call(this, arrive)}));
}
