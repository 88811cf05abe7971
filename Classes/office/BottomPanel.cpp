/*
 * Builds the panels that slide up from the lower edge, and the price boxes and buttons that stand
 * on them. A new panel comes from the office as its pop-up; later calls find its frame again by
 * tag, below whatever pop-up is open then. The ways out are drawn on that pop-up, so it has to be
 * open first. The box and button functions keep no state: they add nodes to the parent they get,
 * and presses go to the caller's actions.
 */
#include "Classes/office/BottomPanel.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace Office {

Node* raiseFromBottom(Node* frame) {
    // Starts wholly below the edge and ends standing on it: a frame 188 high, held by its middle,
    // goes from y = -94 to y = 94.
    frame->setPosition(MidX, -frame->height() / 2);
    frame->run(act::moveTo(0.3f, {MidX, frame->height() / 2}));
    return frame;
}

Node* openBottomPanel(float height) { return raiseFromBottom(office().getPopupBG(PopupStyle::Lined, {Width, height})); }

Node* bottomPanel() { return office().popup() ? office().popup()->childByTag(OfficeTag::PopupFrame) : nullptr; }

void addWaysOut(BackCode code, OfficeButton back) {
    office().drawBackButton(office().popup(), back);
    if (back == OfficeButton::CloseArmyPanel || back == OfficeButton::CloseItemPanel)
        office().drawButton(office().popup(), "ui_page_close.png", OfficeButton::Close,
                            {.name = "OfficeCloseButton", .x = Width - 48, .y = Height - 45, .z = OfficeZ::Button});
    backKey().pushUnlessOnTop(code);
}

void dimResourceBar() {
    constexpr int titleTag = 2;
    // The shade's tag doubles as the guard: a second shade over the first would darken the bar
    // twice.
    if (office().childByTag(OfficeTag::PopupCompanion)) return;
    auto shade = ColorLayer::create({0, 0, 0, 170}, {Width, 70});
    shade->setPosition(0, Height - shade->height());
    office().addChild(shade, OfficeZ::Title, OfficeTag::PopupCompanion);
    // The shade lies at OfficeZ::Title, so the title has to move one step higher, to
    // OfficeZ::Popup, to stay in front of it.
    if (Node* title = office().childByTag(titleTag)) title->setZOrder(OfficeZ::Popup);
}

Node* drawPayBox(Node* content, int y) {
    Node* box = drawPanel(content, "ui_pop_payinfo_box.png", {}, {382, 88}, placeOn(content, content->width() - 47, y));
    // Makes the place given above the right end: the box reaches from 429 to 47 units before the
    // content's right edge.
    box->setAnchor(Anchor::right);
    return box;
}

Node* drawGoldBox(Node* parent, Vec2 place, float width, int64_t gold, const Place& icon) {
    Node* box = drawPanel(parent, "ui_hero_box01.png", {26, 26, 1, 1}, {width, 48}, place);
    drawSprite(box, "ui_buy_icon_gold.png", icon);
    _putStr(box, width - 18, center, CommaNumber(gold), {.size = 26, .align = Align::Right});
    return box;
}

MenuItemSprite* drawSaleButtons(Node* parent, const SaleButtonLook& look, const PanelActions& actions) {
    auto draw = [parent](std::string_view name, std::string_view picture, float x, const MenuItem::Function& action) {
        return SetButton(parent, picture, action,
                         {.name = name, .x = x, .y = panelRowY, .z = OfficeZ::Button, .press = Press::Grow});
    };
    drawSprite(draw("CancelButton", look.cancelPicture, look.cancelX, actions.cancel), "popup-txt-cancel.png");
    MenuItemSprite* sell = draw("SellButton", look.sellPicture, look.sellX, actions.confirm);
    drawSprite(sell, "ui_txt_pop_itemsell.png");
    return sell;
}

void drawSaleRow(Node* content, int64_t total, const PanelActions& actions) {
    // Held by its left end, the box covers x from 75 to 343.
    drawGoldBox(content, {75, panelRowY}, 268, total, {.x = 0, .scale = 1.1f})->setAnchor(Anchor::left);
    MenuItemSprite* sell =
        drawSaleButtons(content, {.cancelX = content->width() - 354, .sellX = content->width() - 142}, actions);
    // With a total of 0 or less the sell button turns grey and takes no press, while cancel still
    // works.
    if (total > 0) return;
    SetAllChildrenColor({150, 150, 150}, sell);
    sell->setEnabled(false);
}

}  // namespace Office
