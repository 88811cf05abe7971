#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <vector>

/// The shortest way between two cells of a square grid, without diagonal steps.
class Pathfinder {
public:
    static constexpr int side = 50;
    struct Point {
        int x = 0;
        int y = 0;
        bool operator==(const Point&) const = default;
    };
    using Path = std::vector<Point>;

    static bool isInside(Point cell) { return cell.x >= 0 && cell.x < side && cell.y >= 0 && cell.y < side; }
    void setObstacle(Point cell, bool isObstacle) { obstacles_[indexOf(cell)] = isObstacle; }

    /// With both ends, which may be obstacles themselves; empty when there is no way.
    Path findPath(Point start, Point goal);

private:
    static int indexOf(Point cell) { return cell.y * side + cell.x; }
    static std::array<Point, 4> neighborhood(Point cell);
    /// Spreads distances from the start. Answers that of the cell before the goal, or 0 when it is out of reach.
    int bestPath(Point start, Point goal);
    Path pathArray(Point goal, int steps) const;

    std::bitset<side * side> obstacles_;
    std::array<int16_t, side * side> distances_{};  // the start has 1; 0 is not reached
};
