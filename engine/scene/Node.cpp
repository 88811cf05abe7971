/*
 * Holds the tree of nodes and carries place, look, life and activity through it. A parent owns its
 * children, while the way up is a bare pointer that adopting, removal and destruction keep in
 * step. Changes of place and z only set marks, which are worked off when a visit or a query needs
 * them; opacity and colour are pushed down at once. Adding to a running parent enters the child,
 * and removal goes through exit, clean-up if wanted, and unlinking, in that order. Names, timers
 * and listeners lie in Extras, made on first use.
 */
#include "engine/scene/Node.h"

#include "engine/base/Census.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Actions.h"
#include "engine/scene/NodeExtras.h"

#include <algorithm>
#include <cmath>

RefPtr<Node> Node::create() { return make<Node>(); }

Node::Node() { ++census.nodes; }

Node::~Node() {
    --census.nodes;
    if (extras_ && extras_->animated) Engine::get().actions.removeAnimated(this);
    // A child that somebody else still holds lives on, so its way up must not lead to freed
    // memory.
    for (Node* child : children_) child->parent_ = nullptr;
}

// Clean-up is virtual, and from the destructor only this class's version would run. The activity
// is ended once more for whatever was started after an earlier clean-up; with ownTouches emptied
// before, this also cuts off the node's own listeners.
void Node::aboutToBeDestroyed() {
    if (!clean_) cleanup();
    if (extras_) extras_->ownTouches.clear();
    endActivity();
}

Node::Extras& Node::extras() {
    if (!extras_) extras_ = std::make_unique<Extras>();
    return *extras_;
}

// ---- Tree

static bool mayAdopt(const Node* parent, const Node* child) {
    if (!child || !expect(!child->parent(), "A node was added that has a parent already; it stays where it is."))
        return false;
    // A child with a parent was refused above, so only the root of this tree could still close a
    // circle.
    for (const Node* above = parent; above; above = above->parent())
        if (!expect(above != child, "A node was added to itself or to one of its own children.")) return false;
    return true;
}

void Node::addChild(Node* child) {
    if (child) addChild(child, child->z_);
}

void Node::addChild(Node* child, int z) {
    if (!child) return;
    if (child->name().empty())
        addChild(child, z, child->tag_);
    else
        addChild(child, z, child->name());
}

void Node::addChild(Node* child, int z, int tag) {
    if (!mayAdopt(this, child)) return;
    child->tag_ = tag;
    adopt(child, z);
}

void Node::addChild(Node* child, int z, const std::string& name) {
    if (!mayAdopt(this, child)) return;
    child->setName(name);
    adopt(child, z);
}

void Node::adopt(Node* child, int z) {
    child->z_ = z;
    child->parent_ = this;
    // The old world_ belongs to another parent or to none, so the next visit must work it out
    // anew.
    child->worldDirty_ = true;
    child->clean_ = false;
    if (!children_.empty() && children_.back()->z_ > z) unsorted_ = true;
    children_.push_back(child);
    child->refreshLook();
    if (running_) {
        child->onEnter();
        // Entering may have removed the child again, so running_ is asked before it is put to rest
        // like its leaving parent.
        if (rest_ & Leaving && child->running_) child->forEach([](Node& node) { node.setRest(Leaving, true); });
        if (entranceFinished_) child->onEntranceFinished();
    }
}

void Node::letGo(Node* child, bool cleanup) {
    auto place = std::find(children_.begin(), children_.end(), child);
    if (place == children_.end()) return;

    // The list may hold the last reference; without this one the child could be gone before its
    // hooks return.
    RefPtr<Node> held = child;
    if (child->running_) child->onExit();
    if (cleanup) child->cleanup();
    // The hooks may have changed the list, or removed the child themselves.
    place = std::find(children_.begin(), children_.end(), child);
    if (place == children_.end()) return;
    children_.erase(place);
    child->parent_ = nullptr;
    child->refreshLook();
}

void Node::removeFromParentAndCleanup(bool cleanup) {
    if (parent_) parent_->letGo(this, cleanup);
}

void Node::removeChild(Node* child, bool cleanup) {
    if (child) letGo(child, cleanup);
}

void Node::removeChildByTag(int tag, bool cleanup) { removeChild(childByTag(tag), cleanup); }

void Node::removeAllChildren(bool cleanup) {
    for (Node* child : children()) removeChild(child, cleanup);
}

const std::vector<RefPtr<Node>>& Node::inOrder() const {
    if (unsorted_) sortChildren();
    return children_;
}

void Node::sortChildren() const {
    // Walkers on a map change their z every frame, a few at a time: those are cheaper to put right one by one.
    int outOfPlace = 0;
    // Only a greater z is passed, so equal ones keep their order. With z 1, 5, 3 the 3 moves one
    // place forward, before the 5. After 16 such moves the whole list is sorted at once instead.
    for (size_t i = 1; i < children_.size() && outOfPlace < 16; ++i) {
        size_t to = i;
        while (to > 0 && children_[to - 1]->z_ > children_[i]->z_) --to;
        if (to == i) continue;
        std::rotate(children_.begin() + to, children_.begin() + i, children_.begin() + i + 1);
        ++outOfPlace;
    }
    if (outOfPlace == 16) std::ranges::stable_sort(children_, {}, [](const auto& child) { return child->z_; });
    unsorted_ = false;
}

Node* Node::childByTag(int tag) const {
    for (Node* child : inOrder())
        if (child->tag_ == tag) return child;
    return nullptr;
}

Node* Node::childByName(std::string_view name) const {
    for (Node* child : inOrder())
        if (child->extras_ && child->extras_->name == name) return child;
    return nullptr;
}

std::vector<Node*> Node::childrenWithTag(int tag) const {
    std::vector<Node*> found;
    for (Node* child : inOrder())
        if (child->tag_ == tag) found.push_back(child);
    return found;
}

// Direct children win over deeper nodes, but after that each branch is searched to its end: a node
// deep inside the first child is found before a grandchild inside the second.
Node* Node::findBelow(std::string_view name) const {
    if (Node* child = childByName(name)) return child;
    for (Node* child : inOrder())
        if (Node* found = child->findBelow(name)) return found;
    return nullptr;
}

void Node::forEach(const std::function<void(Node&)>& function) {
    RefPtr<Node> held = this;
    // Taken before the call: children that the function adds are not visited, and those it removes
    // still are.
    auto snapshot = children();
    function(*this);
    for (Node* child : snapshot) child->forEach(function);
}

void Node::setZOrder(int z) {
    if (z_ == z) return;
    z_ = z;
    if (parent_) parent_->unsorted_ = true;
}

void Node::bringToFront() {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    RefPtr<Node> held = this;
    siblings.erase(std::find(siblings.begin(), siblings.end(), this));
    siblings.push_back(held);
    // The node now stands last, and the sort is stable: it ends up after all siblings of the same
    // z and before those of a higher one.
    parent_->unsorted_ = true;
}

const std::string& Node::name() const {
    static const std::string none;
    return extras_ ? extras_->name : none;
}

void Node::setName(std::string_view name) {
    if (!name.empty() || extras_) extras().name = name;
}

// ---- Place

void Node::setPosition(Vec2 position) {
    position_ = position;
    changeTransform();
}

void Node::setAnchor(Vec2 anchor) {
    anchor_ = anchor;
    changeTransform();
}

void Node::setCornerAtPosition(bool corner) {
    cornerAtPosition_ = corner;
    changeTransform();
}

void Node::setScale(float x, float y) {
    scale_ = {x, y};
    plain_ = false;
    changeTransform();
}

void Node::setRotation(float degrees) {
    rotation_ = degrees;
    plain_ = false;
    changeTransform();
}

void Node::setTurn(Vec2 degrees) {
    turn_ = degrees;
    plain_ = false;
    changeTransform();
}

void Node::setSkew(Vec2 degrees) {
    skew_ = degrees;
    plain_ = false;
    changeTransform();
}

void Node::setContentSize(Size size) {
    size_ = size;
    changeTransform();
}

Transform Node::placedTransform() const {
    if (!plain_ && !localDirty_) return local_;

    // A class may report another size than its own.
    Size size = contentSize();
    Vec2 middle{anchor_.x * size.width, anchor_.y * size.height};
    Vec2 at = cornerAtPosition_ ? position_ + middle : position_;
    // A mere shift, worked out at each call and not kept in local_. Size 100 by 50, anchor in the
    // middle and position (200, 100) give a shift of (150, 75), or of (200, 100) when the corner
    // stands at the position.
    if (plain_) return {1, 0, 0, 1, at.x - middle.x, at.y - middle.y};

    float scaleX = scale_.x;
    float scaleY = scale_.y;
    // A turn is shown by narrowing alone: 60 degrees in y halve the width, and 180 make it
    // negative, which mirrors the node.
    if (turn_ != Vec2{}) {
        scaleX *= std::cos(radians(turn_.y));
        scaleY *= std::cos(radians(turn_.x));
    }
    Transform t;
    if (rotation_ == 0 && skew_ == Vec2{}) {
        t = {scaleX, 0, 0, scaleY, 0, 0};
    } else {
        // Negated because y points up and the degrees run clockwise: a rotation of 90 sends the x
        // axis straight down. Each axis has its own angle, so a skew of (0, 180) reverses only the
        // x axis.
        float horizontal = -radians(rotation_ + skew_.y);
        float vertical = -radians(rotation_ + skew_.x);
        t = {std::cos(horizontal) * scaleX,
             std::sin(horizontal) * scaleX,
             -std::sin(vertical) * scaleY,
             std::cos(vertical) * scaleY,
             0,
             0};
    }
    // Finds where the anchor lands without a shift, then moves it to its place. With scale 2, size
    // 100 by 50, anchor in the middle and position (200, 100), the middle (50, 25) lands on (100,
    // 50), which leaves a shift of (100, 50).
    Vec2 corner = t.apply(middle);
    t.tx = at.x - corner.x;
    t.ty = at.y - corner.y;
    local_ = t;
    localDirty_ = false;
    return local_;
}

// Multiplies the local transforms up to the root instead of answering world_, which is only as
// fresh as the last visit.
Transform Node::worldTransform() const {
    Transform world = localTransform();
    for (Node* above = parent_; above; above = above->parent_) world = above->localTransform() * world;
    return world;
}

Rect Node::boundingBox() const { return localTransform().apply(Rect({}, contentSize())); }

Rect Node::worldBox() const { return worldTransform().apply(Rect({}, contentSize())); }

// The box around a turned node is larger than the node. A point in one of the box's empty corners
// passes the first test and fails the second, which is made in the node's own space.
bool Node::containsWorld(Vec2 point, const Rect& area) const {
    // Its place on the screen tells of a node scaled to nothing, into which no way leads back from there.
    return worldTransform().apply(area).contains(point) && area.contains(fromWorld(point));
}

// ---- Look

void Node::setVisible(bool visible) { visible_ = visible; }

bool Node::isVisibleWithParents() const {
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_) return false;
    return true;
}

void Node::setOpacity(uint8_t opacity) {
    opacity_ = opacity;
    refreshLook();
}

void Node::setColor(Color3 color) {
    color_ = color;
    refreshLook();
}

void Node::setPassesOpacity(bool passes) {
    if (std::exchange(passesOpacity_, passes) != passes) refreshChildrenLook();
}

void Node::setPassesColor(bool passes) {
    if (std::exchange(passesColor_, passes) != passes) refreshChildrenLook();
}

void Node::refreshLook() {
    // Rounds to the nearest value: 128 times 128 gives 64, and 255 leaves the other factor
    // unchanged.
    auto times = [](uint8_t a, uint8_t b) { return static_cast<uint8_t>((a * b + 127) / 255); };
    uint8_t opacity = opacity_;
    Color3 color = color_;
    if (parent_ && parent_->passesOpacity_) opacity = times(opacity, parent_->displayedOpacity_);
    if (parent_ && parent_->passesColor_) {
        Color3 passed = parent_->displayedColor_;
        color = {times(color.r, passed.r), times(color.g, passed.g), times(color.b, passed.b)};
    }
    if (opacity == displayedOpacity_ && color == displayedColor_) return;
    displayedOpacity_ = opacity;
    displayedColor_ = color;
    displayedLookChanged();
    if (passesOpacity_ || passesColor_) refreshChildrenLook();
}

void Node::refreshChildrenLook() {
    for (Node* child : children_) child->refreshLook();
}

// ---- Actions and timers

Action* Node::run(Action* action) {
    if (!action) return nullptr;
    RefPtr<Action> own = action;
    if (action->target() && action->target() != this) own = action->copy()->setTag(action->tag());
    Engine::get().actions.run(own, this);
    return own;
}

void Node::stopAction(Action* action) {
    if (action && action->target() == this) Engine::get().actions.stop(action);
}

void Node::stopActionsByTag(int tag) {
    while (Action* action = actionByTag(tag)) stopAction(action);
}

void Node::stopAllActions() {
    if (firstAction_) Engine::get().actions.stopAll(this);
}

bool Node::isActing() const { return firstAction_ != nullptr; }

void Node::schedule(std::string_view key, float seconds, Callback<void(float)> function) {
    for (Timer* timer : extras().timers) {
        if (timer->key != key) continue;
        // An existing timer keeps its first function; the one passed in is dropped.
        timer->seconds = seconds;
        return;
    }
    auto timer = make<Timer>(key, seconds, std::move(function));
    timer->node = this;
    extras().timers.push_back(timer);
    Engine::get().timers.add(timer);
}

// The mark is also set on a timer that was there before, so a repeating one with this key becomes
// a single one.
void Node::scheduleOnce(std::string_view key, float seconds, Callback<void(float)> function) {
    schedule(key, seconds, std::move(function));
    for (Timer* timer : extras().timers)
        if (timer->key == key) timer->once = true;
}

bool Node::isScheduled(std::string_view key) const {
    if (!extras_) return false;
    return std::ranges::any_of(extras_->timers, [&](Timer* timer) { return timer->key == key; });
}

void Node::unschedule(std::string_view key) {
    if (!extras_) return;
    std::erase_if(extras_->timers, [&](Timer* timer) {
        if (timer->key != key) return false;
        // The engine's timers were given this one too, and erasing it from the node's list doesn't
        // reach them; the flag goes with the timer.
        timer->over = true;
        return true;
    });
}

void Node::unscheduleAll() {
    if (!extras_) return;
    for (Timer* timer : extras_->timers) timer->over = true;
    extras_->timers.clear();
}

static constexpr std::string_view updateKey = "update";

void Node::scheduleUpdate() { schedule(updateKey, 0, {this, &Node::update}); }
void Node::unscheduleUpdate() { unschedule(updateKey); }
void Node::update(float) {}

// Reasons add up as bits, and the node acts only when none is left. Paused and off the scene makes
// 3; entering turns that into 2, and the node still rests.
void Node::setRest(Rest reason, bool rests) { rest_ = rests ? rest_ | reason : rest_ & ~reason; }

void Node::pause() { setRest(Paused, true); }
void Node::resume() { setRest(Paused, false); }
void Node::pauseAll() {
    forEach([](Node& node) { node.pause(); });
}
void Node::resumeAll() {
    forEach([](Node& node) { node.resume(); });
}

void Node::setAnimated(bool animated) {
    if (extras().animated == animated) return;
    extras_->animated = animated;
    if (animated)
        Engine::get().actions.addAnimated(this);
    else
        Engine::get().actions.removeAnimated(this);
}

void Node::animate(float) {}

// ---- Input

TouchListener* Node::addTouchListener() {
    auto listener = make<TouchListener>();
    listener->node_ = this;
    extras().touches.push_back(listener);
    return listener;
}

TouchListener* Node::addOwnTouchListener() {
    TouchListener* listener = addTouchListener();
    extras().ownTouches.push_back(listener);
    return listener;
}

AllTouchesListener* Node::addAllTouchesListener() {
    auto listener = make<AllTouchesListener>();
    listener->node_ = this;
    extras().allTouches.push_back(listener);
    return listener;
}

void Node::removeTouchListener(Ref* listener) {
    if (!extras_) return;
    auto remove = [&](auto& listeners) {
        std::erase_if(listeners, [&](auto& each) {
            if (each.get() != listener) return false;
            each->node_ = nullptr;
            return true;
        });
    };
    remove(extras_->touches);
    remove(extras_->allTouches);
}

void Node::setKeyListener(Callback<void(Key)> listener) { extras().keys = std::move(listener); }

// ---- Things to carry along

Ref* Node::userObject() const { return extras_ ? extras_->userObject.get() : nullptr; }
void Node::setUserObject(Ref* object) { extras().userObject = object; }
void Node::keep(Ref* object) { extras().kept.push_back(object); }

// ---- Life on the scene

void Node::setOnEnter(Callback<void()> function) { extras().onEnter = std::move(function); }
void Node::setOnExit(Callback<void()> function) { extras().onExit = std::move(function); }

void Node::onEnter() {
    if (running_) return;
    // Set before the children enter, so that a child added by one of their hooks is entered
    // through adopt, and a second call returns at once.
    running_ = true;
    clean_ = false;
    setRest(OffScene, false);
    // A child may remove this node again.
    for (Node* child : children())
        if (running_ && child->parent_ == this) child->onEnter();
    if (running_ && extras_) extras_->onEnter();
}

void Node::onEntranceFinished() {
    if (!running_ || entranceFinished_) return;
    entranceFinished_ = true;
    for (Node* child : children())
        if (child->parent_ == this) child->onEntranceFinished();
}

void Node::onExit() {
    if (!running_) return;
    // Cleared before the children leave, so that a node added by an exit hook is not entered. The
    // next entrance can then be announced again.
    running_ = entranceFinished_ = false;
    rest_ = (rest_ | OffScene) & ~Leaving;
    for (Node* child : children())
        if (child->parent_ == this) child->onExit();
    if (extras_) extras_->onExit();
}

void Node::cleanup() {
    // Set so that destruction doesn't clean up a second time; adopting or entering the node clears
    // it again.
    clean_ = true;
    endActivity();
    for (Node* child : children()) child->cleanup();
}

void Node::endActivity() {
    stopAllActions();
    if (!extras_) return;
    unscheduleAll();
    for (auto& listener : extras_->touches) listener->node_ = nullptr;
    for (auto& listener : extras_->allTouches) listener->node_ = nullptr;
    // Own listeners stand in touches too and have just lost their node in the loop above. They get
    // it back here, before they become the whole list, so this loop has to come second.
    for (auto& listener : extras_->ownTouches) listener->node_ = this;
    extras_->touches = extras_->ownTouches;
    extras_->allTouches.clear();
    extras_->keys = nullptr;
}

// ---- Drawing

void Node::visit(Renderer& renderer, const Transform& parent, bool moved) {
    if (!visible_) {
        // The parent reports a move only once. A hidden node that didn't note it would be drawn at
        // its old place when it is shown again.
        worldDirty_ |= moved;
        return;
    }
    if (moved || worldDirty_) {
        world_ = parent * localTransform();
        worldDirty_ = false;
        moved = true;
    }

    if (children_.empty()) {
        drawSelf(renderer);
        return;
    }
    const auto& all = inOrder();
    size_t next = 0;
    // Children with a z below 0 lie under the node: with -1, 0 and 2 the order is -1, the node
    // itself, 0, 2.
    for (; next < all.size() && all[next]->z_ < 0; ++next) all[next]->visit(renderer, world_, moved);
    drawSelf(renderer);
    for (; next < all.size(); ++next) {
        // Nodes lie anywhere in memory; asking for the ones ahead saves half of the waiting.
        if (next + 3 < all.size()) __builtin_prefetch(all[next + 3].get());
        all[next]->visit(renderer, world_, moved);
    }
}

void Node::drawSelf(Renderer& renderer) {
    if (globalZ_ == 0) {
        draw(renderer, world_);
        return;
    }
    // Set only around the node's own drawing and put back to 0, since the children are drawn
    // outside this method.
    renderer.setGlobalZ(globalZ_);
    draw(renderer, world_);
    renderer.setGlobalZ(0);
}

void Node::draw(Renderer&, const Transform&) {}
