/*
 * Builds a pop-up from an inner panel with a brown frame around it, and adds a close button and
 * corner ornaments on request. The panel is made first and carries the frame and the ornaments, so
 * their places are counted from its lower left corner.
 */
#include "Classes/common/popups/BrownAlertPopupLayer.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "engine/draw/Sprite.h"

RefPtr<BrownAlertPopupLayer> BrownAlertPopupLayer::createWithSize(Size size, CloseButton closeButton, Corners corners) {
    return makeWith<BrownAlertPopupLayer>(&BrownAlertPopupLayer::initWithSize, size, closeButton, corners);
}

BrownAlertPopupLayer::BrownAlertPopupLayer() = default;
BrownAlertPopupLayer::~BrownAlertPopupLayer() = default;

bool BrownAlertPopupLayer::initWithSize(Size size, CloseButton closeButton, Corners corners) {
    if (!SPopupLayer::init()) return false;
    Node* panel = drawPanel(contentNode(), "ui_popup_in.png", {35, 35, 1, 1}, size, contentSize().middle());
    setFrameNode(panel);
    // The frame is a child of the panel though it is larger, and is centred on it so that it
    // stands out evenly. A size of 600 by 400 gets a frame of 631 by 427.
    Node* frame = drawPanel(panel, "ui_popup_a.png", {145, 228, 1, 1}, {size.width + 31, size.height + 27},
                            panel->contentSize().middle());

    if (closeButton == CloseButton::Yes) {
        drawPopupTabs(frame);
        closeButton_ = drawPopupClose(frame, {this, &BrownAlertPopupLayer::close}, 0);
    }

    int width = whole(size.width), height = whole(size.height);
    constexpr std::string_view ornament = "ui_waroffce_popup_deco.png";
    // The same picture serves both corners: mirrored sideways at the top left, turned upside down
    // at the bottom right. Both passes this test and the next.
    if (corners == Corners::TopLeft || corners == Corners::Both)
        drawSprite(panel, ornament, {.x = 27, .y = height - 26, .z = frontZ})->setFlipX(true);
    if (corners == Corners::BottomRight || corners == Corners::Both)
        drawSprite(panel, ornament, {.x = width - 26, .y = 26, .z = frontZ})->setFlipY(true);
    return true;
}
