#include "Classes/common/drawing/Drawing.h"

#include "Classes/common/effects/EffSprite.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/common/DrawingTest.h"

class DrawingKitTest : public DrawingTest {
protected:
    static void speak(Language language) { CLocalizable::getInstance()->setLanguage(language); }
};

TEST_F(DrawingKitTest, PicturesComeFromASheetOrAFile) {
    addPicture("coin.png", 10, 10);
    Sprite* coin = drawSprite(parent, "coin.png", center, 30, 7, 2, 9, {0, 1});
    ASSERT_TRUE(coin);
    EXPECT_EQ(coin->position(), Vec2(50, 30)) << "whole points only";
    EXPECT_EQ(coin->scale(), Vec2(2, 2));
    EXPECT_EQ(coin->anchor(), Vec2(0, 1));
    EXPECT_EQ(parent->childByTag(9), coin);
    EXPECT_EQ(coin->zOrder(), 7);

    files.write("map.png", Image::filled(20, 10, {}).encodePng());
    EXPECT_TRUE(drawEffSprite(parent, "map.png", center, center));
    EXPECT_TRUE(Pictures::loadedTexture("map.png"));
    parent->removeAllChildren();
    game->removeAllSpriteCache();
    frames(3);
    EXPECT_FALSE(Pictures::loadedTexture("map.png")) << "it is unloaded with the others";

    EXPECT_FALSE(drawSprite(parent, "nowhere.png", 0, 0));
    EXPECT_FALSE(drawSprite(nullptr, "coin.png", 0, 0));
    drawSprite(parent, static_cast<Node*>(nullptr), 0, 0);
    EXPECT_TRUE(parent->children().empty());
}

TEST_F(DrawingKitTest, TextsStandAsTheyAreAligned) {
    struct Case {
        Align align;
        float left;
    };
    for (auto [align, left] : {Case{Align::Left, 300}, {Align::Center, 250}, {Align::Right, 200}}) {
        Label* text = _putStrRect(parent, 300, 40, "Gold", 20, {100, 30}, white, align, 5004);
        EXPECT_EQ(text->boundingBox(), Rect(left, 25, 100, 30));
        EXPECT_EQ(text->tag(), 5004);
        EXPECT_EQ(text->zOrder(), 5004);
    }
    EXPECT_EQ(_putStr(parent, center, center, "Gold", 20, white, Align::Left, 0)->position(), Vec2(50, 30));
    EXPECT_EQ(_putStrGlow(parent, center, 50, "Gold", 20, white, white, Align::Left, 0)->position(), Vec2(-1, 50));
    EXPECT_EQ(_putStrRich(parent, center, 50, "<u>Gold</u>", 20, white, {}, Align::Left, 0)->position(), Vec2(-1, 50));
}

TEST_F(DrawingKitTest, AnOutlineLeavesLettersReadable) {
    float plain = _putStr(parent, 0, 0, "1,000", 20, white, Align::Left, 0)->width();
    EXPECT_EQ(_putStrShadow(parent, 0, 0, "1,000", 20, white, white, 4, Align::Left, 0)->width(), plain);
}

TEST_F(DrawingKitTest, WhatLiesOnAMissingPictureIsLeftOut) {
    Sprite* nothing = drawSprite(parent, "nowhere.png", 0, 0);
    _putStr(nothing, center, center, "Gold", 20, white, Align::Left, 0)->setOpacity(9);
    drawPanel(nothing, "nowhere.png", {}, {10, 10}, {})->setOpacity(9);
    EXPECT_TRUE(parent->children().empty());
}

TEST_F(DrawingKitTest, APanelMayKeepASideOfItsPicture) {
    addPicture("row.png", 50, 20);
    EXPECT_EQ(drawPanel(parent, "row.png", {}, {201, 0}, {})->contentSize(), Size(201, 20));
    EXPECT_EQ(drawPanel(parent, "row.png", {}, {}, {})->contentSize(), Size(50, 20));
}

TEST_F(DrawingKitTest, LanguagesWithLongWordsGetSmallerTexts) {
    auto draw = [&] { return _putText(parent, 10, 20, "Sword", 20, white, Align::Center, 0, 4, {130, 52}, 1, 4); };
    speak(Language::English);
    Label* english = draw();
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
    Label* lifted = _putTextShadow(parent, 5, center, "Sword", 22, white, white, 4, Align::Center, 0, 2, 3, {}, -4);
    EXPECT_EQ(lifted->position(), Vec2(5, 26)) << "lifted from the middle";
}

TEST_F(DrawingKitTest, TextsAreMadeToFit) {
    Label* free = _putTextScale(parent, 0, 0, "A long title", 30, white, Align::Left, 0, 0);
    EXPECT_EQ(free->scale().x, 1);
    Label* narrow = _putTextScale(parent, 0, 0, "A long title", 30, white, Align::Left, 0, free->width() / 2);
    EXPECT_FLOAT_EQ(narrow->scale().x, 0.5f);

    auto widget = TextWidget::create("A long title of a layout", "", 20);
    widget->setPosition(100, 50);
    float lineHeight = widget->label()->lineHeight();
    scaleToUIText(widget, {1000, 60}, 3);
    EXPECT_EQ(widget->area(), Size());
    scaleToUIText(widget, {100, 60}, 3);
    EXPECT_EQ(widget->area(), Size(100, 60));
    EXPECT_EQ(widget->label()->lineHeight(), lineHeight - 3);
    EXPECT_EQ(widget->position(), Vec2(100, 47));
}
