#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <string>
#include <vector>

class Node;

/// Something that a node does over time. `Node::run` starts it.
class Action : public Ref {
public:
    static constexpr float running = -1;

    int tag() const { return tag_; }
    Action* setTag(int tag) {
        tag_ = tag;
        return this;
    }

    /// The node it runs on; none before the start and after the end.
    Node* target() const { return target_; }

    /// Begins on a node: read start values here. Call the base first.
    virtual void start(Node* target);
    /// Goes on by so many seconds. Answers `running`, or at the end how many of them it did not need.
    virtual float advance(float seconds) = 0;
    /// After the end, and when somebody ends it early. Call the base last.
    virtual void stop();

    virtual RefPtr<Action> copy() const = 0;
    /// The same backwards; none, with a line in the log, for actions that have no way back.
    virtual RefPtr<Action> reversed() const;

protected:
    /// Changes with every start and stop: an action that calls out sees by it whether it still goes on.
    unsigned session() const { return session_; }

private:
    friend class ActionRunner;
    friend class Node;

    Node* target_ = nullptr;
    Action* nextOnNode_ = nullptr;
    size_t place_ = 0;
    unsigned session_ = 0;
    int tag_ = -1;
};

/// An action of a known length. A new one needs `progress`, `copy` and, to read start values, `start`:
///
///     void ClipTo::progress(float part) { sprite->setTextureRect({origin, start + change * part}); }
class TimedAction : public Action {
public:
    explicit TimedAction(float seconds) : duration_(seconds > 0 ? seconds : 0) {}

    float duration() const { return duration_; }
    float elapsed() const { return elapsed_; }
    /// Changes the length; in a sequence that scales all its steps alike.
    virtual void setDuration(float seconds) { duration_ = seconds; }

    void start(Node* target) override;
    float advance(float seconds) override;

    /// `part` goes from 0 to exactly 1. An easing may lead it a little beyond either.
    virtual void progress(float part) = 0;

protected:
    float duration_;
    float elapsed_ = 0;
};

enum class Ease : uint8_t {
    In,     // t^rate
    Out,    // t^(1 / rate)
    InOut,  // "in" on the first half, its mirror on the second
    SineIn,
    SineOut,
    SineInOut,
    CubicIn,
    CubicInOut,
    ExponentialOut,
    CircularIn,
    CircularOut,
    BackIn,
    BackOut,
    BounceIn,
    BounceOut,
};
float eased(Ease ease, float part, float rate = 2);

class SpriteFrame;

/// Every action of the engine.
namespace act {

using TimedPtr = RefPtr<TimedAction>;
using ActionPtr = RefPtr<Action>;

// Combine. Steps of no length take effect in order, within the frame that reaches them.
TimedPtr wait(float seconds);
TimedPtr sequence(std::vector<ActionPtr> steps);
TimedPtr together(std::vector<ActionPtr> actions);
TimedPtr repeat(int times, Action* action);
ActionPtr forever(Action* action);
/// On any timed action: `act::ease(Ease::BackOut, act::scaleTo(0.3f, 1))`.
TimedPtr ease(Ease ease, TimedAction* action, float rate = 2);

// Move.
TimedPtr moveTo(float seconds, Vec2 position);
TimedPtr moveBy(float seconds, Vec2 distance);
TimedPtr jumpTo(float seconds, Vec2 position, float height, int count);
TimedPtr jumpBy(float seconds, Vec2 distance, float height, int count);
/// Along a curve with two control points, all places absolute.
TimedPtr curveTo(float seconds, Vec2 control1, Vec2 control2, Vec2 position);
/// Smoothly through points given as distances from the start.
TimedPtr splineBy(float seconds, std::vector<Vec2> points);

// Scale and turn.
TimedPtr scaleTo(float seconds, float x, float y);
TimedPtr scaleTo(float seconds, float both);
TimedPtr scaleBy(float seconds, float x, float y);
TimedPtr scaleBy(float seconds, float both);
/// Degrees, clockwise; "to" takes the shorter way.
TimedPtr rotateTo(float seconds, float degrees);
TimedPtr rotateBy(float seconds, float degrees);
/// Degrees about the horizontal and vertical axis: a card turns away with `turnBy(0.2f, {0, 90})`.
TimedPtr turnTo(float seconds, Vec2 degrees);
TimedPtr turnBy(float seconds, Vec2 degrees);

// Look.
TimedPtr fadeIn(float seconds);
TimedPtr fadeOut(float seconds);
TimedPtr fadeTo(float seconds, uint8_t opacity);
TimedPtr tintTo(float seconds, Color3 color);
TimedPtr blink(float seconds, int times);
/// Shows pictures one after the other on a sprite, each for the same time; missing ones are skipped.
TimedPtr frames(float secondsEach, std::vector<RefPtr<SpriteFrame>> frames);
/// Fills a progress picture from one percentage to another.
TimedPtr progressFromTo(float seconds, float from, float to);

// At once.
ActionPtr call(Callback<void(Node*)> function);
template <class Owner, class F>
requires std::is_base_of_v<Ref, Owner> ActionPtr call(Owner* owner, F function) {
    return call(Callback<void(Node*)>(owner, function));
}
ActionPtr show();
ActionPtr hide();
ActionPtr place(Vec2 position);
ActionPtr setOpacity(uint8_t opacity);
ActionPtr removeSelf(bool cleanup = true);

}  // namespace act

/// On the node, one step after the other. Only the last may be endless.
Action* runAfter(float seconds, Node* node, std::vector<act::ActionPtr> steps);
/// The same for a mere call, which is dropped if the node goes first.
Action* callAfter(float seconds, Node* node, Callback<void(Node*)> function);
template <class Owner, class F>
requires(!isCallback<F>) Action* callAfter(float seconds, Owner* node, F function) {
    return callAfter(seconds, node, Callback<void(Node*)>(node, std::move(function)));
}
