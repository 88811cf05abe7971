#pragma once

#include "engine/scene/Layer.h"

/// The show that leads the village into a new age. Between two ages it is empty.
class kelMorEffectLayer : public Layer {
public:
    static RefPtr<kelMorEffectLayer> create() { return make<kelMorEffectLayer>(); }

    /// The village quakes until all is white, and is then asked to build itself anew.
    void initWorldUpgrade();
    /// It has done so: the new age is announced, and the village given back to the player.
    void closeWorldUpgrade();

private:
    void drawWorldUpgrade();
    void drawRing();
    void drawFlash();
    void drawStars();
    void releaseWorldUpgrade();

    WeakPtr<Node> particles_;
};
