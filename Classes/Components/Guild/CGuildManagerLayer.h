#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// Running a guild.
class CGuildManagerLayer : public Layer {
public:
    static RefPtr<CGuildManagerLayer> create();
};

}  // namespace GuildLayer
