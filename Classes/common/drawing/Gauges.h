#pragma once

#include "engine/base/Geometry.h"

#include <cstdint>
#include <string_view>

class Node;
class Sprite;

// Gauges and what happens on them.

enum class Fill { Slowly, AtOnce };
/// A bar in the middle of its frame, filled to a percentage; none when that is 0 or less.
Sprite* _drawGage(Node* parent, std::string_view picture, float percent, Color3 tint = {}, Fill fill = Fill::Slowly);

/// Shows only the left so many percent of a bar that is anchored at its left end. Cheap enough for every frame.
void cutGauge(Sprite* bar, float percent);

/// The colours and the size of a gauge's numbers.
enum class GaugeLook : int {
    Yellow = 0,
    Red = 1,
    Orange = 2,
    LargeYellow = 3,
    Blue = 4,
    Violet = 5,
};
/// The present value on the left, and on the right what it gains, if anything.
void _drawGageInfo(Node* gauge, int64_t current, int64_t next, GaugeLook look);

/// Sparkles over a panel whose gauge is its child with tag 111.
void doActGageEffect(Node* panel);
/// "+1,000" rises over a panel and fades; what is lost sinks.
void doActAddGold(Node* panel, int64_t amount);
