#include "Classes/common/drawing/Drawing.h"

#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/draw/RenderTarget.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"

// ---- Pictures

Vec2 placeOn(const Node* parent, int x, int y) {
    if (!parent) return {};
    auto onAxis = [](int at, float side) { return static_cast<float>(at == center ? static_cast<int>(side / 2) : at); };
    return {onAxis(x, parent->width()), onAxis(y, parent->height())};
}

RefPtr<SpriteFrame> GetPicture(std::string_view picture) {
    if (SpriteFrame* frame = Pictures::frame(picture)) return frame;
    RefPtr<SpriteFrame> file = Pictures::picture(picture);
    if (file) CGlobalData::getInstance()->addSpriteCache(picture);
    return file;
}

RefPtr<EffSprite> GetSprite(std::string_view picture) { return EffSprite::createWithSpriteFrame(GetPicture(picture)); }

void drawSprite(Node* parent, Node* node, int x, int y, int z, float scale, int tag, Vec2 anchor) {
    if (!parent || !node) return;
    node->setAnchor(anchor);
    node->setPosition(placeOn(parent, x, y));
    node->setScale(scale);
    parent->addChild(node, z, tag);
}

Sprite* drawSprite(Node* parent, std::string_view picture, int x, int y, int z, float scale, int tag, Vec2 anchor) {
    if (!parent) return nullptr;
    RefPtr<Sprite> sprite = Sprite::withFrame(GetPicture(picture));
    drawSprite(parent, sprite, x, y, z, scale, tag, anchor);
    return sprite;
}

EffSprite* drawEffSprite(Node* parent, std::string_view picture, int x, int y, int z, float scale, int tag,
                         Vec2 anchor) {
    if (!parent) return nullptr;
    RefPtr<EffSprite> sprite = GetSprite(picture);
    drawSprite(parent, sprite, x, y, z, scale, tag, anchor);
    return sprite;
}

NineSlice* drawPanel(Node* parent, std::string_view picture, Rect middle, Size size, Vec2 position, int z, int tag) {
    RefPtr<NineSlice> panel = NineSlice::create(picture, middle);
    if (!panel) panel = make<NineSlice>();
    Size own = panel->naturalSize();
    panel->setContentSize({size.width > 0 ? size.width : own.width, size.height > 0 ? size.height : own.height});
    panel->setPosition(position);
    if (parent) parent->addChild(panel, z, tag);
    return panel;
}

RefPtr<Sprite> drawSpriteTex(RenderTarget* target, std::string_view picture, float x, float y, float scale,
                             Vec2 anchor) {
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

Vec2 anchorFor(Align align) { return {spaceBefore(align), 0.5f}; }

RefPtr<Label> textOf(std::string_view text, int fontSize, Color4 color, Align align, Size box = {},
                     AlignV alignV = AlignV::Center) {
    auto label =
        Label::create(text, CLocalizable::getInstance()->font(), static_cast<float>(fontSize), box, align, alignV);
    label->setTextColor(color);
    return label;
}

Label* addText(Node* parent, const RefPtr<Label>& label, Vec2 position, int tag) {
    label->setAnchor(anchorFor(label->align()));
    label->setPosition(position);
    if (parent) parent->addChild(label, tag, tag);
    return label;
}

/// Outlined letters need the outline's room between them; the kerning takes from that.
void setOutline(Label* label, Color4 color, int width, int kerning) {
    label->setOutline(color, width);
    label->setLetterSpacing(static_cast<float>(2 * width - kerning));
}

bool hasLongWords(Language language) { return language != Language::Korean && language != Language::SimplifiedChinese; }

RefPtr<Label> systemTextOf(std::string_view text, int fontSize, Color4 color, Align align) {
    auto label = Label::create(text, "", static_cast<float>(fontSize), {}, align, AlignV::Center);
    label->setTextColor(color);
    return label;
}

}  // namespace

Label* _putStr(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Align align, int tag) {
    return addText(parent, textOf(text, fontSize, color, align), placeOn(parent, x, y), tag);
}

Label* _putStrShadow(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Color4 outline,
                     int kerning, Align align, int tag, int outlineWidth) {
    Label* label = _putStr(parent, x, y, text, fontSize, color, align, tag);
    setOutline(label, outline, outlineWidth, kerning);
    return label;
}

Label* _putStrGlow(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Color4 glow,
                   Align align, int tag) {
    Label* label = _putStr(parent, x, y, text, fontSize, color, align, tag);
    if (x != center || y != center) label->setPosition(static_cast<float>(x), static_cast<float>(y));
    label->setGlow(glow);
    return label;
}

Label* _putTextScale(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Align align,
                     int tag, float maxWidth) {
    Label* label = _putStr(parent, x, y, text, fontSize, color, align, tag);
    scaleToFont(label, maxWidth);
    return label;
}

Label* _putText(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Align align, int tag,
                int shrink, Size box, int kerning, int lift) {
    Vec2 position = placeOn(parent, x, y);
    bool shrinks = hasLongWords(CLocalizable::getInstance()->language());
    if (shrinks) {
        box.width -= 10;
        fontSize -= shrink;
        position.y += static_cast<float>(lift);
    }
    RefPtr<Label> label = textOf(text, fontSize, color, align, box);
    label->setLetterSpacing(static_cast<float>(-kerning));
    if (shrinks && shrink >= 1) label->setLineHeight(static_cast<float>(fontSize - shrink / 2));
    return addText(parent, label, position, tag);
}

Label* _putTextShadow(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Color4 outline,
                      int kerning, Align align, int tag, int outlineWidth, int shrink, Size box, int lift) {
    Label* label = _putText(parent, x, y, text, fontSize, color, align, tag, shrink, box, 0, lift);
    setOutline(label, outline, outlineWidth, kerning);
    return label;
}

Label* _putStrRect(Node* parent, int x, int y, std::string_view text, int fontSize, Size box, Color4 color, Align align,
                   int tag, AlignV alignV) {
    return addText(parent, textOf(text, fontSize, color, align, box, alignV), placeOn(parent, x, y), tag);
}

RichText* _putStrRich(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Size box,
                      Align align, int tag) {
    auto label =
        RichText::create(text, CLocalizable::getInstance()->font(), static_cast<float>(fontSize), color, box, align);
    label->setAnchor(anchorFor(align));
    label->setPosition(static_cast<float>(x), static_cast<float>(y));
    if (parent) parent->addChild(label, tag, tag);
    return label;
}

void _putStrFont(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Align align, int tag) {
    addText(parent, systemTextOf(text, fontSize, color, align), placeOn(parent, x, y), tag);
}

void _putStrFontShadow(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Color4 outline,
                       Align align, int tag, int outlineWidth) {
    RefPtr<Label> label = systemTextOf(text, fontSize, color, align);
    label->setOutline(outline, outlineWidth);
    addText(parent, label, placeOn(parent, x, y), tag);
}

void scaleToFont(Label* label, float maxWidth) {
    if (maxWidth > 0 && label->width() > maxWidth) label->setScale(maxWidth / label->width());
}

void scaleToUIText(TextWidget* text, Size box, float lineStep) {
    if (box.width >= text->width()) return;
    text->setArea(box);
    Label* label = text->label();
    label->setLineHeight(label->lineHeight() - lineStep);
    text->setPosition(text->position() - Vec2{0, lineStep});
}
