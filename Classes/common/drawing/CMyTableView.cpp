#include "Classes/common/drawing/CMyTableView.h"

#include <cassert>

CMyTableView::CMyTableView() = default;
CMyTableView::~CMyTableView() = default;

void CMyTableView::setTableView(Size view, Vec2 position, Size cell, int itemCount, int itemsPerRow,
                                ScrollDirection direction) {
    assert(itemsPerRow > 0);
    cellSize_ = cell;
    itemsPerRow_ = itemsPerRow;
    cellCount_ = (itemCount + itemsPerRow - 1) / itemsPerRow;

    if (table_) table_->removeFromParent();
    table_ = TableView::create(this, view, direction);
    table_->setPosition(position);
    table_->setDelegate(this);
    table_->setOrder(TableView::Order::TopDown);
    addChild(table_);
    table_->reload();
}
