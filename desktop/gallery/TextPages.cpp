/*
 * Builds two pages that test how text is set: plain labels with effects, boxes and fitting, then
 * marked-up text, mixed blocks and edit boxes. Nearly all samples go through one helper, which
 * places the text and lays a dark frame behind it, so that wrapping, alignment and shrinking can
 * be judged against the area used. The frame is measured once, so whatever changes a text's size
 * has to come before that helper.
 */
#include "desktop/gallery/Pages.h"
#include "engine/draw/Shapes.h"
#include "engine/text/RichText.h"
#include "engine/ui/EditBox.h"

namespace {

/// Shows the area that a text is set in.
void addFrame(Node* page, const Node* text) {
    // The bounding box is in the parent's coordinates and takes in anchor, position, scale and
    // rotation, so the frame belongs on the same parent. It does not follow later changes of the
    // text.
    auto frame = ColorLayer::create({0, 0, 0, 60}, text->boundingBox().size());
    frame->setPosition(text->boundingBox().origin());
    page->addChild(frame, -1);
}

// Anchor and position are set before the frame is measured, as both move the box. The default
// anchor is the middle of the left edge; {0, 1} hangs a text from its top left corner.
template <class T>
T* put(Node* page, const RefPtr<T>& text, Vec2 position, Vec2 anchor = {0, 0.5f}) {
    text->setAnchor(anchor);
    text->setPosition(position);
    page->addChild(text);
    addFrame(page, text);
    return text;
}

}  // namespace

RefPtr<Layer> textPage() {
    auto page = Layer::create();
    float y = 640;
    // A row moves down by its letter size plus 22, so the rows stand at 640, 606, 568, 526 and
    // 476. The one string mixes Latin, Korean and Chinese letters.
    for (float size : {12.0f, 16.0f, 20.0f, 28.0f, 40.0f}) {
        put(page, Label::create("Village 1,234 Gold – Angriff! 마을 회관 村庄 城", "", size), {30, y});
        y -= size + 22;
    }

    // Effects lie behind all letters: shadow, glow, outline.
    auto outlined = put(page, Label::create("Outline", "", 48), {30, 390});
    outlined->setOutline({70, 30, 10}, 3);
    auto shadowed = put(page, Label::create("Shadow", "", 48), {270, 390});
    shadowed->setShadow({0, 0, 0, 160}, {3, -3});
    auto glowing = put(page, Label::create("Glow", "", 48), {510, 390});
    glowing->setGlow({255, 210, 60});
    auto thin = put(page, Label::create("Fine outline 12345", "", 20), {690, 390});
    thin->setOutline({69, 29, 3}, 2);

    // A box wraps and aligns; height 0 grows with the text.
    const char* story = "The northern gate has fallen, my lord. Shall we send the knights?";
    // With the anchor at the top, boxes of different heights line up at y 330.
    put(page, Label::create(story, "", 20, {240, 0}), {30, 330}, {0, 1});
    put(page, Label::create(story, "", 20, {240, 160}, Align::Center, AlignV::Center), {300, 330}, {0, 1});
    put(page, Label::create(story, "", 20, {240, 160}, Align::Right, AlignV::Bottom), {570, 330}, {0, 1});
    auto shrunk = Label::create(story, "", 32, {240, 80}, Align::Center, AlignV::Center);
    shrunk->setShrinksToFit(true);
    put(page, shrunk, {840, 330}, {0, 1});
    // Chinese has no spaces between words, so lines have to break between characters.
    put(page, Label::create("城门已经失守。要派骑士去吗？他们已经准备好了。", "", 20, {150, 0}), {1110, 330}, {0, 1});

    // Fitting: the whole text smaller, or its letters closer.
    auto scaled = Label::create("A very long village name", "", 32);
    scaled->shrinkToWidth(240);
    put(page, scaled, {30, 120});
    auto tight = Label::create("Letters closer together", "", 28);
    // Closer letters make the text narrower, so this too comes before the frame is measured.
    tight->setLetterSpacing(-2);
    put(page, tight, {570, 120});

    // The node's colour and opacity multiply with the text's own.
    auto tinted = put(page, Label::create("Tinted, half seen", "", 28), {900, 120});
    tinted->setTextColor({255, 200, 120});
    tinted->setOpacity(128);
    auto turned = Label::create("Turned", "", 28);
    turned->setRotation(-20);
    put(page, turned, {1130, 560}, {0.5f, 0.5f});
    auto larger = Label::create("Scaled up, still sharp", "", 16);
    // The letters appear at a size of 40, 16 times 2.5.
    larger->setScale(2.5f);
    put(page, larger, {30, 50});
    return page;
}

RefPtr<Layer> richTextPage() {
    auto page = Layer::create();

    // Tries nested tags, closed from the inside out, and colours with and without 0x, whose last
    // two digits are the alpha.
    put(page,
        RichText::create(
            "Upgrade the <color=ff8040ff>castle</color> to level <size=40><color=0x60ff60ff>12</color></size> "
            "for <color=ffd040ff>1,500 gold</color>? <u>All</u> <outline=2=402000ff>builders</outline> are "
            "<shadow>free</shadow>.",
            "", 24, {255, 255, 255}, {420, 0}),
        {30, 640}, {0, 1});
    put(page,
        RichText::create("Lv.4   >   <color=DC1B00FF>Lv.5</color>\ncentred in its box", "", 30, {209, 158, 98},
                         {420, 150}, Align::Center, AlignV::Center),
        {480, 640}, {0, 1});

    // Pictures and other nodes stand between the words.
    auto price = RichBlock::create({300, 0});
    price->addText("Costs ", {.size = 26});
    price->addNode(Sprite::fromFrame("coin.png"));
    price->addText(" 300 and ", {.size = 26});
    price->addNode(Sprite::fromFrame("shield.png"));
    price->addText(" a shield.", {.size = 26, .color = {255, 220, 120}});
    // The pieces get their places here, after the last one was added and before put() measures the
    // block.
    price->layOut();
    put(page, price, {930, 640}, {0, 1});

    // An edit box on a background of its own.
    auto background = NineSlice::create("slot.png");
    auto empty = EditBox::create({400, 56}, background);
    empty->setFont("", 24);
    empty->setPlaceholder("Name of your village", "", 24, {160, 140, 110});
    put(page, empty, {30, 300});
    auto filled = EditBox::create({400, 56}, NineSlice::create("slot.png"));
    filled->setFont("", 24);
    filled->setAlign(Align::Center);
    // "Camelot" has 7 letters, so it fits and leaves room for one more.
    filled->setMaxLength(8);
    filled->setText("Camelot");
    put(page, filled, {480, 300});
    return page;
}
