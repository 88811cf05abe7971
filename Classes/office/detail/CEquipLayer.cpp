/*
 * Lists the items of one kind and turns taps on them into actions. A change of tab, filter or sort
 * order is stored in the layer, after which the sort boxes and the table are thrown away and built
 * anew. The list itself and what is picked from it live in the office's item state, shared with
 * the panels. That state also decides whether a tap opens an item or picks it as material. Until
 * the first showing `tabState_` is empty and the list isn't drawn.
 */
#include "Classes/office/detail/CEquipLayer.h"

#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/detail/CArmyDetailLayer.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/CItemTableView.h"

#include <cmath>

using namespace Office;

namespace DetailLayer {

namespace {

constexpr int kinds = 3;
// `longestTap` is how far a finger may move before the touch counts as a drag; the table gets the
// same limit.
constexpr float itemScale = 0.83f, longestTap = 10;

// Kinds count from 0 and the buttons from 1: kind 0 is TabButton_01.
std::string tabName(int kind) { return formatted("TabButton_%02d", kind + 1); }

}  // namespace

CEquipLayer::CEquipLayer(CArmyDetailLayer* host) : LayoutLayer("EquipLayer"), host_(host) {
    for (int kind = 0; kind < kinds; ++kind)
        part<Button>(tabName(kind))->setClickHandler({this, [this, kind] { setTabState(kind); }});
    part<Button>("BuySlotButton")->setClickHandler({this, &CEquipLayer::onTouchBuySlotButton});
    setTouchEnabled(true);
    touchListener()->swallows = false;  // the detail's own buttons lie below
}

CEquipLayer::~CEquipLayer() = default;

void CEquipLayer::resetState(CArmyData* army) {
    army_ = army;
    // Other soldier types leave both filters as they were.
    if (army->soldierType < 1 || army->soldierType > 3) return;
    // Types 1, 2, 3 give weapon filters 0, 1, 2 but armour filters 5, 4, 3, in reverse order. The
    // list isn't redrawn here.
    itemFilterType_[ItemKind::Weapon] = army->soldierType - 1;
    itemFilterType_[ItemKind::Armour] = 6 - army->soldierType;
}

void CEquipLayer::setVisible(bool visible) {
    LayoutLayer::setVisible(visible);
    // Weapons come up the first time; later showings keep the tab the player left.
    if (visible && !tabState_) setTabState(ItemKind::Weapon);
}

void CEquipLayer::setInteractionEnable(bool enabled) {
    for (int kind = 0; kind < kinds; ++kind) part<Button>(tabName(kind))->setTouchable(enabled);
    part<Button>("BuySlotButton")->setTouchable(enabled);
    part("BuySlotButton")->setColor(enabled ? Color3{} : Color3{110, 110, 110});
}

// ---- The list

void CEquipLayer::setTabState(int chosen) {
    tabState_ = chosen;
    for (int kind = 0; kind < kinds; ++kind)
        part(tabName(kind))->setColor(kind == chosen ? Color3{} : Color3{100, 100, 100});
    drawEquipItemSortNode();
    sortAndDrawList();
}

void CEquipLayer::drawEquipItemSortNode() {
    // The boxes are made for one kind and its current filter, so they are replaced rather than
    // updated.
    if (sortNode_) sortNode_->removeFromParent();
    auto boxes =
        EquipItemSortNode::createWithType(*tabState_, itemFilterType_[*tabState_], itemSortValue_, game().currentHero);
    boxes->reportCallback = {this, &CEquipLayer::onTouchSortNodeButton};
    part("SortNode")->addChild(boxes);
    sortNode_ = boxes;
}

void CEquipLayer::onTouchSortNodeButton(int filter, int sort) {
    // Either value may be reported as unchanged. The filter is kept for each kind, while the sort
    // order is shared by the three tabs.
    if (filter != AbstractionSortNode::unchanged) itemFilterType_[*tabState_] = filter;
    if (sort != AbstractionSortNode::unchanged) itemSortValue_ = sort;
    drawEquipItemSortNode();
    sortAndDrawList();
}

void CEquipLayer::sortAndDrawList() {
    if (!tabState_) return;
    int filter = itemFilterType_[*tabState_];
    if (filter != AbstractionSortNode::SORT_BASIC_TYPE) game().PlayEffect(Effect::Button);
    // Sorting goes first, because the redraw then collects the list afresh.
    sortEquipItems(filter, itemSortValue_);
    drawEquipTableView();
}

void CEquipLayer::drawEquipTableView() {
    if (!tabState_) return;
    if (itemTable_) itemTable_->removeFromParent();
    // Emptied even if no new table follows, as `onTouchEnded` relies on it to tell whether there
    // is a list to tap.
    itemTable_ = nullptr;
    ItemListState& list = office().items();
    // Picks survive a redraw while a panel is collecting them, and are dropped otherwise.
    if (list.itemSelectState == ItemSelectState::None) list.selectedItems.clear();
    list.itemList = listedItems(*tabState_, list, army_);
    int room = itemInventorySize(*tabState_);
    setText("CountText", formatted("%d/%d", list.itemList.size(), room));
    // While the tutorial runs the count is updated but no table is made, so taps on the list do
    // nothing.
    if (game().tutorialInfo->isRunning) return;

    // The table is given the inventory's size rather than the number of items, so there can be
    // places after the last item.
    auto table = CItemTableView::create(part("EquipScrollView")->boundingBox(), room, army_, itemScale);
    table->tableView()->setTapReach(longestTap);
    part("ContentNode")->addChild(table, 1);
    itemTable_ = table;
}

// ---- Taps

void CEquipLayer::onTouchEnded(Touch& touch) {
    Vec2 way = touch.position() - touch.start();
    // A tap on the open panel must not reach the items below it.
    bool isCovered = bottomPopup_ && bottomPopup_->containsWorld(touch.position());
    // A move of (6, 8) measures exactly 10 and is still a tap; (8, 8), about 11.3, is not.
    if (!itemTable_ || isCovered || std::hypot(way.x, way.y) > longestTap) return;

    ItemListState& list = office().items();
    bool picks = list.itemSelectState != ItemSelectState::None;
    list.itemIndex = itemTable_->getTouchTableItemIndex(touch.position());
    // The place right after the last item buys room: with 12 items that is index 12. While
    // picking, it does nothing.
    if (!picks && list.itemIndex == std::ssize(list.itemList)) return onTouchBuySlotButton();
    CEquipItem* item = list.getItemToIndex(list.itemIndex);
    if (!item) return;
    game().PlayEffect(Effect::Button);
    picks ? setEquipItemSelect(item) : openViewItemInfo(item, ItemDetail::WithActions, army_);
}

void CEquipLayer::setEquipItemSelect(CEquipItem* item) {
    office().items().materialItem = item;
    // One item at a time: a new pick replaces the one before. The table and the panel both show
    // it, so both are redrawn.
    office().items().selectedItems = {item};
    itemTable_->refresh();
    drawPanelContent();
}

void CEquipLayer::onTouchBuySlotButton() {
    game().PlayEffect(Effect::Button);
    buyItemInventorySlot(*tabState_);
}

}  // namespace DetailLayer
