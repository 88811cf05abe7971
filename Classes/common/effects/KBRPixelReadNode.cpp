/*
 * Queues the reading as a command of the renderer instead of doing it in draw, so that it takes
 * its turn after what was queued before it.
 */
#include "Classes/common/effects/KBRPixelReadNode.h"

#include "engine/draw/GraphicsDevice.h"

RefPtr<KBRPixelReadNode> KBRPixelReadNode::create(Vec2 readPosition) { return make<KBRPixelReadNode>(readPosition); }

void KBRPixelReadNode::draw(Renderer& renderer, const Transform&) {
    renderer.command(Callback<void()>(this, &KBRPixelReadNode::onDraw));
}

void KBRPixelReadNode::onDraw() {
    pixel = GraphicsDevice::readPixel(static_cast<int>(readPosition_.x), static_cast<int>(readPosition_.y));
}
