#pragma once

#include "Classes/common/drawing/ClippingLayer.h"
#include "Classes/common/drawing/Touching.h"

/// Rows that follow a drag anywhere on their pop-up, and then glide to a whole row. A row is drawn when it first comes
/// into sight.
class SnappingList : public ClippingLayer {
public:
    /// Its parent hears the drags, and lets no touch through. The window is a rectangle of the screen.
    static SnappingList* addTo(Node* parent, Rect window);

    /// Draws a row around (0, 0) of the node that it is given.
    using DrawRow = Callback<void(Node* row, int index)>;
    /// In place of the old ones. `firstY` is where the middle of the first stands while the list is at its top.
    void setRows(int count, int span, float firstY, DrawRow drawRow);
    void jumpToTop();
    void setPosition(Vec2 position) override;
    using Node::setPosition;

    static Glide RevisionViewLayer(int y, const std::vector<int>& moves, int rowCount, int rowSpan);

private:
    bool grab(Touch& touch);
    void MoveViewLayer(Touch& touch);
    void letGo(Touch& touch);
    void showRowsInSight();

    Rect window_;
    int span_ = 1;
    float firstY_ = 0;
    DrawRow drawRow_;
    std::vector<RefPtr<Node>> rows_;  // none for those not seen yet
    int finger_ = 0;                  // of several, the one that came last
    std::vector<int> moves_;
};
