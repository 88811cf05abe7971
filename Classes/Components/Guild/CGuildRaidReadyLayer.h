#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// Before a fight of a raid.
class CGuildRaidReadyLayer : public Layer {
public:
    static RefPtr<CGuildRaidReadyLayer> create();
};

}  // namespace GuildLayer
