#pragma once

#include "engine/scene/Layer.h"

/// Shows one entry of a tutorial over the screen, and removes itself when that is done.
class CTutorialLayer : public Layer {
public:
    static RefPtr<CTutorialLayer> create() { return make<CTutorialLayer>(); }

    /// The entry's talk, whatever its kind.
    void setPreView(int step, int entry, Callback<void()> done);
    void closeLayer();

private:
    Callback<void()> done_;
};
