/*
 * Builds picture buttons and framed pop-ups. Both forms of SetButton end in addButton, which names
 * the item and wraps it in a menu. A pop-up starts with drawPopupLayer, on which drawMakePopup
 * puts the box, frame, title, panel and close button; drawPopup uses both for a message. The parts
 * carry PopupPart tags, by which other code finds them again.
 */
#include "Classes/common/drawing/Buttons.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Log.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

// ---- Buttons

namespace {

constexpr int closeZ = 5003;
constexpr Color3 disabledTint{183, 156, 129};

/// Around its middle: a button's face stands with its lower left corner at its position.
void growInPlace(Node* face) {
    // A face 200 points wide at scale 1 gains 20 on its right, so moving it 10 to the left keeps
    // its middle in place.
    face->setScale(face->scale().x * 1.1f, face->scale().y * 1.1f);
    face->setPosition(face->position() - Vec2{face->width(), face->height()} * 0.05f);
}

// Growing and light change the pressed face alone, but UpsideDown flips both, so that the picture
// doesn't turn over under the finger. Press::Nothing matches no branch and leaves two equal faces.
void applyPress(Press press, Sprite* normal, Sprite* pressed) {
    if (press == Press::Grow || press == Press::GrowAndLight) growInPlace(pressed);
    if (press == Press::Light || press == Press::GrowAndLight || press == Press::UpsideDown)
        pressed->setBlend(Blend::additive());
    if (press == Press::UpsideDown) {
        normal->setFlipY(true);
        pressed->setFlipY(true);
    }
}

// Each state needs a sprite of its own, since applyPress alters them separately. There is no
// disabled face.
RefPtr<MenuItemSprite> itemOf(std::string_view picture, Press press, MenuItem::Function function) {
    RefPtr<EffSprite> normal = GetSprite(picture), pressed = GetSprite(picture);
    applyPress(press, normal, pressed);
    return MenuItemSprite::create(normal, pressed, nullptr, std::move(function));
}

}  // namespace

MenuItemSprite* addButton(Node* parent, const RefPtr<MenuItemSprite>& item, const ButtonPlace& place) {
    expect(!place.name.empty(), "a button has no name");
    item->setName(place.name);
    item->setTag(place.tag);
    auto menu = Menu::create({item});
    if (!parent) return item;
    Vec2 middle = parent->contentSize().middle();
    // Each coordinate is resolved by itself: with x = 40 and y left at `center`, a parent 300 high
    // gets the menu at (40, 150).
    menu->setPosition(place.x.points == center ? middle.x : place.x.points,
                      place.y.points == center ? middle.y : place.y.points);
    parent->addChild(menu, place.z, place.tag);
    return item;
}

MenuItemSprite* SetButton(Node* parent, const ButtonPicture& picture, MenuItem::Function function,
                          const ButtonPlace& place) {
    MenuItemSprite* button = addButton(parent, itemOf(picture.face, place.press, std::move(function)), place);
    // The words hang on the item and not on a face, so they stay when the faces change places.
    if (!picture.words.empty()) drawSprite(button, picture.words);
    return button;
}

MenuItemSprite* SetButton(Node* parent, Node* normal, Node* selected, Node* disabled, MenuItem::Function function,
                          const ButtonPlace& place) {
    ButtonPlace at = place;
    // Only both zeros together mean the middle; (0, 50) is taken as it stands.
    if (at.x.points == 0 && at.y.points == 0) at.x = at.y = center;
    return addButton(parent, MenuItemSprite::create(normal, selected, disabled, std::move(function)), at);
}

RefPtr<MenuItemSprite> GetButtonImage(std::string_view picture, MenuItem::Function function, std::string_view name) {
    RefPtr<MenuItemSprite> item = itemOf(picture, Press::Grow, std::move(function));
    item->setName(name);
    return item;
}

void changeButtonImage(MenuItemSprite* item, std::string_view picture) {
    RefPtr<EffSprite> normal = GetSprite(picture), pressed = GetSprite(picture), disabled = GetSprite(picture);
    // A sprite without a frame means that the picture wasn't found; the button then keeps its old
    // faces.
    if (!item || !normal->frame()) return;
    // Whatever Press the button was made with, from now on it grows while it is held.
    growInPlace(pressed);
    disabled->setGray();
    disabled->setOpacity(192);
    item->setNormalImage(normal);
    item->setSelectedImage(pressed);
    item->setDisabledImage(disabled);
}

// The tint and the grey go onto the normal face itself, and enabling the item doesn't take them
// off. changeButtonImage replaces that face, but doesn't enable the item.
void drawDisableBtn(MenuItemSprite* item) {
    if (!item) return;
    item->setEnabled(false);
    Node* face = item->normalImage();
    face->setColor(disabledTint);
    face->setOpacity(212);
    setGray(face);
}

void drawCooldown(Node* button, std::string_view picture, std::string_view name, int seconds, int (*remaining)(),
                  Callback<void()> over) {
    Sprite* dark = drawSprite(nullptr, picture);
    dark->setColor({0, 0, 0});
    dark->setOpacity(128);
    auto shade = ProgressPicture::create(dark);
    shade->setReversed(true);
    drawSprite(button, shade, {.name = name, .z = 99});
    // The clock belongs to the shade, so it holds a bare pointer: a counted one would be a cycle
    // that keeps the shade alive.
    shade->schedule("clock", 0, [shade = shade.get(), seconds, remaining, over = std::move(over)] {
        const int left = remaining();
        shade->setPercent(_percentf(seconds, left));
        if (left > 0) return;
        shade->removeFromParent();
        over();
    });
}

// ---- Pop-ups

namespace {

constexpr Rect innerMiddle{35, 35, 1, 1};
constexpr Rect frameMiddle{145, 228, 1, 1};
constexpr Rect panelMiddle{300, 232, 1, 1};
constexpr Vec2 screenMiddle{Director::width / 2, Director::height / 2};

/// The title on its plate, whose ornament lies `rise` points above its middle. None without a title.
Label* drawTitle(Node* parent, std::string_view title, int x, int y, Vec2 anchor, int rise) {
    // The size counts bytes: a single ASCII letter gets no plate, while one Hangul syllable, three
    // bytes in UTF-8, does. Callers must expect null.
    if (title.size() < 2) return nullptr;
    Sprite* plate = drawSprite(parent, "ui_popup_c.png", {.x = x, .y = y, .tag = PopupPart::Plate, .anchor = anchor});
    drawSprite(plate, "ui_popup_c_frame.png",
               {.x = whole(plate->width() / 2 + 4), .y = whole(plate->height() / 2) + rise});
    Label* label =
        _putStrShadow(plate, 24, 28, title, {.size = 42, .outline = {77, 65, 31}, .kerning = 5, .align = Align::Left},
                      PopupPart::Title);
    label->setShadow({64, 64, 64, 64}, {1, -2});
    return label;
}

}  // namespace

// On a frame of 710 by 462 the two pictures stand at (717, 413) and (725, 407). Only the second
// carries the tag.
void drawPopupTabs(Node* frame) {
    int right = whole(frame->width()), top = whole(frame->height());
    drawSprite(frame, "ui_popup_in_tab.png", {.x = right + 7, .y = top - 49});
    drawSprite(frame, "ui_popup_a_tab.png", {.x = right + 15, .y = top - 55, .tag = PopupPart::Tab});
}

MenuItemSprite* drawPopupClose(Node* frame, MenuItem::Function close, int tag, float distance) {
    return SetButton(
        frame, "ui_popup_close.png", std::move(close),
        {.name = "CloseButton", .x = frame->width() + distance, .y = frame->height() - 38, .z = closeZ, .tag = tag});
}

Node* drawPopupLayer(Node* parent, int tag, uint8_t dim) {
    auto layer = ColorLayer::create({0, 0, 0, 0});
    parent->addChild(layer, popupZ, tag);
    layer->setTouchEnabled(true);
    layer->setScale(0);
    // The layer starts clear and at scale 0. BackOut carries it a little past full size before it
    // settles, and whatever is drawn on it meanwhile grows along.
    layer->run(act::together({act::ease(Ease::BackOut, act::scaleTo(0.3f, 1)), act::fadeTo(0.3f, dim)}));
    return layer;
}

// Answers the whole layer, not the inner box as drawMakePopup does, so removing the answer takes
// the darkness away too.
Node* getMakePopup(Node* parent, int width, int height, std::string_view title, int tag, int offsetX, int offsetY,
                   MenuItem::Function close, uint8_t dim) {
    Node* layer = drawPopupLayer(parent, tag, dim);
    drawMakePopup(layer, width, height, title, offsetX, offsetY, std::move(close), 0, Panel::Yes);
    return layer;
}

Node* drawMakePopup(Node* layer, int width, int height, std::string_view title, int offsetX, int offsetY,
                    MenuItem::Function close, int closeTag, Panel panel) {
    auto w = static_cast<float>(width), h = static_cast<float>(height);
    // With an offset of 0 the middle lies 30 points below the screen's; drawPopup passes 10 and so
    // ends up 20 below.
    Vec2 middle = screenMiddle + Vec2{static_cast<float>(offsetX), static_cast<float>(offsetY - 30)};
    // For 680 by 436 the inner box is 679 by 435, the frame 710 by 462 and the panel 675 by 429.
    Node* inner = drawPanel(layer, "ui_popup_in.png", innerMiddle, {w - 1, h - 1}, middle);
    Node* frame = drawPanel(layer, "ui_popup_a.png", frameMiddle, {w + 30, h + 26}, middle, 0, PopupPart::Frame);
    // Without a panel the tabs are drawn even if nothing closes the frame; drawMakeBox2 goes by
    // `close` alone.
    if (close || panel == Panel::No) drawPopupTabs(frame);
    if (Label* label = drawTitle(frame, title, 44, whole(frame->height()) - 17, {0, 0}, 8))
        scaleToFont(label, label->parent()->width() - 40);
    if (panel == Panel::Yes)
        drawPanel(layer, "ui_popup_b.png", panelMiddle, {w - 5, h - 7}, middle, 0, PopupPart::Panel);
    // `close` is moved away here, so every test of it has to come before.
    if (close) drawPopupClose(frame, std::move(close), closeTag);
    return inner;
}

Node* drawMakeBox2(Node* parent, int width, int height, std::string_view title, int offsetX, int offsetY,
                   MenuItem::Function close, int closeTag, Panel panel) {
    int boxHeight = height - 15;
    auto w = static_cast<float>(width), h = static_cast<float>(boxHeight);
    Vec2 middle = placeOn(parent, center, center) + Vec2{static_cast<float>(offsetX), static_cast<float>(offsetY - 15)};
    Node* inner = drawPanel(parent, "ui_popup_in.png", innerMiddle, {w + 20, h - 45}, middle - Vec2{0, 4});
    // Here the frame is a child of the inner box, not its sibling: look for PopupPart::Frame under
    // the answer, not under `parent`.
    Node* frame = drawPanel(inner, "ui_popup_a.png", frameMiddle, {w + 50, h - 17}, inner->contentSize().middle(), 0,
                            PopupPart::Frame);
    if (close) drawPopupTabs(frame);
    // The title hangs on the parent and starts 40 points inside the frame's left edge: with the
    // middle at 400 and a frame 650 wide, at 115. It isn't scaled to fit.
    drawTitle(parent, title, whole(middle.x - frame->width() / 2 + 40), whole(middle.y) + boxHeight / 2, {0, 0.5f}, 10);
    if (panel == Panel::Yes)
        drawPanel(parent, "ui_popup_b.png", panelMiddle, {w + 16, h - 52}, middle - Vec2{0, 6}, 0, PopupPart::Panel);
    if (close) drawPopupClose(frame, std::move(close), closeTag, 40);
    return inner;
}

// For 200 by 100 the panels measure 217.5 by 90, 275 by 135 and 210 by 80.
Node* drawMakeBox(Node* parent, float width, float height, float x, float y) {
    drawPanel(parent, "ui_popup_in.png", {}, {width + 17.5f, height - 10}, {x, y - 5});
    drawPanel(parent, "ui_popup_s_frame.png", {}, {width + 75, height + 35}, {x, y - 5});
    return drawPanel(parent, "ui_popup_s_in.png", {190, 35, 1, 1}, {width + 10, height - 20}, {x + 2, y - 6});
}

void drawPopup(Node* parent, MenuItem::Function ok, MenuItem::Function cancel, std::string_view message) {
    // Two pop-ups under one parent would share popupTag, and closePopup couldn't tell them apart.
    closePopup(parent);
    Node* popup = getMakePopup(parent, 680, 436, "", popupTag, 0, 10, {}, 192);
    Node* box = drawPlainBox(popup, {568, 160}, screenMiddle + Vec2{0, 5});
    _putStrRect(box, whole(box->width() / 2), whole(box->height() / 2 + 5), message, Style::onPaper,
                {.width = 480, .height = 170});

    auto [x, y] = screenMiddle;
    // With `ok` it is a question with two buttons. Without it the single OKButton runs `cancel`
    // and stands lower, 132 points below the middle instead of 54. Neither button closes the
    // pop-up by itself; the functions passed in have to call closePopup.
    bool asks = static_cast<bool>(ok);
    if (asks)
        SetButton(popup, "popup_btnBG.png", cancel, {.name = "CancelButton", .x = x + 183, .y = y + 78, .z = frontZ});
    SetButton(popup, {"ui_btn_common_pop_bg04.png", "popup-txt-yes.png"}, asks ? std::move(ok) : std::move(cancel),
              {.name = "OKButton", .x = x, .y = asks ? y - 54 : y - 132, .z = frontZ});
    game().PlayEffect(Effect::Close);
}

void closePopup(Node* parent) { parent->removeChildByTag(popupTag); }
