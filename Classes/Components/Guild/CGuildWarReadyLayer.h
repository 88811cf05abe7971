#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// Before a fight of the guild war.
class CGuildWarReadyLayer : public Layer {
public:
    static RefPtr<CGuildWarReadyLayer> create();
};

}  // namespace GuildLayer
