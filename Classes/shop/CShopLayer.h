#pragma once

#include "engine/scene/Layer.h"

class CShopLayer : public Layer {
public:
    /// Draws the open tab anew.
    void updateViewState();
};
