/*
 * Draws the office's army cards as table rows, with the marks that belong to them. The table asks
 * cellAt for a row, which hands each place in it to drawItem, with no card for places past the end
 * of ownedArmies. CGuildArmyTableView replaces just drawItem, so rows and places are worked out
 * alike for the guild's mercenaries. The tables keep no cards themselves: when the list or the
 * selection changes, refresh has to be called.
 */
#include "Classes/office/lists/CArmyTableView.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

using namespace Office;

namespace {

constexpr Rect boxMiddle{40, 40, 1, 1};
constexpr TextStyle ownerStyle{.size = 20, .color = {209, 158, 98}};

/// The name is the face's, as the slot behind it can't be seen.
Node* drawNamedCard(Node* slot, const CArmyData& card) {
    Node* face = drawArmySlotIcon(slot, &card);
    // The key makes the name: a card with key 57 is found as "Army57".
    face->setName(formatted("Army%d", card.armyKey));
    return face;
}

/// The army manager tells which cards are busy elsewhere.
void drawDuty(Node* face, const CArmyData& card) {
    bool browses =
        office().viewId == OfficeView::ArmyManager && office().armies().armySelectMode == ArmySelectMode::None;
    // A card in an attack slot gets no mark here, even if it also defends. While the player is
    // selecting cards, or a tutorial runs, none is marked.
    if (!browses || card.attackSlot > 0 || game().tutorialInfo->isRunning) return;
    if (card.defenseSlot > 0) drawSprite(face, "ui_txt_defending.png");
    if (card.guildLent) drawSprite(face, "mercenary_title.png");
}

}  // namespace

void Office::drawSelectBox(Node* picked) {
    Size size = picked->contentSize();
    // The frame is a child of the picked node, so it goes when the row is drawn anew.
    drawSprite(drawPanel(picked, "ui_item_selectbox.png", {14, 14, 2, 2}, size, size.middle(), OfficeZ::Panel),
               "ui_box_check.png");
}

Node* Office::drawScrollShade(Vec2 place, float width) {
    // The shade has a single tag, so the old one must go before the new one takes it.
    office().removeChildByTag(OfficeTag::ScrollShade);
    Node* shade =
        drawPanel(&office(), "ui_scroll_gradation.png", {}, {width, 0}, place, OfficeZ::List, OfficeTag::ScrollShade);
    shade->setAnchor(Anchor::bottomLeft);
    return shade;
}

void CArmyTableView::refresh() { tableView()->reload(TableView::Scroll::Stay); }

void CArmyTableView::refresh(const CArmyData* card) {
    const auto& cards = office().armies().ownedArmies;
    auto found = std::ranges::find(cards, card, &RefPtr<CArmyData>::get);
    // With 4 cards to a row, the card at index 6 is in row 1. For a card that isn't in the list
    // the number is meaningless, and the next line doesn't use it. A row that has no cell at
    // present is left out too.
    int row = static_cast<int>(found - cards.begin()) / itemsPerRow();
    if (found != cards.end() && tableView()->cell(row)) tableView()->updateCell(row);
}

RefPtr<TableCell> CArmyTableView::cellAt(TableView* table, int row) {
    const auto& cards = office().armies().ownedArmies;
    Size size = cellSize(table, row);
    auto cell = TableCell::create(size);
    for (int column = 0; column < itemsPerRow(); ++column) {
        // With 4 to a row, column 1 of row 2 is index 9. If the list holds 9 cards or fewer, that
        // place gets a null card and becomes an empty box.
        int index = row * itemsPerRow() + column;
        // The cell size is that of one card, not of the row: each further column lies one width to
        // the right, beyond the cell's own edge.
        drawItem(cell, index < std::ssize(cards) ? cards[index].get() : nullptr, index,
                 size.middle() + Vec2{size.width * static_cast<float>(column), 0});
    }
    return cell;
}

void CArmyTableView::drawItem(Node* cell, const CArmyData* card, int index, Vec2 place) {
    const ArmyListState& list = office().armies();
    if (!card) {
        Node* box = drawPanel(cell, "ui_army_list_box.png", boxMiddle, {143, 151}, place);
        box->setScale(itemScale());
        bool sellsRoom = !attackManagerView_ && list.armySelectMode == ArmySelectMode::None;
        // Only the first empty place gets the plus sign: with 10 cards, the box at index 10. It is
        // left out in the attack manager and while cards are being selected.
        if (sellsRoom && index == std::ssize(list.ownedArmies))
            drawSprite(box, "slot_plus_text_001.png", {.name = "MoreRoom"});
        return;
    }
    Node* slot = drawSprite(cell, "ui_army_slot_bg.png", {.x = place.x, .y = place.y, .scale = itemScale()});
    drawDuty(drawNamedCard(slot, *card), *card);
    if (std::ranges::count(game().newsInfo->newArmyKeys, card->armyKey))
        drawSprite(slot, "ui_hero_item_new.png", {.x = 0, .y = slot->height(), .z = 5003, .anchor = Anchor::topLeft});
    // Cards are compared by address, so the selection must hold the same objects as the list, not
    // copies.
    if (std::ranges::count(list.selectedArmies, card, &RefPtr<CArmyData>::get)) drawSelectBox(slot);
}

void CGuildArmyTableView::drawItem(Node* cell, const CArmyData* card, int, Vec2 place) {
    Node* box = drawPanel(cell, "06_battle_a_unit_blank_name.png", boxMiddle, {154, 187}, place);
    box->setScale(0.8f);
    const CGuildArmyData* mercenary = GuildLayer::CGuildDataManager::getInstance()->findGuildArmyData(card);
    // The box is drawn before this test, so a place without a mercenary still shows as an empty
    // one.
    if (!mercenary) return;
    Node* slot = drawSprite(cell, "ui_army_slot_bg.png", {.x = place.x, .y = place.y + 15, .scale = itemScale()});
    drawNamedCard(slot, *card);
    // A long owner's name is made smaller to fit the box, with 12 units of its width kept free.
    scaleToFont(_putStrFont(box, center, 21, mercenary->ownerName, ownerStyle), box->width() - 12);
}
