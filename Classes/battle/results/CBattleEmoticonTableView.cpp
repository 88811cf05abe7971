/*
 * Builds each cell of an emoticon list on demand, with a picture and its message, and merely logs
 * touches.
 */
#include "Classes/battle/results/CBattleEmoticonTableView.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"

RefPtr<TableCell> CBattleEmoticonTableView::cellAt(TableView* table, int index) {
    auto cell = TableCell::create(cellSize(table, index));
    draw_Item(cell, index);
    return cell;
}

void CBattleEmoticonTableView::cellTouched(TableView*, TableCell* cell) {
    logLine("cell touched at index: %ld", cell->index());
}

void CBattleEmoticonTableView::draw_Item(Node* cell, int index) {
    // Cells count from 0 but pictures and messages from 1, so cell 0 shows ui_Emoticon_01.png.
    drawEmotionMsg(drawSprite(cell, formatted("ui_Emoticon_%02d.png", index + 1)), index + 1);
}
