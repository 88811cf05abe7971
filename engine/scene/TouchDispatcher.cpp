#include "engine/scene/Layer.h"
#include "engine/scene/NodeExtras.h"

#include <algorithm>

/// All listeners as the screen is now, the topmost first.
struct TouchListeners {
    static TouchListeners now();

    template <class T>
    struct Placed {
        float globalZ;
        RefPtr<T> listener;
    };
    std::vector<Placed<TouchListener>> touches;
    std::vector<Placed<AllTouchesListener>> allTouches;
    std::vector<const Node*> keys;

    std::vector<RefPtr<TouchListener>> enabled() const {
        std::vector<RefPtr<TouchListener>> listeners;
        for (const auto& [z, listener] : touches)
            if (listener->enabled) listeners.push_back(listener);
        return listeners;
    }

    /// In drawing order.
    void collect(const Node& node) {
        if (!node.isVisible()) return;
        const auto& children = node.inOrder();
        size_t next = 0;
        for (; next < children.size() && children[next]->zOrder() < 0; ++next) collect(*children[next]);
        if (node.extras_ && node.acts()) add(node, *node.extras_);
        for (; next < children.size(); ++next) collect(*children[next]);
    }

    void add(const Node& node, const Node::Extras& extras) {
        for (TouchListener* listener : extras.touches) touches.push_back({node.globalZ(), listener});
        for (AllTouchesListener* listener : extras.allTouches) allTouches.push_back({node.globalZ(), listener});
        if (extras.keys) keys.push_back(&node);
    }

    void putTopmostFirst() {
        auto sort = [](auto& listeners) {
            std::ranges::reverse(listeners);
            std::ranges::stable_sort(listeners, std::greater(), [](const auto& placed) { return placed.globalZ; });
        };
        sort(touches);
        sort(allTouches);
        std::ranges::reverse(keys);
    }
};

TouchListeners TouchListeners::now() {
    TouchListeners found;
    Stage& stage = Engine::get().stage;
    if (Node* scene = stage.shown()) found.collect(*scene);
    found.putTopmostFirst();

    // The node above all scenes comes first whatever the others' global z.
    TouchListeners above;
    above.collect(*stage.topNode());
    above.putTopmostFirst();
    auto join = [](auto& first, auto& second) { first.insert(first.end(), second.begin(), second.end()); };
    join(above.touches, found.touches);
    join(above.allTouches, found.allTouches);
    join(above.keys, found.keys);
    return above;
}

void TouchDispatcher::deliver(float seconds) {
    ++deliveries_;
    if (lastTap_) lastTap_->age += seconds;
    for (const Event& event : std::exchange(events_, {})) {
        if (event.kind == Event::Kind::Key) {
            // The callbacks of those before may have removed this one.
            for (const Node* node : TouchListeners::now().keys)
                if (node->acts()) node->extras_->keys(event.key);
        } else if (event.kind == Event::Kind::Began) {
            if (blocked == 0) begin(event);
        } else if (auto found = held_.find(event.finger); found != held_.end()) {
            const Held& held = found->second;
            bool ends = event.kind == Event::Kind::Ended;
            // Not every screen tells of the way to where a finger is lifted.
            if (ends && event.position != held.touch.position())
                follow({Event::Kind::Moved, event.finger, event.position, {}});
            ends && held.swallower ? release(event, held) : follow(event);
        }
    }
}

// Two fingers may hold two buttons. The second counts only when the first has had a frame to open or close something,
// and hasn't: so no button is pressed below a pop-up, and two thumbs can still play a battle.
void TouchDispatcher::release(const Event& event, const Held& held) {
    if (held.overtaken && (held.overtaken == deliveries_ || held.audience != TouchListeners::now().enabled()))
        return follow({Event::Kind::Cancelled, event.finger, event.position, {}});
    follow(event);
    for (auto& [finger, other] : held_) other.overtaken = deliveries_;
}

void TouchDispatcher::forget() {
    events_.clear();
    held_.clear();
    lastTap_.reset();
}

static bool isAbove(const Node* node, const Node* below) {
    for (; below; below = below->parent())
        if (below == node) return true;
    return false;
}

/// The nearest layer around a node that takes touches itself, or else the scene.
static Node* surfaceOf(Node* node) {
    for (; node->parent(); node = node->parent())
        if (auto* layer = dynamic_cast<Layer*>(node); layer && layer->isTouchEnabled()) break;
    return node;
}

// What a tap opens or uncovers often has a button just below the finger, which a double tap would press unread. The time
// is that of the frames: one that takes long to draw the new screen counts as a short one.
bool TouchDispatcher::isSecondHalf(const Event& event) const {
    constexpr float longestPause = 0.25f, reach = 40;
    return lastTap_ && lastTap_->age < longestPause && lastTap_->place.distance(event.position) <= reach;
}

void TouchDispatcher::begin(const Event& event) {
    // A finger that comes down twice has lost its release on the way.
    if (held_.contains(event.finger)) follow({Event::Kind::Cancelled, event.finger, event.position, {}});

    Held& held = held_[event.finger];
    held.touch.id_ = event.finger;
    held.touch.start_ = held.touch.previous_ = held.touch.position_ = event.position;

    TouchListeners all = TouchListeners::now();
    held.audience = all.enabled();
    for (auto& [z, listener] : all.touches)
        if (listener->kind == TouchListener::Kind::First && listener->node_ && listener->enabled)
            listener->began(held.touch);

    for (auto& [z, listener] : all.touches) {
        if (listener->kind == TouchListener::Kind::First) continue;
        // The callbacks of those before may have hidden, removed or switched off this one.
        Node* node = listener->node_;
        if (!node || !listener->enabled || !node->acts() || !node->isVisibleWithParents()) continue;
        if (held.swallower) {
            bool around = listener->kind == TouchListener::Kind::List && held.swallower->node_ &&
                          isAbove(node, held.swallower->node_);
            if (!around) continue;
        }
        if (!listener->began(held.touch)) continue;
        held.claimers.push_back(listener);
        if (listener->swallows && !held.swallower) held.swallower = listener;
    }
    if (!held.swallower)
        for (auto& [z, listener] : all.allTouches) held.hearers.push_back(listener);

    const std::vector<Node*> takers = touchedNodes(event.finger);
    if (takers.empty()) return (void)held_.erase(event.finger);
    held.surface = surfaceOf(takers.front());
    if (isSecondHalf(event) && held.surface != lastTap_->surface) {
        held.hearers.clear();
        return follow({Event::Kind::Cancelled, event.finger, event.position, {}});
    }
    tellHearers(event, held);
}

void TouchDispatcher::follow(const Event& event) {
    auto found = held_.find(event.finger);
    if (found == held_.end()) return;
    Held& held = found->second;
    held.touch.previous_ = held.touch.position_;
    if (event.kind != Event::Kind::Cancelled) held.touch.position_ = event.position;

    for (TouchListener* listener : std::vector(held.claimers)) {
        if (!holds(held.claimers, listener)) continue;
        // Whoever left the scene, was paused or switched off meanwhile hears no more than that it is over.
        bool here = listener->node_ && listener->enabled && listener->node_->acts() && blocked == 0;
        if (!here || event.kind == Event::Kind::Cancelled) {
            std::erase(held.claimers, listener);
            if (listener->node_) listener->cancelled(held.touch);
        } else if (event.kind == Event::Kind::Moved) {
            listener->moved(held.touch);
        } else {
            std::erase(held.claimers, listener);
            listener->ended(held.touch);
        }
    }
    tellHearers(event, held);
    if (event.kind == Event::Kind::Ended) lastTap_ = {event.position, held.surface};
    if (event.kind != Event::Kind::Moved) held_.erase(event.finger);
}

void TouchDispatcher::tellHearers(const Event& event, Held& held) {
    const std::vector<Touch*> touches{&held.touch};
    for (AllTouchesListener* listener : std::vector(held.hearers)) {
        if (!listener->node_ || !listener->enabled || !listener->node_->acts() || blocked > 0) {
            // Like a single listener, it hears no more than that a touch is over.
            std::erase(held.hearers, listener);
            if (listener->node_ && event.kind != Event::Kind::Began) listener->cancelled(touches);
            continue;
        }
        switch (event.kind) {
            case Event::Kind::Began:
                listener->began(touches);
                break;
            case Event::Kind::Moved:
                listener->moved(touches);
                break;
            case Event::Kind::Ended:
                listener->ended(touches);
                break;
            default:
                listener->cancelled(touches);
                break;
        }
    }
}

void TouchDispatcher::takeOver(TouchListener* by, Touch& touch) {
    auto found = held_.find(touch.id());
    if (found == held_.end() || !by->node_) return;
    Held& held = found->second;
    for (TouchListener* other : std::vector(held.claimers)) {
        if (other == by || !other->node_) continue;
        bool inside = isAbove(by->node_, other->node_);
        bool around = other->kind == TouchListener::Kind::List && isAbove(other->node_, by->node_);
        if (!inside && !around) continue;
        std::erase(held.claimers, other);
        other->cancelled(touch);
    }
}

void TouchDispatcher::cancelOn(const Node* node) {
    for (auto& [finger, held] : held_)
        for (TouchListener* listener : std::vector(held.claimers)) {
            if (!isAbove(node, listener->node_) || !std::erase(held.claimers, listener)) continue;
            listener->cancelled(held.touch);
        }
}

bool TouchDispatcher::isSwallowed(const TouchListener* listener, const Touch& touch) const {
    auto found = held_.find(touch.id());
    return found != held_.end() && found->second.swallower && found->second.swallower.get() != listener;
}

std::vector<Node*> TouchDispatcher::touchedNodes(int finger) const {
    std::vector<Node*> nodes;
    auto found = held_.find(finger);
    if (found == held_.end()) return nodes;
    const Held& held = found->second;
    if (held.swallower)
        nodes.push_back(held.swallower->node_);
    else
        for (TouchListener* listener : held.claimers) nodes.push_back(listener->node_);
    // There are none of these when the touch was swallowed.
    for (AllTouchesListener* listener : held.hearers) nodes.push_back(listener->node_);
    std::erase(nodes, nullptr);
    return nodes;
}

void TouchListener::takeOver(Touch& touch) { Engine::get().touches.takeOver(this, touch); }
bool TouchListener::isSwallowed(const Touch& touch) const { return Engine::get().touches.isSwallowed(this, touch); }

TouchBlock::TouchBlock() { ++Engine::get().touches.blocked; }
TouchBlock::~TouchBlock() { --Engine::get().touches.blocked; }

namespace Input {

using Event = TouchDispatcher::Event;

void touchBegan(int finger, Vec2 position) { Engine::get().touches.post({Event::Kind::Began, finger, position, {}}); }
void touchMoved(int finger, Vec2 position) { Engine::get().touches.post({Event::Kind::Moved, finger, position, {}}); }
void touchEnded(int finger, Vec2 position) { Engine::get().touches.post({Event::Kind::Ended, finger, position, {}}); }
void touchCancelled(int finger) { Engine::get().touches.post({Event::Kind::Cancelled, finger, {}, {}}); }
void keyReleased(Key key) { Engine::get().touches.post({Event::Kind::Key, 0, {}, key}); }
std::vector<Node*> touchedNodes(int finger) { return Engine::get().touches.touchedNodes(finger); }

}  // namespace Input
