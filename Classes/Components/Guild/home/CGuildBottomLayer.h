#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// The three buttons at the foot of a member's home: the daily reward, the ranking and the war.
class CGuildBottomLayer : public Layer {
public:
    static RefPtr<CGuildBottomLayer> create();
    bool init();

    Callback<void()> warCallback;
};

}  // namespace GuildLayer
