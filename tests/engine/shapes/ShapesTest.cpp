/*
 * Draws color layers, gradients, shapes, progress pictures and streaks into small pictures and
 * compares single pixels with values worked out by hand. Pixels count from the lower left, and the
 * places looked at lie close to an edge when the edge itself is tested, or well away from it
 * otherwise. Progress pictures are tested on a sprite with two differently colored halves, so that
 * a shifted or flipped picture shows as well as a wrong outline.
 */
#include "engine/draw/Shapes.h"

#include "engine/scene/Actions.h"
#include "tests/engine/draw/Drawn.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/EngineTest.h"

namespace {

// Allows three levels per channel for the rounding of blending.
void expectColor(Color4 color, Color4 expected, const char* where = "") {
    constexpr int rounding = 3;
    EXPECT_NEAR(color.r, expected.r, rounding) << where;
    EXPECT_NEAR(color.g, expected.g, rounding) << where;
    EXPECT_NEAR(color.b, expected.b, rounding) << where;
    EXPECT_NEAR(color.a, expected.a, rounding) << where;
}

/// A picture of 40 by 40 whose lower half is red and whose upper half is blue.
RefPtr<Sprite> halves() {
    Image image = Image::filled(40, 40, red);
    // Image rows start at the top, so the first 20 rows of 40 pixels, four bytes each, become the
    // upper half.
    for (int i = 0; i < 40 * 20; ++i) std::copy_n(std::begin({0, 0, 255, 255}), 4, &image.pixels[i * 4]);
    return Sprite::withTexture(Texture::fromImage(image));
}

// Puts the node's lower left corner at the origin, so its own points match the pixels drawn.
template <class T>
T* atCorner(T* node) {
    node->setAnchor({0, 0});
    return node;
}

}  // namespace

TEST(ColorLayer, FillsTheWindowOrItsOwnSize) {
    auto window = ColorLayer::create(red);
    EXPECT_EQ(window->contentSize(), Director::size);
    auto small = ColorLayer::create({0, 255, 0, 128}, {10, 20});
    // The small layer covers x 5 to 14 and y 5 to 24, so (14, 24) is its last pixel and the
    // neighbours are plain red.
    small->setPosition(5, 5);
    window->addChild(small);
    Drawn drawn(40, 40, window);
    expectColor(drawn.at(2, 2), red);
    expectColor(drawn.at(39, 39), red);
    expectColor(drawn.at(14, 24), {127, 128, 0});
    expectColor(drawn.at(15, 24), red);
    expectColor(drawn.at(14, 25), red);
}

TEST(GradientLayer, GoesFromOneColorToTheOther) {
    auto layer = GradientLayer::create(red, {0, 0, 255, 0}, {0, -1}, {40, 40});
    Drawn down(40, 40, layer);
    // The pixel's middle lies half a point in, 0.5 / 40 of the way, so 255 has already lost about
    // 3.
    expectColor(down.at(20, 39), {252, 0, 3, 252}, "top");
    EXPECT_NEAR(down.at(20, 20).a, 130, 4);
    EXPECT_LT(down.at(20, 0).a, 5);

    layer->setTo(green);
    // Its length must not matter: the corners still get the two end colors, and the other corners
    // an even mix.
    layer->setDirection({100, 100});
    layer->setOpacity(128);
    Drawn diagonal(40, 40, layer);
    expectColor(diagonal.at(0, 0), {252, 3, 0, 128}, "lower left");
    expectColor(diagonal.at(39, 0), {128, 128, 0, 128}, "lower right");
    expectColor(diagonal.at(39, 39), {3, 252, 0, 128}, "upper right");
}

TEST(Shapes, AreFilledAndBordered) {
    auto shapes = Shapes::create();
    shapes->polygon({{20, 4}, {36, 20}, {20, 36}, {4, 20}}, red, 4, green);
    Drawn diamond(40, 40, shapes);
    expectColor(diamond.at(20, 20), red);
    expectColor(diamond.at(12, 12), green);
    // The pixel lies just below the corner at y 4, where the two borders have to meet in a point.
    expectColor(diamond.at(20, 3), green, "the corner is sharp");
    expectColor(diamond.at(5, 5), nothing);

    shapes->clear();
    // The last two numbers scale the circle, which reaches 10 sideways but 5 up. The check at (20,
    // 26) also proves that the diamond is gone, as it covered that place.
    shapes->circle({20, 20}, 10, 32, blue, 1, 0.5f);
    shapes->line({0, 38}, {40, 38}, 2, white);
    // The tint multiplies: white becomes cyan, while blue, having no red to lose, stays as it is.
    shapes->setColor({0, 255, 255});
    Drawn others(40, 40, shapes);
    expectColor(others.at(28, 20), blue);
    expectColor(others.at(20, 26), nothing, "above the flat circle");
    expectColor(others.at(1, 38), {0, 255, 255});
    expectColor(others.at(1, 36), nothing);
}

TEST(Shapes, AreNotOverfilled) {
    CaughtLog log;
    auto shapes = Shapes::create();
    // More than one node takes. What fits is still drawn, and the overflow is logged once, not per
    // line.
    for (int i = 0; i < 20000; ++i) shapes->line({0, 2}, {4, 2}, 4, red);
    expectColor(Drawn(4, 4, shapes).at(2, 2), red);
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST(ProgressPicture, ShowsAPieOfItsPicture) {
    auto pie = ProgressPicture::create(halves());
    EXPECT_EQ(pie->contentSize(), (Size{40, 40}));
    atCorner(pie.get());

    // One place in each eighth of the pie, starting at the top. At 37.5 percent the first three
    // show; reversed, the last three do.
    Vec2 places[] = {{25, 35}, {35, 25}, {35, 15}, {25, 5}, {15, 5}, {5, 15}, {5, 25}, {15, 35}};  // clockwise
    for (bool reversed : {false, true})
        for (int eighths = 0; eighths <= 8; ++eighths) {
            pie->setReversed(reversed);
            pie->setPercent(static_cast<float>(eighths) * 12.5f);
            Drawn drawn(40, 40, pie);
            for (int i = 0; i < 8; ++i) {
                Vec2 place = places[reversed ? 7 - i : i];
                Color4 picture = place.y > 20 ? blue : red;
                expectColor(drawn.at(static_cast<int>(place.x), static_cast<int>(place.y)),
                            i < eighths ? picture : nothing);
            }
        }
    // Percentages outside 0 to 100 are clamped.
    pie->setPercent(250);
    EXPECT_EQ(pie->percent(), 100);
    pie->setPercent(-1);
    EXPECT_EQ(pie->percent(), 0);
}

TEST(ProgressPicture, ShowsABar) {
    struct Case {
        // The midpoint is where the bar grows from, and the rate says which sides shrink. At 25
        // percent a rate of {1, 1} leaves 10 by 10 of 40 by 40, while {1, 0} leaves 10 by 40.
        Vec2 midpoint, rate;
        bool reversed;
        Rect shown;  // at 25 percent
    };
    for (const Case& each :
         {Case{{0, 0}, {1, 0}, false, {0, 0, 10, 40}}, Case{{0, 0}, {1, 0}, true, {30, 0, 10, 40}},
          Case{{0.5f, 0.5f}, {1, 1}, false, {15, 15, 10, 10}}, Case{{0, 1}, {0, 1}, false, {0, 30, 40, 10}}}) {
        auto bar = ProgressPicture::create(halves(), ProgressPicture::Kind::Bar);
        atCorner(bar.get())->setMidpoint(each.midpoint);
        bar->setChangeRate(each.rate);
        bar->setReversed(each.reversed);
        bar->setPercent(25);
        Drawn drawn(40, 40, bar);
        // Samples every fifth pixel from 2 on, so the pixel middles stay 2.5 points away from the
        // edges of the expected boxes.
        for (int x = 2; x < 40; x += 5)
            for (int y = 2; y < 40; y += 5) {
                bool inside = each.shown.contains({x + 0.5f, y + 0.5f});
                expectColor(drawn.at(x, y), !inside ? nothing : y >= 20 ? blue : red);
            }
    }
}

TEST(ProgressPicture, KeepsToATrimmedPictureAndItsTint) {
    // Only the right half of the picture was kept, and stored turned.
    auto frame = make<SpriteFrame>("icon", plain(white, 40, 20), Rect(0, 0, 20, 40), true, Vec2{10, 0}, Size{40, 40});
    auto picture = Sprite::withFrame(frame);
    picture->setColor({0, 0, 0});
    picture->setOpacity(128);
    auto pie = ProgressPicture::create(picture);
    // The pie leaves out the upper left quarter. The lower left is within the 75 percent but was
    // trimmed away, so (5, 5) stays empty too.
    atCorner(pie.get())->setPercent(75);
    Drawn drawn(40, 40, pie);
    expectColor(drawn.at(35, 35), {0, 0, 0, 128});
    expectColor(drawn.at(35, 5), {0, 0, 0, 128});
    expectColor(drawn.at(5, 5), nothing);
}

using StreakTest = EngineTest;

TEST_F(StreakTest, TracesAMovingPointAndFades) {
    Pictures::addTexture("trace.png", plain(white));
    auto streak = Streak::create(0.5f, 3, 10, {255, 0, 0}, "trace.png");
    streak->setPosition(5, 20);
    scene->addChild(streak);
    streak->run(act::moveBy(0.25f, {30, 0}));
    frames(15);
    Drawn moving(40, 40, scene);
    expectColor(moving.at(34, 20), {255, 0, 0, 250}, "head");
    // The head is at 35 after moving 120 points a second, so it passed x 20 an eighth of a second
    // ago. A quarter of the 0.5 second fade is gone: 255 * 0.75 is about 191.
    EXPECT_NEAR(moving.at(20, 23).a, 190, 20);
    EXPECT_NEAR(moving.at(9, 17).a, 140, 20);
    expectColor(moving.at(20, 26), nothing);
    expectColor(moving.at(37, 20), nothing);
    // Another 0.58 seconds, longer than the fade, so the whole trace is gone.
    frames(35);
    expectColor(Drawn(40, 40, scene).at(20, 20), nothing);

    auto missing = Streak::create(0.5f, 3, 10, {}, "nowhere.png");
    scene->addChild(missing);
    missing->run(act::moveBy(0.25f, {30, 0}));
    frames(15);
    expectColor(Drawn(40, 40, scene).at(2, 2), nothing);
    Pictures::removeEverything();
}
