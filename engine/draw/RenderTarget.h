#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

class Sprite;

/// A picture of its own that nodes are drawn into. Its texture stands upside down: whoever shows it flips it.
class RenderTarget : public Node {
public:
    static RefPtr<RenderTarget> create(int width, int height);
    RenderTarget();
    ~RenderTarget() override;
    bool initWithSize(int width, int height);

    void begin();
    /// Starts from a plain colour.
    void begin(Color4 clear);
    /// Draws a node, which may have a parent or none.
    void add(Node* node);
    void end();
    /// The renderer between `begin` and `end`, for nodes that draw themselves.
    Renderer& renderer();

    /// Runs the queued drawing at once instead of with the next frame.
    void flush();

    Texture* texture() const { return texture_; }
    /// Shows the picture the right way up at this node's place.
    Sprite* sprite() const;

    /// All pixels, top row first.
    Image read();
    /// Writes a PNG with alpha into the writable folder; the file is complete on return. The callback follows with the
    /// full path, or "" when it failed.
    bool save(std::string_view file, Callback<void(const std::string&)> saved = {});

    void visit(Renderer& renderer, const Transform& parent, bool moved) override;

private:
    RefPtr<Texture> texture_;
    WeakPtr<Sprite> sprite_;
    std::unique_ptr<Renderer> renderer_;
};
