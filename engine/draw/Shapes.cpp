/*
 * Turns coloured layers, filled figures, partly shown pictures and fading trails into vertices for
 * the renderer. Each draw asks for room with `quads` or `triangles`, then for the texture slot,
 * and writes exactly as many vertices as it asked for. Places stay in the node's space, or in the
 * parent's for a streak, and are transformed only while drawing, so a moved node needs no
 * rebuilding. Figures pile up until they are cleared. A progress picture borrows a sprite's paint
 * and texture mapping, and a streak gathers points in `animate` that its `draw` joins into a
 * ribbon.
 */
#include "engine/draw/Shapes.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

/// Colours in the order of `Renderer::quads`.
void drawRectangle(Renderer& renderer, const Transform& world, const Rect& rect, Blend blend,
                   const std::array<Color4, 4>& colors) {
    Vertex* corner = renderer.quads({nullptr, blend, nullptr}, 1);
    float slot = renderer.textureSlot();
    // Bit 0 of `i` picks right over left and bit 1 picks the upper edge over the lower, so the
    // corners go lower left, lower right, upper left, upper right. `colors` must follow the same
    // order.
    for (int i = 0; i < 4; ++i) {
        Vec2 place = world.apply({i & 1 ? rect.maxX() : rect.x, i & 2 ? rect.maxY() : rect.y});
        *corner++ = {place.x, place.y, 0, 0, colors[i], slot};
    }
}

}  // namespace

// ---- Layers of colour

RefPtr<ColorLayer> ColorLayer::create(Color4 color, Size size) {
    return makeWith<ColorLayer>(&ColorLayer::initWithColor, color, size);
}

// The colour is split: its alpha becomes the node's opacity and the rest the node's colour. `draw`
// reads both back from the node, so later changes to either show without another call here. A
// default size leaves the content size as it was.
bool ColorLayer::initWithColor(Color4 color, Size size) {
    setColor(color.rgb());
    setOpacity(color.a);
    if (size != Size()) setContentSize(size);
    return true;
}

void ColorLayer::draw(Renderer& renderer, const Transform& world) {
    if (!renderer.isSeen(world, contentSize(), displayedOpacity())) return;
    Color4 color = seenThrough(*this, {});
    drawRectangle(renderer, world, Rect({}, contentSize()), blend_, {color, color, color, color});
}

RefPtr<GradientLayer> GradientLayer::create(Color4 from, Color4 to, Vec2 direction, Size size) {
    auto layer = make<GradientLayer>();
    layer->setFrom(from);
    layer->setTo(to);
    layer->setDirection(direction);
    if (size != Size()) layer->setContentSize(size);
    return layer;
}

void GradientLayer::draw(Renderer& renderer, const Transform& world) {
    Size size = contentSize();
    if (!renderer.isSeen(world, size, displayedOpacity())) return;

    // The first colour lies on the corner farthest back, the second on the one farthest ahead.
    float length = std::abs(direction_.x) * size.width + std::abs(direction_.y) * size.height;
    // `way` is how far a corner lies along the direction from the middle, and `length` is the
    // whole span, so `part` runs from 0 to 1. With direction (0, -1) and a height of 50, a lower
    // corner has way 25 and part 1, the second colour; an upper one has way -25 and part 0. The
    // length of the direction cancels out.
    std::array<Color4, 4> colors;
    for (int i = 0; i < 4; ++i) {
        float x = i & 1 ? 0.5f : -0.5f;
        float y = i & 2 ? 0.5f : -0.5f;
        float way = x * direction_.x * size.width + y * direction_.y * size.height;
        // A layer without size or direction has a span of 0; it takes the first colour throughout
        // instead of dividing by 0.
        float part = length > 0 ? 0.5f + way / length : 0;
        auto mixed = [&](int from, int to) { return static_cast<uint8_t>(std::lround(from + (to - from) * part)); };
        colors[i] = seenThrough(
            *this, {mixed(from_.r, to_.r), mixed(from_.g, to_.g), mixed(from_.b, to_.b), mixed(from_.a, to_.a)});
    }
    drawRectangle(renderer, world, Rect({}, size), {}, colors);
}

// ---- Figures

RefPtr<Shapes> Shapes::create() { return make<Shapes>(); }

void Shapes::fill(std::span<const Vec2> corners, Color4 color) {
    // Indices are 16 bits wide, so 65535 is the last corner they can name. A figure that would
    // pass it is left out whole, and `full_` keeps the message to one until `clear`.
    constexpr size_t mostCorners = 65536;
    size_t first = corners_.size();
    if (corners.size() < 3) return;
    if (first + corners.size() > mostCorners) {
        if (!std::exchange(full_, true)) logLine("A drawing has too many corners; the rest is left out.");
        return;
    }
    for (Vec2 corner : corners) corners_.push_back({corner, color});
    // The figure becomes a fan of triangles around its first corner, which fills it properly only
    // if it bulges outwards. Four corners added after four others give the indices 4, 5, 6 and 4,
    // 6, 7.
    for (size_t i = 2; i < corners.size(); ++i)
        for (size_t index : {first, first + i - 1, first + i}) indices_.push_back(static_cast<uint16_t>(index));
}

void Shapes::polygon(const std::vector<Vec2>& corners, Color4 color, float borderWidth, Color4 border) {
    if (color.a > 0) fill(corners, color);
    if (borderWidth <= 0 || corners.size() < 2) return;

    // Half of the border lies on either side of the edge; neighbouring sides share the slanted cut between them.
    size_t count = corners.size();
    // A cut leads from a corner to where the border's edges meet, square to the average direction
    // of the two sides.
    std::vector<Vec2> cuts(count);
    for (size_t i = 0; i < count; ++i) {
        Vec2 before = (corners[i] - corners[(i + count - 1) % count]).normalized();
        Vec2 after = (corners[(i + 1) % count] - corners[i]).normalized();
        Vec2 across = Vec2{-before.y - after.y, before.x + after.x}.normalized();
        // `slant` is the cosine between the cut and the side's normal; dividing by it keeps the
        // border's width even along the sides. At a right angle it is about 0.71, so a border of 2
        // gets cuts of about 1.41. The floor of 0.25 stops spikes at sharp corners: a cut is at
        // most twice the border's width.
        float slant = std::max(across.x * -after.y + across.y * after.x, 0.25f);
        cuts[i] = across * (borderWidth / 2 / slant);
    }
    // Each side is a figure of four corners, so a bordered and filled polygon of n corners uses 5n
    // of the limit in `fill`.
    for (size_t i = 0; i < count; ++i) {
        size_t next = (i + 1) % count;
        Vec2 side[] = {corners[i] - cuts[i], corners[next] - cuts[next], corners[next] + cuts[next],
                       corners[i] + cuts[i]};
        fill(side, border);
    }
}

// The corners lie on the circle itself, starting at the right: 4 segments of radius 10 give (10,
// 0), (0, 10), (-10, 0) and (0, -10) around the middle. Fewer than 3 segments draw nothing, since
// `fill` refuses them.
void Shapes::circle(Vec2 middle, float radius, int segments, Color4 color, float scaleX, float scaleY) {
    std::vector<Vec2> corners;
    for (int i = 0; i < segments; ++i) {
        float angle = 2 * pi * static_cast<float>(i) / static_cast<float>(segments);
        corners.push_back(middle + Vec2{std::cos(angle) * radius * scaleX, std::sin(angle) * radius * scaleY});
    }
    fill(corners, color);
}

// The ends are cut flat at the two points: from (0, 0) to (10, 0) with width 2 the box reaches
// from (0, -1) to (10, 1).
void Shapes::line(Vec2 from, Vec2 to, float width, Color4 color) {
    Vec2 along = (to - from).normalized();
    Vec2 across = Vec2{-along.y, along.x} * (width / 2);
    Vec2 corners[] = {from - across, to - across, to + across, from + across};
    fill(corners, color);
}

// Corners and indices must go together, since the indices count from the start of `corners_`.
void Shapes::clear() {
    full_ = false;
    corners_.clear();
    indices_.clear();
}

void Shapes::draw(Renderer& renderer, const Transform& world) {
    if (corners_.empty()) return;
    Vertex* vertex = renderer.triangles({nullptr, blend_, nullptr}, static_cast<int>(corners_.size()), indices_);
    float slot = renderer.textureSlot();
    // Vertices must be written in the order of `corners_`, because the indices already handed over
    // refer to those positions.
    for (const Corner& corner : corners_) {
        Vec2 place = world.apply(corner.place);
        *vertex++ = {place.x, place.y, 0, 0, seenThrough(*this, corner.color), slot};
    }
}

// ---- Progress

ProgressPicture::ProgressPicture() { setAnchor({0.5f, 0.5f}); }
ProgressPicture::~ProgressPicture() = default;

RefPtr<ProgressPicture> ProgressPicture::create(Sprite* picture, Kind kind) {
    return makeWith<ProgressPicture>(&ProgressPicture::initWithPicture, picture, kind);
}

bool ProgressPicture::initWithPicture(Sprite* picture, Kind kind) {
    if (!picture) return false;
    kind_ = kind;
    setPicture(picture);
    return true;
}

// The sprite is only held and read from, not added as a child, so its own position and scale play
// no part. The size is copied here; if the sprite's size changes later, the picture must be set
// again.
void ProgressPicture::setPicture(Sprite* picture) {
    picture_ = picture;
    setContentSize(picture ? picture->contentSize() : Size());
}

void ProgressPicture::setPercent(float percent) { percent_ = std::clamp(percent, 0.0f, 100.0f); }

void ProgressPicture::draw(Renderer& renderer, const Transform& world) {
    if (!picture_ || !picture_->texture() || percent_ <= 0) return;
    if (!renderer.isSeen(world, contentSize(), displayedOpacity())) return;
    if (kind_ == Kind::Radial)
        drawPie(renderer, world);
    else
        drawBar(renderer, world);
}

// Builds the pie as a fan: the middle, the point straight above it on the box's edge, the box
// corners already passed, and the point where the sweep ends.
void ProgressPicture::drawPie(Renderer& renderer, const Transform& world) const {
    const Rect& box = picture_->pictureBox();
    Vec2 middle = contentSize().middle();
    // Trimming can leave the visible box away from the content's middle; the fan's centre is
    // pulled into the box so that the distances to its edges don't turn negative.
    middle = {std::clamp(middle.x, box.x, box.maxX()), std::clamp(middle.y, box.y, box.maxY())};

    // Angles run clockwise from the top, or the other way round.
    float side = reversed_ ? -1 : 1;
    auto onEdge = [&](float angle) {
        Vec2 way{side * std::sin(angle), std::cos(angle)};
        float x = way.x > 0 ? box.maxX() - middle.x : middle.x - box.x;
        float y = way.y > 0 ? box.maxY() - middle.y : middle.y - box.y;
        constexpr float flat = 1e-5f;
        // The nearer edge stops the ray. A direction almost parallel to an edge counts as never
        // reaching it, which avoids dividing by nearly 0, as at 0 or 100 percent, where the sine
        // is about 0.
        float reach = std::min(std::abs(way.x) > flat ? x / std::abs(way.x) : INFINITY,
                               std::abs(way.y) > flat ? y / std::abs(way.y) : INFINITY);
        return middle + way * reach;
    };
    float near = reversed_ ? box.x : box.maxX();
    float far = reversed_ ? box.maxX() : box.x;
    // The corners are listed in the order the sweep meets them, which the fan relies on. On a
    // square they lie at 45, 135, 225 and 315 degrees; 40 percent ends at 144, so the first two
    // are taken.
    Vec2 boxCorners[] = {{near, box.maxY()}, {near, box.y}, {far, box.y}, {far, box.maxY()}};

    float end = 2 * pi * percent_ / 100;
    // Seven is the most there can be: the middle, the start, four box corners and the end.
    std::array<Vec2, 7> corners{middle, onEdge(0)};
    size_t count = 2;
    for (Vec2 corner : boxCorners) {
        float angle = std::atan2(side * (corner.x - middle.x), corner.y - middle.y);
        if (angle < 0) angle += 2 * pi;
        if (angle < end) corners[count++] = corner;
    }
    corners[count++] = onEdge(end);
    drawFan(renderer, world, std::span(corners).first(count));
}

void ProgressPicture::drawBar(Renderer& renderer, const Transform& world) const {
    const Rect& box = picture_->pictureBox();
    // Gives the visible stretch along one axis. With size 200, 50 percent, rate 1 and start 0.5 it
    // is 50 to 150; with start 0 it is 0 to 100, or 100 to 200 when reversed. A rate of 0 shows
    // the full size. Percentages count the untrimmed size, and the result is then cut to the box.
    auto shown = [&](float size, float rate, float start, float from, float to) {
        float part = 1 - rate * (1 - percent_ / 100);
        if (reversed_) start = 1 - start;
        float begin = start * (1 - part);
        return std::pair{std::clamp(begin * size, from, to), std::clamp((begin + part) * size, from, to)};
    };
    auto [left, right] = shown(width(), changeRate_.x, midpoint_.x, box.x, box.maxX());
    auto [bottom, top] = shown(height(), changeRate_.y, midpoint_.y, box.y, box.maxY());
    Vec2 corners[] = {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
    drawFan(renderer, world, corners);
}

// Takes 3 to 7 corners in the content's space; the table holds the five triangles that seven
// corners need, and n corners use the first n - 2.
void ProgressPicture::drawFan(Renderer& renderer, const Transform& world, std::span<const Vec2> corners) const {
    static constexpr uint16_t fan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
    int count = static_cast<int>(corners.size());
    Vertex* vertex = renderer.triangles(picture_->paint(), count, std::span(fan).first((count - 2) * 3));
    float slot = renderer.textureSlot();
    Color4 color = seenThrough(*this, Color4(picture_->displayedColor(), picture_->displayedOpacity()));
    for (Vec2 corner : corners) {
        Vec2 place = world.apply(corner);
        Vec2 inTexture = picture_->toTexture().apply(corner);
        *vertex++ = {place.x, place.y, inTexture.x, inTexture.y, color, slot};
    }
}

// ---- Streak

Streak::Streak() = default;
Streak::~Streak() = default;

RefPtr<Streak> Streak::create(float fadeSeconds, float smallestStep, float width, Color3 color,
                              std::string_view picture) {
    auto streak = make<Streak>();
    // `animate` divides by this, so it must stay above 0.
    streak->fadeSeconds_ = std::max(fadeSeconds, 0.001f);
    streak->smallestStep_ = smallestStep;
    streak->width_ = width;
    streak->setColor(color);
    streak->frame_ = Pictures::picture(picture);
    streak->setAnimated(true);
    return streak;
}

void Streak::animate(float seconds) {
    for (Point& point : points_) point.left -= seconds / fadeSeconds_;
    std::erase_if(points_, [](const Point& point) { return point.left <= 0; });
    if (points_.empty() || points_.back().place.distance(position()) >= smallestStep_)
        points_.push_back({position(), 1});
}

void Streak::draw(Renderer& renderer, const Transform& world) {
    if (!frame_ || displayedOpacity() == 0 || points_.empty()) return;
    // The trace stays where it was left while this node moves on.
    Transform parent = world * localTransform().inverse();
    std::vector<Point> trace = points_;
    // The node may have moved less than the smallest step since the last point; this extra one, in
    // the copy only, makes the ribbon reach it.
    if (trace.back().place != position()) trace.push_back({position(), 1});
    if (trace.size() < 2) return;

    // The direction at a point runs from its neighbour before to the one after, or from the point
    // itself at the ends, so adjoining pieces share the same edge.
    auto sides = [&](size_t i) {
        Vec2 along = trace[std::min(i + 1, trace.size() - 1)].place - trace[i > 0 ? i - 1 : 0].place;
        Vec2 across = Vec2{along.y, -along.x}.normalized() * (width_ / 2);
        return std::pair{parent.apply(trace[i].place - across), parent.apply(trace[i].place + across)};
    };
    Rect box = frame_->keptPart();
    Transform toTexture = frame_->toTexture();
    int parts = static_cast<int>(trace.size()) - 1;
    Vertex* vertex = renderer.quads({frame_->texture(), blend_, nullptr}, parts);
    float slot = renderer.textureSlot();
    auto write = [&](size_t i) {
        auto [left, right] = sides(i);
        float height = box.y + box.height * static_cast<float>(i) / static_cast<float>(parts);
        Vec2 leftInTexture = toTexture.apply({box.x, height});
        Vec2 rightInTexture = toTexture.apply({box.maxX(), height});
        Color4 color = seenThrough(*this, Color4(Color3(), static_cast<uint8_t>(trace[i].left * 255)));
        *vertex++ = {left.x, left.y, leftInTexture.x, leftInTexture.y, color, slot};
        *vertex++ = {right.x, right.y, rightInTexture.x, rightInTexture.y, color, slot};
    };
    // Inner points are written twice, once as the front of a piece and once as the back of the
    // next. Left before right and back before front matches the corner order that `drawRectangle`
    // uses.
    for (size_t i = 0; i + 1 < trace.size(); ++i) {
        write(i);
        write(i + 1);
    }
}
