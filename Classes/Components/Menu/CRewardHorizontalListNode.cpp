/*
 * Fills the base class's grid with reward slots and, in a scrolling list, turns taps into popups
 * with details. Initialisation decides whether there is a scroll view, and the cells drawn later
 * by drawList() choose their parent by that. A tap is matched to a reward by its distance along
 * the list, not by the slot it hits.
 */
#include "Classes/Components/Menu/CRewardHorizontalListNode.h"

#include "Classes/Components/Menu/RewardContentSlotButton.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"
#include "Classes/shop/effects/DetailPopLayer.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Size cellSize = RewardContentSlotButton::size;
constexpr Size viewSize{623, cellSize.height};
constexpr float narrowWidth = 593;
constexpr int columnsInSight = 5;
constexpr float tapPitch = cellSize.width + 10;

// A reward is only a table entry, so an item is built from its id and rank for the popup to show.
void showEquipment(int id, int rank) {
    auto item = make<CEquipItem>();
    item->initData(id, rank, 0);
    game().SetEquipItemInfo(item);
    item->valueRange = tables().getItemData(id)["ValueRange"].toText();

    auto popup = EquipItemDetailPopupLayer::create(item, EquipItemDetailPopupLayer::ViewType::OnlyLook);
    if (!popup) return;
    popup->show(Director::runningScene(), popupZ, BackCode::RewardItemDetail, SPopupLayer::Entrance::AtOnce);
    popup->setName("itemInfo");
}

void showArmy(int id, int grade) {
    auto army = make<CArmyData>();
    army->initData(id, grade);
    army->maxLevel = game().GetArmyEnchantInfo(id, grade, 1).maxLevel;

    auto popup = DetailPopLayer::createWithArmy(army);
    popup->setName("armyInfo");
    popup->show(Director::runningScene(), popupZ, BackCode::RewardArmyDetail);
}

}  // namespace

RefPtr<CRewardHorizontalListNode> CRewardHorizontalListNode::createWithValueVector(const Value& rewards, int rows,
                                                                                   int columns, Kind kind) {
    return makeWith<CRewardHorizontalListNode>(&CRewardHorizontalListNode::initWithValueVector, rewards, rows, columns,
                                               kind);
}

bool CRewardHorizontalListNode::initWithValueVector(const Value& rewards, int rows, int columns, Kind kind) {
    rewards_ = rewards;
    addPlistCache(RewardContentSlotButton::sheet);
    // A scrolling list of exactly five columns is narrow too; one of four or six is not. As the
    // node is anchored in its middle, a width of 593 instead of 623 puts the first cell 15 further
    // right.
    bool isNarrow = kind == Kind::FixedNarrow || (kind == Kind::Scrolling && columns == columnsInSight);
    initWithRowAndCol(rows, columns, {isNarrow ? narrowWidth : viewSize.width, viewSize.height}, cellSize);
    if (kind == Kind::Scrolling) drawScrollView(columns);
    return true;
}

void CRewardHorizontalListNode::drawScrollView(int columns) {
    // Seven columns make the inner width two pitches longer than the view; with five or fewer
    // there is nothing to scroll.
    auto outOfSight = static_cast<float>(std::max(columns - columnsInSight, 0));
    scrollView_ = ScrollView::create(viewSize, ScrollDirection::Horizontal);
    scrollView_->setInnerSize({viewSize.width + outOfSight * tapPitch, viewSize.height});
    scrollView_->setTouchHandler({this, &CRewardHorizontalListNode::ButtonTouch});
    addChild(scrollView_, 0, "RewardList");
}

void CRewardHorizontalListNode::drawIcon(int index, Vec2 position) {
    auto slot = RewardContentSlotButton::createWithDictionary(rewards_[index], index);
    slot->setPosition(position);
    // In a scrolling list the slot gets no menu of its own, and taps arrive through ButtonTouch().
    if (scrollView_)
        scrollView_->addChild(slot);
    else
        addChild(Menu::create({slot}));
}

void CRewardHorizontalListNode::drawEmptyIcon(Vec2 position) {
    // The cast gives both branches one type, without which the conditional would not compile.
    Node* parent = scrollView_ ? static_cast<Node*>(scrollView_) : this;
    drawSprite(parent, RewardContentSlotButton::box, {.x = whole(position.x), .y = whole(position.y)});
}

void CRewardHorizontalListNode::ButtonTouch(ScrollView::Phase phase, Vec2 start, Vec2 now) {
    // A finger that has moved half a cell or more sideways was scrolling, not tapping.
    if (phase != ScrollView::Phase::Ended || std::abs(start.x - now.x) >= cellSize.width / 2) return;
    // Taking off the scroll offset turns a place in the view into a place along the whole content.
    int along = whole(fromWorld(now).x - scrollView_->offset().x);
    // Keeps the index from falling below 0.
    if (along < 1) return;
    int index = whole(static_cast<float>(along) / tapPitch);
    logLine("index=%d", index);
    // Empty cells lie behind the last reward, and a tap on one does nothing.
    if (index < getDataSize()) viewItemDetailInfo(index);
}

// The index is not checked here, so a caller has to keep it within the rewards, as ButtonTouch()
// does.
void CRewardHorizontalListNode::viewItemDetailInfo(int index) {
    const Value& reward = rewards_[index];
    auto type = static_cast<StageRewardType>(reward["Type"].toInt());
    if (type == StageRewardType::Equipment) showEquipment(reward["ID"].toInt(), reward["Rank"].toInt());
    if (type == StageRewardType::Army) showArmy(reward["ID"].toInt(), reward["Rank"].toInt());
}
