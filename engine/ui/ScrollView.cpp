/*
 * Moves a container behind a clipped window, by finger, by action or by its own glide. Every
 * change of the container's position goes through its `setPosition`, which tells the view. While a
 * finger is down, `update` measures the speed; letting go after a drag hands that speed to the
 * glide, which runs until both axes stand still. The last offset is the one the view itself knows
 * of, so a difference during a glide means that something else has moved the container.
 */
#include "engine/ui/ScrollView.h"

#include "engine/draw/Renderer.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cmath>

namespace {

// Marks the action of `animateOffset`, so that `stopScrolling` leaves other actions on the
// container alone.
constexpr int offsetActionTag = 0x5c7011;

// How a list glides: it brakes by this part of its speed each second, and a spring pulls it back from beyond its ends.
constexpr float friction = 3;
constexpr float spring = 15;
// Below this speed, in points a second, it stands.
constexpr float stillSpeed = 15;
// Above this one, a touch is meant to catch the list, not to tap on it.
constexpr float fastSpeed = 150;

/// One axis of a glide.
struct Axis {
    // `low` must not exceed `high`, as `std::clamp` requires.
    float place, speed, low, high;

    // Signed: with limits -200 and 0, a place of 12 gives 12, one of -230 gives -30, and one
    // between them 0.
    float beyond() const { return place - std::clamp(place, low, high); }
    bool isStill() const { return std::abs(speed) < stillSpeed && std::abs(beyond()) < 0.5f; }

    // Within the limits the speed decays, to about 5% after a second. Beyond them acts a
    // critically damped spring, which returns without swinging: 10 points beyond and at rest, a
    // step of 1/120 s gives a speed of -18.75. The place then moves with the new speed.
    void advance(float seconds, bool bounces) {
        if (beyond() == 0)
            speed *= std::exp(-friction * seconds);
        else
            speed -= (spring * spring * beyond() + 2 * spring * speed) * seconds;
        place += speed * seconds;
        if (!bounces && beyond() != 0) speed = 0;
        if (!bounces || isStill()) place = std::clamp(place, low, high);
    }
};

}  // namespace

/// Tells its view of every move, whoever moves it.
class ScrollView::Container : public Node {
public:
    void setPosition(Vec2 position) override {
        bool moves = position != this->position();
        Node::setPosition(position);
        if (moves && view()) view()->scrolled();
    }
    // The container keeps no size of its own; both directions go to the view, so the two can't
    // disagree.
    Size contentSize() const override { return view() ? view()->innerSize() : Size(); }
    void setContentSize(Size size) override {
        if (view()) view()->setInnerSize(size);
    }

private:
    // The cast relies on the container having no parent other than a `ScrollView`. Until it is
    // added there is none, hence the null checks.
    ScrollView* view() const { return static_cast<ScrollView*>(parent()); }
};

RefPtr<ScrollView> ScrollView::create(Size view, ScrollDirection direction) {
    return makeWith<ScrollView>(&ScrollView::initWithSize, view, direction);
}

ScrollView::ScrollView() : container_(make<Container>()) {
    // Calls the base on purpose: this class's own `addChild` would put the container into itself.
    Node::addChild(container_, 0, noTag);
    touches_ = addOwnTouchListener();
    touches_->kind = TouchListener::Kind::List;
    touches_->began = {this, &ScrollView::onTouchBegan};
    touches_->moved = {this, &ScrollView::onTouchMoved};
    touches_->ended = {this, &ScrollView::onTouchEnded};
    touches_->cancelled = {this, &ScrollView::onTouchCancelled};
}

ScrollView::~ScrollView() = default;

bool ScrollView::initWithSize(Size view, ScrollDirection direction) {
    setDirection(direction);
    setContentSize(view);
    return true;
}

// ---- Children

void ScrollView::addChild(Node* child, int z, int tag) { container_->addChild(child, z, tag); }
void ScrollView::addChild(Node* child, int z, const std::string& name) { container_->addChild(child, z, name); }
Node* ScrollView::childByTag(int tag) const { return container_->childByTag(tag); }
Node* ScrollView::childByName(std::string_view name) const { return container_->childByName(name); }
void ScrollView::removeChild(Node* child, bool cleanup) { container_->removeChild(child, cleanup); }
void ScrollView::removeAllChildren(bool cleanup) { container_->removeAllChildren(cleanup); }

// ---- Sizes

void ScrollView::setContentSize(Size view) { resize(view, innerSize_); }
void ScrollView::setInnerSize(Size size) { resize(contentSize(), size); }

void ScrollView::resize(Size view, Size inner) {
    bool wasGiven = innerSize_.width >= 0;
    // Must be measured before the sizes change. With a view 100 high, content of 300 and offset
    // -150, this is 50; when the content grows to 400, the offset becomes -300 + 50 = -250, and
    // the same part stays at the top.
    float aboveTop = wasGiven ? offset().y - minOffset().y : 0;
    Node::setContentSize(view);
    innerSize_ = inner;
    if (inner.width >= 0) container_->setPosition(bounded({offset().x, minOffset().y + aboveTop}));
}

// Without a given size, at least the view, widened to the right and upper edges of the children.
// This is worked out anew at each call.
Size ScrollView::innerSize() const {
    if (innerSize_.width >= 0) return innerSize_;
    Size size = contentSize();
    for (Node* child : container_->children()) {
        Rect box = child->boundingBox();
        size = {std::max(size.width, box.maxX()), std::max(size.height, box.maxY())};
    }
    return size;
}

// ---- Offset

void ScrollView::setOffset(Vec2 offset) {
    stopScrolling();
    container_->setPosition(offset);
}

void ScrollView::animateOffset(Vec2 offset, float seconds) {
    stopScrolling();
    container_->run(act::moveTo(seconds, offset)->setTag(offsetActionTag));
}

// For a view 100 high, content of 300 gives y from -200 to 0. Content of 60 gives 40 for both
// ends, so it hangs from the top and has no way to go.
Vec2 ScrollView::minOffset() const {
    Size inner = innerSize();
    return {std::min(width() - inner.width, 0.0f), height() - inner.height};
}

Vec2 ScrollView::maxOffset() const { return {0, std::max(height() - innerSize().height, 0.0f)}; }

void ScrollView::jumpToStart() { setOffset({0, minOffset().y}); }

Vec2 ScrollView::alongAxes(Vec2 way) const {
    return {scrollsAlong(ScrollDirection::Horizontal) ? way.x : 0, scrollsAlong(ScrollDirection::Vertical) ? way.y : 0};
}

Vec2 ScrollView::bounded(Vec2 offset) const {
    Vec2 low = minOffset();
    Vec2 high = maxOffset();
    Vec2 inside{std::clamp(offset.x, low.x, high.x), std::clamp(offset.y, low.y, high.y)};
    // Only axes that scroll are limited; the other keeps the value it was given.
    return offset + alongAxes(inside - offset);
}

// ---- Touches

void ScrollView::setTouchEnabled(bool enabled) { touches_->enabled = enabled; }

bool ScrollView::isInSight(const Node* node, Vec2 screen) {
    for (; node; node = node->parent())
        if (dynamic_cast<const ScrollView*>(node) && !node->containsWorld(screen)) return false;
    return true;
}

bool ScrollView::onTouchBegan(Touch& touch) {
    if (finger_ != noFinger || !isInSight(this, touch.position())) return false;
    // Whoever cancels a list's timers ends its glide.
    stopsGlide_ = gliding_ && isScheduled("update") && speed_.length() > fastSpeed;
    // Clears the glide and its speed, so `stopsGlide_` has to be worked out before. It comes
    // before `finger_` is set, too, and thus ends the old schedule; a new one starts below.
    stopScrolling();
    finger_ = touch.id();
    onButton_ = touches_->isSwallowed(touch);
    lastOffset_ = offset();
    scheduleUpdate();
    if (!onButton_) touchHandler_(Phase::Began, touch.start(), touch.position());
    return true;
}

void ScrollView::onTouchMoved(Touch& touch) {
    Vec2 now = fromWorld(touch.position());
    bool canScroll = alongAxes(maxOffset() - minOffset()) != Vec2();
    float reach = onButton_ ? usualTapReach : tapReach_;
    if (!scrolls_ && canScroll && alongAxes(now - fromWorld(touch.start())).length() > reach) {
        scrolls_ = dragging_ = true;
        touches_->takeOver(touch);
    }
    if (scrolls_) {
        // Follows the latest movement, not the whole way from the start, so the list doesn't jump
        // when the drag begins: after two moves of 8 with a reach of 14, it moves by 8, not 16.
        Vec2 to = offset() + alongAxes(now - fromWorld(touch.previous()));
        container_->setPosition(bounces_ ? to : bounded(to));
    }
    if (!onButton_) touchHandler_(Phase::Moved, touch.start(), touch.position());
}

void ScrollView::onTouchEnded(Touch& touch) {
    // Read before `letGo`, which clears `scrolls_`.
    bool tap = !scrolls_ && !onButton_ && !stopsGlide_;
    letGo();
    if (!onButton_) touchHandler_(Phase::Ended, touch.start(), touch.position());
    if (tap) tapped(touch);
}

void ScrollView::onTouchCancelled(Touch& touch) {
    letGo();
    if (!onButton_) touchHandler_(Phase::Cancelled, touch.start(), touch.position());
}

void ScrollView::letGo() {
    finger_ = noFinger;
    dragging_ = false;
    gliding_ = std::exchange(scrolls_, false);
    // Otherwise the first `update` of the glide could take the last drag movement for someone
    // else's and stop.
    lastOffset_ = offset();
    if (gliding_)
        scheduleUpdate();
    else
        unscheduleUpdate();
}

// ---- Movement

void ScrollView::stopScrolling() {
    container_->stopActionsByTag(offsetActionTag);
    gliding_ = false;
    speed_ = {};
    // With a finger down, `update` must go on, as it measures the speed for the next glide.
    if (finger_ == noFinger) unscheduleUpdate();
}

void ScrollView::update(float seconds) {
    if (seconds <= 0) return;
    if (finger_ != noFinger) {
        // Averages the old speed with the newest: a steady 600 gives 300, 450, 525. A finger that
        // rests before letting go halves it with each update, so the list isn't flung.
        speed_ = speed_.lerp((offset() - lastOffset_) / seconds, 0.5f);
        lastOffset_ = offset();
    } else if (gliding_) {
        // Whoever moves the container meanwhile takes it over.
        if (offset() == lastOffset_)
            glide(seconds);
        else
            stopScrolling();
    }
}

void ScrollView::glide(float seconds) {
    Vec2 low = minOffset();
    Vec2 high = maxOffset();
    Axis x{offset().x, speed_.x, low.x, high.x};
    Axis y{offset().y, speed_.y, low.y, high.y};
    // An axis that doesn't scroll gets its own place as both limits and no speed, so it counts as
    // still and can't keep the loop running.
    if (!scrollsAlong(ScrollDirection::Horizontal)) x = {x.place, 0, x.place, x.place};
    if (!scrollsAlong(ScrollDirection::Vertical)) y = {y.place, 0, y.place, y.place};

    // Small steps keep the spring steady, and the way the same at any frame rate.
    constexpr float longestStep = 1 / 120.0f;
    while (seconds > 0 && !(x.isStill() && y.isStill())) {
        float step = std::min(seconds, longestStep);
        x.advance(step, bounces_);
        y.advance(step, bounces_);
        seconds -= step;
    }
    speed_ = {x.speed, y.speed};
    lastOffset_ = {x.place, y.place};
    if (x.isStill() && y.isStill()) {
        lastOffset_ = bounded(lastOffset_);
        // Comes before the container moves, so that a movement started from `scrolled` isn't
        // stopped again.
        stopScrolling();
    }
    // Sets exactly what `lastOffset_` holds, because the next `update` compares the two for
    // equality.
    container_->setPosition(lastOffset_);
}

// ---- Drawing

void ScrollView::visit(Renderer& renderer, const Transform& parent, bool moved) {
    // Leaves before `beginClip`, so each clip that is begun is also ended.
    if (!isVisible()) return Node::visit(renderer, parent, moved);
    renderer.beginClip((parent * localTransform()).apply(Rect({}, contentSize())));
    Node::visit(renderer, parent, moved);
    renderer.endClip();
}
