#pragma once

#include "engine/base/Geometry.h"

#include <string_view>
#include <type_traits>

class Node;

/// The screen in points.
inline constexpr int Width = 1280;
inline constexpr int Height = 720;
inline constexpr int MidX = Width / 2;
inline constexpr int MidY = Height / 2;

/// As x or y: the middle of the parent, each on its own.
inline constexpr int center = -1;
/// As z: in front of the other parts of a panel, where its buttons stand.
inline constexpr int frontZ = 5002;

/// An x or y in the parent's space, whole or not.
struct Coordinate {
    template <class Number>
    requires std::is_arithmetic_v<Number>
    constexpr Coordinate(Number number) : points(static_cast<float>(number)) {}

    float points;
};

/// The middle is a whole point, so that pictures stay sharp.
Vec2 placeOn(const Node* parent, Coordinate x, Coordinate y);
/// For places that are worked out from sizes.
inline int whole(float points) { return static_cast<int>(points); }

/// Which point of a node stands at its place.
namespace Anchor {
inline constexpr Vec2 topLeft{0, 1}, top{0.5f, 1}, topRight{1, 1};
inline constexpr Vec2 left{0, 0.5f}, middle{0.5f, 0.5f}, right{1, 0.5f};
inline constexpr Vec2 bottomLeft{0, 0}, bottom{0.5f, 0}, bottomRight{1, 0};
}  // namespace Anchor

/// Where a picture stands on its parent: `{.x = 30, .z = 1}`, or `{}` in the middle.
struct Place {
    /// For scripts, and for whoever looks for it.
    std::string_view name = {};
    Coordinate x = center;
    Coordinate y = center;
    int z = 0;
    float scale = 1;
    int tag = 0;
    Vec2 anchor = Anchor::middle;
};
