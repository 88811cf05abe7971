#pragma once

#include "engine/base/Geometry.h"

class Node;

namespace DetailLayer {

/// Glow, aura and sparks around a large card of grade 3 and above, for as long as the parent lasts.
void drawCardEffect(Node* parent, Vec2 middle, int z, int grade);

}  // namespace DetailLayer
