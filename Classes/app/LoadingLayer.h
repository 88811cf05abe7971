#pragma once

#include "engine/scene/Layer.h"

/// The loading screen with one of its 14 tips. Until it is gone, touches and the back key do nothing.
class LoadingLayer : public Layer {
public:
    static constexpr int tipCount = 14;
    static constexpr int randomTip = 0;

    static RefPtr<LoadingLayer> create();

    /// Village and battle show the same tip, one after the other.
    void showLoading(int tip = randomTip);
    int tip() const { return tip_; }
    /// Fades out, then removes itself.
    void fadeLoading();
    void removeLoading();

    void cleanup() override;

private:
    bool init();

    int tip_ = 0;
};
