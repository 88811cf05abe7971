/*
 * Keeps a figure walking from cell to cell as a chain of actions: step moves him one cell and then
 * calls ActMoveEND, which picks the next step. planRoute fills route_ towards target_; while it
 * holds cells, doMoveUnit follows it, otherwise doMove feels its way by direction. StartMove
 * begins the chain, and it ends when he is hidden or arrive returns true. A figure must be set up
 * first, since StartMove does nothing without one.
 */
#include "Classes/village/people/Walker.h"

#include "Classes/common/texts/GameNumbers.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>

static constexpr float walkSeconds = 2;  // for a cell
static constexpr float runSeconds = 0.2f;

static CWorldMap& grid() { return *CWorldMap::getInstance(); }

void Walker::setUpFigure(std::string_view name) {
    removeAllChildren();
    setAnchor({0.5f, 0});
    auto figure = Skeleton::create(name);
    figure->setPosition(10, 0);
    figure->play(0, "walk", true);
    figure->applyPose();
    addChild(figure);
    figure_ = figure;
}

Rect Walker::boundingBox() const {
    if (!figure_) return Sprite::boundingBox();
    Rect box = figure_->boundingBox();
    // Only the corner goes through his own transform; the size stays as the figure gives it.
    return {localTransform().apply(box.origin()), box.size()};
}

void Walker::standOn(Vec2 newCell) {
    cell = newCell;
    setPosition(grid().GetMapToPOS(cell));
}

// ---- The way

Vec2 Walker::GetMoveTarget() { return grid().GetRandomMapPos(); }

void Walker::restart() {
    // step changes the animation only when the direction changes. Reset differs from a real
    // direction, so the next step plays it afresh, running or walking, even if he goes on the same
    // way.
    direction_ = Direction::Reset;
    StartMove();
}

void Walker::StartMove() {
    // Ends the step under way, or its callback would carry on a second chain beside the new one.
    stopAllActions();
    if (!figure_ || !isVisible()) return;
    cell = grid().GetPosToMAP(position());
    planRoute();
    ActMoveEND();
}

void Walker::planRoute() {
    target_ = GetMoveTarget();
    route_ = grid().GetPathFind(cell, target_);
    // Reversed, the next cell is at the back, where it is cheap to take: A, B, C becomes C, B, A;
    // A is dropped and B comes next.
    std::ranges::reverse(route_);
    if (!route_.empty()) route_.pop_back();  // he is there already
}

void Walker::ActMoveEND() {
    cell = grid().GetPosToMAP(position());
    // arrive is asked only at the target. If it returns false, the line below plans a new walk.
    if (!isVisible() || (cell == target_ && arrive())) return;
    if (cell == target_ || !grid().GetMoveAtt(target_)) planRoute();
    if (route_.empty()) return doMove();
    Pathfinder::Point next = route_.back();
    route_.pop_back();
    doMoveUnit({static_cast<float>(next.x), static_cast<float>(next.y)});
}

void Walker::doMoveUnit(Vec2 next) {
    static constexpr Direction byQuarter[] = {Direction::Up, Direction::Right, Direction::Down, Direction::Left};
    Vec2 place = grid().GetMapToPOS(next);
    // An angle of 200 gives quarter 2, Down. The limit of 3 keeps 360 inside the table.
    step(byQuarter[std::min(static_cast<int>(getAngle(position(), place)) / 90, 3)], place);
}

/// Without a route he heads straight for his target, and turns aside at what is in the way.
void Walker::doMove() {
    Vec2 way = target_ - cell;
    Direction alongX = way.x < 0 ? Direction::Left : way.x > 0 ? Direction::Right : Direction::None;
    Direction alongY = way.y < 0 ? Direction::Up : way.y > 0 ? Direction::Down : Direction::None;
    // With way (3, -1) the longer axis is x: he goes Right if direction_ is at most Up, else Up
    // along y.
    bool xFirst = (std::abs(way.x) >= std::abs(way.y)) == (direction_ <= Direction::Up);
    Direction direction = (xFirst && alongX != Direction::None) || alongY == Direction::None ? alongX : alongY;
    if (CWorldMap::neighbour(cell, direction) != target_) direction = grid().GetFindAtt2(cell, direction, direction_);
    step(direction, grid().GetMapToPOS(CWorldMap::neighbour(cell, direction)));
}

void Walker::step(Direction direction, Vec2 place) {
    if (direction != direction_) SetAniDir(direction);
    direction_ = direction;
    run(act::sequence(
        {act::moveTo(isRunningThere() ? runSeconds : walkSeconds, place), act::call(this, &Walker::ActMoveEND)}));
}

void Walker::SetAniDir(Direction direction) {
    if (direction == Direction::None) return;
    bool away = direction == Direction::Left || direction == Direction::Up;
    bool mirrored = direction == Direction::Left || direction == Direction::Right;
    figure_->play(0, isRunningThere() ? (away ? "run_back" : "run") : (away ? "walk_back" : "walk"), true);
    figure_->setTurn({0, mirrored ? 180.0f : 0.0f});
}
