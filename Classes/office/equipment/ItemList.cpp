/*
 * Runs the item list of the hero manager: its tabs, sort boxes, slot count and what a tap does. A
 * change of tab or order sorts the game's equipItems, then drawItemList rebuilds the layer and
 * takes its list from them in that order, so sorting has to come first. What is listed and what a
 * tap means both depend on itemSelectState in the shared ItemListState. Picks go back there too,
 * and the panel for the current purpose is drawn again after them.
 */
#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/lists/CArmyTableView.h"
#include "Classes/office/lists/CItemTableView.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <algorithm>

namespace Office {

namespace {

constexpr int listBottom = 152, armsTab = 3, mostDisassembled = 10, byGradeDescending = 2;
constexpr std::string_view tabNames[] = {"WeaponTab", "ArmourTab", "AccessoryTab"};
constexpr int tabPictureTag = 158;
constexpr TextStyle countStyle{.size = 24, .color = {228, 147, 40}, .outline = {53, 36, 10, 128}, .kerning = 4};
constexpr TextStyle armsStyle{.color = {157, 145, 127}, .align = Align::Left};

ItemListState& list() { return office().items(); }
CItemTableView* itemTable() { return office().getListLayer()->child<CItemTableView>(OfficeTag::ItemTable); }

// The table is looked up after drawing because drawItemList replaces it, and there may be none, as
// on the arms tab or without a hero.
void sortAndSlideIn(Selection selection) {
    doItemSort();
    drawItemList(selection);
    Node* table = itemTable();
    if (!table) return;
    table->setPosition(0, -MidY);
    table->run(act::ease(Ease::ExponentialOut, act::moveTo(0.3f, {0, 0})));
}

// The filter is kept per tab but the sort value is shared by all tabs; unchanged leaves the stored
// value alone.
void changeOrder(int filter, int sort) {
    if (filter != AbstractionSortNode::unchanged) list().itemFilterType[list().heroTab] = filter;
    if (sort != AbstractionSortNode::unchanged) list().itemSortValue = sort;
    sortAndSlideIn(Selection::Keep);
}

/// Picks all listed items of a grade, and shows the last of them.
void selectAllOfGrade(int choice) {
    // Switches to sorting by grade and keeps the direction: 4, by level descending, becomes 2, and
    // 5 becomes 3. Items of one grade then stand together unless locks or a type filter split
    // them.
    list().itemSortValue = byGradeDescending + list().itemSortValue % 2;
    sortAndSlideIn(Selection::Drop);
    int last = 0;
    for (int index = static_cast<int>(list().itemList.size()) - 1; index >= 0; --index) {
        // Choice 4 picks grade 3. The redraw with Drop has emptied selectedItems, so none is added
        // twice.
        if (list().itemList[index]->grade != choice - 1) continue;
        last = std::max(last, index);
        list().selectedItems.push_back(list().itemList[index]);
    }
    drawItemMultiSell();

    // The table was built before these picks were made, so it is reloaded to show them. Without a
    // match last stays 0, and it scrolls to the first item.
    itemTable()->tableView()->reload();
    itemTable()->scrollToItem(last);
}

void drawSortBoxes(Node* layer) {
    auto sort = EquipItemSortNode::createWithType(list().heroTab, list().itemFilterType[list().heroTab],
                                                  list().itemSortValue, game().currentHero);
    sort->reportCallback = changeOrder;
    sort->setPosition(Width - 235, 548);
    layer->addChild(sort, 1);
    if (list().itemSelectState != ItemSelectState::Sale) return;

    auto selectAll = SelectAllNode::createWithType(0, SelectAllNode::Kind::Equipment);
    selectAll->reportCallback = selectAllOfGrade;
    selectAll->setPosition(Width - 530, 548);
    layer->addChild(selectAll, 1);
    drawSprite(selectAll, "ui_batch_all_Text.png", {.y = 23});
}

void drawArms(Node* layer) {
    _putStr(layer, 693, 520, localizable("kelMorOfficeLayer_017"), armsStyle);
    _putStr(layer, 693, 495, localizable("kelMorOfficeLayer_018"), armsStyle);
    for (int mark = 0; mark < 3; ++mark) {
        float x = 785 + 185 * static_cast<float>(mark);
        drawSprite(layer, formatted("ui_hero_mark_img%02d.png", mark + 1), {.x = x, .y = 351});
        drawPanel(layer, "ui_hero_mark_blank.png", {24, 24, 2, 2}, {174, 53}, {x, 192});
    }
}

void offerMoreRoom() {
    // Room is offered while browsing, not while a panel is waiting for a pick.
    if (list().itemSelectState != ItemSelectState::None) return;
    game().PlayEffect(Effect::Button);
    buyItemInventorySlot(list().heroTab);
}

void drawInventoryCount() {
    constexpr std::string_view name = "InventoryCount";
    Node* content = office().getBGLayer();
    std::string count =
        formatted("%d/%d", game().getUseEquipItemInventoryCount(list().heroTab), itemInventorySize(list().heroTab));
    // Redrawing the list doesn't clear the background layer, so a label from before is just given
    // new text. Going on would put a second button and label on top of the first.
    if (auto* label = content->child<Label>(name)) return label->setText(count);

    auto face = [] { return drawPanel(nullptr, "slot_plus_001.png", {57, 11, 1, 1}, {140, 38}, {}); };
    SetButton(content, face(), face(), nullptr, offerMoreRoom,
              {.name = "BuySlotButton", .x = 609.5f, .y = 571, .z = OfficeZ::Button});
    _putStr(content, 596, 571, count, countStyle, OfficeZ::Button)->setName(name);
}

void toggle(CEquipItem* item) {
    std::vector<RefPtr<CEquipItem>>& picked = list().selectedItems;
    // A tap on a picked item takes it out again. This comes before the limit, so with ten picked
    // one can still be removed, while an eleventh gets the notice.
    if (std::erase_if(picked, [item](const CEquipItem* other) { return other == item; })) return;
    if (list().itemSelectState == ItemSelectState::Disassembly && picked.size() >= mostDisassembled)
        return notice("kelMorOfficeLayer_102");
    picked.push_back(item);
}

}  // namespace

// ---- Tabs

void initHeroTab() {
    for (int tab = 0; tab < std::ssize(tabNames); ++tab) {
        Node* button =
            SetButton(office().getBGLayer(), "ui_btn_hero_tab.png", {&office(), [tab] { chooseHeroTab(tab); }},
                      {.name = tabNames[tab], .x = MidX - 46, .y = MidY + 137 - 100 * tab, .z = OfficeZ::Button});
        drawSprite(button, formatted("ui_hero_tab%02d_s.png", tab + 1), {.tag = tabPictureTag});
    }
    setHeroTab();
}

void setHeroTab() {
    for (int tab = 0; tab < std::ssize(tabNames); ++tab) {
        Node* button = office().getBGLayer()->findBelow(tabNames[tab]);
        if (!button) return;
        bool isChosen = tab == list().heroTab;
        Node* picture = button->childByTag(tabPictureTag);
        picture->setColor(isChosen ? Color3{} : Color3{128, 128, 128});
        picture->setOpacity(isChosen ? 255 : 192);
    }
}

void enableHeroTabs() {
    for (std::string_view name : tabNames) _enableButtons(office().getBGLayer()->findBelow(name), true);
}

void chooseHeroTab(int tab) {
    if (tab == list().heroTab) return;
    game().PlayEffect(Effect::Button);
    list().heroTab = tab;
    setHeroTab();
    // Items for disassembly may be picked across tabs, so the picks survive the change; for other
    // purposes they are cleared.
    sortAndSlideIn(list().itemSelectState == ItemSelectState::Disassembly ? Selection::Keep : Selection::Drop);
}

// ---- The list

void doItemSort() {
    int filter = list().itemFilterType[list().heroTab];
    if (filter != AbstractionSortNode::SORT_BASIC_TYPE) game().PlayEffect(Effect::Button);
    sortEquipItems(filter, list().itemSortValue);
}

void drawItemList(Selection selection) {
    if (office().viewId != OfficeView::HeroManager) return;
    ClippingLayer* layer = office().getListLayer();
    layer->removeAllChildren();
    layer->setClip(0, listBottom, Width, Height - listBottom);
    drawSortBoxes(layer);
    // Emptied before the hero check, so that without a hero no tap can find an item of the earlier
    // list.
    list().itemList.clear();
    if (selection == Selection::Drop) list().selectedItems.clear();
    if (!game().getHeroDataWithHeroId(office().heroId)) return;

    office().setTouch(list().heroTab != armsTab);
    if (list().heroTab == armsTab) return drawArms(layer);
    drawInventoryCount();
    list().itemList = listedItems(list().heroTab, list());
    // The table gets the number of slots, not of items, which leaves room for free cells after the
    // last item.
    auto table = CItemTableView::create({MidX + 23, listBottom, MidX, 394}, itemInventorySize(list().heroTab));
    table->tableView()->setTapReach(OfficeScreen::tapReach);
    layer->addChild(table, 0, OfficeTag::ItemTable);
    Node* shade = drawScrollShade({MidX + 17, listBottom}, 621);
    shade->setVisible(layer->isVisible());
    table->setScrollShade(shade);
}

void redrawItems() {
    if (ArmyEquipView* detail = findArmyDetailLayer()) return detail->redrawItems();
    drawItemList();
    drawItemSlot();
}

// ---- Picking

bool tapItemList(Vec2 point) {
    const CItemTableView* table = itemTable();
    // A tap on the bottom panel must not reach the items beneath it.
    bool isCovered = bottomPanel() && bottomPanel()->containsWorld(point);
    if (!table || !table->isVisibleWithParents() || isCovered) return false;
    list().itemIndex = table->getTouchTableItemIndex(point);
    // The cell right after the last item is the first free slot: with 12 items, indexes 0 to 11
    // hold items and 12 offers more room. getItemToIndex then gives none, and the tap still counts
    // as used because the index isn't negative.
    if (list().itemIndex == std::ssize(list().itemList)) offerMoreRoom();
    CEquipItem* item = list().getItemToIndex(list().itemIndex);
    if (!item) return list().itemIndex >= 0;

    game().PlayEffect(Effect::Button);
    if (list().itemSelectState == ItemSelectState::None) {
        openViewItemInfo(item);
    } else if (list().itemSelectState == ItemSelectState::WeaponBase) {
        setWeaponBaseItem(item);
        closeViewEquipSelect();
    } else {
        setItemSelect(item);
    }
    return true;
}

void setItemSelect(CEquipItem* item) {
    using enum ItemSelectState;
    if (!itemTable()) return;
    ItemSelectState purpose = list().itemSelectState;
    if (purpose == Sale || purpose == Disassembly) {
        toggle(item);
    } else {
        // One material at a time: a new tap replaces it, and selectedItems holds just this one so
        // that isSelected answers for the same item.
        list().materialItem = item;
        list().selectedItems = {item};
    }
    itemTable()->refresh();

    if (purpose == LevelUp || purpose == Transcendence) drawItemLevelUp();
    if (purpose == RankUp) drawItemRankUp();
    if (purpose == Sale) drawItemMultiSell();
    if (purpose == Disassembly) drawItemMultiDisassemble();
}

}  // namespace Office
