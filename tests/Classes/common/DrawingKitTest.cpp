/*
 * Checks the helpers that put pictures, panels and texts on a node. Each one takes a parent, a
 * place and a set of options, adds what it made to the parent and returns it, so the tests read
 * position, size and tag straight from the result. Several rules meet here: what a missing
 * coordinate or side means, how a text box hangs on its point, and what the chosen language does
 * to a text's size. Missing pictures and parents have to give something the caller can go on
 * using.
 */
#include "Classes/common/drawing/Drawing.h"

#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/texts/CLocalizable.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/common/DrawingTest.h"

class DrawingKitTest : public DrawingTest {
protected:
    // The language is state of the one CLocalizable instance, so it has to be set before the text
    // is drawn.
    static void speak(Language language) { CLocalizable::getInstance()->setLanguage(language); }
};

TEST_F(DrawingKitTest, PicturesComeFromASheetOrAFile) {
    addPicture("coin.png", 10, 10);
    // No x is given, so the coin goes to the middle, and 101 / 2 is cut from 50.5 to 50.
    Sprite* coin = drawSprite(parent, "coin.png", {.y = 30, .z = 7, .scale = 2, .tag = 9, .anchor = Anchor::topLeft});
    ASSERT_TRUE(coin);
    EXPECT_EQ(coin->position(), Vec2(50, 30)) << "whole points only";
    EXPECT_EQ(coin->scale(), Vec2(2, 2));
    EXPECT_EQ(coin->anchor(), Vec2(0, 1));
    EXPECT_EQ(parent->childByTag(9), coin);
    EXPECT_EQ(coin->zOrder(), 7);

    files.write("map.png", Image::filled(20, 10, {}).encodePng());
    EXPECT_TRUE(drawEffSprite(parent, "map.png"));
    EXPECT_TRUE(Pictures::loadedTexture("map.png"));
    parent->removeAllChildren();
    // The picture came from a file, not from a sheet, and must still be known to the cache that is
    // cleared here. The check waits three frames before it expects the texture to be gone.
    game->removeAllSpriteCache();
    frames(3);
    EXPECT_FALSE(Pictures::loadedTexture("map.png")) << "it is unloaded with the others";

    // Without a parent there is still a sprite to call methods on. The cast in the next call picks
    // the overload that takes a node.
    drawSprite(nullptr, "coin.png")->setOpacity(9);
    drawSprite(parent, static_cast<Node*>(nullptr), {.x = 0, .y = 0});
    EXPECT_TRUE(parent->children().empty());
}

TEST_F(DrawingKitTest, TextsStandAsTheyAreAligned) {
    struct Case {
        Align align;
        float left;
    };
    // The point (300, 40) is the left end, the middle or the right end of a box 100 wide, so its
    // left side is at 300, 300 - 50 or 300 - 100. Vertically the point is the middle: 40 - 15 =
    // 25.
    for (auto [align, left] : {Case{Align::Left, 300}, {Align::Center, 250}, {Align::Right, 200}}) {
        Label* text =
            _putStrRect(parent, 300, 40, "Gold", {.size = 20, .align = align}, {.width = 100, .height = 30}, 5004);
        EXPECT_EQ(text->boundingBox(), Rect(left, 25, 100, 30));
        EXPECT_EQ(text->tag(), 5004);
        // The last argument serves as both tag and drawing order.
        EXPECT_EQ(text->zOrder(), 5004);
    }
    EXPECT_EQ(_putStr(parent, center, center, "Gold", {.size = 20, .align = Align::Left})->position(), Vec2(50, 30));
    // The glowing and the rich text take x as it is, so center ends up as plain -1 here, unlike in
    // _putStr above.
    EXPECT_EQ(_putStrGlow(parent, center, 50, "Gold", {.size = 20, .align = Align::Left}, white)->position(),
              Vec2(-1, 50));
    EXPECT_EQ(_putStrRich(parent, center, 50, "<u>Gold</u>", {.size = 20, .align = Align::Left}, {})->position(),
              Vec2(-1, 50));
}

TEST_F(DrawingKitTest, AnOutlineLeavesLettersReadable) {
    float plain = _putStr(parent, 0, 0, "1,000", {.size = 20, .align = Align::Left})->width();
    EXPECT_EQ(_putStrShadow(parent, 0, 0, "1,000", {.size = 20, .outline = white, .kerning = 4, .align = Align::Left})
                  ->width(),
              plain);
}

TEST_F(DrawingKitTest, AMissingPictureIsAnEmptyNode) {
    // The empty node keeps the place it was given and can be a parent itself, so callers may go on
    // drawing onto it without a check.
    Sprite* nothing = drawSprite(parent, "nowhere.png", {.x = 7, .y = 8});
    EXPECT_EQ(nothing->parent(), parent);
    EXPECT_EQ(nothing->boundingBox(), Rect(7, 8, 0, 0));
    EXPECT_EQ(_putStr(nothing, center, center, "Gold", Style::plain)->parent(), nothing);
    EXPECT_EQ(drawPanel(nothing, "nowhere.png", {}, {10, 10}, {})->parent(), nothing);
}

TEST_F(DrawingKitTest, APanelMayKeepASideOfItsPicture) {
    addPicture("row.png", 50, 20);
    // A side of 0 is taken from the picture, here its height of 20.
    EXPECT_EQ(drawPanel(parent, "row.png", {}, {201, 0}, {})->contentSize(), Size(201, 20));
    EXPECT_EQ(drawPanel(parent, "row.png", {}, {}, {})->contentSize(), Size(50, 20));
}

TEST_F(DrawingKitTest, LanguagesWithLongWordsGetSmallerTexts) {
    auto draw = [&] {
        return _putText(parent, 10, 20, "Sword", {.size = 20, .kerning = 1},
                        {.width = 130, .height = 52, .shrink = 4, .lift = 4});
    };
    speak(Language::English);
    Label* english = draw();
    // In English, shrink comes off the font size, 20 - 4 = 16, and lift is added to y, 20 + 4 =
    // 24. The box also loses 10 of its width, and the lines stand 14 apart, closer than the
    // letters are high. Korean keeps the size, box and place that were asked for.
    EXPECT_EQ(english->fontSize(), 16);
    EXPECT_EQ(english->box(), Size(120, 52));
    EXPECT_EQ(english->lineHeight(), 14);
    EXPECT_EQ(english->position(), Vec2(10, 24));
    EXPECT_EQ(english->letterSpacing(), -1);
    speak(Language::Korean);
    Label* korean = draw();
    EXPECT_EQ(korean->fontSize(), 20);
    EXPECT_EQ(korean->box(), Size(130, 52));
    EXPECT_GT(korean->lineHeight(), 20);
    EXPECT_EQ(korean->position(), Vec2(10, 20));

    speak(Language::English);
    Label* lifted = _putTextShadow(parent, 5, center, "Sword", {.size = 22, .outline = white, .kerning = 4},
                                   {.shrink = 3, .lift = -4});
    EXPECT_EQ(lifted->position(), Vec2(5, 26)) << "lifted from the middle";
}

TEST_F(DrawingKitTest, TextsAreMadeToFit) {
    // A width of 0 means no limit, which also gives the text's natural width for the next call.
    Label* free = _putTextScale(parent, 0, 0, "A long title", {.size = 30, .align = Align::Left}, 0);
    EXPECT_EQ(free->scale().x, 1);
    Label* narrow = _putTextScale(parent, 0, 0, "A long title", {.size = 30, .align = Align::Left}, free->width() / 2);
    EXPECT_FLOAT_EQ(narrow->scale().x, 0.5f);

    auto widget = TextWidget::create("A long title of a layout", "", 20);
    widget->setPosition(100, 50);
    float lineHeight = widget->label()->lineHeight();
    scaleToUIText(widget, {1000, 60}, 3);
    // The text fits into 1000 points, so the widget is left alone and gets no area.
    EXPECT_EQ(widget->area(), Size());
    scaleToUIText(widget, {100, 60}, 3);
    EXPECT_EQ(widget->area(), Size(100, 60));
    EXPECT_EQ(widget->label()->lineHeight(), lineHeight - 3);
    // The 3 is taken from the line height and from y. Had the first call moved the widget too, it
    // would stand at 44.
    EXPECT_EQ(widget->position(), Vec2(100, 47));
}
