#pragma once

#include "engine/scene/Layer.h"

class Sprite;

/// The village map.
class kelMorWorldLayer : public Layer {
public:
    bool getTouch() const;
    void setTouch(bool enabled);

    /// The castle gate, and its plate with the wall's level.
    WeakPtr<Sprite> gate;
    void drawGateTitle();
};
