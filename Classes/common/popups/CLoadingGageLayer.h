#pragma once

#include "engine/scene/Layer.h"

class Sprite;

/// The gauge that fills while the account is loaded. Meanwhile it takes every touch, and the back key does nothing.
class CLoadingGageLayer : public Layer {
public:
    static RefPtr<CLoadingGageLayer> create();
    CLoadingGageLayer();
    ~CLoadingGageLayer() override;
    bool init();

    void showLoadingGage();
    /// Moves there from the last percentage within a second.
    void setGagePercent(int percent);
    void removeLoadingGage() { removeFromParent(); }

    void onEnter() override;
    void onExit() override;

private:
    RefPtr<Sprite> bar_;
    RefPtr<Sprite> fill_;
    RefPtr<Sprite> star_;  // rides on the fill's edge
    int percent_ = 0;
};
