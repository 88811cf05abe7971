#pragma once

#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"

/// A layer that shows what lies on it only inside a rectangle of the screen.
class ClippingLayer : public Layer {
public:
    static RefPtr<ClippingLayer> create();
    virtual bool init() { return true; }

    /// In points of the screen, wherever the layer stands. The whole screen at first.
    void setClip(int x, int y, int width, int height);
    /// Whether the layer itself hears touches; its buttons always do.
    void setTouch(bool enabled) { setTouchEnabled(enabled); }

    void visit(Renderer& renderer, const Transform& parent, bool moved) override;

private:
    Rect clip_{{}, Director::size};
};
