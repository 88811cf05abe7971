#pragma once

#include "Classes/app/BackKeyTarget.h"
#include "engine/scene/Layer.h"

class ScrollView;

/// Who made the game, passing over the darkened screen. A finger stops and drags the list; when it has passed, the
/// layer goes.
class CreditLayer : public Layer, public BackKeyTarget {
public:
    static RefPtr<CreditLayer> create();
    CreditLayer();
    ~CreditLayer() override;

    /// Fades it away. Twice is once.
    void hideCredit();
    void didPressBackKey() override { hideCredit(); }

    bool onTouchBegan(Touch&) override;
    void onTouchEnded(Touch&) override { resumePending_ = true; }
    void onTouchCancelled(Touch&) override { resumePending_ = true; }

private:
    bool init();
    void drawList();
    void startAutoScroll();
    void stopAutoScroll();
    void updateFrame();
    void removeCredit();

    /// With an empty screen above and below the rows. Its offset is 0 when they have passed.
    RefPtr<ScrollView> list_;
    bool hiding_ = false;
    bool resumePending_ = false;
};
