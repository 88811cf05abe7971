#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// Guilds that the player may join.
class CGuildJoinLayer : public Layer {
public:
    static RefPtr<CGuildJoinLayer> create();
};

}  // namespace GuildLayer
