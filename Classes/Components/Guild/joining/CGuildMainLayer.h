#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// For a player without a guild: where he goes to get one.
class CGuildMainLayer : public Layer {
public:
    static RefPtr<CGuildMainLayer> create();
    bool init();

    Callback<void()> joinCallback;
    Callback<void()> rankingCallback;
    Callback<void()> setupCallback;
};

}  // namespace GuildLayer
