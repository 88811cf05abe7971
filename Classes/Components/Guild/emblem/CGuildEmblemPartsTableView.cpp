/*
 * Shows the frames, backgrounds or marks of a guild emblem as a scrolling grid, five to a row.
 * Slots count from 0, row by row from the top, while ids in the tables and pictures are one more.
 * Drawing, the search for a touched slot and the marker rest on the same measures, so they must
 * change together. Which parts are open is decided by the guild level that GuildEmblemNode holds
 * for all.
 */
#include "Classes/Components/Guild/emblem/CGuildEmblemPartsTableView.h"

#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"

#include <algorithm>

namespace {

using PartsType = CGuildEmblemPartsTableView::PartsType;

constexpr int partsPerRow = 5;
constexpr Size partSize{112, 137};
constexpr float margin = 21;
// A tile and a gap of 10, so 122 from one column to the next.
constexpr float columnStep = partSize.width + 10;
constexpr TextStyle lockStyle{.size = 20, .color = {250, 199, 116}};

struct Kind {
    std::string_view tableKey;
    std::string_view partName;
};
// The number of a PartsType is the index here, so the order must follow that enum.
constexpr Kind kinds[] = {{"EmblemFrameId", "Frame"}, {"EmblemBGId", "Background"}, {"EmblemMarkId", "Mark"}};
const Kind& kindOf(PartsType type) { return kinds[static_cast<int>(type)]; }

Vec2 getPartsSlotCellPosition(int column) {
    // The middle of a tile within its row: column 2 is at x 21 + 56 + 244 = 321, and y is 68.5.
    return {margin + partSize.width / 2 + columnStep * static_cast<float>(column), partSize.height / 2};
}

/// Behind a tile's rim.
void drawBackgroundSample(Node* tile, int id) {
    GuildEmblemNode::Background background = GuildEmblemNode::backgroundOf(id);
    Size size = tile->contentSize();
    // Not drawn itself, but the stencil that cuts the colour and pattern to the tile's rounded
    // shape.
    Node* shape = drawPanel(nullptr, "09_a_emblem_bg_list_framebg.png", {13, 13, 14, 14}, size, size.middle());
    auto field = ClippingNode::create(shape);
    field->setAlphaThreshold(0);
    field->setContentSize(size);
    tile->addChild(field, -1);

    auto color = ColorLayer::create(white, size);
    color->setColor(background.color);
    field->addChild(color);
    Sprite* shade = drawSprite(field, "09_a_emblem_bg_list_framebg_texture");
    // Widened to fill the tile; the 1 keeps a picture without width from dividing by 0.
    shade->setScale(size.width / std::max(shade->width(), 1.0f));
    // A background without a pattern shows its colour and shade only.
    if (!background.pattern.empty()) drawSprite(field, background.pattern);
}

}  // namespace

RefPtr<CGuildEmblemPartsTableView> CGuildEmblemPartsTableView::create(PartsType type) {
    return makeWith<CGuildEmblemPartsTableView>(&CGuildEmblemPartsTableView::initWithType, type);
}

bool CGuildEmblemPartsTableView::initWithType(PartsType type) {
    type_ = type;
    // The type, the count and the level are set before the table, since its cells are drawn from
    // them.
    partCount_ = tables().getGuildEmblemDataSize(kindOf(type).tableKey);
    const CGuildData* guild = game().GetPlayerGuildData();
    // A player without a guild sees what level 1 opens.
    GuildEmblemNode::setTempGuildLevel(guild ? guild->level : 1);
    setTableView({644, 448}, {569, 69}, partSize, partCount_, partsPerRow, ScrollDirection::Vertical);
    return true;
}

// ---- Choosing

std::optional<int> CGuildEmblemPartsTableView::slotAt(Vec2 point) const {
    const TableView* table = tableView();
    // The container reaches beyond the window when it is scrolled, so a touch outside the visible
    // part has to be refused first.
    if (!Rect{0, 0, table->width(), table->height()}.contains(table->fromWorld(point))) return std::nullopt;
    Vec2 inside = table->container()->fromWorld(point);
    // Heights count from the bottom, but rows from the top.
    float fromTop = table->container()->height() - inside.y;
    if (inside.x < margin || fromTop < 0) return std::nullopt;
    // The gap right of a tile belongs to it, and what lies beyond the last column still counts as
    // that column. A touch at x 300 and 200 from the top is column 2 of row 1, which is slot 7.
    int column = std::min(whole((inside.x - margin) / columnStep), partsPerRow - 1);
    int slot = column + partsPerRow * whole(fromTop / partSize.height);
    // The last row may be partly empty, and its free places are no slots.
    return slot < partCount_ ? std::optional(slot) : std::nullopt;
}

int CGuildEmblemPartsTableView::needLevel(int slot) const {
    return tables().getGuildEmblemNeedLevel(kindOf(type_).tableKey, slot + 1);
}

bool CGuildEmblemPartsTableView::isUnlocked(int slot) const {
    int level = needLevel(slot);
    // A level below 0 keeps the part locked at every guild level.
    return level >= 0 && level <= GuildEmblemNode::getTempGuildLevel();
}

void CGuildEmblemPartsTableView::selectSlot(int slot) {
    // Made at the first choice and only moved afterwards. As a child of the container it scrolls
    // along with the tiles, and its z order puts it above them.
    if (!marker_) marker_ = drawSprite(tableView()->container(), "09_a_emblem_choose", {.name = "ChosenPart", .z = 10});
    marker_->setPosition(getPartsSlotPosition(slot));
}

Vec2 CGuildEmblemPartsTableView::getPartsSlotPosition(int slot) const {
    // Counted to the lower edge of the slot's row: slot 7 is in the second row, so in a container
    // 411 high its tile's middle is at 411 - 274 + 68.5 = 205.5.
    float rowsFromTop = static_cast<float>(slot / partsPerRow + 1);
    return getPartsSlotCellPosition(slot % partsPerRow) +
           Vec2{0, tableView()->container()->height() - rowsFromTop * partSize.height};
}

// ---- Drawing

RefPtr<TableCell> CGuildEmblemPartsTableView::cellAt(TableView*, int row) {
    auto cell = TableCell::create();
    // The last row ends with the parts: of 12, row 2 holds just slots 10 and 11.
    for (int slot = row * partsPerRow; slot < std::min((row + 1) * partsPerRow, partCount_); ++slot) {
        Node* tile = draw_Item(cell, slot);
        // The name carries the id, so slot 7 of the marks is "Mark_08".
        tile->setName(formatted("%s_%02d", kindOf(type_).partName, slot + 1));
        tile->setPosition(getPartsSlotCellPosition(slot % partsPerRow));
    }
    return cell;
}

// Adds the tile to the cell and leaves its name and place to the caller. A locked part looks the
// same for all three types, with the level it needs in place of its picture.
Node* CGuildEmblemPartsTableView::draw_Item(Node* cell, int slot) const {
    int id = slot + 1;
    Node* tile;
    if (!isUnlocked(slot)) {
        tile = drawSprite(cell, "09_a_emblem_list_BG_lock");
        _putStr(tile, center, 35, formatted(localizable("CGuildEmblemPartsTableView_000"), needLevel(slot)), lockStyle);
    } else if (type_ == PartsType::Frame) {
        tile = drawSprite(cell, "09_a_emblem_list_BG");
        drawSprite(tile, formatted("09_a_emblem_frame%02d", id));
    } else if (type_ == PartsType::Background) {
        tile = drawSprite(cell, "09_a_emblem_bg_list_frame");
        drawBackgroundSample(tile, id);
    } else {
        // Here the mark's picture is the tile itself, and the rim is laid over it.
        tile = drawSprite(cell, formatted("09_a_emblem_list_mark%02d", id));
        drawSprite(tile, "09_a_emblem_bg_list_frame");
    }
    return tile;
}
