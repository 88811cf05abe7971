#pragma once

#include <cstdint>

/// A point or a distance, in points.
struct Vec2 {
    float x = 0;
    float y = 0;

    bool operator==(const Vec2&) const = default;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }

    float length() const;
    float distance(Vec2 to) const { return (to - *this).length(); }
    /// In radians, counter-clockwise from the x axis.
    float angle() const;
    /// The same direction with length 1; (0, 0) stays.
    Vec2 normalized() const;
    Vec2 lerp(Vec2 to, float part) const { return *this + (to - *this) * part; }
};

struct Size {
    float width = 0;
    float height = 0;

    bool operator==(const Size&) const = default;
    Size operator*(float f) const { return {width * f, height * f}; }
    Vec2 middle() const { return {width * 0.5f, height * 0.5f}; }
};

struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
    constexpr Rect(Vec2 origin, Size size) : Rect(origin.x, origin.y, size.width, size.height) {}

    bool operator==(const Rect&) const = default;
    Vec2 origin() const { return {x, y}; }
    Size size() const { return {width, height}; }
    float maxX() const { return x + width; }
    float maxY() const { return y + height; }
    Vec2 middle() const { return {x + width * 0.5f, y + height * 0.5f}; }

    /// Points on the edge are inside.
    bool contains(Vec2 p) const { return p.x >= x && p.x <= maxX() && p.y >= y && p.y <= maxY(); }
    /// Rectangles that only touch overlap too.
    bool overlaps(const Rect& o) const { return x <= o.maxX() && o.x <= maxX() && y <= o.maxY() && o.y <= maxY(); }
    /// The smallest rectangle around both.
    Rect united(const Rect& o) const;
};

/// Moves, turns, scales and skews points: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    bool operator==(const Transform&) const = default;
    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The upright rectangle around the transformed one.
    Rect apply(const Rect& r) const;
    /// First `inner`, then this one: `parent * child`.
    Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b,         b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,         b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx,  b * inner.tx + d * inner.ty + ty};
    }
    /// The way back. A transform that flattens everything has none and answers the identity.
    Transform inverse() const;
};

struct Color3 {
    uint8_t r = 255, g = 255, b = 255;
    bool operator==(const Color3&) const = default;
};

struct Color4 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr Color4() = default;
    constexpr Color4(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    constexpr explicit Color4(Color3 c, uint8_t a = 255) : Color4(c.r, c.g, c.b, a) {}
    bool operator==(const Color4&) const = default;
    Color3 rgb() const { return {r, g, b}; }
};

inline constexpr float pi = 3.14159265358979323846f;
constexpr float radians(float degrees) { return degrees * (pi / 180.0f); }
constexpr float degrees(float radians) { return radians * (180.0f / pi); }
