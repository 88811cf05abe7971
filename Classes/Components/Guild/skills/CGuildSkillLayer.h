#pragma once

#include "engine/scene/Layer.h"

namespace GuildLayer {

/// A tab of the guild's home.
class CGuildSkillLayer : public Layer {
public:
    static RefPtr<CGuildSkillLayer> create();
};

}  // namespace GuildLayer
