#pragma once

#include "Classes/village/map/Pathfinder.h"
#include "engine/base/Geometry.h"

/// A step from a cell to its neighbour. On the screen x runs to the lower right, y to the lower left.
enum class Direction : int {
    Reset = -1,
    None = 0,
    Left = 1,
    Right = 2,
    Up = 100,
    NotYet = 101,  // before the very first step
    Down = 200,
};

/// The village's grid: which cells are taken, where they lie on the map, and the way between two of them.
///
/// Cells are given as points, whose fractions are cut off. They may come from the server: whatever lies outside the
/// grid is blocked, and is never marked. A footprint is the size code of a building, 0 to 5.
class CWorldMap {
public:
    static CWorldMap* getInstance();
    CWorldMap();

    // ---- The square of the village

    static constexpr int villageSize = 24;
    /// Frees every cell of it.
    void SetMapSize(int cells);
    void InitMapAtt();
    int mapSize() const { return mapSize_; }
    /// Of its cells, in both directions.
    int origin() const { return 25 - mapSize_ / 2; }
    /// By which the pictures of the ground grow with the square.
    float sizeScale() const { return sizeScale_; }
    /// Of the whole map, in points.
    int mapWidth() const { return static_cast<int>(pictureSize.width * sizeScale_); }
    int mapHeight() const { return static_cast<int>(pictureSize.height * sizeScale_); }
    static constexpr Size pictureSize{1500, 1200};

    // ---- Buildings

    void SetMapAtt(Vec2 cell, int footprint, bool mirrored);
    /// Paths go on avoiding its cells until another building is marked.
    void DelMapAtt(Vec2 cell, int footprint, bool mirrored);
    /// All its cells are free.
    bool GetMapAtt(Vec2 cell, int footprint, bool mirrored) const;
    /// It lies within the village, on whatever is there.
    bool GetTileAtt(Vec2 cell, int footprint, bool mirrored) const;
    /// A cell is one of a building's.
    bool CheckObjectMapPos(Vec2 buildingCell, Vec2 cell, int footprint, bool mirrored) const;

    /// The cell beside a building where its worker stands.
    Vec2 GetBuildingPos(Vec2 cell, bool mirrored, int footprint) const;
    /// How far below its cell a building's picture begins.
    float GetBuildYPos(int footprint) const;
    /// Around its cells, in points.
    Size GetBuildSize(int footprint) const;

    // ---- Walking

    /// One may stand there.
    bool GetMoveAtt(Vec2 cell) const;
    bool isMoveDir2(Vec2 cell, Direction direction) const;
    /// The wanted direction, or the one that leads past what is in the way.
    Direction GetFindAtt2(Vec2 cell, Direction wanted, Direction previous) const;
    static Vec2 neighbour(Vec2 cell, Direction direction);
    /// Where one may stand.
    Vec2 GetRandomMapPos() const;
    /// With both ends; empty when there is no way.
    Pathfinder::Path GetPathFind(Vec2 from, Vec2 to);

    // ---- Cells and places on the map

    Vec2 GetMapToPOS(Vec2 cell) const;
    Vec2 GetPosToMAP(Vec2 place) const;

private:
    enum class Ground : uint8_t {
        Free,
        Edge,  // of a building: taken, but one may stand there
        Blocked,
    };
    static constexpr int side = Pathfinder::side;

    Ground at(int x, int y) const;
    void fill(int x, int y, int columns, int rows, Ground ground);

    std::array<std::array<Ground, side>, side> cells_{};  // by row
    Pathfinder pathfinder_;
    int mapSize_ = 0;
    float sizeScale_ = 1;
};
