/*
 * Places a scrolling table over a part of a layout and scrolls it to a chosen row. The subclass
 * supplies the rows and tells which is the player's; a table has to be added before reload or any
 * change of focus.
 */
#include "Classes/Components/Guild/ranking/RankingTable.h"

#include "Classes/common/drawing/LayoutParts.h"
#include "engine/ui/Layout.h"

#include <algorithm>

namespace GuildLayer {

void RankingTable::addTableOver(Node* root, std::string_view name) {
    const Node* place = Layouts::part<Node>(root, name);
    emptyText_ = root->findBelow("EmptyText");
    table_ = TableView::create(this, place->contentSize());
    table_->setOrder(TableView::Order::TopDown);
    // The part's position is its upper left corner and the table's its lower left: a part at y 500
    // that is 400 high puts the table at 100.
    table_->setPosition(place->position() - Vec2{0, place->height()});
    addChild(table_);
}

void RankingTable::loadLayout(std::string_view name) { addTableOver(addLayout(this, name), "ContentScrollView"); }

void RankingTable::reload() {
    table_->reload();
    if (emptyText_) emptyText_->setVisible(numberOfCells(table_) == 0);
}

void RankingTable::adjustFocusOnUserIndex() {
    for (int index = 0; index < numberOfCells(table_); ++index)
        if (isOwnRow(index)) return adjustFocus(index);
    adjustFocusOnTop();
}

void RankingTable::adjustFocus(int index) {
    float content = table_->innerSize().height, view = table_->height();
    // When all rows fit there is nothing to scroll, and the clamp below would get an upper bound
    // less than 0.
    if (content <= view) return;
    // What lies below the view with the row in its middle. With 10 rows, 1100 high, in a view of
    // 400, row 4 gives 405; row 0 gives 845, cut to 700, the top; row 9 gives -145, cut to 0, the
    // bottom.
    float below = content - (static_cast<float>(index) + 0.5f) * rowHeight - view / 2;
    table_->stopScrolling();
    table_->animateOffset({table_->offset().x, -std::clamp(below, 0.f, content - view)}, 0.15f);
}

}  // namespace GuildLayer
