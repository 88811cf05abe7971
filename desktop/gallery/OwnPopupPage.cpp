/*
 * Shows how to build a pop-up of one's own: a brown frame around a table whose rows each have a
 * button that removes them. The table gets its rows from `cellAt`, and a press leads to `take`,
 * which shortens the list of strings and reloads the table. That list is the only state of its own
 * that the table keeps, so count and rows have to follow it after each change.
 */
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/CMyTableView.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/BrownAlertPopupLayer.h"
#include "desktop/gallery/Pages.h"

#include <string>

namespace {

/// Rewards to be taken. What has been taken leaves the list, and the others stay where they are.
class RewardList : public CMyTableView {
public:
    static RefPtr<RewardList> create() { return makeWith<RewardList>(&RewardList::init); }

    bool init() override {
        if (!CMyTableView::init()) return false;
        // The list is filled before `init` runs, so the count is 6 here. Rows 110 high need 660 in
        // a view of 420, so the table has to scroll.
        setTableView({736, 420}, {12, 20}, {736, 110}, count(), 1, ScrollDirection::Vertical);
        return true;
    }

    RefPtr<TableCell> cellAt(TableView* table, int index) override {
        auto cell = TableCell::create(cellSize(table, index));
        // A row of 730 by 104 in the middle of a cell of 736 by 110 leaves 3 free on each side,
        // which parts the rows.
        Node* row = drawPlainBox(cell, {730, 104}, cell->contentSize().middle(),
                                 index % 2 ? Color3{217, 195, 152} : Color3{241, 217, 170});
        _putStr(row, 30, center, rewards_[static_cast<size_t>(index)],
                {.size = 28, .color = {70, 39, 13}, .align = Align::Left});
        // The button keeps the index its row had when it was made. It is out of date once an
        // earlier reward has gone, so `take` has to have the rows made again.
        MenuItemSprite* button = SetButton(row, "ui_btn_common_pop_bg04.png", {this, [this, index] { take(index); }},
                                           {.name = "Button", .x = 610, .z = 1});
        _putStrShadow(button, center, center, "Take it", {.size = 28, .outline = {50, 60, 20}, .kerning = 4});
        return cell;
    }

private:
    int count() const { return static_cast<int>(rewards_.size()); }

    void take(int index) {
        // The count has to be set before the reload, or the table would ask for a row past the
        // end. After index 2 of six is taken, five remain and the former row 3 becomes row 2.
        rewards_.erase(rewards_.begin() + index);
        setMaxSell(count());
        tableView()->reload(TableView::Scroll::Stay);
    }

    std::vector<std::string> rewards_{"500 gold for three farms", "A hero for the first battle",
                                      "20 cash for a friend",     "An army card for a guild",
                                      "300 food for a new wall",  "A medal for patience"};
};

class RewardPopup : public BrownAlertPopupLayer {
public:
    static RefPtr<RewardPopup> create() { return makeWith<RewardPopup>(&RewardPopup::init); }

private:
    bool init() override {
        if (!initWithSize({760, 520}, CloseButton::Yes, Corners::None)) return false;
        _putStr(frameNode(), center, 480, "Rewards", {.size = 42, .color = {240, 219, 195}});
        // The list starts at 12 and is 736 wide, which leaves 12 on the right of the frame's 760.
        frameNode()->addChild(RewardList::create());
        return true;
    }
};

}  // namespace

RefPtr<Layer> ownPopupPage() {
    auto page = Layer::create();
    addPlistCache("PopupUI.plist");
    RewardPopup::create()->show(page, 1, BackCode::QuestList);
    return page;
}
