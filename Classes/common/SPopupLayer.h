#pragma once

#include "engine/scene/Layer.h"

/// A pop-up over a darkened screen, which takes every touch.
class SPopupLayer : public Layer {
public:
    enum class Entrance { AtOnce, Growing };

    /// On the running scene, above everything.
    void show(Entrance entrance);
    void show(Node* parent, int z, Entrance entrance);
};
