#pragma once

#include "engine/base/Geometry.h"

/// The village's grid.
class CWorldMap {
public:
    static CWorldMap* getInstance();

    /// The cell beside a building where its worker stands.
    Vec2 GetBuildingPos(Vec2 cell, bool mirrored, int footprint) const;
    /// Where a cell lies on the map.
    Vec2 GetMapToPOS(Vec2 cell) const;
};
