#pragma once

#include "engine/scene/Node.h"

/// A grid that is filled row by row from its top left corner; the cells behind the last entry are drawn empty.
class AbstractionHorizontalListNode : public Node {
public:
    /// Whoever makes a list calls this once.
    void drawList();

protected:
    /// A row's size is the width of the whole list and the height of one row.
    bool initWithRowAndCol(int rows, int columns, Size rowSize, Size cellSize);

    // Positions are the middles of the cells.
    virtual void drawIcon(int index, Vec2 position) = 0;
    virtual void drawEmptyIcon(Vec2 position) = 0;
    virtual int getDataSize() const = 0;

private:
    int rows_ = 0;
    int columns_ = 0;
    Size rowSize_;
    Size cellSize_;
};
