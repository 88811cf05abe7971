/*
 * Checks that buttons, popups and boxes land where the game expects them, look right and call back
 * when tapped. The fixture adds one plain picture of 100 by 40 and a callback that counts presses,
 * and the tests draw onto the small parent or the whole scene. Taps go to scene coordinates, so
 * the popup tests first run 20 frames to let the popup grow to full size. The expected sizes spell
 * out how much each helper adds to or takes from the size it is given.
 */
#include "Classes/common/drawing/Buttons.h"

#include "engine/draw/Sprite.h"
#include "tests/Classes/common/DrawingTest.h"

class ButtonsTest : public DrawingTest {
protected:
    // The base must run first, since it puts the parent into the scene. The picture needs no
    // cleanup here, because the base's TearDown removes every picture.
    void SetUp() override {
        DrawingTest::SetUp();
        addPicture("button.png", 100, 40);
    }

    int pressed = 0;
    MenuItem::Function count = unowned([this] { ++pressed; });
};

TEST_F(ButtonsTest, StandsInAMenuOfItsOwn) {
    MenuItemSprite* button = SetButton(parent, "button.png", count,
                                       {.name = "Button", .x = -1, .y = 20, .z = 3, .tag = 8, .press = Press::Grow});
    ASSERT_TRUE(button);
    EXPECT_EQ(button->tag(), 8);
    // The tag goes to the menu as well as to the button, so a search among the parent's children
    // finds the menu.
    Node* menu = parent->childByTag(8);
    EXPECT_EQ(button->parent(), menu);
    // An x of -1 means the middle, and the half point of 101 / 2 is kept.
    EXPECT_EQ(menu->position(), Vec2(50.5f, 20));
    EXPECT_EQ(menu->zOrder(), 3);
    tap(button->worldBox().middle());
    EXPECT_EQ(pressed, 1);

    EXPECT_EQ(SetButton(parent, "nowhere.png", count, {.name = "Button", .x = 0, .y = 0, .press = Press::Grow})
                  ->contentSize(),
              Size());
    auto face = [] { return Sprite::fromFrame("button.png"); };
    auto place = [&](float x, float y) {
        return SetButton(parent, face(), face(), nullptr, count, {.name = "Button", .x = x, .y = y})
            ->parent()
            ->position();
    };
    // Zero for both x and y also means the middle, but a single zero is a real coordinate, as the
    // next check shows.
    EXPECT_EQ(place(0, 0), Vec2(50.5f, 30));
    EXPECT_EQ(place(0, 5), Vec2(0, 5));
}

TEST_F(ButtonsTest, ShowsThatItIsPressed) {
    struct Case {
        Press press;
        Rect box;
        Blend blend;
        bool upsideDown;
    };
    // Growing is by a tenth around the middle: 100 by 40 becomes 110 by 44, so the corner moves by
    // -5 and -2.
    const Rect same(0, 0, 100, 40), larger(-5, -2, 110, 44);
    for (const Case& c : {Case{Press::Grow, larger, Blend::normal(), false},
                          {Press::Light, same, Blend::additive(), false},
                          {Press::GrowAndLight, larger, Blend::additive(), false},
                          {Press::UpsideDown, same, Blend::additive(), true},
                          {Press::Nothing, same, Blend::normal(), false}}) {
        SCOPED_TRACE(static_cast<int>(c.press));
        MenuItemSprite* button =
            SetButton(parent, "button.png", count, {.name = "Button", .x = 0, .y = 0, .press = c.press});
        auto* look = dynamic_cast<Sprite*>(button->selectedImage());
        EXPECT_EQ(look->boundingBox(), c.box);
        EXPECT_EQ(look->blend(), c.blend);
        EXPECT_EQ(look->isFlippedY(), c.upsideDown);
        // Upside down is a look of the whole button, so the normal image is flipped too and not
        // just the pressed one.
        EXPECT_EQ(dynamic_cast<Sprite*>(button->normalImage())->isFlippedY(), c.upsideDown);
    }
}

TEST_F(ButtonsTest, CanBeDisabledAndChanged) {
    MenuItemSprite* button =
        SetButton(parent, "button.png", count, {.name = "Button", .x = 50, .y = 30, .press = Press::Grow});
    drawDisableBtn(button);
    tap(button->worldBox().middle());
    EXPECT_EQ(pressed, 0);
    auto* look = dynamic_cast<Sprite*>(button->normalImage());
    EXPECT_EQ(look->opacity(), 212);
    EXPECT_TRUE(look->program());
    drawDisableBtn(nullptr);

    addPicture("other.png", 60, 20);
    changeButtonImage(button, "other.png");
    EXPECT_EQ(button->contentSize(), Size(60, 20));
    // Changing the picture doesn't enable the button again: it still shows its disabled image.
    EXPECT_TRUE(button->disabledImage()->isVisible());
    changeButtonImage(button, "nowhere.png");
    changeButtonImage(nullptr, "other.png");
    EXPECT_EQ(button->contentSize(), Size(60, 20));
}

TEST_F(ButtonsTest, APopupHasAFrameAroundTheMiddle) {
    addPicture("ui_popup_c.png", 200, 60);
    addPicture("ui_popup_close.png", 60, 60);
    Node* popup = getMakePopup(scene, 680, 436, "A very, very long title", popupTag, 0, 10, count, 192);
    EXPECT_EQ(popup->scale(), Vec2(0, 0));
    frames(20);
    EXPECT_EQ(popup->scale(), Vec2(1, 1));
    EXPECT_EQ(popup->opacity(), 192);

    Node* frame = popup->childByTag(113);
    EXPECT_EQ(frame->position(), Vec2(640, 340));
    // The frame is 30 wider and 26 higher than the 680 by 436 asked for, while the panel with tag
    // 114 is 5 and 7 smaller.
    EXPECT_EQ(frame->contentSize(), Size(710, 462));
    EXPECT_EQ(popup->childByTag(114)->contentSize(), Size(675, 429));
    Node* title = frame->childByTag(111)->childByTag(112);
    EXPECT_FLOAT_EQ(title->boundingBox().width, 160);
    // Half the frame's size leads from its middle to its lower left corner, then its full size to
    // the upper right one. The close button is hit 43 points to the right of that corner and 38
    // below it, at (1038, 533), outside the frame.
    tap({640 - 355 + 710 + 43, 340 - 231 + 462 - 38});
    EXPECT_EQ(pressed, 1);

    closePopup(scene);
    EXPECT_FALSE(scene->childByTag(popupTag));
    closePopup(scene);

    drawMakePopup(parent, 300, 200, "T", 0, 0, {}, 0, Panel::No);
    frame = parent->childByTag(113);
    EXPECT_FALSE(frame->childByTag(111)) << "one letter is no title";
    EXPECT_FALSE(parent->childByTag(114));
}

TEST_F(ButtonsTest, ABoxStandsInTheMiddleOfItsParent) {
    addPicture("ui_popup_c.png", 200, 60);
    parent->setContentSize({801, 600});
    Node* inner = drawMakeBox2(parent, 400, 300, "Title", 10, 25, {}, 0, Panel::Yes);
    // The middle of 801 is cut to 400 before the offset of 10 is added.
    EXPECT_EQ(inner->position(), Vec2(410, 306));
    EXPECT_EQ(inner->contentSize(), Size(420, 240));
    EXPECT_EQ(inner->childByTag(113)->contentSize(), Size(450, 268));
    EXPECT_EQ(parent->childByTag(111)->position(), Vec2(225, 452));
    EXPECT_EQ(parent->childByTag(114)->contentSize(), Size(416, 233));
    // Here 10 and 20 are a place on the parent, not an offset from its middle, and the size
    // changes by +10 and -20.
    EXPECT_EQ(drawMakeBox(parent, 100, 50, 10, 20)->boundingBox(), Rect(-43, -1, 110, 30));
}

TEST_F(ButtonsTest, AMessageAsksOrTells) {
    for (const char* picture : {"popup_btnBG.png", "ui_btn_common_pop_bg04.png", "popup-txt-yes.png"})
        addPicture(picture, 100, 40);
    int cancelled = 0;
    drawPopup(scene, count, unowned([&] { ++cancelled; }), "Sell it?");
    drawPopup(scene, count, unowned([&] { ++cancelled; }), "Sell it?");
    // Asking twice must not stack two popups, or one tap could be answered twice.
    EXPECT_EQ(scene->childrenWithTag(popupTag).size(), 1);
    frames(20);
    tap({640, 306});
    EXPECT_EQ(pressed, 1);
    tap({823, 438});
    EXPECT_EQ(cancelled, 1);

    // Without a first function there is nothing to confirm: the two old places are dead, and a
    // single button at (640, 228) runs the second function.
    drawPopup(scene, {}, unowned([&] { ++cancelled; }), "Sold.");
    frames(20);
    tap({640, 306});
    tap({823, 438});
    EXPECT_EQ(cancelled, 1);
    tap({640, 228});
    EXPECT_EQ(cancelled, 2);
    EXPECT_EQ(pressed, 1);
}
