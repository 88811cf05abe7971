/*
 * Limits a layer's drawing to a stored rectangle: `visit` opens the clip, lets the base layer draw
 * itself and its children, then closes the clip again.
 */
#include "Classes/common/drawing/ClippingLayer.h"

#include "engine/draw/Renderer.h"

RefPtr<ClippingLayer> ClippingLayer::create() { return makeWith<ClippingLayer>(&ClippingLayer::init); }

void ClippingLayer::setClip(int x, int y, int width, int height) {
    clip_ = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height)};
}

void ClippingLayer::visit(Renderer& renderer, const Transform& parent, bool moved) {
    renderer.beginClip(clip_);
    Layer::visit(renderer, parent, moved);
    renderer.endClip();
}
