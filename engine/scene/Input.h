#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <vector>

class Node;

/// One finger on the screen, from its first touch to its release; always the same object. Whoever has heard "began"
/// may hold on to it until "ended" or "cancelled", which comes unless his node was removed. Places are in design
/// points.
class Touch {
public:
    int id() const { return id_; }
    Vec2 start() const { return start_; }
    Vec2 previous() const { return previous_; }
    Vec2 position() const { return position_; }
    Vec2 moved() const { return position_ - previous_; }

private:
    friend class TouchDispatcher;

    int id_ = 0;
    Vec2 start_, previous_, position_;
};

/// Hears the touches for a node. Of several listeners, the one whose node is drawn on top hears a touch first.
/// Hidden nodes hear nothing; a node's clipping and size don't matter: the listener tests where the touch lies.
class TouchListener : public Ref {
public:
    enum class Kind : uint8_t {
        /// Hears a touch until a listener above has swallowed it.
        Normal,
        /// A list: it also hears touches that a button inside it has swallowed, and may take them over.
        List,
        /// Hears the start of every touch before all others and claims none: to close what was opened.
        First,
    };

    /// Answers whether the listener claims the touch; the other three then come to it alone.
    Callback<bool(Touch&)> began;
    Callback<void(Touch&)> moved;
    Callback<void(Touch&)> ended;
    Callback<void(Touch&)> cancelled;

    /// A touch that this listener claims goes no further.
    bool swallows = false;
    bool enabled = true;
    Kind kind = Kind::Normal;

    /// For lists: ends the touch, with "cancelled", for the buttons and lists inside, and for lists around this one.
    void takeOver(Touch& touch);
    /// True when somebody else has swallowed this touch, which a list may hear all the same.
    bool isSwallowed(const Touch& touch) const;

private:
    friend class Node;
    friend class TouchDispatcher;

    Node* node_ = nullptr;
};

/// Hears all fingers together, after the one-touch listeners: only those that nobody has swallowed.
class AllTouchesListener : public Ref {
public:
    using Handler = Callback<void(const std::vector<Touch*>&)>;

    Handler began;
    Handler moved;
    Handler ended;
    Handler cancelled;
    bool enabled = true;

private:
    friend class Node;
    friend class TouchDispatcher;

    Node* node_ = nullptr;
};

enum class Key : int { Back = 6, Return = 35, Menu = 18 };

/// What the window, a script or a test puts in. Each is delivered by the next frame.
namespace Input {

void touchBegan(int finger, Vec2 position);
void touchMoved(int finger, Vec2 position);
void touchEnded(int finger, Vec2 position);
void touchCancelled(int finger);
void keyReleased(Key key);

/// Who has a finger's touch now: the node that has swallowed it, else all that hear it, the topmost first. For whoever
/// plays the game by a script.
std::vector<Node*> touchedNodes(int finger);

}  // namespace Input

/// While one of these exists, no touch is delivered. Keep it in a member, and it ends with its owner.
class TouchBlock {
public:
    TouchBlock();
    ~TouchBlock();
    TouchBlock(const TouchBlock&) = delete;
    TouchBlock& operator=(const TouchBlock&) = delete;
};
