/*
 * Lays cells along one axis and keeps nodes in the container just for those in view. reload and
 * removeCell call measure, which fills ends_ with running totals, and then showVisible, which
 * finds the visible indices by binary search, moves cells that left from shown_ to used_ and asks
 * the source for those that are lacking. While building_ is set, showVisible returns at once and
 * the delegate isn't told of scrolling, so that the table's own changes don't start a second pass.
 */
#include "engine/ui/TableView.h"

#include "engine/base/Log.h"
#include "engine/scene/Stage.h"

#include <algorithm>

RefPtr<TableCell> TableCell::create(Size size) {
    auto cell = make<TableCell>();
    cell->setContentSize(size);
    return cell;
}

RefPtr<TableView> TableView::create(TableSource* source, Size view, ScrollDirection direction) {
    auto table = makeWith<TableView>(&TableView::initWithSize, view, direction);
    table->setSource(source);
    return table;
}

TableView::TableView() = default;
TableView::~TableView() = default;

static Node* nodeOf(auto* part) {
    auto* node = dynamic_cast<Node*>(part);
    expect(node || !part, "The source and the delegate of a table have to be nodes.");
    return node;
}

void TableView::setSource(TableSource* source) { source_ = nodeOf(source); }
void TableView::setDelegate(TableDelegate* delegate) { delegate_ = nodeOf(delegate); }
TableSource* TableView::source() const { return dynamic_cast<TableSource*>(source_.get()); }
TableDelegate* TableView::delegate() const { return dynamic_cast<TableDelegate*>(delegate_.get()); }

void TableView::onEnter() {
    ScrollView::onEnter();
    // Most screens load it themselves, right after adding it.
    if (loaded_) return;
    // loaded_ is asked again when this runs, as a reload may have come between.
    scheduleOnce("load", 0, {this, [this] {
                                 if (!loaded_) reload();
                             }});
}

void TableView::setContentSize(Size view) {
    ScrollView::setContentSize(view);
    showVisible();
}

void TableView::reload(Scroll scroll) {
    loaded_ = true;
    while (!shown_.empty()) letGo(shown_.begin()->first);
    measure();
    if (scroll == Scroll::ToStart) {
        building_ = true;  // nobody has scrolled: the delegate hears nothing of this
        jumpToStart();
        building_ = false;
    }
    showVisible();
}

void TableView::measure() {
    ends_.clear();
    float end = 0;
    TableSource* source = this->source();
    int count = source ? source->numberOfCells(this) : 0;
    for (int i = 0; i < count; ++i) {
        Size size = source->cellSize(this, i);
        // A negative size counts as 0, because the binary searches need ends_ never to fall. Sizes
        // of 40, 60 and 30 give 40, 100 and 130.
        end += std::max(isHorizontal() ? size.width : size.height, 0.0f);
        ends_.push_back(end);
    }
    building_ = true;
    setInnerSize(isHorizontal() ? Size{end, height()} : Size{width(), end});
    building_ = false;
}

// ---- Cells

float TableView::distance(Vec2 inContainer) const {
    if (isHorizontal()) return inContainer.x;
    return order_ == Order::BottomUp ? inContainer.y : innerSize().height - inContainer.y;
}

void TableView::showVisible() {
    TableSource* source = building_ || !loaded_ ? nullptr : this->source();
    if (!source) return;
    building_ = true;

    float from = distance(-offset());
    float to = distance(Vec2{width(), height()} - offset());
    // With TopDown, the lower edge of the view is the farther one.
    if (from > to) std::swap(from, to);
    // With ends at 40, 100 and 130 and a view from 50 to 110, first is 1 and last becomes 3, one
    // past the last visible cell.
    int first = static_cast<int>(std::ranges::upper_bound(ends_, from) - ends_.begin());
    int last = first;
    while (last < static_cast<int>(ends_.size()) && start(last) < to) ++last;

    // Collected first, since letGo erases from shown_. They go before new cells are made, so that
    // the source can take them through usedCell.
    std::vector<int> gone;
    for (auto& [index, cell] : shown_)
        if (index < first || index >= last) gone.push_back(index);
    for (int index : gone) letGo(index);

    size_t usedBefore = used_.size();
    bool made = false;
    for (int index = first; index < last; ++index) {
        if (shown_.contains(index)) continue;
        RefPtr<TableCell> cell = source->cellAt(this, index);
        if (!cell) continue;
        made = true;
        cell->index_ = index;
        cell->setContentSize(source->cellSize(this, index));
        shown_[index] = cell;
        place(*cell);
        container()->addChild(cell);
    }
    // A source that makes new cells while used ones lie ready never takes any.
    if (made && used_.size() == usedBefore) used_.clear();
    building_ = false;
}

void TableView::place(TableCell& cell) {
    int index = cell.index_;
    if (isHorizontal())
        cell.setPosition({start(index), 0});
    else
        cell.setPosition({0, order_ == Order::BottomUp ? start(index) : innerSize().height - ends_[index]});
}

void TableView::letGo(int index) {
    auto found = shown_.find(index);
    if (found == shown_.end()) return;
    // Holds the cell while it is in neither shown_ nor used_.
    RefPtr<TableCell> cell = found->second;
    shown_.erase(found);
    cell->index_ = -1;
    // A button pressed in this row must not become that of another.
    Engine::get().touches.cancelOn(cell);
    // Without clean-up, so that what is in the cell still works when it is used again.
    container()->removeChild(cell, false);
    used_.push_back(cell);
}

RefPtr<TableCell> TableView::usedCell() {
    if (used_.empty()) return nullptr;
    RefPtr<TableCell> cell = used_.back();
    used_.pop_back();
    return cell;
}

TableCell* TableView::cell(int index) const {
    auto found = shown_.find(index);
    return found == shown_.end() ? nullptr : found->second.get();
}

void TableView::updateCell(int index) {
    // ends_ stays as measured, so the cell has to keep its length along the list.
    letGo(index);
    showVisible();
}

// The source has to count one cell less already, as measure asks it anew.
void TableView::removeCell(int index) {
    if (index < 0 || index >= static_cast<int>(ends_.size())) return;
    letGo(index);
    // Taking away 1 turns 2 into 1 and 3 into 2; a new map keeps these from colliding with entries
    // not yet moved.
    std::unordered_map<int, RefPtr<TableCell>> moved;
    for (auto& [old, cell] : shown_) {
        cell->index_ = old > index ? old - 1 : old;
        moved[cell->index_] = cell;
    }
    shown_ = std::move(moved);

    measure();
    showVisible();
    // showVisible skips cells that are already shown, so those whose place has changed are set
    // here.
    for (auto& [at, cell] : shown_) place(*cell);
}

// ---- Touches

int TableView::indexAt(Vec2 screen) const {
    float at = distance(container()->fromWorld(screen));
    auto end = std::ranges::upper_bound(ends_, at);
    // With ends at 40, 100 and 130, a distance of 40 belongs to cell 1, while 130 or a negative
    // one gives -1.
    return at < 0 || end == ends_.end() ? -1 : static_cast<int>(end - ends_.begin());
}

void TableView::tapped(Touch& touch) {
    int index = indexAt(touch.position());
    TableCell* touched = cell(index);
    // A finger that comes down on one cell and goes up on another touches neither.
    if (!touched || index != indexAt(touch.start())) return;
    if (TableDelegate* delegate = this->delegate()) delegate->cellTouched(this, touched);
}

void TableView::scrolled() {
    showVisible();
    if (building_) return;
    if (TableDelegate* delegate = this->delegate()) delegate->tableScrolled(this);
}
