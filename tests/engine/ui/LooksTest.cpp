/*
 * Renders single widgets and compares chosen pixels with plain colours. SetUp registers two named
 * frames that the widgets find by name, and TearDown empties that registry again. Every Drawn is a
 * new rendering, so a test changes the widget and draws it once more to see the effect.
 */
#include "engine/ui/Widgets.h"
#include "tests/engine/draw/Drawn.h"
#include "tests/support/EngineTest.h"

namespace {

/// How widgets look: read from the pixels that they draw.
struct LooksTest : EngineTest {
    void SetUp() override {
        EngineTest::SetUp();
        // Left half red, right half green.
        Image halves = Image::filled(8, 8, red);
        // Swapping the first two of a pixel's four bytes turns red into green.
        for (size_t y = 0; y < 8; ++y)
            for (size_t x = 4; x < 8; ++x)
                std::swap(halves.pixels[(y * 8 + x) * 4], halves.pixels[(y * 8 + x) * 4 + 1]);
        add("halves", Texture::fromImage(halves));
        add("blue", plain(blue, 8, 8));
    }
    void TearDown() override {
        Pictures::removeEverything();
        EngineTest::TearDown();
    }
    static void add(std::string_view name, RefPtr<Texture> texture) {
        Pictures::addFrame(make<SpriteFrame>(name, texture, Rect({}, texture->size()), false, Vec2(), texture->size()));
    }
    template <class T>
    static T* placed(RefPtr<T> node, Size size) {
        node->setAnchor({0, 0});
        node->setContentSize(size);
        return node;
    }
};

TEST_F(LooksTest, ImageStretchesAndMirrors) {
    auto image = ImageView::create("halves");
    placed(image, {40, 20});
    Drawn plainly(40, 20, image);
    EXPECT_EQ(plainly.at(2, 10), red);
    EXPECT_EQ(plainly.at(37, 10), green);

    image->setFlipX(true);
    // The colour multiplies the picture: green times red gives black, while red stays red.
    image->setColor({255, 0, 0});
    Drawn mirrored(40, 20, image);
    EXPECT_EQ(mirrored.at(2, 10), Color4(0, 0, 0));
    EXPECT_EQ(mirrored.at(37, 10), red);

    image->setColor({});
    image->setFlipX(false);
    // Column 7 alone stretches, so pixel 6 shows column 6, green. Stretched evenly by 5, it would
    // show column 1, red.
    image->setMiddle({7, 0, 1, 8});
    EXPECT_EQ(Drawn(40, 20, image).at(6, 10), green);
}

TEST_F(LooksTest, ButtonShowsItsStateAndGrowsWithoutAPressedPicture) {
    auto button = Button::create("halves", "blue", "blue");
    placed(button, {20, 20});
    button->setPosition({10, 10});
    scene->addChild(button);
    EXPECT_EQ(Drawn(40, 40, button).at(12, 20), red);
    EXPECT_EQ(Drawn(40, 40, button).at(9, 20), nothing);

    Input::touchBegan(0, {20, 20});
    Director::step(0);
    EXPECT_EQ(Drawn(40, 40, button).at(12, 20), blue);
    // The normal picture now has to serve and is drawn enlarged: the button begins at x = 10, so
    // colour at x = 9 proves the growth.
    button->setPressedPicture("");
    EXPECT_EQ(Drawn(40, 40, button).at(9, 20), red);
    button->setPressEffect(false);
    EXPECT_EQ(Drawn(40, 40, button).at(9, 20), nothing);
    Input::touchEnded(0, {0, 0});
    Director::step(0);

    button->setEnabled(false);
    EXPECT_EQ(Drawn(40, 40, button).at(12, 20), blue);
}

TEST_F(LooksTest, LoadingBarShowsItsPart) {
    auto bar = LoadingBar::create("halves", 25);
    placed(bar, {40, 10});
    Drawn quarter(40, 10, bar);
    // A quarter of 40 is 10 pixels. Pixel 8 is red because the bar cuts the picture off; squeezing
    // it into 10 pixels would put green there.
    EXPECT_EQ(quarter.at(8, 5), red);
    EXPECT_EQ(quarter.at(12, 5), nothing);
    bar->setFromRight(true);
    EXPECT_EQ(Drawn(40, 10, bar).at(32, 5), green);
}

TEST_F(LooksTest, ScrollViewShowsOnlyWhatLiesInIt) {
    auto view = ScrollView::create({20, 20});
    view->setPosition({10, 10});
    view->addChild(placed(ImageView::create("blue"), {100, 100}));
    Drawn drawn(40, 40, view);
    // The view covers 10 to 30 on both axes, so 35 and 5 lie outside it.
    EXPECT_EQ(drawn.at(20, 20), blue);
    EXPECT_EQ(drawn.at(20, 35), nothing);
    EXPECT_EQ(drawn.at(5, 20), nothing);
}

}  // namespace
