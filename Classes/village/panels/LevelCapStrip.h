#pragma once

#include "Classes/common/drawing/ClippingLayer.h"

#include <vector>

/// Cards that tell how far a level of the wonder lets the key buildings grow. It slides in by itself, follows the
/// finger, and comes to rest on a card.
class LevelCapStrip : public ClippingLayer {
public:
    explicit LevelCapStrip(int wonderLevel);

    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onTouchEnded(Touch& touch) override;

private:
    void ADD_NewObject(int index, int objectId, int cap);
    void RevisionViewLayer();

    int finger_ = 0;  // of several, the one that came last
    std::vector<int> steps_;
};
