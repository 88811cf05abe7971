#pragma once

#include "engine/base/Geometry.h"

class Node;

// Parts of the gate's view and its pop-up.

namespace Office {

/// The gate's level on a small plate.
void drawGateLevelBadge(Node* parent, Vec2 place);

/// The three slots, from a place downwards, each with its skill and the button that takes it out.
void drawGateSlot(Node* parent, Vec2 first);

inline constexpr int gateSkillRowStep = 245;
/// Where the list of skills is seen, and its buttons can be pressed.
inline constexpr Rect gateSkillWindow{398, 48, 882, 530};
/// A skill's row on the office's list layer.
void add_WallList(int skillId, int index);

}  // namespace Office
