/*
 * A node that owns a texture and draws other nodes into it. Each round from `begin` to `end`
 * collects commands in a renderer of its own, apart from that of the screen, and hands them to the
 * graphics device at the end. The renderer exists only during a round, which is how the asserts
 * catch calls out of order.
 */
#include "engine/draw/RenderTarget.h"

#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/services/Files.h"

#include <cassert>

RenderTarget::RenderTarget() = default;
RenderTarget::~RenderTarget() = default;

RefPtr<RenderTarget> RenderTarget::create(int width, int height) {
    return makeWith<RenderTarget>(&RenderTarget::initWithSize, width, height);
}

bool RenderTarget::initWithSize(int width, int height) {
    texture_ = Texture::target(width, height);
    setContentSize(texture_->size());
    sprite_ = Sprite::withTexture(texture_);
    sprite_->setFlipY(true);
    sprite_->setAnchor({0, 0});
    addChild(sprite_);
    return true;
}

void RenderTarget::begin() { begin(false, {}); }
void RenderTarget::begin(Color4 clear) { begin(true, clear); }

// Rounds can't be nested in the same target. The colour counts only if `clears` is true.
void RenderTarget::begin(bool clears, Color4 clear) {
    assert(!renderer_);
    renderer_ = std::make_unique<Renderer>();
    renderer_->beginTarget(texture_, clears, clear);
}

Renderer& RenderTarget::renderer() {
    assert(renderer_);
    return *renderer_;
}

void RenderTarget::add(Node* node, const Transform& parent) {
    node->visit(renderer(), parent, true);
    // It stood elsewhere for once; setting its place has the next frame work it out anew.
    node->Node::setPosition(node->position());
}

void RenderTarget::end() {
    // The part has to be closed before the list is drawn; dropping the renderer afterwards allows
    // the next `begin`.
    renderer().endTarget();
    GraphicsDevice::draw(*renderer_);
    renderer_ = nullptr;
}

Image RenderTarget::read() { return GraphicsDevice::read(texture_); }

bool RenderTarget::save(std::string_view file, Callback<void(const std::string&)> saved) {
    std::string path = Files::writableFolder() + std::string(file);
    // An image that can't be encoded gives no content, and then no file is written.
    std::string content = read().encodePng();
    bool written = !content.empty() && Files::write(path, content);
    // The callback runs later in either case, never within this call, and owns its copy of the
    // path.
    Director::runLater(unowned([saved = std::move(saved), result = written ? path : ""] { saved(result); }));
    return written;
}
