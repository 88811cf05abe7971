/*
 * Draws one picture per row and turns a tap on another row into a selection: the index is stored,
 * the cells are rebuilt so that the tint follows it, and the owner is told last, when
 * selectedIndex is already new.
 */
#include "Classes/shop/packages/BmPackageTableView.h"

#include "Classes/common/drawing/Drawing.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

void BmPackageTableView::refresh() { tableView()->reload(TableView::Scroll::Stay); }

RefPtr<TableCell> BmPackageTableView::cellAt(TableView* table, int index) {
    RefPtr<TableCell> cell = TableCell::create(cellSize(table, index));
    // With 3 pictures, any row from index 3 on stays an empty cell.
    if (index >= std::ssize(pictures)) return cell;
    Sprite* picture = drawSprite(
        cell, pictures[index], {.name = formatted("Package_%d", index), .x = 0, .y = 0, .anchor = Anchor::bottomLeft});
    if (index != selectedIndex) picture->setColor({100, 100, 100});
    return cell;
}

void BmPackageTableView::cellTouched(TableView*, TableCell* cell) {
    if (cell->index() == selectedIndex || cell->index() >= std::ssize(pictures)) return;
    selectedIndex = cell->index();
    refresh();
    selected_(this);
}
