/*
 * Computes sample pictures from formulas and registers them under file names, so that they can be
 * asked for by name like loaded ones. A `Painting` gives the colour at a point, `painted` samples
 * it into an image, and `keep` makes a texture and a frame of that. Shapes are measured in pixels
 * with y pointing down. Their sizes are given again as the picture's width and height, so the two
 * have to change together.
 */
#include "desktop/gallery/PaintedPictures.h"

#include "engine/draw/Pictures.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace {

/// The colour at a point, from the top left corner; transparent outside the shape.
using Painting = std::function<Color4(Vec2)>;

const Color4 clear{0, 0, 0, 0};

/// Looks at 16 points in each pixel, so that edges are smooth.
Image painted(int width, int height, const Painting& painting) {
    Image image = Image::filled(width, height, clear);
    for (int i = 0; i < width * height; ++i) {
        int sum[4] = {};
        for (int part = 0; part < 16; ++part) {
            // `i % width` is the column and `i / width` the row. The 16 points are the centres of
            // a grid of 4 by 4, at 0.125, 0.375, 0.625 and 0.875 of the pixel each way.
            Color4 c = painting({static_cast<float>(i % width) + (static_cast<float>(part % 4) + 0.5f) / 4,
                                 static_cast<float>(i / width) + (static_cast<float>(part / 4) + 0.5f) / 4});
            // Colours are weighted by alpha, so that clear points do not darken an edge. With 4 of
            // 16 points in full red, the sums are 260,100 and 1020: red stays 255 and alpha
            // becomes 63.
            sum[0] += c.r * c.a;
            sum[1] += c.g * c.a;
            sum[2] += c.b * c.a;
            sum[3] += c.a;
        }
        uint8_t* pixel = image.pixels.data() + i * 4;
        // The 1 prevents a division by zero where all points are clear.
        for (int channel = 0; channel < 3; ++channel)
            pixel[channel] = static_cast<uint8_t>(sum[channel] / std::max(sum[3], 1));
        pixel[3] = static_cast<uint8_t>(sum[3] / 16);
    }
    return image;
}

// `by` is a share of the full range: 0.1 adds 25.5 to each channel, and a negative share darkens.
// Alpha stays as it is.
Color4 lighter(Color4 color, float by) {
    auto channel = [&](uint8_t value) { return static_cast<uint8_t>(std::clamp(value + 255 * by, 0.0f, 255.0f)); };
    return {channel(color.r), channel(color.g), channel(color.b), color.a};
}

/// How deep a point lies inside a box with round corners; below 0 outside.
float depthInBox(Vec2 p, Size size, float radius) {
    // `x` and `y` tell how far the point lies past the centre of the nearest corner's arc. Only if
    // both are above 0 does the arc count, else the nearest side. In a box of 48 by 48 with radius
    // 12, the point (2, 2) gives 10 and 10, so its depth is 12 - 14.1, which is outside.
    float x = std::max(std::abs(p.x - size.width / 2) - size.width / 2 + radius, 0.0f);
    float y = std::max(std::abs(p.y - size.height / 2) - size.height / 2 + radius, 0.0f);
    float straight = std::min(std::min(p.x, size.width - p.x), std::min(p.y, size.height - p.y));
    return x > 0 && y > 0 ? radius - std::hypot(x, y) : straight;
}

/// A box that catches the light from above.
Painting box(Size size, float radius, Color4 face, Color4 border) {
    return [=](Vec2 p) {
        float depth = depthInBox(p, size, radius);
        if (depth < 0) return clear;
        if (depth < 3) return border;
        // The light falls evenly from 0.12 at the top to -0.12 at the bottom. The two pixels
        // inside the border get 0.1 more.
        return lighter(face, 0.12f - 0.24f * p.y / size.height + (depth < 5 ? 0.1f : 0));
    };
}

Painting disc(float radius, Color4 face, Color4 border) {
    return [=](Vec2 p) {
        float from = std::hypot(p.x - radius, p.y - radius);
        if (from > radius) return clear;
        if (from > radius * 0.88f) return border;
        // Between 0.7 and 0.88 of the radius lies an evenly light ring. Within it the face is
        // lighter at the upper left and darker at the lower right.
        return lighter(face, from > radius * 0.7f ? 0.15f : -0.3f * (p.x + p.y - 2 * radius) / radius);
    };
}

Color4 shield(Vec2 p) {
    // Upright sides above, an arc to the tip below.
    float half = p.y < 45 ? 36 : 36 * std::sqrt(std::max(1 - std::pow((p.y - 45) / 50, 2.0f), 0.0f));
    // The arc reaches its tip at y = 95, where `half` is 0. The picture is 96 high, so the root
    // above is kept from going negative in the last row.
    float side = std::abs(p.x - 40);
    if (side > half || p.y < 4) return clear;
    if (side > half - 5 || p.y < 9) return {230, 190, 80};
    bool cross = side < 6 || std::abs(p.y - 38) < 6;
    return cross ? Color4(250, 240, 220) : lighter({170, 40, 40}, p.x < 40 ? 0.08f : -0.05f);
}

Color4 grass(Vec2 p) {
    // The two shares add up to 1 on the edge of a diamond: (96, 16) gives 0.5 + 0.5.
    float from = std::abs(p.x - 64) / 64 + std::abs(p.y - 32) / 32;
    if (from > 1) return clear;
    return lighter({96, 150, 70}, (from > 0.94f ? -0.12f : 0) + 0.04f * std::sin(p.x * 0.9f) * std::sin(p.y * 1.7f));
}

Color4 tick(Vec2 p) {
    auto near = [&](Vec2 a, Vec2 b) {
        Vec2 way = b - a;
        // The share of the way from `a` to `b` at which the stroke is nearest to the point.
        // Clamping it to the ends makes them round. `a` and `b` must differ, or this divides by
        // zero.
        float part = ((p.x - a.x) * way.x + (p.y - a.y) * way.y) / (way.x * way.x + way.y * way.y);
        return a.lerp(b, std::clamp(part, 0.0f, 1.0f)).distance(p) < 4;
    };
    return near({9, 20}, {17, 28}) || near({17, 28}, {33, 9}) ? Color4(120, 220, 90) : clear;
}

/// The parts of a little knight, where "Knight.atlas" says they lie.
Color4 knight(Vec2 p) {
    struct Part {
        Rect area;
        Painting painting;
    };
    // Static, so that the paintings are built once and not for each of the 128 * 128 * 16 =
    // 262,144 points.
    static const Part parts[] = {
        {{0, 0, 40, 40}, disc(20, {238, 196, 160}, {120, 80, 60})},
        {{44, 0, 34, 48}, box({34, 48}, 10, {60, 90, 160}, {24, 36, 70})},
        {{82, 0, 16, 40}, box({16, 40}, 7, {90, 70, 50}, {44, 32, 20})},
        {{102, 0, 14, 36}, box({14, 36}, 7, {60, 90, 160}, {24, 36, 70})},
        {{40, 60, 12, 64}, box({12, 64}, 5, {200, 204, 216}, {50, 54, 66})},
        {{0, 60, 34, 48}, box({34, 48}, 10, {190, 60, 50}, {80, 20, 16})},
    };
    // Each painting counts from its own corner, so the point is moved there first: (90, 10)
    // becomes (8, 10) in the third part.
    for (const auto& [area, painting] : parts)
        if (p.x >= area.x && p.x < area.maxX() && p.y >= area.y && p.y < area.maxY())
            return painting(p - area.origin());
    return clear;
}

void keep(const char* name, int width, int height, const Painting& painting) {
    auto texture = Texture::fromImage(painted(width, height, painting), name);
    Size size = texture->size();
    Pictures::addFrame(make<SpriteFrame>(name, texture, Rect({}, size), false, Vec2(), size));
}

}  // namespace

void paintPictures() {
    keep("button.png", 48, 48, box({48, 48}, 12, {214, 150, 50}, {92, 54, 18}));
    keep("button_down.png", 48, 48, box({48, 48}, 12, {170, 110, 36}, {92, 54, 18}));
    keep("button_off.png", 48, 48, box({48, 48}, 12, {130, 130, 130}, {70, 70, 70}));
    keep("panel.png", 60, 60, box({60, 60}, 16, {236, 216, 178}, {120, 84, 46}));
    keep("slot.png", 60, 60, box({60, 60}, 10, {70, 54, 38}, {40, 30, 20}));
    keep("bar.png", 240, 24, box({240, 24}, 12, {90, 190, 80}, {30, 80, 30}));
    keep("track.png", 240, 24, box({240, 24}, 12, {60, 60, 66}, {30, 30, 34}));
    keep("check.png", 42, 42, box({42, 42}, 8, {250, 244, 230}, {92, 54, 18}));
    keep("tick.png", 42, 42, tick);
    keep("coin.png", 48, 48, disc(24, {240, 190, 60}, {150, 100, 20}));
    keep("thumb.png", 36, 36, disc(18, {250, 250, 250}, {110, 110, 120}));
    keep("shield.png", 80, 96, shield);
    keep("grass.png", 128, 64, grass);
    // The knight gets a texture but no frame of its own, since the atlas cuts it into parts. The
    // lowest part ends at 60 + 64 = 124, within the 128.
    Pictures::addTexture("Knight.png", Texture::fromImage(painted(128, 128, knight), "Knight.png"));
}
