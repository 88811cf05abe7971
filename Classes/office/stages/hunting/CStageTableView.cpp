/*
 * Fills the list of hunts and lets the player choose one. Rows are drawn from the hunt table and
 * the shared stage record, which holds both the progress that opens a hunt and the chosen number.
 * A touch on another open row writes its number to the record and then calls the select callback;
 * redrawing the list is left to that callback.
 */
#include "Classes/office/stages/hunting/CStageTableView.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageRules.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace Office;

namespace {

constexpr TextStyle nameStyle{
    .size = 24, .color = {245, 193, 36}, .outline = {66, 41, 17}, .kerning = 3, .align = Align::Left};
constexpr TextStyle conditionStyle{.size = 24, .color = {220, 27, 0}, .outline = black, .kerning = 3};

// Hunts are numbered from 1 and cells from 0, so callers add 1 to an index: cell 2 is hunt 3.
const Value& huntNumber(int number) { return tables().getStageDefence(number); }

void drawCondition(Node* row, const Value& hunt) {
    constexpr int z = 10;
    constexpr float y = 26;
    // Must come first: it darkens what the row holds so far, the name and the boss's picture,
    // while the condition and the lock added afterwards keep their own colours.
    SetAllChildrenColor({140, 140, 140}, row);
    Label* text = _putStr(row, center, y, CStageTableView::conditionOf(hunt), conditionStyle, z);
    // The text is centred, so this is its left edge. In a row 569 wide a text of 300 starts at
    // 134.5, and the lock ends 4 before it.
    float left = (row->width() - text->width()) / 2;
    drawSprite(row, "ui_sasin_lock.png", {.x = left - 4, .y = y, .z = z, .scale = 0.8f, .anchor = Anchor::right})
        ->setColor({107, 76, 0});
}

void draw_Item(Node* cell, int number) {
    const Value& hunt = huntNumber(number);
    // The choice and the progress come from the same record, so a row shows the state at the time
    // its cell is made.
    bool isChosen = number == game().stageInfo->defenceStageId, isOpen = isHuntOpen(*game().stageInfo, hunt);
    Node* row = drawPanel(cell, isChosen ? "ui_hunt_list_box02.png" : "ui_hunt_list_box01.png", {},
                          {569, isChosen ? 94.0f : 90.0f}, cell->contentSize().middle());
    row->setName(formatted("Hunt%d", number));

    // A closed row has its condition below the name.
    _putTextScale(row, 21, row->height() / 2 + (isOpen ? -1 : 20), localizable(hunt["Name"].text()), nameStyle, 320, 1);
    // The chosen row is 94 high instead of 90 and has another frame, so its picture sits elsewhere
    // and is slightly flattened.
    Vec2 corner = isChosen ? Vec2{560, 16} : Vec2{561, 9};
    drawSprite(row, hunt["BossImageFileName"].text(), {.x = corner.x, .y = corner.y, .anchor = Anchor::bottomRight})
        ->setScale(1, isChosen ? 0.9487f : 1);
    if (!isOpen) drawCondition(row, hunt);
}

}  // namespace

std::string CStageTableView::conditionOf(const Value& hunt) {
    return formatted(localizable("WAR_OFFICE_HUNTING_002"), hunt["OpenChapter"].toInt(), hunt["OpenStage"].toInt());
}

RefPtr<TableCell> CStageTableView::cellAt(TableView* table, int index) {
    auto cell = TableCell::create(cellSize(table, index));
    draw_Item(cell, index + 1);
    return cell;
}

void CStageTableView::cellTouched(TableView* table, TableCell* cell) {
    CStageInfo& stage = *game().stageInfo;
    int number = cell->index() + 1;
    // Touching the chosen hunt again or a closed one changes nothing, and the callback stays
    // silent.
    if (number == stage.defenceStageId || !isHuntOpen(stage, huntNumber(number))) return;
    stage.defenceStageId = number;
    // Called after the record is written, so the listener finds the new choice there. The offset
    // allows it to restore the scroll position after a redraw.
    selectCallback_(table->offset());
}
