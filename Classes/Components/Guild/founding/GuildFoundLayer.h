#pragma once

#include "engine/scene/Layer.h"

/// Founding a guild.
class GuildFoundLayer : public Layer {
public:
    static RefPtr<GuildFoundLayer> create();
};
