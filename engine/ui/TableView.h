#pragma once

#include "engine/ui/ScrollView.h"

#include <unordered_map>

/// One row or column of a table; it may hold anything.
class TableCell : public Node {
public:
    static RefPtr<TableCell> create();
    int index() const { return index_; }

private:
    friend class TableView;
    int index_ = -1;
};

class TableView;

/// What a table shows.
class TableSource {
public:
    virtual ~TableSource() = default;
    virtual int numberOfCells(TableView* table) = 0;
    /// May differ from cell to cell.
    virtual Size cellSize(TableView* table, int index) = 0;
    /// May be none, and may be a cell from `TableView::usedCell`, filled anew.
    virtual RefPtr<TableCell> cellAt(TableView* table, int index) = 0;
};

/// What it tells.
class TableDelegate {
public:
    virtual ~TableDelegate() = default;
    /// Touched and released without a drag.
    virtual void cellTouched(TableView*, TableCell*) {}
    virtual void tableScrolled(TableView*) {}
};

/// A list that makes only the cells that are seen. Index 0 is the lowest row until the table is set to fill from the
/// top. Source and delegate are usually the screen that owns the table, so they end with it.
class TableView : public ScrollView {
public:
    enum class Order : uint8_t { BottomUp, TopDown };

    static RefPtr<TableView> create(TableSource* source, Size view,
                                    ScrollDirection direction = ScrollDirection::Vertical);
    TableView();
    ~TableView() override;

    void setSource(TableSource* source) { source_ = source; }
    void setDelegate(TableDelegate* delegate) { delegate_ = delegate; }
    void setOrder(Order order);

    /// Builds everything anew and leaves the list at its top. May be called from a button inside a cell.
    void reload();
    /// Builds one cell anew, or takes it away, leaving the others.
    void updateCell(int index);
    void removeCell(int index);
    /// None when it isn't visible.
    TableCell* cell(int index) const;
    /// A cell that went out of sight, with its children; none when there isn't any.
    RefPtr<TableCell> usedCell();

protected:
    void tapped(Touch& touch) override;
    void scrolled() override;

private:
    void measure();
    void showVisible();
    void letGo(int index);

    TableSource* source_ = nullptr;
    TableDelegate* delegate_ = nullptr;
    Order order_ = Order::BottomUp;
    std::vector<float> ends_;  // where each cell ends, counted from the first
    std::unordered_map<int, RefPtr<TableCell>> shown_;
    std::vector<RefPtr<TableCell>> used_;
};
