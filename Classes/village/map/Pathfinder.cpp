/*
 * Finds the shortest way by breadth-first search. bestPath numbers the free cells outward from the
 * start, and pathArray walks those numbers back from the goal. The numbers are wiped with each
 * search, while the obstacles stay.
 */
#include "Classes/village/map/Pathfinder.h"

static constexpr int mostWaves = 501;

Pathfinder::Path Pathfinder::findPath(Point start, Point goal) {
    if (start == goal) return {start};
    if (!isInside(start) || !isInside(goal)) return {};
    int steps = bestPath(start, goal);
    return steps > 0 ? pathArray(goal, steps) : Path();
}

std::array<Pathfinder::Point, 4> Pathfinder::neighborhood(Point cell) {
    return {{{cell.x - 1, cell.y}, {cell.x, cell.y - 1}, {cell.x, cell.y + 1}, {cell.x + 1, cell.y}}};
}

int Pathfinder::bestPath(Point start, Point goal) {
    distances_.fill(0);
    // The start counts as 1, so a cell's number equals the steps from the start to the next wave:
    // a goal beside the start gives 1, and pathArray returns two cells.
    distances_[indexOf(start)] = 1;
    std::array<Point, side * side> reached;
    reached[0] = start;
    for (int next = 0, count = 1; next < count; ++next) {
        int distance = distances_[indexOf(reached[next])];
        if (distance > mostWaves) break;
        for (Point cell : neighborhood(reached[next])) {
            // Tested before the obstacles, so that the way may end on a blocked cell.
            if (cell == goal) return distance;
            if (!isInside(cell) || distances_[indexOf(cell)] != 0 || obstacles_[indexOf(cell)]) continue;
            distances_[indexOf(cell)] = static_cast<int16_t>(distance + 1);
            reached[count++] = cell;
        }
    }
    return 0;
}

Pathfinder::Path Pathfinder::pathArray(Point goal, int steps) const {
    Path path(steps + 1, goal);
    for (int distance = steps; distance > 0; --distance)
        for (Point cell : neighborhood(path[distance])) {
            if (!isInside(cell) || distances_[indexOf(cell)] != distance) continue;
            path[distance - 1] = cell;
            break;
        }
    return path;
}
