#pragma once

#include "engine/base/Callback.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

#include <string>

class Sprite;

/// A picture of its own that nodes are drawn into, a point to a pixel. It works without a window. Its texture stands
/// upside down: whoever shows it flips it. A lost graphics context takes the picture along: what is to last is painted
/// again at `Events::rendererRecreated`, or kept as an image (`read`).
///
///     target->begin(Color4(0, 0, 0, 0));
///     target->add(node);
///     target->end();
class RenderTarget : public Node {
public:
    static RefPtr<RenderTarget> create(int width, int height);
    RenderTarget();
    ~RenderTarget() override;
    bool initWithSize(int width, int height);

    /// Adds to the picture, which is transparent at first.
    void begin();
    /// Starts from a plain colour.
    void begin(Color4 clear);
    /// Draws a node where it stands in its own parent, which it need not have. `parent` leads from there to the
    /// picture.
    void add(Node* node, const Transform& parent = {});
    /// Between `begin` and `end`, for nodes that draw themselves.
    Renderer& renderer();
    /// Everything has been drawn when this returns, own draw commands included.
    void end();

    Texture* texture() const { return texture_; }
    /// This node's child, which shows the picture the right way up.
    Sprite* sprite() const { return sprite_; }

    /// All pixels, top row first.
    Image read();
    /// Writes a PNG with alpha into the writable folder; the file is complete on return. The callback follows in the
    /// next frame with the full path, or "" when it failed.
    bool save(std::string_view file, Callback<void(const std::string&)> saved = {});

private:
    void begin(bool clears, Color4 clear);

    RefPtr<Texture> texture_;
    RefPtr<Sprite> sprite_;
    std::unique_ptr<Renderer> renderer_;
};
