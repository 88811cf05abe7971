#pragma once

#include "engine/scene/Actions.h"

/// Throws a node to a random place around its parent's origin in every frame, and puts it back in the end: for whole
/// layers, which stand there.
class Shake : public TimedAction {
public:
    /// A strength is the farthest that the node gets along an axis.
    static RefPtr<Shake> actionWithDuration(float seconds, float strength);
    static RefPtr<Shake> actionWithDuration(float seconds, float strengthX, float strengthY);
    Shake(float seconds, Vec2 strength) : TimedAction(seconds), strength_(strength) {}

    void start(Node* target) override;
    void progress(float part) override;
    void stop() override;
    RefPtr<Action> copy() const override;
    RefPtr<Action> reversed() const override { return copy(); }

protected:
    virtual Vec2 middle() const { return {}; }

    Vec2 start_;
    Vec2 strength_;
};

/// The same around the place where the node stands.
class TargetPositionShake : public Shake {
public:
    static RefPtr<TargetPositionShake> actionWithDuration(float seconds, float strength);
    using Shake::Shake;

    RefPtr<Action> copy() const override;

private:
    Vec2 middle() const override { return start_; }
};
