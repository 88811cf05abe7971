#pragma once

#include "Classes/app/BackManager.h"
#include "engine/scene/Input.h"

/// While it exists, neither a touch nor the back key reaches any screen: for an effect that ends in a request.
class InputBlock {
public:
    explicit InputBlock(Node* effect) : effect_(effect) { backKey().lockFor(effect); }
    ~InputBlock() { backKey().unlock(effect_); }

private:
    TouchBlock touches_;
    WeakPtr<Node> effect_;
};
