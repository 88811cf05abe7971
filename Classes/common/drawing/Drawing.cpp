/*
 * Builds sprites, clipped windows, panels and labels from a picture name or a text plus a small
 * description, and hangs them on a parent. Pictures are looked up through `GetPicture`, and most
 * positions go through `placeOn`, which turns the `center` marker into half of the parent's side.
 * The text functions are layers over two helpers: `textOf` makes the label and `addText` places
 * it. The variants change the style first or adjust the finished label afterwards. Positions are
 * computed once, from the parent's size at the time of the call, so a parent should have its size
 * before anything is drawn on it.
 */
#include "Classes/common/drawing/Drawing.h"

#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/RenderTarget.h"
#include "engine/scene/Director.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"

// The kit's own screen constants must agree with the director's, or places computed from one would
// not fit the screen of the other. A mismatch stops the build.
static_assert(Width == Director::width && Height == Director::height);

// ---- Pictures

Vec2 placeOn(const Node* parent, Coordinate x, Coordinate y) {
    // Without a parent there is no side to halve, so the given coordinates are dropped as well and
    // the result is the origin. With a parent 640 wide, `center` as x gives 320, while a plain 30
    // stays 30.
    if (!parent) return {};
    auto onAxis = [](float at, float side) { return at == center ? static_cast<float>(whole(side / 2)) : at; };
    return {onAxis(x.points, parent->width()), onAxis(y.points, parent->height())};
}

RefPtr<SpriteFrame> GetPicture(std::string_view picture) {
    if (SpriteFrame* frame = Pictures::frame(picture)) return frame;
    RefPtr<SpriteFrame> file = Pictures::picture(picture);
    // Only a picture that came from a file is registered here. A sheet's frame has already been
    // returned above, and a file that failed to load is not registered.
    if (file) game().addSpriteCache(picture);
    return file;
}

RefPtr<EffSprite> GetSprite(std::string_view picture) {
    RefPtr<EffSprite> sprite = EffSprite::createWithSpriteFrame(GetPicture(picture));
    // The empty sprite lets callers use the result without a null check. Whoever must know whether
    // the picture exists asks for its `frame()`, as `_drawGage` and `addSlotAnimate` do.
    return sprite ? sprite : make<EffSprite>();
}

void drawSprite(Node* parent, Node* node, const Place& place) {
    if (!parent || !node) return;
    // An empty name in the place leaves a name that the node already has.
    if (!place.name.empty()) node->setName(place.name);
    node->setAnchor(place.anchor);
    node->setPosition(placeOn(parent, place.x, place.y));
    node->setScale(place.scale);
    parent->addChild(node, place.z, place.tag);
}

Sprite* drawSprite(Node* parent, std::string_view picture, const Place& place) {
    RefPtr<Sprite> sprite = Sprite::withFrame(GetPicture(picture));
    if (!sprite) sprite = Sprite::create();
    drawSprite(parent, sprite, place);
    return sprite;
}

EffSprite* drawEffSprite(Node* parent, std::string_view picture, const Place& place) {
    RefPtr<EffSprite> sprite = GetSprite(picture);
    drawSprite(parent, sprite, place);
    return sprite;
}

Node* drawWindow(Node* parent, std::string_view picture, const Place& place, float alphaThreshold) {
    // The picture serves as the stencil and is not a child of the window. What is to be seen has
    // to be added to the returned node.
    auto window = ClippingNode::create(Sprite::withFrame(GetPicture(picture)));
    window->setAlphaThreshold(alphaThreshold);
    drawSprite(parent, window, place);
    return window;
}

NineSlice* drawPanel(Node* parent, std::string_view picture, Rect middle, Size size, Vec2 position, int z, int tag) {
    RefPtr<NineSlice> panel = NineSlice::create(picture, middle);
    if (!panel) panel = make<NineSlice>();
    Size own = panel->naturalSize();
    // Each side falls back by itself: a size of {200, 0} gives a panel 200 wide and as high as the
    // picture. The position is taken as it is, without `placeOn`, so `center` has no meaning here.
    panel->setContentSize({size.width > 0 ? size.width : own.width, size.height > 0 ? size.height : own.height});
    panel->setPosition(position);
    if (parent) parent->addChild(panel, z, tag);
    return panel;
}

Node* drawPlainBox(Node* parent, Size size, Vec2 position, Color3 color, int z) {
    // Only the 2 by 2 piece that starts at (14, 14) stretches, which keeps the round corners in
    // shape at any size.
    Node* box = drawPanel(parent, "UI_Box_white.png", {14, 14, 2, 2}, size, position, z);
    box->setColor(color);
    return box;
}

RefPtr<Sprite> drawSpriteTex(RenderTarget* target, std::string_view picture, float x, float y, float scale,
                             Vec2 anchor) {
    // This asks for the picture directly instead of through `GetPicture`, so sheet frames are not
    // tried first and the file is not registered with the game's sprite cache. No parent will hold
    // the sprite, hence the counted reference as the result.
    RefPtr<Sprite> sprite = Sprite::withFrame(Pictures::picture(picture));
    if (!sprite) return nullptr;
    sprite->setAnchor(anchor);
    sprite->setPosition(x, y);
    sprite->setScale(scale);
    target->add(sprite);
    return sprite;
}

// ---- Texts

namespace {

// The anchor follows the alignment, so the x given to a text is the point that it is aligned to,
// while 0.5 centres it on y.
Vec2 anchorFor(Align align) { return {spaceBefore(align), 0.5f}; }

Size sizeOf(const TextBox& box) { return {box.width.points, box.height.points}; }
// An outline colour with an alpha of 0 means that there is no outline.
bool isOutlined(const TextStyle& style) { return style.outline.a > 0; }

// Works on its own copy of the style. An outline that the style already has keeps its colour, and
// the width is left alone in either case.
TextStyle outlined(TextStyle style) {
    if (!isOutlined(style)) style.outline = black;
    return style;
}

RefPtr<Label> textOf(std::string_view text, std::string_view font, const TextStyle& style, const TextBox& box) {
    auto label = Label::create(text, font, static_cast<float>(style.size), sizeOf(box), style.align, box.alignV);
    label->setTextColor(style.color);
    if (isOutlined(style)) label->setOutline(style.outline, style.outlineWidth);
    label->setAnchor(anchorFor(style.align));
    return label;
}

Label* addText(Node* parent, const RefPtr<Label>& label, Coordinate x, Coordinate y, int tag) {
    label->setPosition(placeOn(parent, x, y));
    if (parent) parent->addChild(label, tag, tag);
    return label;
}

}  // namespace

Label* _putStrRect(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                   const TextBox& box, int tag) {
    // With an outline 2 wide and a kerning of 4 the spacing below is 2 * 2 - 4 = 0; without an
    // outline the same kerning gives -4 and pulls the letters together.
    RefPtr<Label> label = textOf(text, CLocalizable::getInstance()->font(), style, box);
    // Outlined letters need the outline's room between them; the kerning takes from that.
    label->setLetterSpacing(static_cast<float>((isOutlined(style) ? 2 * style.outlineWidth : 0) - style.kerning));
    return addText(parent, label, x, y, tag);
}

Label* _putStr(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style, int tag) {
    return _putStrRect(parent, x, y, text, style, {}, tag);
}

Label* _putStrShadow(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style, int tag) {
    return _putStr(parent, x, y, text, outlined(style), tag);
}

Label* _putStrGlow(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style, Color4 glow,
                   int tag) {
    Label* label = _putStr(parent, x, y, text, style, tag);
    // `_putStr` has already resolved `center` for each axis. Unless both are `center`, the raw
    // numbers replace that result, so a single `center` ends up as its bare marker value.
    if (x.points != center || y.points != center) label->setPosition(x.points, y.points);
    label->setGlow(glow);
    return label;
}

Label* _putTextScale(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                     float maxWidth, int tag) {
    Label* label = _putStr(parent, x, y, text, style, tag);
    scaleToFont(label, maxWidth);
    return label;
}

Label* _putText(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                const TextBox& box, int tag) {
    if (!hasLongWords()) return _putStrRect(parent, x, y, text, style, box, tag);
    // A size of 20 with a shrink of 4 becomes 16, and the line height further down becomes 16 - 4
    // / 2 = 14. The division is between integers, so a shrink of 1 takes nothing more off the
    // lines.
    int size = style.size - box.shrink;
    TextBox narrower = box;
    narrower.width.points -= 10;
    Label* label = _putStrRect(parent, x, y, text, style.sized(size), narrower, tag);
    // The lift is added to the place that `_putStrRect` has worked out, so `center` still counts
    // here.
    label->setPosition(label->position() + Vec2{0, static_cast<float>(box.lift)});
    if (box.shrink >= 1) label->setLineHeight(static_cast<float>(size - box.shrink / 2));
    return label;
}

Label* _putTextShadow(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                      const TextBox& box, int tag) {
    return _putText(parent, x, y, text, outlined(style), box, tag);
}

RichText* _putStrRich(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                      const TextBox& box, int tag) {
    auto label = RichText::create(text, CLocalizable::getInstance()->font(), static_cast<float>(style.size),
                                  style.color, sizeOf(box), style.align);
    label->setAnchor(anchorFor(style.align));
    label->setPosition(x.points, y.points);
    if (parent) parent->addChild(label, tag, tag);
    return label;
}

Label* _putStrFont(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style, int tag) {
    return addText(parent, textOf(text, "", style, {}), x, y, tag);
}

Label* _putStrFontShadow(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                         int tag) {
    return _putStrFont(parent, x, y, text, outlined(style), tag);
}

void scaleToFont(Label* label, float maxWidth) {
    // A label 250 wide with 200 allowed gets a scale of 0.8. A text that fits is left as it is, so
    // a label shrunk earlier does not grow back when it is given a shorter text.
    if (maxWidth > 0 && label->width() > maxWidth) label->setScale(maxWidth / label->width());
}

void scaleToUIText(TextWidget* text, Size box, float lineStep) {
    if (box.width >= text->width()) return;
    text->setArea(box);
    Label* label = text->label();
    // The line height is lowered from its present value and the widget moves down by the same
    // step. Both changes add up if the function gets this far again for the same text.
    label->setLineHeight(label->lineHeight() - lineStep);
    text->setPosition(text->position() - Vec2{0, lineStep});
}
