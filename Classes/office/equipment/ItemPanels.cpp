#include "Classes/office/equipment/ItemPanels.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/text/RichText.h"

namespace Office {

namespace {

constexpr int rowY = 70, saleSound = 18;
constexpr Rect boxMiddle{26, 26, 1, 1};
constexpr TextStyle bronze{.size = 30, .color = {209, 158, 98}};
constexpr TextStyle freeSlotStyle{.color = {90, 85, 73}, .outline = {45, 42, 43, 128}, .kerning = 4};

std::string text(std::string_view key) { return CLocalizable::localizable(key); }

Node* drawContent(Node* frame, std::string_view title, std::string_view hintKey, MenuItem::Function close = {}) {
    setBottomPopupContent(frame, title, text(hintKey), std::move(close),
                          static_cast<int>(OfficeButton::CloseItemPanel));
    return frame->childByTag(OfficeTag::PopupContent);
}

void drawIngredients(Node* content) {
    const ItemListState& items = office().items();
    drawItemInBox(drawSprite(content, itemBoxPicture, {.x = 94, .y = rowY}), items.selectedItem, {255, 48, 39});
    drawSprite(content, "ui_pop_plus_icon.png", {.x = 179, .y = rowY});
    drawItemInBox(drawSprite(content, itemBoxPicture, {.x = 264, .y = rowY}), items.materialItem);
}

Node* drawPayBox(Node* content) {
    Node* box = drawPanel(content, "ui_pop_payinfo_box.png", {}, {382, 88}, {content->width() - 47, rowY});
    box->setAnchor(Anchor::right);
    return box;
}

MenuItemSprite* drawPayButton(Node* content, std::string_view name, int price, MenuItem::Function pay) {
    MenuItemSprite* button = SetButton(content, "ui_buy_btn.png", std::move(pay),
                                       {.name = name, .x = content->width() - 171, .y = rowY, .z = OfficeZ::Panel});
    drawBuyBtnIMG(button, Currency::Gold, price, office().items().materialItem ? CanBuy::Yes : CanBuy::No);
    return button;
}

Node* drawGoldBox(Node* parent, Vec2 place, float width, int64_t gold, const Place& icon) {
    Node* box = drawPanel(parent, "ui_hero_box01.png", boxMiddle, {width, 48}, place);
    drawSprite(box, "ui_buy_icon_gold.png", icon);
    _putStr(box, width - 18, center, CommaNumber(gold), {.size = 26, .align = Align::Right});
    return box;
}

void drawCancelButton(Node* parent, std::string_view picture, float x, MenuItem::Function cancel) {
    drawSprite(SetButton(parent, picture, std::move(cancel),
                         {.name = "CancelButton", .x = x, .y = rowY, .z = OfficeZ::Button, .press = Press::Grow}),
               "popup-txt-cancel.png");
}

MenuItemSprite* drawSellButton(Node* parent, std::string_view picture, float x, int64_t gold, MenuItem::Function sell) {
    auto checkStorage = [gold, sell](Node* sender) {
        game().checkAddOverResource(RESOURCE_TYPE::Gold, gold, sell, sender);
        game().PlayEffect(saleSound);
    };
    MenuItemSprite* button =
        SetButton(parent, picture, {parent, checkStorage},
                  {.name = "SellButton", .x = x, .y = rowY, .z = OfficeZ::Button, .press = Press::Grow});
    drawSprite(button, "ui_txt_pop_itemsell.png");
    return button;
}

}  // namespace

// ---- Boxes

void drawItemInBox(Node* box, const CEquipItem* item, Color3 glow) {
    if (!item) return;
    drawItemIcon(box, item, ItemSlot::Small);
    drawSprite(box, "ui_hero_itembox_light.png")->setColor(glow);
}

void drawHeroSlot(Node* box, int slot, const CEquipItem* item) {
    constexpr std::string_view captions[] = {"kelMorOfficeLayer_013", "kelMorOfficeLayer_014", "CGameUtil_041",
                                             "CGameUtil_041"};
    if (item) return drawItemInBox(box, item);
    _putTextScale(box, center, center, text(captions[slot]), freeSlotStyle, box->width() - 12);
}

// ---- Contents

MenuItemSprite* drawLevelUpContent(Node* frame, const PanelActions& actions) {
    const ItemListState& items = office().items();
    bool transcends = isTranscendence(*items.selectedItem);
    Node* content = transcends ? drawContent(frame, "transcendence_tit.png", "kelMorOfficeLayer_233", actions.cancel)
                               : drawContent(frame, "ui_title_item_lvup.png", "kelMorOfficeLayer_054", actions.cancel);
    drawIngredients(content);

    Node* chance = drawPanel(content, "ui_item_randombox.png", boxMiddle, {154, 86}, {465, rowY});
    drawSprite(chance, "ui_title_item_getrandom.png", {.y = chance->height()});
    _putStr(chance, center, center, formatted("%d%%", getItemLevelUpPer(items.selectedItem, items.materialItem)),
            {.size = 36});

    _putTextScale(drawPayBox(content), 74, center, text(transcends ? "kelMorPopViewLayer_227" : "kelMorInfoLayer_035"),
                  bronze, 135);
    return drawPayButton(content, "LevelUpButton", game().GetEquipItemEnchantPrice(items.selectedItem),
                         actions.confirm);
}

MenuItemSprite* drawRankUpContent(Node* frame, const PanelActions& actions) {
    const ItemListState& items = office().items();
    Node* content = drawContent(frame, "ui_title_item_rankup.png", "kelMorOfficeLayer_056", actions.cancel);
    drawIngredients(content);
    drawSprite(content, "ui_hero_pop_arrow.png", {.x = 349, .y = rowY});
    drawSprite(content, "ui_random_box.png", {.x = 434, .y = rowY});

    _putStrRect(drawPayBox(content), 70, center, text("kelMorOfficeLayer_057"), bronze, {130, 78});
    int price = items.materialItem ? game().GetEquipItemMergePrice(items.selectedItem) : 0;
    return drawPayButton(content, "RankUpButton", price, actions.confirm);
}

void drawSaleContent(Node* frame, const PanelActions& actions) {
    const CEquipItem& item = *office().items().selectedItem;
    auto [middleX, middleY] = frame->contentSize().middle();
    Node* panel =
        drawPanel(frame, "ui_hero_markcount_box.png", {}, {frame->width() - 60, 246}, {middleX, middleY + 10});
    panel->setColor({180, 180, 180});
    _putStr(frame, center, frame->height() - 64, text("kelMorOfficeLayer_059"), {.size = 45, .color = {240, 219, 195}});

    RichText* question = _putStrRich(panel, panel->width() / 2, panel->height() - 40,
                                     formatted(text("kelMorOfficeLayer_060"), text(item.itemName)),
                                     bronze.sized(hasLongWords() ? 30 : 35), {700});
    question->setAnchor(Anchor::top);
    if (hasLongWords()) question->setLineSpacing(-4);

    drawGoldBox(frame, {middleX, 167}, 220, item.sellCost, {.x = 15, .scale = 1.4f});
    drawCancelButton(frame, "ui_buy_btn03.png", middleX - 130, actions.cancel);
    drawSellButton(frame, "ui_buy_btn02.png", middleX + 130, item.sellCost, actions.confirm);
}

void drawMultiSaleContent(Node* frame, const PanelActions& actions) {
    int64_t total = 0;
    for (const CEquipItem* item : office().items().selectedItems) total += item->sellCost;

    Node* content = drawContent(frame, "ui_title_getgold2.png", "kelMorOfficeLayer_058");
    drawGoldBox(content, {75, rowY}, 268, total, {.x = 0, .scale = 1.1f})->setAnchor(Anchor::left);
    drawCancelButton(content, "ui_btn_common_pop_bg03.png", content->width() - 354, actions.cancel);
    MenuItemSprite* sell =
        drawSellButton(content, "ui_btn_common_pop_bg04.png", content->width() - 142, total, actions.confirm);
    if (total > 0) return;
    SetAllChildrenColor({150, 150, 150}, sell);
    sell->setEnabled(false);
}

// ---- The office's own frames

Node* openBottomPanel(float height) {
    Node* frame = office().getPopupBG(PopupStyle::Lined, {Width, height});
    frame->setPosition(MidX, -height / 2);
    frame->run(act::moveTo(0.3f, {MidX, height / 2}));
    return frame;
}

Node* openItemPicker(ItemSelectState purpose, float height) {
    Node* frame = openBottomPanel(height);
    office().popup()->setOpacity(0);
    office().getBGLayer()->removeChildByTag(OfficeTag::PopupBackdrop);
    office().getBGLayer()->addChild(ColorLayer::create({0, 0, 0, 192}), OfficeZ::Panel, OfficeTag::PopupBackdrop);

    office().items().materialItem = nullptr;
    office().items().itemSelectState = purpose;
    office().getListLayer()->setVisible(true);
    setHeroTab();
    drawItemList();
    return frame;
}

void addWaysOut(BackCode code) {
    office().drawBackButton(office().popup(), OfficeButton::CloseItemPanel);
    office().drawButton(office().popup(), "ui_page_close.png", OfficeButton::Close,
                        {.name = "OfficeCloseButton", .x = Width - 48, .y = Height - 45, .z = OfficeZ::Button});
    backKey().pushUnlessOnTop(code);
}

Node* bottomPanel() { return office().popup() ? office().popup()->childByTag(OfficeTag::PopupFrame) : nullptr; }

void closeItemPanel() {
    if (ArmyEquipView* detail = findArmyDetailLayer()) return detail->closeItemPanel();
    office().closeViewPopup();
}

}  // namespace Office
