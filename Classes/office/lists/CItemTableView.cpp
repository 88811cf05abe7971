/*
 * Draws the office's item list as a scrolling grid, one row at a time as the table asks for it. A
 * row compares its items with what the army card or the office's hero wears, and marks gains,
 * losses and unsuitable, locked or selected items. The list, the selection and the worn items are
 * read anew for each row, so a reload is enough to show a change in them. The number of boxes,
 * however, is set once in create, and refresh doesn't recount it.
 */
#include "Classes/office/lists/CItemTableView.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Events.h"

#include <algorithm>

using namespace Office;

namespace {

// dim tells the parts of a box apart by these tags, so a part drawn without its tag fades like the
// rest.
constexpr int glowTag = 160, gradeTag = 165, arrowTag = 50'000;

void drawEmptyBox(Node* row, Vec2 place, bool sellsRoom) {
    Node* box = drawPanel(row, "ui_army_list_box.png", {40, 40, 1, 1}, {143, 205}, place);
    if (sellsRoom) drawSprite(box, "slot_plus_text_001.png", {.name = "MoreRoom"});
}

void drawItemValue(Node* box, int y, int gain) {
    if (gain == 0) return;
    Color3 color = gain > 0 ? Color3{189, 236, 0} : Color3{255, 120, 105};
    Sprite* arrow = drawSprite(box, "ui_item_status_arrow.png", {.x = 18, .y = y, .z = 1, .tag = arrowTag});
    arrow->setColor(color);
    // One picture serves both directions. The number has no sign of its own: -20 reads as 20, and
    // only the colour and the unflipped arrow tell the loss.
    arrow->setFlipY(gain > 0);
    _putStr(arrow, 20, center, CommaNumber(std::abs(gain)),
            {.color = {color.r, color.g, color.b},
             .outline = {30, 20, 10},
             .outlineWidth = 3,
             .kerning = 6,
             .align = Align::Left},
            1)
        ->setName(gain > 0 ? "Gain" : "Loss");
}

/// What tells the grade stays as it is.
void dim(Node* box) {
    for (Node* part : box->children()) {
        if (part->tag() == glowTag || part->tag() == gradeTag) continue;
        uint8_t opacity = part->tag() == arrowTag ? 76 : 89;
        part->forEach([opacity](Node& node) { node.setOpacity(opacity); });
    }
}

}  // namespace

RefPtr<CItemTableView> CItemTableView::create(Rect view, int inventorySize, CArmyData* army, float scale) {
    auto table = make<CItemTableView>(army, scale);
    // A list larger than the inventory still shows in full: 10 items with room for 8 give 10
    // boxes.
    int boxes = std::max(static_cast<int>(office().items().itemList.size()), inventorySize);
    table->setTableView({view.width, view.height}, {view.x, view.y}, {boxSize.width * scale, boxSize.height * scale},
                        boxes, columns, ScrollDirection::Vertical);
    Events::listen(itemsChanged, table.get(), &CItemTableView::refresh);
    return table;
}

CItemTableView::CItemTableView(CArmyData* army, float scale) : armyData_(army), equipItemScale_(scale) {}
CItemTableView::~CItemTableView() = default;

void CItemTableView::refresh() { tableView()->reload(TableView::Scroll::Stay); }

RefPtr<TableCell> CItemTableView::cellAt(TableView* table, int row) {
    auto cell = TableCell::create(cellSize(table, row));
    auto boxes = Node::create();
    // The boxes are placed in unscaled units and scaled together here, to fit the cell size that
    // create has already scaled.
    boxes->setScale(equipItemScale_);
    cell->addChild(boxes);

    const ItemListState& list = office().items();
    // More room is offered only in the first box after the last item, index 10 for a list of 10,
    // and only while nothing is being selected for another purpose.
    bool sellsRoom = list.itemSelectState == ItemSelectState::None;
    WornItems worn = armyData_ ? wornItemsOf(*armyData_) : heroEquipSlots(office().heroId);
    for (int column = 0; column < columns; ++column) {
        // Row 2, column 1 is index 9, and its centre lies at x 76 + 152 = 228.
        int index = row * columns + column;
        Vec2 place = boxSize.middle() + Vec2{boxSize.width * static_cast<float>(column), 0};
        if (const CEquipItem* item = list.getItemToIndex(index))
            draw_Item(boxes, *item, worn, place);
        else
            drawEmptyBox(boxes, place, sellsRoom && index == std::ssize(list.itemList));
    }
    return cell;
}

void CItemTableView::draw_Item(Node* row, const CEquipItem& item, const WornItems& worn, Vec2 place) const {
    ItemListState& list = office().items();
    Node* box = drawSprite(row, "ui_hero_list_box.png", {.x = place.x, .y = place.y});
    box->setName(formatted("Item%d", item.itemKey));
    drawItemIcon(box, &item, ItemSlot::Large);
    // Only drawing a new item sets the flag; one in a row that hasn't been built yet doesn't.
    if (std::ranges::count(game().newsInfo->newItemKeys, item.itemKey)) list.newItemShown = true;
    drawArrows(box, item, worn);
    // Comes after the arrows, which fade too, and before the lock and the selection mark, which
    // keep their full opacity.
    if (isDimmed(item)) dim(box);
    if (item.locked) drawSprite(box, "ui_sasin_lock.png", {.x = 22.5f, .y = 185, .z = 10, .scale = 0.65f});
    if (list.isSelected(&item)) drawSelectBox(box);
}

void CItemTableView::drawArrows(Node* box, const CEquipItem& item, const WornItems& worn) const {
    auto gainOver = [&](int slot) {
        // An empty slot counts as 0, so there the item's whole value is the gain.
        return valueFor(armyData_, item) - (worn[slot] ? valueFor(armyData_, *worn[slot]) : 0);
    };
    int y = whole(box->height() / 2 - 4);
    // Locations above Accessory are treated as Accessory, which has two places: this slot and the
    // next.
    int slot = std::min<int>(item.location, ItemKind::Accessory);
    if (slot == ItemKind::Accessory && worn[slot]) {
        // With both places filled, each gets its own arrow. If 30 and 70 are worn, an item worth
        // 50 shows a loss of 20 against the second at y and a gain of 20 against the first at y +
        // 20.
        if (worn[slot + 1]) {
            drawItemValue(box, y, gainOver(slot + 1));
            y += 20;
        } else if (!armyData_) {
            ++slot;  // a hero has room for it, while an army's would be replaced
        }
    }
    drawItemValue(box, y, gainOver(slot));
}

/// Whether something can be worn doesn't matter to a material or to what is sold.
bool CItemTableView::isDimmed(const CEquipItem& item) const {
    if (office().items().itemSelectState != ItemSelectState::None) return false;
    return armyData_ ? !suitsArmy(item, *armyData_) : !suitsHero(item, office().heroId);
}
