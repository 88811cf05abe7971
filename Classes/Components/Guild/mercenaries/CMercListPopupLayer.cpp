/*
 * Shows the cards that may be lent as a grid of buttons and hands the touched one to the caller's
 * callback. The cards are collected once, when the popup is set up, and each gets one button. A
 * change in the select boxes sorts the cards again and moves those same buttons to their new
 * cells. The buttons must therefore be drawn before the first sorting places them.
 */
#include "Classes/Components/Guild/mercenaries/CMercListPopupLayer.h"

#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

constexpr int columns = 5, fewestRows = 3;
constexpr Size cellSize{143, 151};
constexpr float rowGap = 10, sideMargin = 30;

CMercListPopupLayer::CMercListPopupLayer() : order_{.filter = AbstractionSortNode::SORT_BASIC_TYPE} {}
CMercListPopupLayer::~CMercListPopupLayer() = default;

CMercListPopupLayer* CMercListPopupLayer::show(Callback<void(CArmyData*)> registerCallback) {
    auto popup = makeWith<CMercListPopupLayer>(&CMercListPopupLayer::initWithArmies);
    popup->registerCallback_ = std::move(registerCallback);
    popup->showOnOffice();
    return popup;
}

bool CMercListPopupLayer::initWithArmies() {
    if (!initWithLayout("MercListPopupLayer")) return false;
    list_ = part<ScrollView>("MercScrollView");

    auto boxes = ArmySortNode::createWithType(order_.filter, order_.sort);
    boxes->setPosition(part("OrderButton")->position() + Vec2{-145, -25});
    boxes->reportCallback = {this, &CMercListPopupLayer::didReceiveSortCallback};
    addChild(boxes, 3);

    armies_ = lendableArmies();
    showText(this, "PageText", formatted("%d/%d", armies_.size(), game().GetMaxArmySlot()));
    // The buttons get no position while they are drawn; the sorting in the next step gives them
    // their cells.
    drawCells();
    updateScrollViewState();
    return true;
}

void CMercListPopupLayer::drawCells() {
    int count = static_cast<int>(armies_.size());
    // Rounds up to full rows, but never below three: 17 cards give (17 + 4) / 5 = 4 rows, while 3
    // cards give 1 and are raised to 3.
    int rows = std::max((count + columns - 1) / columns, fewestRows);
    float height = static_cast<float>(rows) * (cellSize.height + rowGap) + rowGap;
    // The inner area is at least as high as the visible one, so a short grid still starts at the
    // upper edge.
    list_->setInnerSize({list_->width(), std::max(height, list_->height())});

    for (CArmyData* army : armies_) {
        auto button = Button::create("ui_card_bg_00.png");
        button->setPressEffect(false);
        button->setClickHandler({this, [this, army] { didTouchSlotButton(army); }});
        drawArmySlotIcon(button, army)->setName(formatted("Card%d", army->armyKey));
        list_->addChild(button, 2);
        // Kept by card, so that sorting can find a card's button whatever its place in the list.
        buttons_[army] = button;
    }
    // Fills the rest of the grid with empty boxes. With 17 cards in 4 rows these are cells 17 to
    // 19; sorting never touches them, since the cards always take the first cells.
    for (int blank = count; blank < rows * columns; ++blank)
        drawPanel(list_, "ui_army_list_box.png", {40, 40, 1, 1}, cellSize, placeOfCell(blank), 1);
    list_->jumpToStart();
}

Vec2 CMercListPopupLayer::placeOfCell(int index) const {
    // Spreads the columns evenly between the margins: a list 835 wide gives (835 - 60 - 143) / 4 =
    // 158 from centre to centre.
    float step = (list_->width() - 2 * sideMargin - cellSize.width) / (columns - 1);
    float top = list_->innerSize().height - cellSize.height / 2 - rowGap;
    // Cells run from left to right and then downwards, with y falling: index 7 is column 2 of row
    // 1, both counted from 0.
    return {sideMargin + cellSize.width / 2 + static_cast<float>(index % columns) * step,
            top - static_cast<float>(index / columns) * (cellSize.height + rowGap)};
}

void CMercListPopupLayer::updateScrollViewState() {
    sortArmyDataList(armies_, order_);
    int index = 0;
    for (const CArmyData* army : armies_) buttons_[army]->setPosition(placeOfCell(index++));
}

void CMercListPopupLayer::didReceiveSortCallback(int filter, int sort) {
    // A box that was not touched reports "unchanged", and its earlier choice stays in force.
    if (filter != AbstractionSortNode::unchanged) order_.filter = filter;
    if (sort != AbstractionSortNode::unchanged) order_.sort = sort;
    updateScrollViewState();

    Node* cells = list_->container();
    // Both the scrolling and an earlier slide must end first, or they would go on moving the
    // container against the new slide.
    list_->stopScrolling();
    cells->stopAllActions();
    // The cells start wholly below the visible area and slide up until their upper edge meets that
    // of the list, which also brings the first row into view.
    cells->setPosition(0, -cells->height());
    cells->run(act::ease(Ease::ExponentialOut, act::moveTo(0.3f, {0, list_->height() - cells->height()})));
}

void CMercListPopupLayer::didTouchSlotButton(CArmyData* army) {
    game().PlayEffect(Effect::Button);
    close();
    registerCallback_(army);
}

}  // namespace GuildLayer
