#pragma once

#include "Classes/village/map/CWorldMap.h"
#include "engine/draw/Sprite.h"

class Skeleton;

/// Somebody who walks the village cell by cell, from one random place to the next. The end of each step begins the next
/// one; hidden, he stands still.
class Walker : public Sprite {
public:
    Vec2 cell;  // of the village's grid, where he is now
    void standOn(Vec2 newCell);
    /// Sets out anew from where he is.
    void StartMove();

    /// That of his figure.
    Rect boundingBox() const override;

protected:
    /// Takes everything off him and gives him a body.
    void setUpFigure(std::string_view name);
    Skeleton* figure() const { return figure_; }
    /// The same as `StartMove`, and he takes up the pace and look that suit him now.
    void restart();

    virtual Vec2 GetMoveTarget();
    /// At his target. True when that has ended his walk.
    virtual bool arrive() { return false; }
    virtual bool isRunningThere() const { return false; }

private:
    void ActMoveEND();
    void planRoute();
    void doMoveUnit(Vec2 next);
    void doMove();
    void step(Direction direction, Vec2 place);
    void SetAniDir(Direction direction);

    WeakPtr<Skeleton> figure_;
    Vec2 target_;
    Pathfinder::Path route_;  // what is left of it, the next cell last
    Direction direction_ = Direction::NotYet;
};
