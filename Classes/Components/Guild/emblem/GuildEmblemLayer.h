#pragma once

#include "engine/scene/Layer.h"

/// The editor of a guild's emblem.
class GuildEmblemLayer : public Layer {
public:
    static RefPtr<GuildEmblemLayer> create();

    enum class ViewState : int { Founding = 0, Change = 1 };
    void setViewState(ViewState state);
    void setEmblemWithData(int frame, int background, int mark);
    Callback<void(int frame, int background, int mark)> resultCallback;
};
