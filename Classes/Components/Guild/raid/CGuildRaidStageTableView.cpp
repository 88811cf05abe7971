/*
 * Draws a row for each raid stage and passes on the player's choice of one. For every cell the
 * table asks for, a fresh stage node is built, which looks up the running raid of its stage and
 * shows either the time left or, greyed, the price or guild level needed to open it. A touch
 * stores the chosen index in GuildDailyDungeon and then calls the owner back with the scroll
 * offset. The highlighted row follows selectedIndex_, which the owner sets before the cells are
 * built.
 */
#include "Classes/Components/Guild/raid/CGuildRaidStageTableView.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/raid/RaidRules.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

using namespace GuildLayer;

namespace {

constexpr TextStyle nameStyle{
    .size = 22, .color = {245, 193, 36}, .outline = {66, 41, 17}, .kerning = 3, .align = Align::Left};
constexpr TextStyle timeStyle{.size = 16, .align = Align::Left};
constexpr TextStyle priceStyle{.size = 24, .color = {205, 191, 153}, .outline = black, .kerning = 3};
constexpr TextStyle levelStyle = priceStyle.colored({220, 27, 0});

/// A stage: the time that its boss stays, or behind a padlock what it takes to call him.
class CGuildRaidStageNode : public Node {
public:
    CGuildRaidStageNode(Size size, int index, bool isSelected) : index_(index) {
        for (std::string_view sheet : {"UI_Hunt_Common.plist", "QZ_UI_Common.plist"}) addPlistCache(sheet);
        setContentSize(size);
        Node* box = drawPanel(this, isSelected ? "ui_hunt_list_nobleBox02.png" : "ui_hunt_list_nobleBox01.png", {},
                              {569, isSelected ? 94.0f : 90.0f}, size.middle());
        Node* boss = drawSprite(this, "defense_boss1501.png",
                                {.x = box->width() - 5, .y = isSelected ? 89 : 88, .anchor = Anchor::topRight});
        Node* name = _putStr(this, 23, 65, localizable(stage()["Name"].text()), nameStyle, 5);
        // Stage types count from 1 while rows and the stage table count from 0, so row 0 looks for
        // a raid of type 1. No raid of that type means that the stage is still locked.
        if (const CGuildRaidData* raid = CGuildDataManager::getInstance()->getGuildRaidInfoByStageType(index + 1)) {
            drawRemainTime(*raid);
            return;
        }
        name->setColor({150, 150, 150});
        box->setColor(inactiveGrey);
        boss->setColor(inactiveGrey);
        drawCondition();
    }

private:
    const Value& stage() const { return tables().getGuildRaidStageInfo(index_); }

    void drawRemainTime(const CGuildRaidData& raid) {
        constexpr float x = 23, y = 34;
        std::string text =
            raidDurationText(raidSecondsLeft(raid), "CGuildRaidStageNode_000", "CGuildRaidStageNode_001");
        // The text comes first because the panel takes its width from it. A text 100 wide runs
        // from 23 to 123, and the panel, 120 wide around 73, leaves 10 points at either end.
        float width = _putStr(this, x, y, text, timeStyle, 5)->width();
        drawPanel(this, "ui_starbox_bg.png", {}, {width + 20, 30}, {x + width / 2, y});
    }

    /// Below the name, which may be long.
    void drawCondition() {
        constexpr int y = 30, z = 10;
        // The price shows only when the manager allows this stage to be created; otherwise the
        // guild level that it needs takes the same place in red.
        bool isAllowed = CGuildDataManager::getInstance()->isGuildRaidCreateEnable(index_);
        std::string text = isAllowed ? formatted(localizable("CGuildRaidStageNode_002"),
                                                 Utility::CStringFormatter::getCommaString(stage()["Price"].toInt()))
                                     : formatted(localizable("CGuildRaidStageNode_003"), stage()["Level"].toInt());
        const Label* label = _putStr(this, center, y, text, isAllowed ? priceStyle : levelStyle, z);
        // The padlock stands 25 points left of where the centred text begins: in a row 600 wide
        // with a text of 200, the text begins at 200 and the lock stands at 175.
        drawSprite(this, "ui_sasin_lock.png", {.x = (width() - label->width()) / 2 - 25, .y = y, .z = z, .scale = 0.8f})
            ->setColor({107, 76, 0});
    }

    const int index_;
};

}  // namespace

RefPtr<TableCell> CGuildRaidStageTableView::cellAt(TableView* table, int index) {
    auto cell = TableCell::create(cellSize(table, index));
    cell->addChild(make<CGuildRaidStageNode>(cell->contentSize(), index, index == selectedIndex_), 0,
                   formatted("Raid%d", index + 1));
    return cell;
}

void CGuildRaidStageTableView::cellTouched(TableView* table, TableCell* cell) {
    game().PlayEffect(Effect::Button);
    if (!selectCallback_) return;
    // Stored before the callback runs, so that the owner already finds the new choice.
    // selectedIndex_ is left alone here; the highlight moves once the owner sets it and the cells
    // are built again.
    GuildDailyDungeon::setSelectedGuildRaidIndex(cell->index());
    selectCallback_(table->offset());
}
