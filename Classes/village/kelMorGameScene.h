#pragma once

#include "engine/scene/Layer.h"

/// The village: its map, its overlay and every screen over them.
class kelMorGameScene : public Layer {
public:
    /// Unloads the ground and the walls, and takes everything off the map.
    void removeImageList();
};
