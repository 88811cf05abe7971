#pragma once

#include "engine/scene/Actions.h"

/// Shows more or less of a sprite's picture, counted from its top left corner; the sprite's size follows. Other nodes
/// stay as they are. It has no way back.
class ClipTo : public TimedAction {
public:
    static RefPtr<ClipTo> create(float seconds, float width, float height);
    static RefPtr<ClipTo> create(float seconds, float side) { return create(seconds, side, side); }
    ClipTo(float seconds, Size size) : TimedAction(seconds), end_(size) {}

    void start(Node* target) override;
    void progress(float part) override;
    RefPtr<Action> copy() const override;

private:
    Size start_;
    Size end_;
};
