#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

class CBattleUnit;
class Node;

/// What a unit's shot looks like, without a parent; none for those who hit at once. A picture is a `Sprite` that points
/// up, or to the right if it is thrown in an arc; anything else is a figure that already looks ahead.
RefPtr<Node> makeProjectile(const CBattleUnit& shooter);
/// Where it has come down.
void drawShotHit(const CBattleUnit& shooter, Vec2 point);
