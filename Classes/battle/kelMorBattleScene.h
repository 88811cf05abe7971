#pragma once

#include "engine/scene/Layer.h"

/// A battle, from its preparation to its result.
class kelMorBattleScene : public Layer {
public:
    /// Pauses the battle and asks how to go on.
    void PauseButtonCB(Node* sender);
};
