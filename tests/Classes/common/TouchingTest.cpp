/*
 * Checks the helpers for touches: the alpha of a node's picture at a point, the box test, and how
 * the last finger moves decide where a list comes to rest. Points for the alpha are in the space
 * of the node that is passed, while the box test takes them in the space of the node's position.
 */
#include "Classes/common/drawing/Touching.h"

#include "engine/draw/Sprite.h"
#include "tests/support/EngineTest.h"

class TouchingTest : public EngineTest {};

TEST_F(TouchingTest, FindsWhatANodeShowsAtAPoint) {
    Image image = Image::filled(4, 2, {255, 0, 0, 255});
    for (int y = 0; y < 2; ++y) image.pixels[static_cast<size_t>(y * 4 + 3) * 4 + 3] = 0;  // the right column

    auto node = Node::create();
    node->setPosition(300, 200);
    node->setRotation(30);
    node->setScale(2);
    auto picture = Sprite::withTexture(Texture::fromImage(image));
    picture->setAnchor({0, 0});
    picture->setPosition(10, 5);
    node->addChild(picture);
    scene->addChild(node);
    frames(1);

    // The picture starts at (10, 5), so this is its pixel (2, 0). The parent's place, turn and
    // scale must not matter.
    EXPECT_EQ(getPixelColorAt(node, {12.5f, 5.5f}), 255);
    EXPECT_EQ(getPixelColorAt(node, {13.5f, 5.5f}), 0) << "transparent there";
    EXPECT_EQ(getPixelColorAt(node, {9.5f, 5.5f}), 0) << "beside the picture";
    EXPECT_EQ(getPixelColorAt(picture, {0.5f, 1.5f}), 255);
    EXPECT_EQ(node->position(), Vec2(300, 200));
}

TEST_F(TouchingTest, FindsPointsInABox) {
    auto node = Node::create();
    node->setContentSize({10, 10});
    node->setPosition(100, 100);
    // The far edge still belongs to the box: 100 + 10 = 110.
    EXPECT_TRUE(isTouchPoint(node, {110, 110}));
    EXPECT_FALSE(isTouchPoint(node, {111, 110}));
    EXPECT_FALSE(isTouchPoint(nullptr, {0, 0}));
}

TEST_F(TouchingTest, GrowingMovesMakeAFling) {
    // A larger move adds and a smaller one subtracts: 10 + 20 - 5 = 25. A turn starts again from
    // the new move, hence 5 for the -5. After a pause the next move is still compared with the one
    // before it, so {10, 0, 5} gives -5.
    std::pair<std::vector<int>, int> cases[] = {
        {{}, 0},           {{10, 20, 30}, 60}, {{-10, -20, -30}, 60}, {{10, 20, 5}, 25},
        {{10, 20, -5}, 5}, {{10, 0, 20}, 20},  {{10, 0, 5}, -5},      {{-10, 0, 5}, 5},
    };
    for (const auto& [moves, strength] : cases)
        EXPECT_EQ(ScrollPoint(moves), strength) << testing::PrintToString(moves);
}

TEST_F(TouchingTest, AListThatIsLetGoComesToRestOnACell) {
    const struct {
        int place;
        std::vector<int> moves;
        int target;
        float seconds;
    } cases[] = {
        {-200, {10}, -330, 2},     {-200, {-10}, -165, 2}, {-165, {10}, -165, 2}, {-20, {50, 100}, -330, 1},
        {-200, {-50, -100}, 0, 1}, {-20, {100}, -165, 1},  {-440, {10}, -450, 2}, {480, {}, 0, 2},
    };
    for (const auto& each : cases) {
        // Cells are 165 wide and -450 is the end of the list. A slow move goes to the next cell in
        // two seconds, a fling takes one and may go further, from -20 to -330. From -440 the next
        // cell would be -495, so the end holds it at -450.
        Glide glide = glideAfter(each.moves, each.place, 165, -450);
        EXPECT_EQ(glide.target, each.target) << each.place;
        EXPECT_EQ(glide.seconds, each.seconds) << each.place;
    }
}
