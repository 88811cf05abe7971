#pragma once

#include "engine/scene/Layer.h"

/// Something to press on the content of an `RScrollViewController`. Points are on the screen.
class RScrollViewItem : public Layer {
public:
    /// The finger has rested on it for a moment.
    virtual void onTouchBeganItem(Vec2) {}
    /// That press has come to nothing.
    virtual void onTouchMovedItem(Vec2) {}
    /// A tap; after a very quick one, this is all that it hears.
    virtual void onTouchEndedItem(Vec2) {}

    Rect getContentRect() const { return {position(), contentSize()}; }
    Vec2 getCenter() const { return contentSize().middle(); }
    void setOutOfRangeOnDisplay(bool out) { setVisible(!out); }
    /// Shows where it can be touched, for whoever lays items out.
    void testTouchAreaDraw();
};
