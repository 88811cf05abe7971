/*
 * Lays the workshop's item ids out in a grid of four columns and remembers each drawn slot by its
 * item id, so that other code can look a slot up, cover it or ask where it is on screen. The id
 * list is read once at the start, and both cells and touches are turned into positions in it. A
 * refresh recolours the existing slots instead of rebuilding the cells.
 */
#include "Classes/office/crafting/workshop/CResourceItemTableView.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/crafting/CraftingRules.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"

using namespace Office;

namespace {

constexpr int columns = 4;
constexpr Size cell{143, 181};

}  // namespace

RefPtr<CResourceItemTableView> CResourceItemTableView::create() {
    return makeWith<CResourceItemTableView>(&CResourceItemTableView::init);
}

bool CResourceItemTableView::init() {
    // The ids come first, because the table is set up with their number.
    ids_ = workshopItemIds();
    setTableView({586, 543}, {676, 37}, cell, static_cast<int>(ids_.size()), columns, ScrollDirection::Vertical);
    tableView()->setTouchEnabled(false);
    return true;
}

RefPtr<TableCell> CResourceItemTableView::cellAt(TableView*, int row) {
    auto line = TableCell::create(cell);
    // The last row may be short: with 10 ids, row 2 draws ids_[8] and ids_[9] and then stops.
    for (int column = 0; column < columns && row * columns + column < std::ssize(ids_); ++column) {
        int id = ids_[row * columns + column];
        auto slot = ResourceItemSlotSprite::createWithResourceID(id, 0);
        // An item without a slot leaves its place empty and gets no entry in slotMap_, so lookups
        // by its id return null.
        if (!slot) continue;
        drawSprite(line, slot, {.name = formatted("Resource%d", id), .x = 77 + whole(cell.width) * column, .y = 90});
        // The map holds the slot weakly, which is why users of an entry test it first.
        slotMap_[id] = slot.get();
        updateSlotViewType(*slot);
    }
    return line;
}

void CResourceItemTableView::updateSlotViewType(ResourceItemSlotSprite& slot) const {
    int owned = game().GetResource(slot.resourceId());
    bool isBright = viewType_ == ViewType::Owned ? owned > 0 : canCompose(slot.resourceId());
    slot.setCoverType(ResourceItemSlotSprite::CoverType::None);
    slot.setCount(owned);
    SetAllChildrenColor(isBright ? Color3{} : Color3{100, 100, 100}, &slot);
}

void CResourceItemTableView::setViewType(ViewType type) {
    viewType_ = type;
    refresh();
}

void CResourceItemTableView::refresh() {
    for (const auto& [id, slot] : slotMap_)
        if (slot) updateSlotViewType(*slot);
}

int CResourceItemTableView::itemIdAt(Vec2 point) const {
    int index = getTouchTableItemIndex(point);
    // A point beside the grid or on an empty place of the last row has no id behind its index, and
    // gives 0.
    return index >= 0 && index < std::ssize(ids_) ? ids_[index] : 0;
}

ResourceItemSlotSprite* CResourceItemTableView::getItemSlotWithId(int id) const {
    auto found = slotMap_.find(id);
    return found == slotMap_.end() ? nullptr : found->second.get();
}

Vec2 CResourceItemTableView::getItemSlotWolrdPosition(int id) const {
    const Node* slot = getItemSlotWithId(id);
    return slot ? slot->worldBox().middle() : Vec2{};
}
