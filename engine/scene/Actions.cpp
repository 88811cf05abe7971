/*
 * Changes nodes over time. Starting ties an action to a node, and those that lead a property note
 * there the value they set out from; advancing turns the seconds into a part from 0 to 1 and sets
 * the property by it; stopping lets go of the node. An advance answers `running` or the seconds it
 * had no use for, which sequences and repeats hand on, so that no time is lost between steps.
 * Actions made of others start, advance and stop their parts themselves. The functions in `act`
 * put them together for the game.
 */
#include "engine/scene/Actions.h"

#include "engine/base/Log.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>

// ---- The bases

void Action::start(Node* target) {
    target_ = target;
    // Starting and stopping both change this number. Whoever notes it before an advance can tell
    // afterwards whether the action was stopped, or stopped and started again, in between.
    ++session_;
}

void Action::stop() {
    target_ = nullptr;
    ++session_;
}

// For actions that don't override this. A sequence or group with such a part has no way back
// either, and answers none.
RefPtr<Action> Action::reversed() const {
    logLine("This action has no way back.");
    return nullptr;
}

void TimedAction::start(Node* target) {
    Action::start(target);
    // An action can run many times, each time from its beginning.
    elapsed_ = 0;
}

float TimedAction::advance(float seconds) {
    elapsed_ += seconds;
    // With a duration of 0 this is false at once, so the division below can't be by 0.
    if (elapsed_ < duration_) {
        progress(elapsed_ / duration_);
        return running;
    }
    // With a duration of 0.5, 0.45 elapsed and a step of 0.1, about 0.05 is left for whatever
    // follows.
    float left = elapsed_ - duration_;
    elapsed_ = duration_;
    progress(1);
    return left;
}

// Turns the part of the time that has passed into the part of the way. `rate` matters to In, Out
// and InOut only: with rate 2, half of the time is 0.25 of the way for In and 0.71 for Out. The
// Back curves leave the range from 0 to 1: BackIn is at about -0.09 after half of the time, so
// callers must bear values outside.
float eased(Ease ease, float t, float rate) {
    // Four parabolas that meet at height 1, where the ball hits. Between the hits they dip to
    // 0.75, 0.9375 and 0.984375, each dip smaller than the last.
    auto bounceOut = [](float u) {
        constexpr float strength = 7.5625f;
        if (u < 1 / 2.75f) return strength * u * u;
        if (u < 2 / 2.75f) return u -= 1.5f / 2.75f, strength * u * u + 0.75f;
        if (u < 2.5f / 2.75f) return u -= 2.25f / 2.75f, strength * u * u + 0.9375f;
        return u -= 2.625f / 2.75f, strength * u * u + 0.984375f;
    };
    constexpr float overshoot = 1.70158f;

    switch (ease) {
        case Ease::In:
            return std::pow(t, rate);
        case Ease::Out:
            return std::pow(t, 1 / rate);
        case Ease::InOut:
            return t < 0.5f ? 0.5f * std::pow(2 * t, rate) : 1 - 0.5f * std::pow(2 * (1 - t), rate);
        case Ease::SineIn:
            return 1 - std::cos(t * pi / 2);
        case Ease::SineOut:
            return std::sin(t * pi / 2);
        case Ease::SineInOut:
            return 0.5f - 0.5f * std::cos(t * pi);
        case Ease::CubicIn:
            return t * t * t;
        case Ease::CubicInOut:
            return t < 0.5f ? 4 * t * t * t : 1 - 4 * (1 - t) * (1 - t) * (1 - t);
        case Ease::ExponentialOut:
            // The power alone would end at 1 - 1/1024, just short of the goal.
            return t >= 1 ? 1 : 1 - std::pow(2.0f, -10 * t);
        case Ease::CircularIn:
            return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
        case Ease::CircularOut:
            // An easing around this one may hand in a part below 0. For -0.09 the term under the
            // root would be about -0.19, and its root no number.
            return std::sqrt(std::max(0.0f, 1 - (t - 1) * (t - 1)));
        case Ease::BackIn:
            return t * t * ((overshoot + 1) * t - overshoot);
        case Ease::BackOut:
            // The curve of BackIn turned round: `t` first moves to the range from -1 to 0, and the
            // 1 added at the end lifts the result back.
            return t -= 1, t * t * ((overshoot + 1) * t + overshoot) + 1;
        case Ease::BounceIn:
            // The same bounces with both time and way mirrored, so the small ones come first.
            return 1 - bounceOut(1 - t);
        case Ease::BounceOut:
            return bounceOut(t);
    }
    return t;
}

namespace {

// ---- What a node's properties are to an action

struct Position {
    using Type = Vec2;
    static Type get(const Node& node) { return node.position(); }
    static void set(Node& node, Type value) { node.setPosition(value); }
};

struct Scale {
    using Type = Vec2;
    static Type get(const Node& node) { return node.scale(); }
    static void set(Node& node, Type value) { node.setScale(value.x, value.y); }
};

struct Rotation {
    using Type = float;
    static Type get(const Node& node) { return node.rotation(); }
    static void set(Node& node, Type value) { node.setRotation(value); }
};

struct Turn {
    using Type = Vec2;
    static Type get(const Node& node) { return node.turn(); }
    static void set(Node& node, Type value) { node.setTurn(value); }
};

struct Opacity {
    using Type = float;
    static Type get(const Node& node) { return node.opacity(); }
    static void set(Node& node, Type value) {
        // An easing may lead past the ends. From 195 to 255, BackOut reaches about 261, which
        // would wrap to 5 in a byte.
        node.setOpacity(static_cast<uint8_t>(std::clamp(std::lround(value), 0l, 255l)));
    }
};

struct Tint {
    // Floats, because the difference of two colours can be negative and a small step is less than
    // one whole level.
    struct Type {
        float r, g, b;
        Type operator-(Type o) const { return {r - o.r, g - o.g, b - o.b}; }
        Type operator+(Type o) const { return {r + o.r, g + o.g, b + o.b}; }
        Type operator*(float f) const { return {r * f, g * f, b * f}; }
    };
    static Type get(const Node& node) {
        Color3 color = node.color();
        return {float(color.r), float(color.g), float(color.b)};
    }
    static void set(Node& node, Type value) {
        auto byte = [](float v) { return static_cast<uint8_t>(std::clamp(std::lround(v), 0l, 255l)); };
        node.setColor({byte(value.r), byte(value.g), byte(value.b)});
    }
};

/// Leads a property from where it is to a value.
template <class Property>
class ChangeTo : public TimedAction {
public:
    using Type = typename Property::Type;
    ChangeTo(float seconds, Type to) : TimedAction(seconds), to_(to) {}

    void start(Node* target) override {
        TimedAction::start(target);
        // Read at the start, not when the action is made, so in a sequence it sets out from where
        // the step before has left the node.
        from_ = Property::get(*target);
        change_ = to_ - from_;
    }
    // The last step sets the goal itself, since the sum could miss it by a rounding. There is no
    // `reversed` here: the value to go back to isn't known before the start.
    void progress(float part) override { Property::set(*target(), part == 1 ? to_ : from_ + change_ * part); }
    RefPtr<Action> copy() const override { return make<ChangeTo>(duration_, to_); }

private:
    Type to_;
    Type from_{};
    Type change_{};
};

/// Leads a property on by a distance.
template <class Property>
class ChangeBy : public TimedAction {
public:
    using Type = typename Property::Type;
    ChangeBy(float seconds, Type by) : TimedAction(seconds), by_(by) {}

    void start(Node* target) override {
        TimedAction::start(target);
        from_ = left_ = Property::get(*target);
    }
    // From 10 by 100, half of the way sets 60. If something else then moves the node to 65, the
    // start shifts to 15 and the end to 115. Thus several of these can lead the same property at
    // once.
    void progress(float part) override {
        // What others have changed since the last step stays.
        from_ += Property::get(*target()) - left_;
        Property::set(*target(), from_ + by_ * part);
        // Read back rather than taken from what was set: if the node stores a slightly different
        // value, that must not count as a change by others at the next step.
        left_ = Property::get(*target());
    }
    RefPtr<Action> copy() const override { return make<ChangeBy>(duration_, by_); }
    RefPtr<Action> reversed() const override { return make<ChangeBy>(duration_, by_ * -1); }

private:
    Type by_;
    Type from_{};
    Type left_{};
};

class ScaleBy : public TimedAction {
public:
    ScaleBy(float seconds, Vec2 factor) : TimedAction(seconds), factor_(factor) {}

    void start(Node* target) override {
        TimedAction::start(target);
        from_ = target->scale();
    }
    void progress(float part) override {
        // The factor grows evenly from 1. From scale 2 with factor 3, half of the way gives 4 and
        // the end 6. The scale is worked out from the start each time, so changes by others are
        // overwritten, unlike in `ChangeBy`.
        target()->setScale(from_.x * (1 + (factor_.x - 1) * part), from_.y * (1 + (factor_.y - 1) * part));
    }
    RefPtr<Action> copy() const override { return make<ScaleBy>(duration_, factor_); }
    RefPtr<Action> reversed() const override {
        // A factor of 0 has no inverse; its way back leaves the scale as it is.
        auto inverse = [](float f) { return f != 0 ? 1 / f : 1; };
        return make<ScaleBy>(duration_, Vec2{inverse(factor_.x), inverse(factor_.y)});
    }

private:
    Vec2 factor_;
    Vec2 from_;
};

class RotateTo : public TimedAction {
public:
    RotateTo(float seconds, float to) : TimedAction(seconds), to_(to) {}

    void start(Node* target) override {
        TimedAction::start(target);
        from_ = target->rotation();
        // The shorter way round, between -180 and 180. From 350 to 10 the difference is -340,
        // which becomes 20.
        change_ = std::remainder(to_ - from_, 360.0f);
    }
    // On the way from 350 to 10 the angle rises towards 370. The last step sets 10, so full turns
    // don't pile up.
    void progress(float part) override { target()->setRotation(part == 1 ? to_ : from_ + change_ * part); }
    RefPtr<Action> copy() const override { return make<RotateTo>(duration_, to_); }

private:
    float to_;
    float from_ = 0;
    float change_ = 0;
};

/// Moves along a path: a function from part to the distance from the start.
class Follow : public TimedAction {
public:
    using Path = std::function<Vec2(Vec2 start, float part)>;
    Follow(float seconds, Path path) : TimedAction(seconds), path_(std::move(path)) {}

    void start(Node* target) override {
        TimedAction::start(target);
        from_ = target->position();
    }
    // Each step sets the position anew from the start, so moves by others in the meantime are
    // lost.
    void progress(float part) override { target()->setPosition(path_(from_, part)); }
    RefPtr<Action> copy() const override { return make<Follow>(duration_, path_); }

private:
    Path path_;
    Vec2 from_;
};

float jumpHeight(float part, float height, int count) {
    // How far the current jump has come. With two jumps, a quarter of the time is the middle of
    // the first, where 4 * 0.5 * 0.5 gives the full height.
    float inJump = std::fmod(part * static_cast<float>(count), 1.0f);
    return part >= 1 ? 0 : height * 4 * inJump * (1 - inJump);
}

class Wait : public TimedAction {
public:
    using TimedAction::TimedAction;
    void progress(float) override {}
    RefPtr<Action> copy() const override { return make<Wait>(duration_); }
    RefPtr<Action> reversed() const override { return copy(); }
};

class Blink : public TimedAction {
public:
    Blink(float seconds, int times) : TimedAction(seconds), times_(std::max(times, 1)) {}

    void start(Node* target) override {
        TimedAction::start(target);
        wasVisible_ = target->isVisible();
    }
    void progress(float part) override {
        // Each blink is hidden in its first half and shown in its second. With two blinks, part
        // 0.3 falls at 0.6 of the first, so shown, and part 0.6 at 0.2 of the second, so hidden.
        bool on = std::fmod(part * static_cast<float>(times_), 1.0f) >= 0.5f;
        target()->setVisible(part >= 1 ? wasVisible_ : on);
    }
    void stop() override {
        // A blink that is cut short must not leave the node hidden. This comes before the base's
        // `stop`, which forgets the target.
        if (target()) target()->setVisible(wasVisible_);
        TimedAction::stop();
    }
    RefPtr<Action> copy() const override { return make<Blink>(duration_, times_); }
    RefPtr<Action> reversed() const override { return copy(); }

private:
    int times_;
    bool wasVisible_ = true;
};

/// Does something to the node at once.
class AtOnce : public TimedAction {
public:
    explicit AtOnce(Callback<void(Node*)> function) : TimedAction(0), function_(std::move(function)) {}

    // Takes no time: all seconds are handed on, so in a sequence the next step begins within the
    // same frame.
    float advance(float seconds) override {
        function_(target());
        return seconds;
    }
    void progress(float) override { function_(target()); }
    RefPtr<Action> copy() const override { return make<AtOnce>(function_); }
    RefPtr<Action> reversed() const override { return copy(); }

private:
    Callback<void(Node*)> function_;
};

// ---- Actions made of others

float lengthOf(const Action* action) {
    // Actions without a fixed length count as 0 in the sums and maxima below.
    auto* timed = dynamic_cast<const TimedAction*>(action);
    return timed ? timed->duration() : 0;
}

std::vector<RefPtr<Action>> copies(const std::vector<RefPtr<Action>>& actions) {
    std::vector<RefPtr<Action>> copied;
    // Parts hold their own target and time, so two combined actions can't share them.
    for (Action* action : actions) copied.push_back(action->copy());
    return copied;
}

/// Its parts run by their own time. An easing around them leads that time forwards only.
class Combined : public TimedAction {
public:
    Combined(float seconds, std::vector<RefPtr<Action>> parts) : TimedAction(seconds), parts_(std::move(parts)) {}

    void progress(float part) final {
        // An easing calls this instead of `advance`. With a duration of 2 and 0.5 elapsed, part
        // 0.4 stands for 0.8 seconds, so 0.3 are due. If the easing swings back, nothing is due,
        // and the parts wait until it has caught up.
        float due = part * duration_ - elapsed_;
        if (part >= 1) due = std::max(due, 0.0f) + 0.001f;  // past every rounding
        if (due > 0) advance(due);
    }
    void setDuration(float seconds) override {
        // Keeps the proportions: parts of 1 and 3 seconds set to 8 in all become 2 and 6. From a
        // length of 0 no factor can be had, so the parts keep theirs.
        float factor = duration_ > 0 ? seconds / duration_ : 1;
        for (Action* part : parts_)
            if (auto* timed = dynamic_cast<TimedAction*>(part)) timed->setDuration(timed->duration() * factor);
        duration_ = seconds;
    }

protected:
    // Every `advance` of a combined action must call this, as `progress` measures from this time
    // what is due.
    void count(float seconds) { elapsed_ = std::min(elapsed_ + seconds, duration_); }

    std::vector<RefPtr<Action>> parts_;
};

class Sequence : public Combined {
public:
    using Combined::Combined;

    void start(Node* target) override {
        Combined::start(target);
        next_ = 0;
        if (!parts_.empty()) parts_[0]->start(target);
    }
    // One call may pass through several steps. With steps of 0.1 and 0.3 seconds, an advance of
    // 0.15 ends the first and gives the remaining 0.05 to the second. An empty sequence hands back
    // all of its time.
    float advance(float seconds) override {
        count(seconds);
        unsigned session = this->session();
        while (next_ < parts_.size()) {
            Action* step = parts_[next_];
            seconds = step->advance(seconds);
            if (session != this->session()) return running;  // the step ended or restarted the whole sequence
            if (seconds == running) return running;
            // The step must stop before the next one starts: a blink, for one, restores the
            // visibility here, and the next step may read it.
            step->stop();
            if (++next_ < parts_.size()) parts_[next_]->start(target());
        }
        return seconds;
    }
    void stop() override {
        // Only the step under way is still bound to the node. Those before it have been stopped,
        // and those after it not yet started.
        if (next_ < parts_.size() && parts_[next_]->target()) parts_[next_]->stop();
        Combined::stop();
    }
    RefPtr<Action> copy() const override { return make<Sequence>(duration_, copies(parts_)); }
    RefPtr<Action> reversed() const override {
        std::vector<RefPtr<Action>> back;
        for (Action* part : parts_) {
            RefPtr<Action> reverse = part->reversed();
            if (!reverse) return nullptr;
            // Put in front, since the last step has to be undone first.
            back.insert(back.begin(), reverse);
        }
        return make<Sequence>(duration_, std::move(back));
    }

private:
    size_t next_ = 0;
};

class Together : public Combined {
public:
    using Combined::Combined;

    void start(Node* target) override {
        Combined::start(target);
        for (Action* part : parts_) part->start(target);
    }
    float advance(float seconds) override {
        count(seconds);
        unsigned session = this->session();
        float left = seconds;
        bool over = true;
        for (size_t i = 0; i < parts_.size(); ++i) {
            Action* part = parts_[i];
            // A part that has ended lost its target when it was stopped, and sits out the rest.
            if (!part->target()) continue;
            float rest = part->advance(seconds);
            if (session != this->session()) return running;
            if (rest == running) {
                over = false;
            } else {
                part->stop();
                // The part that ends last decides. If parts of 0.1 and 0.3 seconds get 0.5 at
                // once, they leave 0.4 and 0.2, and 0.2 is handed on.
                left = std::min(left, rest);
            }
        }
        return over ? left : running;
    }
    void stop() override {
        for (Action* part : parts_)
            if (part->target()) part->stop();
        Combined::stop();
    }
    RefPtr<Action> copy() const override { return make<Together>(duration_, copies(parts_)); }
    RefPtr<Action> reversed() const override {
        std::vector<RefPtr<Action>> back;
        for (Action* part : parts_) {
            back.push_back(part->reversed());
            if (!back.back()) return nullptr;
        }
        return make<Together>(duration_, std::move(back));
    }
};

class Repeat : public Combined {
public:
    static constexpr int forever = -1;

    Repeat(int times, RefPtr<Action> action)
        : Combined(times == forever ? 0 : lengthOf(action) * static_cast<float>(times), {action}), times_(times) {}

    void start(Node* target) override {
        Combined::start(target);
        rounds_ = 0;
        // With 0 times the part isn't started at all, and `advance` hands back all of its time.
        if (times_ != 0) parts_[0]->start(target);
    }
    float advance(float seconds) override {
        count(seconds);
        unsigned session = this->session();
        Action* action = parts_[0];
        // With rounds of 0.2 seconds, an advance of 0.5 finishes two and puts the last 0.1 into a
        // third.
        while (rounds_ != times_) {
            float left = action->advance(seconds);
            if (session != this->session() || left == running) return running;
            action->stop();
            ++rounds_;
            // Keeps the count from growing without end; at 0 it can't meet the -1 that stands for
            // forever.
            if (times_ == forever) rounds_ = 0;
            // Before the restart below, so that the action isn't begun once too often.
            if (rounds_ == times_) return left;
            action->start(target());
            if (left >= seconds) return running;  // a round of no length runs once a frame
            seconds = left;
        }
        return seconds;
    }
    void stop() override {
        if (parts_[0]->target()) parts_[0]->stop();
        Combined::stop();
    }
    RefPtr<Action> copy() const override { return make<Repeat>(times_, parts_[0]->copy()); }
    RefPtr<Action> reversed() const override {
        RefPtr<Action> back = parts_[0]->reversed();
        return back ? make<Repeat>(times_, back) : nullptr;
    }

private:
    int times_;
    int rounds_ = 0;
};

class Eased : public TimedAction {
public:
    Eased(Ease ease, float rate, RefPtr<TimedAction> action)
        : TimedAction(action->duration()), ease_(ease), rate_(rate), action_(action) {}

    void start(Node* target) override {
        TimedAction::start(target);
        action_->start(target);
    }
    // Leads the inner action by `progress` alone, so its own `advance` isn't used. The end is
    // passed on as exactly 1, because `ChangeTo` and `RotateTo` compare with 1, and a sine can
    // miss it by a rounding.
    void progress(float part) override { action_->progress(part >= 1 ? 1 : eased(ease_, part, rate_)); }
    void stop() override {
        if (action_->target()) action_->stop();
        TimedAction::stop();
    }
    void setDuration(float seconds) override {
        TimedAction::setDuration(seconds);
        // Both lengths must stay equal: a combined action inside turns the part into seconds by
        // its own duration.
        action_->setDuration(seconds);
    }
    RefPtr<Action> copy() const override { return with(action_->copy()); }
    RefPtr<Action> reversed() const override { return with(action_->reversed()); }

private:
    RefPtr<Action> with(RefPtr<Action> action) const {
        // The cast of a null pointer is null, so an action without a way back makes this answer
        // none too. The way back keeps the same curve: what started slowly starts slowly again.
        auto* timed = dynamic_cast<TimedAction*>(action.get());
        return timed ? make<Eased>(ease_, rate_, timed) : nullptr;
    }

    Ease ease_;
    float rate_;
    RefPtr<TimedAction> action_;
};

/// A point on the smooth curve through points, with tension 0.
Vec2 splinePoint(const std::vector<Vec2>& points, float part) {
    // Needs two points at least, which `splineBy` sees to.
    size_t last = points.size() - 1;
    float place = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(last);
    // At part 1 the place is the last point, which no stretch begins at, so the last stretch is
    // used with `t` at 1. With four points, part 0.5 gives place 1.5: halfway between points 1 and
    // 2.
    size_t i = std::min(static_cast<size_t>(place), last - 1);
    float t = place - static_cast<float>(i);
    // The ends have no neighbour outside, so they stand in for it themselves.
    Vec2 before = points[i == 0 ? 0 : i - 1];
    Vec2 from = points[i];
    Vec2 to = points[i + 1];
    Vec2 after = points[std::min(i + 2, last)];
    float t2 = t * t;
    float t3 = t2 * t;
    // Gives exactly `from` at 0 and `to` at 1, so the curve passes through each point; the
    // neighbours only shape its direction there.
    return (from * 2 + (to - before) * t + (before * 2 - from * 5 + to * 4 - after) * t2 +
            (from * 3 - before - to * 3 + after) * t3) *
           0.5f;
}

}  // namespace

// ---- What the game calls

namespace act {

TimedPtr wait(float seconds) { return make<Wait>(seconds); }

TimedPtr sequence(std::vector<ActionPtr> steps) {
    // Callers may pass null for a step they leave out. These must go before the action is made, as
    // it uses its parts unchecked.
    std::erase(steps, nullptr);
    float seconds = 0;
    for (Action* step : steps) seconds += lengthOf(step);
    return make<Sequence>(seconds, std::move(steps));
}

TimedPtr together(std::vector<ActionPtr> actions) {
    std::erase(actions, nullptr);
    float seconds = 0;
    // The group lasts as long as its longest action.
    for (Action* action : actions) seconds = std::max(seconds, lengthOf(action));
    return make<Together>(seconds, std::move(actions));
}

// A negative count becomes 0; otherwise -1 would be taken for forever.
TimedPtr repeat(int times, Action* action) { return make<Repeat>(std::max(times, 0), action); }
ActionPtr forever(Action* action) { return make<Repeat>(Repeat::forever, action); }
TimedPtr ease(Ease ease, TimedAction* action, float rate) { return make<Eased>(ease, rate, action); }

TimedPtr moveTo(float seconds, Vec2 position) { return make<ChangeTo<Position>>(seconds, position); }
TimedPtr moveBy(float seconds, Vec2 distance) { return make<ChangeBy<Position>>(seconds, distance); }

TimedPtr jumpTo(float seconds, Vec2 position, float height, int count) {
    return make<Follow>(seconds, [=](Vec2 start, float part) {
        return start.lerp(position, part) + Vec2{0, jumpHeight(part, height, count)};
    });
}

TimedPtr jumpBy(float seconds, Vec2 distance, float height, int count) {
    return make<Follow>(seconds, [=](Vec2 start, float part) {
        return start + distance * part + Vec2{0, jumpHeight(part, height, count)};
    });
}

// A cubic Bézier curve. All three points are positions, not distances from the start. Halfway, the
// start and the end weigh 1/8 each and the control points 3/8 each.
TimedPtr curveTo(float seconds, Vec2 control1, Vec2 control2, Vec2 position) {
    return make<Follow>(seconds, [=](Vec2 start, float t) {
        float u = 1 - t;
        return start * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + position * (t * t * t);
    });
}

TimedPtr splineBy(float seconds, std::vector<Vec2> points) {
    // The points are distances from where the node starts, so the first must be zero. A single
    // point (50, 0) becomes the path from (0, 0) to (50, 0).
    if (points.empty() || points.front() != Vec2{}) points.insert(points.begin(), Vec2{});
    // Only the zero point is left, so there is nowhere to go, but the time still passes.
    if (points.size() < 2) return wait(seconds);
    return make<Follow>(seconds, [points](Vec2 start, float part) { return start + splinePoint(points, part); });
}

TimedPtr scaleTo(float seconds, float x, float y) { return make<ChangeTo<Scale>>(seconds, Vec2{x, y}); }
TimedPtr scaleTo(float seconds, float both) { return scaleTo(seconds, both, both); }
TimedPtr scaleBy(float seconds, float x, float y) { return make<ScaleBy>(seconds, Vec2{x, y}); }
TimedPtr scaleBy(float seconds, float both) { return scaleBy(seconds, both, both); }
TimedPtr rotateTo(float seconds, float degrees) { return make<RotateTo>(seconds, degrees); }
// Turns by the full amount, so 720 makes two turns, while `rotateTo` takes the shorter way to an
// angle.
TimedPtr rotateBy(float seconds, float degrees) { return make<ChangeBy<Rotation>>(seconds, degrees); }
TimedPtr turnTo(float seconds, Vec2 degrees) { return make<ChangeTo<Turn>>(seconds, degrees); }
TimedPtr turnBy(float seconds, Vec2 degrees) { return make<ChangeBy<Turn>>(seconds, degrees); }

// Sets out from the present opacity, so a node that is to appear from nothing must be at 0 before.
TimedPtr fadeIn(float seconds) { return fadeTo(seconds, 255); }
TimedPtr fadeOut(float seconds) { return fadeTo(seconds, 0); }
TimedPtr fadeTo(float seconds, uint8_t opacity) { return make<ChangeTo<Opacity>>(seconds, float(opacity)); }
TimedPtr tintTo(float seconds, Color3 color) {
    return make<ChangeTo<Tint>>(seconds, Tint::Type{float(color.r), float(color.g), float(color.b)});
}
TimedPtr blink(float seconds, int times) { return make<Blink>(seconds, times); }

ActionPtr call(Callback<void(Node*)> function) { return make<AtOnce>(std::move(function)); }
ActionPtr show() {
    return call([](Node* node) { node->setVisible(true); });
}
ActionPtr hide() {
    return call([](Node* node) { node->setVisible(false); });
}
ActionPtr place(Vec2 position) {
    return call(unowned([=](Node* node) { node->setPosition(position); }));
}
ActionPtr setOpacity(uint8_t opacity) {
    return call(unowned([=](Node* node) { node->setOpacity(opacity); }));
}
ActionPtr removeSelf(bool cleanup) {
    return call(unowned([=](Node* node) { node->removeFromParentAndCleanup(cleanup); }));
}

}  // namespace act

Action* runAfter(float seconds, Node* node, std::vector<act::ActionPtr> steps) {
    // The answer is the whole sequence, so stopping it during the wait also calls off the steps.
    steps.insert(steps.begin(), act::wait(seconds));
    return node->run(act::sequence(std::move(steps)));
}

Action* callAfter(float seconds, Node* node, Callback<void(Node*)> function) {
    return runAfter(seconds, node, {act::call(std::move(function))});
}
