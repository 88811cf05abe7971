/*
 * Keeps the village's cells as Free, Edge or Blocked and converts between cells and points of the
 * slanted map. Buildings are written by SetMapAtt and erased by DelMapAtt, both through fill,
 * which never leaves the village square. Placement asks for Free cells, while walking is content
 * with all that isn't Blocked. Paths come from a separate Pathfinder, whose obstacles are
 * refreshed only when a building is marked.
 */
#include "Classes/village/map/CWorldMap.h"

#include "Classes/common/Singleton.h"
#include "engine/base/Random.h"

#include <algorithm>

namespace {

using Point = Pathfinder::Point;

// A cell is a diamond twice as wide as it is high. GetPosToMAP relies on this ratio of two to one.
constexpr float cellWidth = 52;
constexpr float cellHeight = 26;

struct Footprint {
    int columns, rows;
    Vec2 workSpot;  // from its cell; mirrored, x and y change places
    float lowering;
    Size box;
};
// The index is the footprint code. Apart from the long one, each box is 52 points per column and
// 26 per row: 5 by 5 cells make 260 by 130.
constexpr Footprint footprints[] = {
    {1, 1, {0, 0}, 0, {52, 26}},     //
    {2, 2, {0, 1}, 26, {104, 52}},   //
    {2, 2, {1, 3}, 26, {104, 104}},  // the long one: see `shapeOf`
    {3, 3, {0, 3}, 26, {156, 78}},   //
    {4, 4, {1, 3}, 52, {208, 104}},  //
    {5, 5, {1, 4}, 78, {260, 130}},
};
constexpr int longFootprint = 2;

bool isKnown(int footprint) { return footprint >= 0 && footprint < std::ssize(footprints); }

// An unknown code counts as a single cell without lowering or box, so bad data can't index past
// the table. Mirrored, the long footprint has four rows instead of three.
Footprint shapeOf(int footprint, bool mirrored = false) {
    Footprint shape = isKnown(footprint) ? footprints[footprint] : Footprint{1, 1, {}, 0, {}};
    if (footprint == longFootprint && mirrored) shape.rows = 4;
    return shape;
}

Point pointOf(Vec2 cell) { return {static_cast<int>(cell.x), static_cast<int>(cell.y)}; }
float cut(float value) { return static_cast<float>(static_cast<int>(value)); }

}  // namespace

CWorldMap* CWorldMap::getInstance() { return Singleton<CWorldMap>::get(); }

CWorldMap::CWorldMap() { SetMapSize(villageSize); }

// Starts over with an empty village: all marks and all the pathfinder's obstacles are lost, so
// standing buildings have to be marked again. A size of 24 gives a scale of 1.12 + 0.05 * 4 =
// 1.32.
void CWorldMap::SetMapSize(int cells) {
    mapSize_ = cells;
    sizeScale_ = static_cast<float>(1.12 + 0.05 * (cells - 20));
    InitMapAtt();
    pathfinder_ = {};
}

// Blocks the whole array and then frees the square. With 24 cells the origin is 25 - 12 = 13, and
// the free cells run from 13 to 36 both ways.
void CWorldMap::InitMapAtt() {
    for (auto& row : cells_) row.fill(Ground::Blocked);
    fill(origin(), origin(), mapSize_, mapSize_, Ground::Free);
}

CWorldMap::Ground CWorldMap::at(int x, int y) const {
    return Pathfinder::isInside({x, y}) ? cells_[y][x] : Ground::Blocked;
}

/// Only cells of the village change: what lies around it stays blocked.
void CWorldMap::fill(int x, int y, int columns, int rows, Ground ground) {
    // Clips to the village and to the array at once. With 24 cells, a 3 by 3 building at column 35
    // marks only columns 35 and 36. A count of zero or less marks nothing.
    int first = std::max(origin(), 0);
    int end = std::min(origin() + mapSize_, side);
    for (int row = std::max(y, first); row < std::min(y + rows, end); ++row)
        for (int column = std::max(x, first); column < std::min(x + columns, end); ++column)
            cells_[row][column] = ground;
}

// ---- Buildings

void CWorldMap::SetMapAtt(Vec2 cell, int footprint, bool mirrored) {
    auto [x, y] = pointOf(cell);
    Footprint shape = shapeOf(footprint, mirrored);
    // First everything becomes Edge, then all but the last column and row becomes Blocked. A 3 by
    // 3 building at {20, 20} blocks 20 and 21 in both directions and leaves column 22 and row 22
    // to stand on. A single cell stays Edge altogether.
    fill(x, y, shape.columns, shape.rows, Ground::Edge);
    fill(x, y, shape.columns - 1, shape.rows - 1, Ground::Blocked);
    // The mirrored long one has its upper 2 by 2 cells blocked in full. Edge remains at the second
    // cell of its third row and in the whole fourth row.
    if (footprint == longFootprint && mirrored) fill(x, y, 2, 2, Ground::Blocked);

    // Paths keep off the near edges of buildings, where a villager would be seen on their walls. Behind these he is
    // hidden anyway.
    for (int row = 0; row < side; ++row)
        for (int column = 0; column < side; ++column)
            pathfinder_.setObstacle({column, row}, cells_[row][column] == Ground::Edge);
}

// Wants the same cell, footprint and mirroring as the marking did, or some cells stay taken. It
// frees them no matter whose they are.
void CWorldMap::DelMapAtt(Vec2 cell, int footprint, bool mirrored) {
    auto [x, y] = pointOf(cell);
    Footprint shape = shapeOf(footprint, mirrored);
    fill(x, y, shape.columns, shape.rows, Ground::Free);
}

// Edge cells count as taken here. Cells outside the village read as Blocked, so the border needs
// no test of its own.
bool CWorldMap::GetMapAtt(Vec2 cell, int footprint, bool mirrored) const {
    auto [x, y] = pointOf(cell);
    Footprint shape = shapeOf(footprint, mirrored);
    for (int row = y; row < y + shape.rows; ++row)
        for (int column = x; column < x + shape.columns; ++column)
            if (at(column, row) != Ground::Free) return false;
    return true;
}

bool CWorldMap::GetTileAtt(Vec2 cell, int footprint, bool mirrored) const {
    auto [x, y] = pointOf(cell);
    Footprint shape = shapeOf(footprint, mirrored);
    if (footprint == longFootprint && !mirrored) shape.columns = 4;
    int first = std::max(origin(), 0);
    int end = origin() + mapSize_;
    // The end is exclusive: in a village of 24 a 3 by 3 piece fits from 13 up to 34, as 34 + 3 =
    // 37.
    return x >= first && y >= first && x + shape.columns <= end && y + shape.rows <= end;
}

bool CWorldMap::CheckObjectMapPos(Vec2 buildingCell, Vec2 cell, int footprint, bool mirrored) const {
    int column = pointOf(cell).x - pointOf(buildingCell).x;
    int row = pointOf(cell).y - pointOf(buildingCell).y;
    Footprint shape = shapeOf(footprint, mirrored);
    return column >= 0 && column < shape.columns && row >= 0 && row < shape.rows;
}

// Mirroring swaps the offset's x and y. Footprint 4 at {20, 20} has its worker at {21, 23},
// mirrored at {23, 21}. An unknown footprint gives {0, 0}.
Vec2 CWorldMap::GetBuildingPos(Vec2 cell, bool mirrored, int footprint) const {
    if (!isKnown(footprint)) return {};
    Vec2 spot = footprints[footprint].workSpot;
    return Vec2{cut(cell.x), cut(cell.y)} + (mirrored ? Vec2{spot.y, spot.x} : spot);
}

float CWorldMap::GetBuildYPos(int footprint) const { return shapeOf(footprint).lowering; }

Size CWorldMap::GetBuildSize(int footprint) const { return shapeOf(footprint).box; }

// ---- Walking

bool CWorldMap::GetMoveAtt(Vec2 cell) const { return at(pointOf(cell).x, pointOf(cell).y) != Ground::Blocked; }

// Reset, None and NotYet give back the cell itself; the callers recognise by this that there is no
// step.
Vec2 CWorldMap::neighbour(Vec2 cell, Direction direction) {
    if (direction == Direction::Left) cell.x -= 1;
    if (direction == Direction::Right) cell.x += 1;
    if (direction == Direction::Up) cell.y -= 1;
    if (direction == Direction::Down) cell.y += 1;
    return cell;
}

bool CWorldMap::isMoveDir2(Vec2 cell, Direction direction) const {
    Vec2 next = neighbour(cell, direction);
    return next != cell && GetMoveAtt(next);
}

Direction CWorldMap::GetFindAtt2(Vec2 cell, Direction wanted, Direction previous) const {
    Vec2 ahead = neighbour(cell, wanted);
    if (ahead == cell || GetMoveAtt(ahead)) return wanted;
    // True when the previous step is the reverse of the wanted one. Following it would send the
    // walker back and forth.
    bool previousLeadsAway = neighbour(ahead, previous) == cell;
    if (!previousLeadsAway && isMoveDir2(cell, previous)) return previous;

    bool alongX = ahead.y == cell.y;
    for (Direction aside : {alongX ? Direction::Up : Direction::Left, alongX ? Direction::Down : Direction::Right})
        if (isMoveDir2(cell, aside)) return aside;
    // Nothing is open, so the blocked direction is returned; the result alone doesn't promise a
    // free cell.
    return wanted;
}

Vec2 CWorldMap::GetRandomMapPos() const {
    // Every building leaves an edge to stand on, so this ends.
    while (true) {
        auto x = static_cast<float>(Random::below(mapSize_) + origin() - 1);
        auto y = static_cast<float>(Random::below(mapSize_) + origin() - 1);
        if (GetMoveAtt({x, y})) return {x, y};
    }
}

Pathfinder::Path CWorldMap::GetPathFind(Vec2 from, Vec2 to) { return pathfinder_.findPath(pointOf(from), pointOf(to)); }

// ---- Cells and places on the map

/// Around the village's square, which lies a little below the middle of the map.
static Rect squareOf(const CWorldMap& grid) {
    int width = static_cast<int>(cellWidth) * grid.mapSize();
    int height = static_cast<int>(cellHeight) * grid.mapSize();
    int left = (grid.mapWidth() - width) / 2;
    // The extra 220 points, scaled, push the square down by half their amount: at a scale of 1.32
    // by 145 points.
    int bottom = (grid.mapHeight() - (height + static_cast<int>(220 * grid.sizeScale()))) / 2;
    return {static_cast<float>(left), static_cast<float>(bottom), static_cast<float>(width),
            static_cast<float>(height)};
}

Vec2 CWorldMap::GetMapToPOS(Vec2 cell) const {
    Rect square = squareOf(*this);
    float dx = cut(cell.x) - static_cast<float>(origin());
    float dy = cut(cell.y) - static_cast<float>(origin());
    // One cell in x goes 26 points right and 13 down, one in y 26 left and 13 down. The added 1s
    // keep the point just inside its cell; without them it would lie on the border, and
    // GetPosToMAP would return the next cell in both directions.
    return {square.middle().x + cellWidth / 2 * (dx - dy) + 1,
            square.maxY() - cellHeight - cellHeight / 2 * (dx + dy) + 1};
}

Vec2 CWorldMap::GetPosToMAP(Vec2 place) const {
    Rect square = squareOf(*this);
    float down = square.maxY() - place.y;
    float right = place.x - square.middle().x;
    auto first = static_cast<float>(origin());
    // The origin is added before the last cut, so places just outside the square aren't pulled
    // into it: with origin 13, -0.5 becomes 12.5 and then 12, not 13.
    return {cut(cut(right + 2 * down) / cellWidth + first), cut(cut(down - right / 2) / cellHeight + first)};
}
