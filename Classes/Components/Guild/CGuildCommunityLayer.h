#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// A member's home in his guild.
class CGuildCommunityLayer : public Layer {
public:
    static RefPtr<CGuildCommunityLayer> create();
};

}  // namespace GuildLayer
