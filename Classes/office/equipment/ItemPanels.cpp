/*
 * Draws what the panels for levelling up, ranking up and selling items show, and the item boxes
 * they share. The contents read the office's shared item state and get their answers to confirm
 * and cancel as PanelActions, so they fit the frames of the hero manager as well as those of the
 * army detail. Sales put a storage check in front of confirm. openItemPicker prepares the office's
 * own frame: it sets the purpose first and then redraws the list, which is filtered by it.
 */
#include "Classes/office/equipment/ItemPanels.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/text/RichText.h"

namespace Office {

namespace {

constexpr int saleSound = 18;
constexpr Rect boxMiddle{26, 26, 1, 1};
constexpr TextStyle bronze{.size = 30, .color = {209, 158, 98}};
constexpr TextStyle freeSlotStyle{.color = {176, 160, 130}, .outline = {45, 42, 43, 128}, .kerning = 4};

Node* drawContent(Node* frame, std::string_view title, std::string_view hintKey, MenuItem::Function close = {}) {
    setBottomPopupContent(frame, title, localizable(hintKey), std::move(close),
                          static_cast<int>(OfficeButton::CloseItemPanel));
    return frame->childByTag(OfficeTag::PopupContent);
}

void drawIngredients(Node* content) {
    const ItemListState& items = office().items();
    // The item being improved stands on the left with a red glow, the material on the right.
    // Without a material, drawItemInBox returns at once and its box stays empty.
    drawItemInBox(drawSprite(content, itemBoxPicture, {.x = 94, .y = panelRowY}), items.selectedItem, {255, 48, 39});
    drawSprite(content, "ui_pop_plus_icon.png", {.x = 179, .y = panelRowY});
    drawItemInBox(drawSprite(content, itemBoxPicture, {.x = 264, .y = panelRowY}), items.materialItem);
}

MenuItemSprite* drawPayButton(Node* content, std::string_view name, int price, MenuItem::Function pay) {
    MenuItemSprite* button =
        SetButton(content, "ui_buy_btn.png", std::move(pay),
                  {.name = name, .x = content->width() - 171, .y = panelRowY, .z = OfficeZ::Panel});
    // Without a material the button is marked as not buyable, even if the price is 0.
    drawBuyBtnIMG(button, Currency::Gold, price, office().items().materialItem ? CanBuy::Yes : CanBuy::No);
    return button;
}

/// The player first agrees to lose what his storage can't hold.
PanelActions checkingStorage(Node* panel, int64_t gold, const PanelActions& actions) {
    // The press doesn't call confirm itself but hands it to checkAddOverResource, together with
    // the gold to be added and the button. It is copied into the callback, since actions is a
    // reference that may be gone by the time of the press.
    auto check = [gold, sell = actions.confirm](Node* sender) {
        game().checkAddOverResource(RESOURCE_TYPE::Gold, gold, sell, sender);
        game().PlayEffect(saleSound);
    };
    return {.confirm = {panel, check}, .cancel = actions.cancel};
}

}  // namespace

// ---- Boxes

void drawItemInBox(Node* box, const CEquipItem* item, Color3 glow) {
    if (!item) return;
    drawItemIcon(box, item, ItemSlot::Small);
    // Has to follow drawItemIcon, as the level label is looked up among the children of the box;
    // an icon without one is left as it is. At the maximum level or above, the label turns yellow.
    if (Node* level = box->childByName("EnchantLevel"); level && item->level >= item->maxLevel)
        level->setColor({255, 255, 0});
    drawSprite(box, "ui_hero_itembox_light.png")->setColor(glow);
}

void drawHeroSlot(Node* box, int slot, const CEquipItem* item) {
    constexpr std::string_view captions[] = {"kelMorOfficeLayer_013", "kelMorOfficeLayer_014", "CGameUtil_041",
                                             "CGameUtil_041"};
    if (item) return drawItemInBox(box, item);
    _putTextScale(box, center, center, localizable(captions[slot]), freeSlotStyle, box->width() - 12);
}

Node* drawWornStrip(Node* parent, Vec2 place, int slots) {
    constexpr int step = 106;
    // The width follows the boxes: four slots give 26 + 4 * 106 = 450, with boxes at 66, 172, 278
    // and 384, so 66 remain on both sides.
    Node* strip = drawPanel(parent, "ui_hero_itembox_bg.png", {}, {26.0f + step * slots, 124}, place);
    for (int slot = 0; slot < slots; ++slot)
        drawSprite(strip, itemBoxPicture, {.x = 66 + step * slot, .y = 60, .tag = firstBoxTag + slot});
    drawSprite(strip, "ui_title_hero_useitem.png", {.y = strip->height()});
    return strip;
}

void showWornItems(Node* strip, const WornItems& worn, std::string_view name, Callback<void(CEquipItem*)> open) {
    // Ends at the first missing tag, so the strip's own boxes set the count and their tags have to
    // run on without a gap. Clearing a box first lets the strip be filled again after a change.
    for (int slot = 0; Node* box = strip->childByTag(firstBoxTag + slot); ++slot) {
        box->removeAllChildren();
        // The callback holds a RefPtr, so the item lives as long as its button. From here box
        // means the button, and the item is drawn on that; an empty slot is drawn on the bare box.
        if (RefPtr<CEquipItem> item = worn[slot])
            box = SetButton(box, itemBoxPicture, {box, [item, open] { open(item); }},
                            {.name = formatted("%s%d", name, slot + 1)});
        drawHeroSlot(box, slot, worn[slot]);
    }
}

// ---- Contents

MenuItemSprite* drawLevelUpContent(Node* frame, const PanelActions& actions) {
    const ItemListState& items = office().items();
    // Needs a selectedItem. A unique army item at its maximum level gets the title and hint of
    // transcendence, while the chance and the price come from the same functions as for levelling
    // up.
    bool transcends = isTranscendence(*items.selectedItem);
    Node* content = transcends ? drawContent(frame, "transcendence_tit.png", "kelMorOfficeLayer_233", actions.cancel)
                               : drawContent(frame, "ui_title_item_lvup.png", "kelMorOfficeLayer_054", actions.cancel);
    drawIngredients(content);

    Node* chance = drawPanel(content, "ui_item_randombox.png", boxMiddle, {154, 86}, {465, panelRowY});
    drawSprite(chance, "ui_title_item_getrandom.png", {.y = chance->height()});
    _putStr(chance, center, center, formatted("%d%%", getItemLevelUpPer(items.selectedItem, items.materialItem)),
            {.size = 36});

    _putTextScale(drawPayBox(content), 74, center,
                  localizable(transcends ? "kelMorPopViewLayer_227" : "kelMorInfoLayer_035"), bronze, 135);
    return drawPayButton(content, "LevelUpButton", game().GetEquipItemEnchantPrice(items.selectedItem),
                         actions.confirm);
}

MenuItemSprite* drawRankUpContent(Node* frame, const PanelActions& actions) {
    const ItemListState& items = office().items();
    Node* content = drawContent(frame, "ui_title_item_rankup.png", "kelMorOfficeLayer_056", actions.cancel);
    drawIngredients(content);
    drawSprite(content, "ui_hero_pop_arrow.png", {.x = 349, .y = panelRowY});
    drawSprite(content, "ui_random_box.png", {.x = 434, .y = panelRowY});

    _putStrRect(drawPayBox(content), 70, center, localizable("kelMorOfficeLayer_057"), bronze, {130, 78});
    // The price shows as 0 until a material is picked, unlike when levelling up.
    int price = items.materialItem ? game().GetEquipItemMergePrice(items.selectedItem) : 0;
    return drawPayButton(content, "RankUpButton", price, actions.confirm);
}

void drawSaleContent(Node* frame, const PanelActions& actions) {
    const CEquipItem& item = *office().items().selectedItem;
    auto [middleX, middleY] = frame->contentSize().middle();
    Node* panel =
        drawPanel(frame, "ui_hero_markcount_box.png", {}, {frame->width() - 60, 246}, {middleX, middleY + 10});
    panel->setColor({180, 180, 180});
    _putStr(frame, center, frame->height() - 64, localizable("kelMorOfficeLayer_059"),
            {.size = 45, .color = {240, 219, 195}});

    RichText* question = _putStrRich(panel, panel->width() / 2, panel->height() - 40,
                                     formatted(localizable("kelMorOfficeLayer_060"), localizable(item.itemName)),
                                     bronze.sized(hasLongWords() ? 30 : 35), {700});
    question->setAnchor(Anchor::top);
    if (hasLongWords()) question->setLineSpacing(-4);

    drawGoldBox(frame, {middleX, 167}, 220, item.sellCost, {.x = 15, .scale = 1.4f});
    drawSaleButtons(frame, {"ui_buy_btn03.png", "ui_buy_btn02.png", middleX - 130, middleX + 130},
                    checkingStorage(frame, item.sellCost, actions));
}

void drawMultiSaleContent(Node* frame, const PanelActions& actions) {
    // Summed as a 64-bit number so that many items can't overflow an int.
    int64_t total = 0;
    for (const CEquipItem* item : office().items().selectedItems) total += item->sellCost;

    Node* content = drawContent(frame, "ui_title_getgold2.png", "kelMorOfficeLayer_058");
    drawSaleRow(content, total, checkingStorage(content, total, actions));
}

// ---- The office's own frames

Node* openItemPicker(ItemSelectState purpose, float height) {
    Node* frame = openBottomPanel(height);
    // The popup itself is made transparent, and a dark layer in the background layer takes its
    // place. One from before is removed first, so they don't pile up.
    office().popup()->setOpacity(0);
    office().getBGLayer()->removeChildByTag(OfficeTag::PopupBackdrop);
    office().getBGLayer()->addChild(ColorLayer::create({0, 0, 0, 192}), OfficeZ::Panel, OfficeTag::PopupBackdrop);

    office().items().materialItem = nullptr;
    // Has to be set before the list is drawn: isOffered filters by it, so a late change would list
    // items for the earlier purpose. The selectedItem stays, as the item that a material is picked
    // for.
    office().items().itemSelectState = purpose;
    office().getListLayer()->setVisible(true);
    setHeroTab();
    drawItemList();
    return frame;
}

void closeItemPanel() {
    if (ArmyEquipView* detail = findArmyDetailLayer()) return detail->closeItemPanel();
    office().closeViewPopup();
}

}  // namespace Office
