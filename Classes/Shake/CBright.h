#pragma once

#include "engine/scene/Actions.h"

/// Takes a picture or figure that has had `setBright` to a brightness: 0 is its usual look, 1 is white. The value
/// belongs to the program, so all that are drawn with it change together. A node without a program is left alone.
class CBright : public TimedAction {
public:
    static RefPtr<CBright> create(float seconds, float brightness);
    CBright(float seconds, float brightness) : TimedAction(seconds), end_(brightness) {}

    void start(Node* target) override;
    void progress(float part) override;
    RefPtr<Action> copy() const override;
    /// Ends at the same brightness.
    RefPtr<Action> reversed() const override { return copy(); }

private:
    float start_ = 0;
    float end_;
};
