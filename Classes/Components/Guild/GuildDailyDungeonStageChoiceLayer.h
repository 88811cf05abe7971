#pragma once

#include "engine/scene/Layer.h"

/// The stages of the guild war.
class GuildDailyDungeonStageChoiceLayer : public Layer {
public:
    static RefPtr<GuildDailyDungeonStageChoiceLayer> create();
};
