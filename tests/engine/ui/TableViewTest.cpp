/*
 * Feeds a table from a small screen that is its source and its delegate at once, and checks which
 * cells exist, where they stand and what they report. The screen answers the table's questions
 * from plain fields and counts the cells it makes, the scroll calls and the touched rows. A test
 * sets those fields, opens the screen, then scrolls, taps or reloads. Many compare shown(), which
 * writes the existing cells as index and height. The later tests change the table from inside a
 * cell's own button.
 */
#include "engine/ui/TableView.h"

#include "engine/data/Format.h"
#include "engine/ui/Menu.h"
#include "tests/support/EngineTest.h"

namespace {

/// A screen with a table of 400 by 300 points at (0, 0), in rows of 100 unless told otherwise.
struct Screen : Layer, TableSource, TableDelegate {
    int count = 20;
    std::vector<float> sizes;
    // Decides whether cellAt asks the table for a used cell first; made then counts just the cells
    // that had to be created.
    bool reuses = false;
    int made = 0;
    int scrolls = 0;
    std::vector<int> touched;
    // Runs once for each new cell, not when a used one comes back, so buttons added here stay with
    // the cell.
    std::function<void(TableView*, TableCell*)> fill;
    RefPtr<TableView> table;

    void open(ScrollDirection direction, TableView::Order order) {
        table = TableView::create(this, {400, 300}, direction);
        table->setDelegate(this);
        table->setOrder(order);
        addChild(table);
        // Comes last, so that the order is set before cells are placed.
        table->reload();
    }
    int numberOfCells(TableView*) override { return count; }
    Size cellSize(TableView* list, int index) override {
        float length = sizes.empty() ? 100 : sizes[static_cast<size_t>(index)];
        // The length counts along the scrolling axis alone. The size across is left at 0, yet taps
        // at x = 300 still belong to the row.
        return list->direction() == ScrollDirection::Horizontal ? Size{length, 0} : Size{0, length};
    }
    RefPtr<TableCell> cellAt(TableView* list, int) override {
        RefPtr<TableCell> cell = reuses ? list->usedCell() : nullptr;
        if (!cell) {
            ++made;
            cell = TableCell::create();
            if (fill) fill(list, cell);
        }
        return cell;
    }
    void cellTouched(TableView*, TableCell* cell) override { touched.push_back(cell->index()); }
    void tableScrolled(TableView*) override { ++scrolls; }
};

struct TableViewTest : EngineTest {
    RefPtr<Screen> screen = make<Screen>();

    // Loads the table at once, so count, sizes, fill and reuses have to be set before this call if
    // the first cells are to follow them.
    Screen& open(TableView::Order order = TableView::Order::TopDown,
                 ScrollDirection direction = ScrollDirection::Vertical) {
        scene->addChild(screen);
        screen->open(direction, order);
        return *screen;
    }
    std::string shown() const {
        std::string text;
        // Rows without a cell are skipped. The limit of 30 lies above the 20 rows of the default
        // table, so stray cells past its end would show up too.
        for (int i = 0; i < 30; ++i)
            if (TableCell* cell = screen->table->cell(i)) text += formatted("%d@%g ", i, cell->worldBox().y);
        return text;
    }
};

TEST_F(TableViewTest, MakesOnlyTheCellsThatAreSeen) {
    open();
    EXPECT_EQ(shown(), "0@200 1@100 2@0 ");
    screen->table->setOffset({0, -1550});
    // 20 rows are 2000 high, so the view's top edge is at 1550 + 300 = 1850 in the content. Row 0
    // begins at 1900 and is out; rows 1 and 4 are cut by the edges and still need cells.
    EXPECT_EQ(shown(), "1@250 2@150 3@50 4@-50 ");
    screen->table->setOffset({0, 0});
    EXPECT_EQ(shown(), "17@200 18@100 19@0 ");
}

TEST_F(TableViewTest, OutlivesItsScreen) {
    open();
    // Keeps the table alive while the screen, its source and delegate, is destroyed.
    RefPtr<TableView> table = screen->table;
    screen->removeFromParent();
    table->removeFromParent();
    screen = nullptr;
    frames(1);
    scene->addChild(table);
    tap({300, 150});
    table->setOffset({0, 0});
    // With its source gone, the table must ask nobody and end up without cells.
    table->reload();
    EXPECT_EQ(table->cell(0), nullptr);
}

TEST_F(TableViewTest, FirstRowIsTheLowestUnlessFilledFromTheTop) {
    open(TableView::Order::BottomUp);
    // The order turns the rows round but not the start: the table still opens at its top, where
    // the last rows now are.
    EXPECT_EQ(shown(), "17@0 18@100 19@200 ");
    screen->table->setOffset({0, 0});
    EXPECT_EQ(shown(), "0@0 1@100 2@200 ");
}

TEST_F(TableViewTest, FewRowsHangFromTheTop) {
    screen->count = 2;
    open(TableView::Order::BottomUp);
    // Two rows fill 200 of 300 points, so the free 100 points lie below them, even in this order.
    EXPECT_EQ(shown(), "0@100 1@200 ");
    screen->count = 0;
    screen->table->reload();
    EXPECT_EQ(shown(), "");
}

TEST_F(TableViewTest, CellsMayDifferInSizeAndStandSideBySide) {
    screen->count = 5;
    screen->sizes = {150, 50, 0, 300, 100};
    open(TableView::Order::TopDown, ScrollDirection::Horizontal);
    EXPECT_EQ(screen->table->innerSize().width, 600);
    std::string left;
    for (int i = 0; i < 5; ++i)
        if (TableCell* cell = screen->table->cell(i)) left += formatted("%d@%g ", i, cell->position().x);
    // Row 2 has no width but still gets a cell, at the same place as row 3. Row 4 begins at 500,
    // past the view's 400.
    EXPECT_EQ(left, "0@0 1@150 2@200 3@200 ");
}

TEST_F(TableViewTest, UsedCellsAreOfferedAgainWithTheirButtons) {
    int presses = 0;
    screen->reuses = true;
    screen->fill = [&](TableView*, TableCell* cell) {
        auto menu = Menu::create({MenuItem::create({100, 100}, unowned([&] { ++presses; }))});
        menu->setPosition({50, 50});
        cell->addChild(menu);
    };
    open();
    for (float y = -1700; y <= 0; y += 50) screen->table->setOffset({0, y});
    // At most four rows are seen at once, for example at -1650, so four cells serve all twenty.
    EXPECT_EQ(screen->made, 4);
    tap({50, 50});
    EXPECT_EQ(presses, 1);
}

TEST_F(TableViewTest, AButtonUnderTheFingerNeverBecomesThatOfAnotherRow) {
    int presses = 0;
    screen->reuses = true;
    screen->fill = [&](TableView*, TableCell* cell) {
        // The button is centred on the cell's corner, so (20, 120) lies on the button of row 1,
        // which starts at y = 100.
        cell->addChild(Menu::create({MenuItem::create({100, 100}, unowned([&] { ++presses; }))}));
    };
    open();
    for (bool whole : {true, false}) {
        Input::touchBegan(0, {20, 120});
        frames(1);
        // A reply brings other rows.
        whole ? screen->table->reload() : screen->table->updateCell(1);
        Input::touchEnded(0, {20, 120});
        frames(1);
        EXPECT_EQ(presses, 0);
    }
    tap({20, 120});
    // A new press has to work again, so the cell's button may not stay blocked.
    EXPECT_EQ(presses, 1);
}

TEST_F(TableViewTest, TellsOfTapsButNotOfDragsAndButtons) {
    screen->fill = [&](TableView*, TableCell* cell) { cell->addChild(Menu::create({MenuItem::create({100, 100})})); };
    open();
    tap({300, 150});
    tap({300, 250});
    tap({20, 120});
    drag({300, 100}, {300, 150});
    // The tap at (20, 120) went to a button and the drag was no tap, so just rows 1 and 0 are
    // heard of.
    EXPECT_EQ(screen->touched, (std::vector{1, 0}));
}

TEST_F(TableViewTest, CancellingItsTimersEndsAFlingAndTheNextTapCounts) {
    open();
    drag({300, 50}, {300, 290}, 3);
    // Also stops the timer behind the fling. The tap below must still reach a row, so nothing may
    // be left that treats the list as moving.
    screen->table->unscheduleAll();
    Vec2 offset = screen->table->offset();
    frames(5);
    EXPECT_EQ(screen->table->offset(), offset);
    tap({300, 150});
    EXPECT_EQ(screen->touched.size(), 1u);
}

TEST_F(TableViewTest, ButtonInACellMayChangeTheTable) {
    struct Case {
        const char* what;
        std::function<void(TableView*)> change;
        const char* shown;
    };
    const Case cases[] = {
        {"reload", [](TableView* table) { table->reload(); }, "0@200 1@100 2@0 "},
        {"update", [](TableView* table) { table->updateCell(1); }, "0@200 1@100 2@0 "},
        {"remove the cell",
         [this](TableView* table) {
             // The source has to give the new number before the cell is removed, as the table asks
             // it again.
             screen->count = 3;
             table->removeCell(1);
         },
         "0@200 1@100 2@0 "},
        {"fewer cells",
         [this](TableView* table) {
             screen->count = 1;
             table->reload();
         },
         "0@200 "},
    };
    for (const Case& each : cases) {
        scene->removeAllChildren();
        screen = make<Screen>();
        screen->count = 4;
        int presses = 0;
        screen->fill = [&](TableView* table, TableCell* cell) {
            // The table pointer is copied because it is a parameter of fill, which has returned
            // long before the press. The other captures live until the end of the loop's round.
            cell->addChild(Menu::create({MenuItem::create({100, 100}, unowned([&, table] {
                                                              ++presses;
                                                              each.change(table);
                                                          }))}));
        };
        open();
        tap({20, 120});
        frames(1);
        EXPECT_EQ(presses, 1) << each.what;
        EXPECT_EQ(shown(), each.shown) << each.what;
    }

    scene->removeAllChildren();
    screen = make<Screen>();
    screen->fill = [this](TableView*, TableCell* cell) {
        // Takes away the whole screen during the press. The fixture's own reference keeps it
        // alive, so its parent can still be checked.
        cell->addChild(Menu::create({MenuItem::create({100, 100}, unowned([this] { screen->removeFromParent(); }))}));
    };
    open();
    tap({20, 120});
    EXPECT_EQ(screen->parent(), nullptr);
}

TEST_F(TableViewTest, RemovingACellKeepsTheOthers) {
    open();
    TableCell* second = screen->table->cell(1);
    TableCell* third = screen->table->cell(2);
    screen->count = 19;
    screen->table->removeCell(0);
    EXPECT_EQ(screen->table->cell(0), second);
    EXPECT_EQ(third->index(), 1);
    EXPECT_EQ(shown(), "0@200 1@100 2@0 ");
    // Three cells at the start and one for the row that moves up into view: the others are
    // renumbered, not made again.
    EXPECT_EQ(screen->made, 4);
}

TEST_F(TableViewTest, ReloadGoesToTheTopWithoutCountingAsScrolling) {
    open();
    EXPECT_EQ(screen->scrolls, 0);
    Vec2 offset{0, -300};
    screen->table->setOffset(offset);
    EXPECT_EQ(screen->scrolls, 1);
    screen->table->reload();
    EXPECT_EQ(screen->table->offset(), Vec2(0, -1700));
    // Neither the first load nor a reload reports scrolling, although this one moved the offset
    // from -300 to -1700.
    EXPECT_EQ(screen->scrolls, 1);
    screen->table->setOffset(offset);
    EXPECT_EQ(shown(), "14@200 15@100 16@0 ");
}

TEST_F(TableViewTest, ReloadMayStayWhereItIs) {
    open();
    screen->table->setOffset({0, -1550});
    screen->count = 19;
    screen->table->reload(TableView::Scroll::Stay);
    // The distance from the top is kept, not the offset: 150 points stay hidden above although the
    // list is 100 lower.
    EXPECT_EQ(shown(), "1@250 2@150 3@50 4@-50 ");
    EXPECT_EQ(screen->scrolls, 1);
    screen->count = 4;
    screen->table->reload(TableView::Scroll::Stay);
    // Four rows are 400 high, so at most 100 of the 150 points can stay hidden above.
    EXPECT_EQ(shown(), "1@200 2@100 3@0 ") << "no further than the list's end";
    screen->count = 1;
    screen->table->reload(TableView::Scroll::Stay);
    EXPECT_EQ(shown(), "0@200 ");
}

}  // namespace
