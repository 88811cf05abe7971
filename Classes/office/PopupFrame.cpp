/*
 * Builds the frames that pop-ups stand on, and fills them. drawPopupFrame picks a construction by
 * style and answers the node for the rest; setBottomPopupContent puts title and description into a
 * tagged child of such a node, so a later call can swap them while the frame stays. drawDecoBox
 * needs neither of them and hangs its parts on its own first ornament. Nothing is remembered here
 * between calls: tags and names are the way back to the nodes.
 */
#include "Classes/office/PopupFrame.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/office/OfficeIds.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Sprite.h"

namespace {

constexpr std::string_view ornament = "ui_waroffce_popup_deco.png";
constexpr Vec2 framePlace{MidX, MidY + 20};
constexpr TextStyle descriptionStyle{.size = 20, .color = {209, 158, 98}, .align = Align::Left};

// Lays square tiles from the lower left corner until the frame is covered, and lets the clipping
// panel cut off what sticks out. A frame of 845 by 548 takes x = 0 and 512 and y = 0 and 512, so
// four tiles.
void drawLining(Node* frame) {
    constexpr float tile = 512;
    Size inner{frame->width() - 60, frame->height() - 24};
    auto lining = ClippingNode::create(
        drawPanel(nullptr, "ui_popup_down_in.png", {}, inner, {frame->width() / 2, frame->height() / 2 - 15}));
    lining->setAlphaThreshold(0);
    lining->setContentSize(frame->contentSize());
    frame->addChild(lining, -1);
    for (float x = 0; x < frame->width(); x += tile)
        for (float y = 0; y < frame->height(); y += tile)
            drawSprite(lining, "ui_common_texture_02.png", {.x = x, .y = y, .anchor = Anchor::bottomLeft});
}

}  // namespace

// Office and Lined return before `close` and `closeTag` are used, so a function given with them
// has no effect. These two also get their tag here; the box of the other styles does not.
Node* drawPopupFrame(Node* layer, PopupStyle style, Size size, MenuItem::Function close, int closeTag) {
    if (style == PopupStyle::Office) {
        Node* frame =
            drawPanel(layer, "ui_waroffice_popup_bg2.png", {140, 90, 1, 1}, size, framePlace, 1, OfficeTag::PopupFrame);
        drawSprite(frame, ornament, {.x = size.width - 28, .y = size.height - 28});
        return frame;
    }
    if (style == PopupStyle::Lined) {
        Node* frame = drawPanel(layer, "ui_popup_down_frame.png", {200, 100, 100, 100}, size, framePlace, 1,
                                OfficeTag::PopupFrame);
        drawLining(frame);
        return frame;
    }
    Node* box =
        drawMakeBox2(layer, whole(size.width), whole(size.height), "", 0, 25, std::move(close), closeTag, Panel::No);
    // The ornament is mirrored into two opposite corners: in a box of 845 by 548 at (27, 522) and
    // (819, 26). A Plain box falls through without any.
    if (style == PopupStyle::Ornamented) {
        drawSprite(box, ornament, {.x = 27, .y = box->height() - 26, .z = OfficeZ::Panel})->setFlipX(true);
        drawSprite(box, ornament, {.x = box->width() - 26, .y = 26, .z = OfficeZ::Panel})->setFlipY(true);
    }
    return box;
}

Node* setBottomPopupContent(Node* frame, std::string_view titlePicture, std::string_view description,
                            MenuItem::Function close, int closeTag) {
    if (!frame) return nullptr;
    // The old content goes first, so that the tag names one node only.
    frame->removeChildByTag(OfficeTag::PopupContent);
    auto content = Node::create();
    // With the offset of 29 this leaves 28 free on the right: in a frame 865 wide the content runs
    // from 29 to 837.
    content->setContentSize({frame->width() - 57, frame->height() - 26});
    content->setPosition(29, 0);
    frame->addChild(content, 1, OfficeTag::PopupContent);

    drawSprite(content, titlePicture, {.x = -3, .y = content->height(), .anchor = {0, 0.3f}});
    Label* text = _putStr(content, 20, content->height() - 4, description, descriptionStyle);
    text->setAnchor(Anchor::topLeft);
    text->setName("Description");

    // The upper right corner holds either the button or, when there is nothing to call, the
    // ornament. Both hang on the frame, not in the content.
    if (close)
        SetButton(frame, "ui_waroffice_popup_close.png", std::move(close),
                  {.name = "CloseButton",
                   .x = frame->width() - 22.2f,
                   .y = frame->height() - 23.5f,
                   .z = OfficeZ::Button,
                   .tag = closeTag,
                   .press = Press::Grow});
    else
        drawSprite(frame, ornament,
                   {.x = whole(frame->width() + 10), .y = whole(frame->height() + 11), .anchor = Anchor::topRight});
    return frame;
}

// Places are counted from the lower left corner of the first ornament, so moving or removing that
// one takes the whole box along. The size is that of the background; the ornaments reach a little
// beyond it.
Node* drawDecoBox(Node* parent, Vec2 corner, Size size) {
    constexpr std::string_view cornerPicture = "ui_army_deco01.png";
    Sprite* box = drawSprite(parent, cornerPicture,
                             {.x = corner.x, .y = corner.y, .z = OfficeZ::Panel, .anchor = Anchor::topLeft});
    float top = box->height();
    drawSprite(box, cornerPicture, {.x = size.width + 14, .y = top, .z = OfficeZ::Title, .anchor = Anchor::topRight})
        ->setFlipX(true);

    auto hang = [&](std::string_view picture, Size extent, Vec2 place, int z) {
        drawPanel(box, picture, {}, extent, place, z)->setAnchor(Anchor::topLeft);
    };
    hang("ui_armyList_bg.png", size, {5, top - 7}, -2);
    // The side strips end level with the background. At a height of 300 they start 72 below the
    // top and are 235 long, which makes 307, as do the background's 7 + 300.
    for (float x : {2.0f, size.width - 2}) hang("ui_army_deco03.png", {14, size.height - 65}, {x, top - 72}, -1);
    hang("ui_army_deco02.png", {size.width - 70, 15}, {42, top - 3}, -1);
    return box;
}
