#pragma once

#include "Classes/common/drawing/Place.h"
#include "engine/base/Geometry.h"
#include "engine/text/Label.h"

inline constexpr Color4 white{255, 255, 255};
inline constexpr Color4 black{0, 0, 0};

/// How a text looks. A screen names its own once, at the top of its file; those of many screens stand below.
struct TextStyle {
    int size = 20;
    Color4 color = white;
    /// None while it is transparent. Outlined letters stand apart by the outline's width on both sides.
    Color4 outline = {0, 0, 0, 0};
    int outlineWidth = 2;
    /// How many points closer the letters stand.
    int kerning = 0;
    /// Whether its left end, middle or right end stands at its place.
    Align align = Align::Center;

    constexpr TextStyle sized(int other) const { return {other, color, outline, outlineWidth, kerning, align}; }
    constexpr TextStyle colored(Color4 other) const { return {size, other, outline, outlineWidth, kerning, align}; }
    constexpr TextStyle aligned(Align other) const { return {size, color, outline, outlineWidth, kerning, other}; }
};

/// What a text is wrapped in. A height of 0 is as much as it needs.
struct TextBox {
    Coordinate width = 0;
    Coordinate height = 0;
    /// For `_putText`: languages with long words get it so many points smaller, and so many points higher.
    int shrink = 0;
    int lift = 0;
    AlignV alignV = AlignV::Center;
};

namespace Style {

inline constexpr TextStyle plain{};
inline constexpr TextStyle outlined{.outline = black, .kerning = 4};
/// Dark brown, on the light panel of a pop-up.
inline constexpr TextStyle onPaper{.size = 24, .color = {70, 39, 13}};
/// On the buttons of alerts.
inline constexpr TextStyle caption{.size = 30, .color = {241, 234, 211}, .outline = {88, 79, 60}};

}  // namespace Style
