#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

/// Hears what the player does with an `RScrollViewController`, but not the scrolls that code asks for.
class RScrollViewControllerDelegate : public Ref {
public:
    // With the container's position.
    virtual void onScrollViewContainerMoved(Vec2) {}
    virtual void onScrollViewDidEndScrolling(Vec2) {}

    // With the finger's place on the screen.
    virtual void onScrollViewTouchBegan(Vec2) {}
    virtual void onScrollViewTouchMoved(Vec2) {}
    virtual void onScrollViewTouchEnded(Vec2) {}

    // With how far the content is beyond its limits.
    virtual void onScrollViewOverScrollDragging(Vec2) {}
    virtual void onScrollViewOverScrollBouncing(Vec2) {}
    virtual void onScrollViewOverScrollReleased(Vec2) {}
};
