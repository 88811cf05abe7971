#pragma once

#include "engine/scene/Node.h"

class Label;
class NineSlice;

/// Counts the seconds until the automatic hunting goes on. In the last one it disables all buttons of its parent, and
/// notes them in the game state's `savedEnabledButtons`.
class HuntingCountdown : public Node {
public:
    static HuntingCountdown* addTo(Node* parent, Callback<void()> done);

    void update(float seconds) override;

private:
    Callback<void()> done_;
    WeakPtr<Label> label_;
    WeakPtr<NineSlice> box_;
    float left_ = 5;
    int shown_ = -1;
};
