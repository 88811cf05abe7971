#pragma once

#include "engine/scene/Layer.h"

/// What always shows over the village map: the player, his resources, and the buttons.
class kelMorUILayer : public Layer {
public:
    void openAttackBtn();
};
