/*
 * Serves as source and delegate of its own table and converts between items and rows; setTableView
 * has to come before scrollToItem.
 */
#include "Classes/common/drawing/CMyTableView.h"

#include <algorithm>
#include <cassert>
#include <utility>

CMyTableView::CMyTableView() = default;
CMyTableView::~CMyTableView() = default;

void CMyTableView::setTableView(Size view, Vec2 position, Size cell, int itemCount, int itemsPerRow,
                                ScrollDirection direction) {
    assert(itemsPerRow > 0);
    cellSize_ = cell;
    itemsPerRow_ = itemsPerRow;
    // Rounds up, so that a last row may be partly filled: 7 items at 3 per row make 3 cells.
    cellCount_ = (itemCount + itemsPerRow - 1) / itemsPerRow;

    if (table_) table_->removeFromParent();
    table_ = TableView::create(this, view, direction);
    table_->setPosition(position);
    table_->setDelegate(this);
    table_->setOrder(TableView::Order::TopDown);
    addChild(table_);
    table_->reload();
}

int CMyTableView::getTouchTableItemIndex(Vec2 point) const {
    constexpr float margin = 10;
    if (!table_ || !Rect{margin, 0, table_->width() - 2 * margin, table_->height()}.contains(table_->fromWorld(point)))
        return -1;
    Vec2 inside = table_->container()->fromWorld(point);
    // Rows count from the top, but y grows upwards. With two 120-point cells' worth of items per
    // row, 130 below the top in the second column is item 3.
    float fromTop = table_->container()->height() - inside.y;
    int column = static_cast<int>(inside.x / cellSize_.width);
    if (column >= itemsPerRow_ || fromTop < 0) return -1;
    return static_cast<int>(fromTop / cellSize_.height) * itemsPerRow_ + column;
}

void CMyTableView::scrollToItem(int index) {
    if (index <= 0) return;
    float rowsAbove = static_cast<float>(index / itemsPerRow_);
    // Leaves one more row visible below: in ten rows of 100, row 5 gives -300 and stands 100 above
    // the view's bottom.
    float y = cellSize_.height * (rowsAbove + 2) - table_->container()->height();
    table_->setOffset({0, std::max(std::min(y, 0.0f), table_->minOffset().y)});
}

void CMyTableView::tableScrolled(TableView*) {
    if (Node* shade = std::exchange(shade_, nullptr)) shade->removeFromParent();
}
