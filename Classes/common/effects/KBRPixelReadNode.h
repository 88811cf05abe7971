#pragma once

#include "engine/scene/Node.h"

/// Reads one pixel of what has been drawn before it, on the screen or in a render target.
class KBRPixelReadNode : public Node {
public:
    /// In pixels from the lower left corner; the node's own place doesn't count.
    static RefPtr<KBRPixelReadNode> create(Vec2 readPosition);
    explicit KBRPixelReadNode(Vec2 readPosition) : readPosition_(readPosition) {}

    /// Transparent until the node has been drawn.
    Color4 pixel{0, 0, 0, 0};

    void draw(Renderer& renderer, const Transform& world) override;

private:
    void onDraw();

    Vec2 readPosition_;
};
