#pragma once

#include "engine/scene/Layer.h"

class Sprite;

/// The gauge that fills while the account is loaded. Meanwhile it takes every touch, and the back key does nothing.
class CLoadingGageLayer : public Layer {
public:
    static RefPtr<CLoadingGageLayer> create();
    CLoadingGageLayer();
    ~CLoadingGageLayer() override;

    void showLoadingGage();
    /// Moves there from the last percentage within a second.
    void setGagePercent(int percent);
    void removeLoadingGage();

    bool onTouchBegan(Touch&) override { return true; }
    void onExit() override;

private:
    RefPtr<Sprite> fill_;
    RefPtr<Sprite> star_;
    int percent_ = 0;
};
