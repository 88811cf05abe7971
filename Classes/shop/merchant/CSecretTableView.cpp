/*
 * Draws the merchant's slots as table rows and turns touches into slot numbers for whoever set the
 * callbacks. `cellAt` looks up the goods each time it builds a row, so updating a cell or
 * reloading the table is enough to show a new state. A row shows goods for sale, goods under a
 * lock, sold goods or a closed front. A touch on the row leads to `talkCallback` and one on its
 * button to `buyCallback`.
 */
#include "Classes/shop/merchant/CSecretTableView.h"

#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/Lights.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/ShopParts.h"
#include "Classes/shop/merchant/Bargains.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace Shop;

namespace {

// The rim is 2 points larger each way, so a line of 1 point shows around the slot as its coloured
// edge.
constexpr Size slotSize{596, 108}, rimSize{598, 110};
constexpr Color3 grey{183, 183, 183};
constexpr int coverZ = 5002;
constexpr TextStyle light{.color = {255, 244, 226}};

// Slots count from 0, so this begins with the eighth.
bool isPremium(int slot) { return slot >= 7; }

/// In the middle of its parent, unless it is moved.
Node* drawBox(Node* parent, Size size, Color3 color, int z = 0) {
    return drawPlainBox(parent, size, parent->contentSize().middle(), color, z);
}

Node* drawSlotFrame(Node* cell, int slot, int z) {
    auto picture = [slot](const char* part) {
        return formatted("ui_%s_%s.png", isPremium(slot) ? "premium" : "basic", part);
    };
    // The same frame serves as the front of a closed slot and, half transparent, as the lock
    // cover; `z` decides whether it lies over the goods.
    Node* frame = drawPanel(cell, picture("slot"), {}, slotSize, cell->contentSize().middle(), z);
    drawSprite(frame, picture("left"), {.x = 0, .y = slotSize.height, .anchor = Anchor::topLeft});
    drawSprite(frame, picture("right"), {.x = slotSize.width, .y = 0, .anchor = Anchor::bottomRight});
    if (isPremium(slot))
        drawSprite(frame, "ui_premium_text.png", {.x = slotSize.width - 16, .y = 14, .anchor = Anchor::bottomRight});
    return frame;
}

void drawLockCover(Node* cell, int slot) {
    // Lies behind the slot at -1, so only its edge is seen, while the cover goes above the goods.
    drawBox(cell, rimSize, {192, 0, 0}, -1);
    Node* cover = drawSlotFrame(cell, slot, coverZ);
    cover->setOpacity(128);
    Sprite* lock = drawSprite(cover, "ui_sasin_lock.png", {.x = 376});
    lock->run(doFadeRepeat(128, 255, 1));
}

void drawSoldCover(Node* cell) {
    drawBox(cell, rimSize, grey, -1);
    Node* cover = drawBox(cell, slotSize, {0, 0, 0}, coverZ);
    cover->setOpacity(192);
    _putStr(cover, center, center, localizable("TREASURE_SHOP_DAT_007"), light.sized(26));
}

void drawBargain(Node* cell, int slot, const CSecretItemInfo& bargain, MenuItem::Function buy) {
    const Value& row = rowOf(bargain);
    Node* ground = drawBox(cell, slotSize, {197, 172, 118});
    int subType = row["item_sub_type"].toInt();
    drawSprite(ground,
               CRewardIconNode::createWithRewardInfo(static_cast<MAIL_GIFT_TYPE>(row["item_type"].toInt()), subType,
                                                     row["item_id"].toInt(), subType, CRewardIconNode::Badge::Shown),
               {.x = 72});
    Node* panel = drawBox(ground, {450, 104}, {151, 123, 76});
    // The middle lies at 596 - 227 = 369, and half the width is 225, so the panel ends at 594, 2
    // points from the slot's edge.
    panel->setPosition(slotSize.width - 227, slotSize.height / 2);
    Node* nameBox = drawBox(panel, {243, 96}, {105, 76, 44});
    nameBox->setPosition(126, panel->height() / 2);
    // Sold goods keep their picture but get neither name nor button, and no lock cover either.
    if (bargain.stock < 1) return drawSoldCover(cell);
    _putStrRect(nameBox, center, center, nameOf(bargain), light, {.width = nameBox->width() - 70});

    MenuItemSprite* button = drawBuyButton(panel, slot, center, std::move(buy));
    button->parent()->setPosition(panel->width() - 100, panel->height() / 2);
    button->setScale(0.8f);
    bargainPrice(bargain).drawOn(button);
    // Goods shown ahead of time are drawn in full, with their price, but cannot be bought until
    // the slot is open.
    setUsable(button, !bargain.locked);
    if (bargain.locked) drawLockCover(cell, slot);
}

}  // namespace

void CSecretTableView::refresh() {
    // The number has to be set before the reload, since new goods may fill more or fewer rows.
    setMaxSell(static_cast<int>(game().secretShop->items.size()));
    tableView()->reload();
}

RefPtr<TableCell> CSecretTableView::cellAt(TableView* table, int slot) {
    RefPtr<TableCell> cell = TableCell::create(cellSize(table, slot));
    cell->setName(formatted("Slot_%d", slot));
    const CSecretItemInfo* bargain = bargainAt(slot);
    // An empty slot still gives a cell, with its name but nothing drawn in it.
    if (!bargain) return cell;
    if (!bargain->locked || isPreviewSlot(slot)) {
        drawBargain(cell, slot, *bargain, {this, &CSecretTableView::ButtonCB});
    } else {
        drawBox(cell, rimSize, grey, -1);
        drawSprite(drawSlotFrame(cell, slot, 0), isPremium(slot) ? "ui_premium_center.png" : "ui_basic_center.png");
    }
    // Goes over the row in every state, be it open, sold or locked.
    if (isPremium(slot))
        drawPanel(cell, "ui_premium_light.png", {}, {606, 118}, cell->contentSize().middle(), coverZ)->setColor(grey);
    return cell;
}

void CSecretTableView::cellTouched(TableView*, TableCell* cell) {
    // Asks about the slot before, so that slots open in order. With 0 to 3 open, a touch on 4
    // looks at 3 and goes on, while one on 5 looks at 4 and gets the notice. Slot 0 asks about -1,
    // which must not count as locked.
    if (isSlotLocked(cell->index() - 1)) return notice("TREASURE_SHOP_DAT_074");
    game().PlayEffect(Effect::Select);
    talkCallback(cell->index());
}

// Relies on the button's tag being its slot number.
void CSecretTableView::ButtonCB(Node* button) {
    game().PlayEffect(Effect::Button);
    buyCallback(button->tag());
}
