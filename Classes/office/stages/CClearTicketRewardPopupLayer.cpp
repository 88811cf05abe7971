/*
 * Shows a popup with one table row for each sweep. The number of rows is fixed at creation, while
 * the rewards come in later, one by one, and each refreshes its own row. Until then a row shows
 * only its number.
 */
#include "Classes/office/stages/CClearTicketRewardPopupLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/office/stages/CClearTicketRewardNode.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

namespace WarLayer {

RefPtr<CClearTicketRewardPopupLayer> CClearTicketRewardPopupLayer::create(int sweeps) {
    return makeWith<CClearTicketRewardPopupLayer>(&CClearTicketRewardPopupLayer::initWithSweeps, sweeps);
}

CClearTicketRewardPopupLayer::CClearTicketRewardPopupLayer() = default;
CClearTicketRewardPopupLayer::~CClearTicketRewardPopupLayer() = default;

// Several sweeps make the frame 80 higher, and the title and close button move up by half of that.
bool CClearTicketRewardPopupLayer::initWithSweeps(int sweeps) {
    if (!initWithLayout("ClearTicketRewardPopupLayer")) return false;
    setName("TicketRewardPopup");
    Button* closeButton = part<Button>("CloseButton");
    // Must be set before drawRows(), which reads it itself and through the table's
    // numberOfCells().
    sweepCount_ = sweeps;
    if (sweeps > 1) {
        for (Node* part : std::initializer_list<Node*>{closeButton, getTitleImage()})
            part->setPosition(part->position() + Vec2{0, 40});
        getContainer()->setContentSize({getContainer()->width(), getContainer()->height() + 80});
    }
    if (sweeps > 0)
        drawRows();
    else
        closeButton->setPosition(closeButton->position() - Vec2{50, 0});
    return true;
}

// Lays the table over the layout's "ScrollView". With several rows it is 100 higher and starts 50
// lower, so it grows equally at both ends; a single row can't be scrolled.
void CClearTicketRewardPopupLayer::drawRows() {
    const Node* place = part("ScrollView");
    bool scrolls = sweepCount_ > 1;
    float more = scrolls ? 100 : 0;
    tableView_ = TableView::create(this, {place->width(), place->height() + more});
    tableView_->setOrder(TableView::Order::TopDown);
    tableView_->setTouchEnabled(scrolls);
    drawSprite(getRootNode(), tableView_,
               {.x = place->position().x, .y = place->position().y - more / 2, .z = 1, .anchor = Anchor::bottomLeft});
    tableView_->reload();
}

RefPtr<TableCell> CClearTicketRewardPopupLayer::cellAt(TableView* table, int index) {
    constexpr int rowTag = 2;
    RefPtr<TableCell> cell = table->usedCell();
    if (!cell) {
        cell = TableCell::create();
        if (auto row = CClearTicketRewardNode::create())
            drawSprite(cell, row, {.x = table->width() / 2, .y = 152, .z = 2, .tag = rowTag});
    }
    // The row is missing if it couldn't be created, and the cell then stays empty. A null reward
    // stands for a sweep whose result hasn't come yet.
    if (auto* row = cell->child<CClearTicketRewardNode>(rowTag))
        row->reset(index, index < std::ssize(rewards_) ? rewards_[index].get() : nullptr);
    return cell;
}

// The first reward goes to row 0, the next to row 1. Without sweeps there is no table, and the
// reward is only kept.
void CClearTicketRewardPopupLayer::addRewardNode(CStageRewardInfo* reward) {
    rewards_.emplace_back(reward);
    if (tableView_) tableView_->updateCell(static_cast<int>(rewards_.size()) - 1);
}

void CClearTicketRewardPopupLayer::show() {
    CPopupLayer::show(Director::runningScene(), 100'000, BackCode::PlayerInfo);
}

Node* CClearTicketRewardPopupLayer::getContainer() const { return part<ImageView>("BGImageView"); }

Sprite* CClearTicketRewardPopupLayer::getTitleImage() const { return part<Sprite>("TitleSprite"); }

}  // namespace WarLayer
