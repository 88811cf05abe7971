#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// The best guilds, and the search by name.
class CGuildRankingLayer : public Layer {
public:
    static RefPtr<CGuildRankingLayer> create();
};

}  // namespace GuildLayer
