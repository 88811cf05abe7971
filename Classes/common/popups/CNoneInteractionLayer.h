#pragma once

#include "engine/draw/Shapes.h"

/// Keeps touches from what lies below. It takes a second to leave, so that a touch on what has just closed doesn't
/// reach the screen behind.
class CNoneInteractionLayer : public ColorLayer {
public:
    /// Transparent, and in the way everywhere.
    static RefPtr<CNoneInteractionLayer> create();
    bool initWithColor(Color4 color, Size size = {}) override;

    /// False lets touches through.
    void setIgnoreInteraction(bool ignore) { ignoresInteraction_ = ignore; }
    /// False keeps touches only from what lies below the layer's own rectangle, moved by the offset.
    void setIgnoreContentSize(bool ignore) { ignoresContentSize_ = ignore; }
    void setIgnoreOffset(Vec2 offset) { offset_ = offset; }

    void removeFromParent() override { removeFromParentAndCleanup(true); }
    void removeFromParentAndCleanup(bool cleanup) override;

    bool onTouchBegan(Touch& touch) override;
    void onEnter() override;

private:
    bool leaves_ = false;
    bool ignoresInteraction_ = true;
    bool ignoresContentSize_ = true;
    Vec2 offset_;
};
