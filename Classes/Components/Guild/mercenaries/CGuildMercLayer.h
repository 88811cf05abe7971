#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// A tab of the guild's home.
class CGuildMercLayer : public Layer {
public:
    static RefPtr<CGuildMercLayer> create();
};

}  // namespace GuildLayer
