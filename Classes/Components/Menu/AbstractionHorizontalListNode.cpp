/*
 * Keeps the measures of a grid and walks through its cells, leaving the drawing to the subclass.
 * The measures must be set before drawList() runs.
 */
#include "Classes/Components/Menu/AbstractionHorizontalListNode.h"

bool AbstractionHorizontalListNode::initWithRowAndCol(int rows, int columns, Size rowSize, Size cellSize) {
    rows_ = rows;
    columns_ = columns;
    rowSize_ = rowSize;
    cellSize_ = cellSize;
    setContentSize({rowSize.width, static_cast<float>(rows) * rowSize.height});
    setAnchor({0.5f, 0.5f});
    return true;
}

void AbstractionHorizontalListNode::drawList() {
    constexpr Size gap{9.5f, 5};
    for (int index = 0; index < rows_ * columns_; ++index) {
        auto row = static_cast<float>(index / columns_), column = static_cast<float>(index % columns_);
        // With 5 columns, index 7 is column 2 of row 1. Rows are counted down from the top, hence
        // the subtraction from height().
        Vec2 position{cellSize_.width / 2 + (cellSize_.width + gap.width) * column,
                      height() - rowSize_.height / 2 - (rowSize_.height + gap.height) * row};
        if (index < getDataSize())
            drawIcon(index, position);
        else
            drawEmptyIcon(position);
    }
}
