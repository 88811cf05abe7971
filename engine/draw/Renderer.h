#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <cmath>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

class Node;
class ShaderProgram;
class Texture;

enum class BlendFactor : uint8_t {
    Zero,
    One,
    SourceAlpha,
    OneMinusSourceAlpha,
    DestinationColor,
    OneMinusDestinationColor,
};

/// How a picture mixes with what lies behind it. Textures hold colours multiplied with their alpha.
struct Blend {
    BlendFactor source = BlendFactor::One;
    BlendFactor destination = BlendFactor::OneMinusSourceAlpha;

    bool operator==(const Blend&) const = default;
    static constexpr Blend normal() { return {}; }
    static constexpr Blend additive() { return {BlendFactor::One, BlendFactor::One}; }
};

/// A corner: place on the screen in design points, place in the texture from 0 to 1 with (0, 0) its top left, colour
/// multiplied with alpha.
struct Vertex {
    float x, y;
    float u, v;
    Color4 color;
    float texture;  // which of the bound textures
};

/// A colour as corners want it.
inline Color4 multipliedWithAlpha(Color4 color) {
    if (color.a == 255) return color;
    auto multiplied = [&](int channel) { return static_cast<uint8_t>((channel * color.a + 127) / 255); };
    return {multiplied(color.r), multiplied(color.g), multiplied(color.b), color.a};
}
/// The same for a colour that belongs to a node, as it is seen through the node's own colour and opacity.
Color4 seenThrough(const Node& node, Color4 color);

/// What a run of triangles is drawn with. No texture means plain colour, no program the standard one.
struct Paint {
    Texture* texture = nullptr;
    Blend blend{};
    ShaderProgram* program = nullptr;
};

/// The picture of a frame as a list of commands in drawing order. Nodes write into it; it needs no graphics context.
/// Triangles that follow each other with the same program and blending become one draw call, over up to eight
/// textures.
class Renderer {
public:
    Renderer();
    ~Renderer();

    /// Room for so many quads, four corners each: lower left, lower right, upper left, upper right. Fill all of them
    /// at once, `texture` with what `textureSlot` answers right after this call.
    Vertex* quads(const Paint& paint, int count);
    /// Room for corners that any triangles are made of, at most 65,536; `indices` count from 0.
    Vertex* triangles(const Paint& paint, int vertexCount, std::span<const uint16_t> indices);
    float textureSlot() const { return slot_; }

    /// A function that runs between the draw calls, strictly in order, with the graphics context current. See
    /// GraphicsDevice.h for what it can do.
    void command(std::function<void()> function);

    /// Everything until `endClip` shows only inside a rectangle of the screen; nested ones add up.
    void beginClip(const Rect& screen);
    void endClip();
    /// What is drawn up to `beginStenciled` is no picture but a stencil: what follows up to `endStencil` shows only
    /// where the stencil's alpha is above the threshold, or only elsewhere. With threshold 1 its shape alone counts.
    /// Up to eight may be nested.
    void beginStencil(float alphaThreshold, bool inverted);
    void beginStenciled();
    void endStencil();
    /// What is drawn until the end goes to a texture made by `Texture::target` instead of the screen. A point is a
    /// pixel there, and the picture stands upside down.
    void beginTarget(Texture* target, bool clear, Color4 clearColor);
    void endTarget();
    /// What is drawn until the end is put together first and then shown as one picture with this opacity: for scenes
    /// that fade as a whole.
    void beginGroup(uint8_t opacity);
    void endGroup();

    /// Commands of a higher global z come later whatever their place in the tree. Inside a stencil, target or group
    /// they are ordered among themselves.
    void setGlobalZ(float z) { z_ = z; }

    /// False when a rectangle of the node lies wholly off the screen or the present clipping, or can't be seen for its
    /// opacity: then there is nothing to draw.
    bool isSeen(const Transform& world, Size size, uint8_t opacity = 255) const {
        // Twice the distance between the middles of both, against the sum of their sides.
        Vec2 distance = (world.apply(size.middle()) - visible_.middle()) * 2;
        return (opacity > 0 || inStencil_) &&
               std::abs(distance.x) <=
                   std::abs(world.a * size.width) + std::abs(world.c * size.height) + visible_.width &&
               std::abs(distance.y) <=
                   std::abs(world.b * size.width) + std::abs(world.d * size.height) + visible_.height;
    }

    /// How many pixels a point takes, for who draws pixel by pixel, like texts.
    float pixelsPerPoint() const { return pixelsPerPoint_; }
    void setPixelsPerPoint(float pixels) { pixelsPerPoint_ = pixels; }

    /// Forgets everything, for the next frame.
    void clear();

    struct Stats {
        int drawCalls = 0;
        int vertices = 0;
    };
    /// Puts the list into its final order; then it can be drawn or counted.
    Stats finish();

private:
    friend class GraphicsDevice;
    struct Command;
    struct Lists;

    void enter();
    void leave();

    std::unique_ptr<Lists> lists_;
    Rect visible_;
    float slot_ = 0;
    float z_ = 0;
    float pixelsPerPoint_ = 1;
    bool inStencil_ = false;
};
