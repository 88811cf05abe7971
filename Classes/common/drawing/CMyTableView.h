#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/TableView.h"

/// The base of all lists of cards, items, quests and the like. Its cells are equally large, and each may hold several
/// things side by side:
///
///     class CQuestTableView : public CMyTableView {
///         RefPtr<TableCell> cellAt(TableView* table, int index) override {
///             auto cell = TableCell::create(cellSize(table, index));
///             _putStr(cell, center, center, quests_[index]->title(), {.size = 25});
///             return cell;
///         }
///     };
///     list->setTableView({736, 467}, {-4, 4}, {736, 120}, quests, 1, ScrollDirection::Vertical);
///
/// Later, when there are more or fewer:
///
///     setMaxSell(quests);
///     tableView()->reload(TableView::Scroll::Stay);
class CMyTableView : public Layer, public TableSource, public TableDelegate {
public:
    CMyTableView();
    ~CMyTableView() override;
    virtual bool init() { return true; }

    /// Makes the list and shows it from its top.
    void setTableView(Size view, Vec2 position, Size cell, int itemCount, int itemsPerRow, ScrollDirection direction);
    TableView* tableView() const { return table_; }
    /// The item of a vertical list under a point of the screen, also beyond the last one; -1 beside the list.
    int getTouchTableItemIndex(Vec2 point) const;
    /// Brings the row of an item of a vertical list into view.
    void scrollToItem(int index);
    /// A picture that goes when the list is first scrolled.
    void setScrollShade(Node* shade) { shade_ = shade; }

    // These count from the next `reload` of the table on.
    void setCellSize(Size cell) { cellSize_ = cell; }
    /// How many cells there are, not items.
    void setMaxSell(int cells) { cellCount_ = cells; }
    void setRowCount(int itemsPerRow) { itemsPerRow_ = itemsPerRow; }
    int itemsPerRow() const { return itemsPerRow_; }

    int numberOfCells(TableView*) override { return cellCount_; }
    Size cellSize(TableView*, int) override { return cellSize_; }
    RefPtr<TableCell> cellAt(TableView*, int) override { return nullptr; }
    void tableScrolled(TableView*) override;

private:
    RefPtr<TableView> table_;
    WeakPtr<Node> shade_;
    Size cellSize_;
    int cellCount_ = 0;
    int itemsPerRow_ = 1;
};
