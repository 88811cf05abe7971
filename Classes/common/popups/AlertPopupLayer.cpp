/*
 * Builds a pop-up from the standard frame, a light box and a message, and offers drawAnswer for
 * the buttons below the box. initWithSize draws the frame first, because the panel inside it
 * carries both the box and the message. The box then becomes the frame node, which callers can
 * hang their own content on.
 */
#include "Classes/common/popups/AlertPopupLayer.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "engine/draw/Sprite.h"

RefPtr<AlertPopupLayer> AlertPopupLayer::create(Size size, std::string_view title, std::string_view message,
                                                CloseButton closeButton) {
    return makeWith<AlertPopupLayer>(&AlertPopupLayer::initWithSize, size, title, message, closeButton);
}

AlertPopupLayer::AlertPopupLayer() = default;
AlertPopupLayer::~AlertPopupLayer() = default;

bool AlertPopupLayer::initWithSize(Size size, std::string_view title, std::string_view message,
                                   CloseButton closeButton) {
    if (!SPopupLayer::init()) return false;
    MenuItem::Function close;
    // Without a close button the function stays empty, and is handed to drawMakePopup like that.
    if (closeButton == CloseButton::Yes) close = {this, &AlertPopupLayer::close};
    drawMakePopup(contentNode(), whole(size.width), whole(size.height), title, 0, 16, close, 0, Panel::Yes);
    // The panel is made by drawMakePopup and found by its tag, so this has to come after that
    // call.
    panel_ = contentNode()->childByTag(PopupPart::Panel);

    Node* box = drawPlainBox(panel_, {714, 272}, {panel_->width() / 2, 272}, {196, 172, 118});
    setFrameNode(box);
    message_ = _putText(box, center, 308, message, Style::onPaper.sized(43), {.width = 733, .shrink = 2});
    return true;
}

MenuItemSprite* drawAnswer(Node* box, std::string_view name, const ButtonPicture& picture, float x,
                           MenuItem::Function function, int tag) {
    MenuItemSprite* button =
        SetButton(box, picture, std::move(function), {.name = name, .x = x, .y = -17, .z = frontZ, .tag = tag});
    // Lowers the node that holds the button by half the button's height. For a button anchored in
    // its middle, -17 thus becomes its top edge whatever the picture's size: one 80 high has its
    // middle at -57.
    button->parent()->setPosition(button->parent()->position() - Vec2{0, button->height() / 2});
    return button;
}
