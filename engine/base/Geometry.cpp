/*
 * Lengths, angles, bounding rectangles and the inverse of a transform, worked out in floats
 * without any shared state.
 */
#include "engine/base/Geometry.h"

#include <algorithm>
#include <cmath>

float Vec2::length() const { return std::sqrt(x * x + y * y); }

float Vec2::angle() const { return std::atan2(y, x); }

Vec2 Vec2::normalized() const {
    float length = this->length();
    return length > 0 ? *this / length : *this;
}

Rect Rect::united(const Rect& o) const {
    float left = std::min(x, o.x);
    float bottom = std::min(y, o.y);
    return {left, bottom, std::max(maxX(), o.maxX()) - left, std::max(maxY(), o.maxY()) - bottom};
}

// The corner moves left or down by whatever part of an edge points that way. A quarter turn
// counter-clockwise takes (0, 0, 2, 1) to (-1, 0, 1, 2).
Rect Transform::apply(const Rect& r) const {
    Vec2 corner = apply(r.origin());
    Vec2 across{a * r.width, b * r.width};
    Vec2 up{c * r.height, d * r.height};
    float left = corner.x + std::min(across.x, 0.0f) + std::min(up.x, 0.0f);
    float bottom = corner.y + std::min(across.y, 0.0f) + std::min(up.y, 0.0f);
    return {left, bottom, std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)};
}

Transform Transform::inverse() const {
    float determinant = a * d - b * c;
    // Only an exact zero is caught, which keeps the division below from dividing by it.
    if (determinant == 0) return {};
    float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}
