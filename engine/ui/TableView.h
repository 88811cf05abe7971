#pragma once

#include "engine/ui/ScrollView.h"

#include <unordered_map>
#include <vector>

/// One row or column of a table; it may hold anything.
class TableCell : public Node {
public:
    /// The table gives it its size. Who centres things on it while filling it has to give it one here.
    static RefPtr<TableCell> create(Size size = {});
    /// -1 while it isn't shown.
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
    /// May differ from cell to cell. Only the side along the list counts for its place; the other may be 0.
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
/// top. It asks its source from the first `reload` on, which comes by itself after it has entered the scene. Source and
/// delegate are nodes, usually the screen that owns the table; it notices their end.
class TableView : public ScrollView {
public:
    enum class Order : uint8_t { BottomUp, TopDown };

    static RefPtr<TableView> create(TableSource* source, Size view,
                                    ScrollDirection direction = ScrollDirection::Vertical);
    TableView();
    ~TableView() override;

    void setSource(TableSource* source);
    void setDelegate(TableDelegate* delegate);
    /// From the next `reload` on.
    void setOrder(Order order) { order_ = order; }

    enum class Scroll : uint8_t { ToStart, Stay };
    /// Builds everything anew, and goes to the start or stays where it was, as far as a shorter list reaches. May be
    /// called from a button inside a cell.
    void reload(Scroll scroll = Scroll::ToStart);
    /// Builds one cell anew, or takes it away when the source has one less, leaving the others.
    void updateCell(int index);
    void removeCell(int index);
    /// None when it isn't visible.
    TableCell* cell(int index) const;
    /// A cell that went out of sight, with its children; none when there isn't any.
    RefPtr<TableCell> usedCell();

    void setContentSize(Size view) override;
    void onEnter() override;

protected:
    void tapped(Touch& touch) override;
    void scrolled() override;

private:
    TableSource* source() const;
    TableDelegate* delegate() const;
    bool isHorizontal() const { return direction() == ScrollDirection::Horizontal; }
    void measure();
    void showVisible();
    void place(TableCell& cell);
    void letGo(int index);
    float start(int index) const { return index > 0 ? ends_[index - 1] : 0; }
    /// How far a point of the container lies from the first cell's beginning.
    float distance(Vec2 inContainer) const;
    int indexAt(Vec2 screen) const;

    WeakPtr<Node> source_;
    WeakPtr<Node> delegate_;
    Order order_ = Order::BottomUp;
    std::vector<float> ends_;  // where each cell ends, counted from the first one's beginning
    std::unordered_map<int, RefPtr<TableCell>> shown_;
    std::vector<RefPtr<TableCell>> used_;
    bool loaded_ = false;
    bool building_ = false;
};
