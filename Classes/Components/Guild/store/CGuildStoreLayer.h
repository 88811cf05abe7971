#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// A tab of the guild's home.
class CGuildStoreLayer : public Layer {
public:
    static RefPtr<CGuildStoreLayer> create();
};

}  // namespace GuildLayer
