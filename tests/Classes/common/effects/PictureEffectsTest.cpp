/*
 * Draws effects into a small off-screen picture, or has a blur written to a file, and checks
 * single pixels. The test texture has a colour for each region, so a picture that is upside down,
 * shifted or taken from the wrong part of the sheet shows at once. Pixels are counted from the
 * top, whereas nodes are placed from the bottom. The pieces of a shattered sprite are also checked
 * as plain geometry, without drawing.
 */
#include "Classes/ShatteredSprite/ShatteredSprite.h"
#include "Classes/TextureBlur/TextureBlur.h"
#include "Classes/common/effects/KBRPixelReadNode.h"
#include "Classes/common/effects/ShaderLayer.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/Shapes.h"
#include "engine/services/Files.h"
#include "tests/support/LostContext.h"
#include "tests/support/game/GameStateTest.h"

#include <numeric>

namespace {

constexpr Color4 red{255, 0, 0}, blue{0, 0, 255}, green{0, 255, 0};
using Flight = ShatteredSprite::Flight;

/// 200 by 80: green, but for the left 80 by 80, which is red above and blue below.
RefPtr<Texture> sheet() {
    auto texture = Texture::fromImage(Image::filled(200, 80, green));
    texture->update(Image::filled(80, 40, red), 0, 0);
    texture->update(Image::filled(80, 40, blue), 0, 40);
    return texture;
}

RefPtr<ShatteredSprite> shattered(int columns, int rows) {
    return ShatteredSprite::shatterWithSprite(Sprite::withTexture(sheet(), {0, 0, 80, 80}), columns, rows, 10, 0.1f,
                                              Flight::Radial);
}

// The nodes are drawn in the order given, and what comes first lies underneath. They need not be
// in a scene.
Image pictureOf(std::initializer_list<Node*> nodes) {
    auto target = RenderTarget::create(80, 80);
    target->begin();
    for (Node* node : nodes) target->add(node);
    target->end();
    return target->read();
}

float areaOf(const ShatteredSprite& sprite) {
    float area = 0;
    for (const auto& piece : sprite.pieces()) {
        // Half the cross product of two sides is a triangle's area. The absolute value makes the
        // order of the corners irrelevant.
        Vec2 a = piece.corners[1].place - piece.corners[0].place, b = piece.corners[2].place - piece.corners[0].place;
        area += std::abs(a.x * b.y - a.y * b.x) / 2;
    }
    return area;
}

}  // namespace

class PictureEffectsTest : public GameStateTest {
protected:
    /// What the callback hears.
    std::string blur(Texture* texture, int radius, std::string_view file, int step) {
        Files::addSearchFolder(PACK_FOLDER "/app");
        Files::addSearchFolder(PACK_FOLDER "/packs");
        // Failure is reported as an empty path, so the start value must differ from it to show a
        // callback that never came.
        std::string heard = "nothing";
        TextureBlur::create(texture, radius, file, {scene, [&](const std::string& path) { heard = path; }}, step);
        frames(1);
        return heard;
    }
};

TEST_F(PictureEffectsTest, PiecesOfASheetsFrameMakeThatPictureUprightAndFade) {
    auto pieces = shattered(5, 7);
    pieces->setPosition(40, 40);
    Image picture = pictureOf({pieces});
    // The columns are 16 wide and these places touch all five. Green would mean that the sheet was
    // used instead of the frame.
    for (int x = 2; x < 80; x += 15) {
        EXPECT_EQ(picture.at(x, 3), red);
        EXPECT_EQ(picture.at(x, 76), blue);
    }
    pieces->setOpacity(128);
    EXPECT_NEAR(pictureOf({pieces}).at(2, 3).a, 128, 1);

    // What was trimmed off its right half stays empty, whatever lies there in the sheet.
    auto trimmed = make<SpriteFrame>("left half", sheet(), Rect(0, 0, 40, 80), false, Vec2{-20, 0}, Size{80, 80});
    auto half = ShatteredSprite::shatterWithSprite(Sprite::withFrame(trimmed), 5, 7, 10, 0.1f, Flight::Radial);
    half->setPosition(40, 40);
    EXPECT_EQ(pictureOf({half}).at(30, 3), red);
    EXPECT_EQ(pictureOf({half}).at(50, 3).a, 0);
    // Whatever the pieces keep on the graphics device is gone now and has to be made again before
    // the next drawing.
    ASSERT_TRUE(replaceGraphicsContext());
    GraphicsDevice::takeNewContext();
    EXPECT_EQ(pictureOf({half}).at(30, 3), red) << "the phone has lost the graphics context";
}

TEST_F(PictureEffectsTest, EachCellGivesTwoPiecesWithinTheLimit) {
    // Columns times rows times two: 5 by 7 gives 70. 40 by 9 would give 720 and is held at 128.
    // Zero or negative counts give no pieces.
    for (auto [columns, rows, count] :
         {std::array{5, 7, 70}, {1, 1, 2}, {8, 8, 128}, {40, 9, 128}, {0, 3, 0}, {-1, 3, 0}})
        EXPECT_EQ(std::ssize(shattered(columns, rows)->pieces()), count) << columns << " by " << rows;
    // A sprite without a texture gives nothing to break, and splitting nothing must be harmless
    // too.
    auto nothing = ShatteredSprite::shatterWithSprite(Sprite::create(), 2, 2, 1, 1, Flight::Anywhere);
    nothing->subShatter();
    EXPECT_TRUE(nothing->pieces().empty());
}

TEST_F(PictureEffectsTest, PiecesFlyOutwardsAndSplitWithoutLosingAnything) {
    auto sprite = shattered(2, 2);
    scene->addChild(sprite);
    constexpr Vec2 middle{40, 40};
    std::vector before = sprite->pieces();
    frames(4);
    ASSERT_EQ(sprite->pieces().size(), before.size());
    // Each centre is now twice as far from the middle as before. Pieces further out fly faster, so
    // the picture grows evenly.
    for (size_t i = 0; i < before.size(); ++i)
        EXPECT_LT(sprite->pieces()[i].centre().distance(middle + (before[i].centre() - middle) * 2), 0.01f);

    // Splitting starts after the first check, which needs the same pieces in the same order.
    sprite->setSubShatterPercent(100);
    frames(10);
    // The 8 pieces gain one in each of the 10 frames. Another 120 would make 138, but growth stops
    // at 127, within the limit of 128.
    EXPECT_EQ(sprite->pieces().size(), 18u);
    frames(120);
    EXPECT_EQ(sprite->pieces().size(), 127u);
    EXPECT_NEAR(areaOf(*sprite), 80 * 80, 5);
}

TEST_F(PictureEffectsTest, APixelIsReadFromWhatWasDrawnBefore) {
    auto reader = KBRPixelReadNode::create({10, 70});
    EXPECT_EQ(reader->pixel, Color4(0, 0, 0, 0));
    auto picture = Sprite::withTexture(sheet());
    picture->setAnchor({0, 0});
    // The reader stands between the picture and the green layer, so it must see red. Its y of 70
    // is counted from the bottom, which is the red upper half.
    pictureOf({picture, reader, ColorLayer::create(green)});
    EXPECT_EQ(reader->pixel, red);
}

TEST_F(PictureEffectsTest, AShaderLayerShowsItsChildrenThroughItsProgram) {
    Files::addSearchFolder(PACK_FOLDER "/app");
    Files::addSearchFolder(PACK_FOLDER "/packs");
    auto layer = ShaderLayer::create("CSGray.fsh", "gray.vsh");
    layer->addChild(ColorLayer::create(red, {80, 40}));
    Image picture = pictureOf({layer});
    Color4 gray = picture.at(40, 60);
    EXPECT_TRUE(gray.r > 0 && gray.r == gray.g && gray.g == gray.b && gray.a == 255);
    // The child fills the lower 40 rows, so the upper ones must stay empty.
    EXPECT_EQ(picture.at(40, 20).a, 0);
}

TEST_F(PictureEffectsTest, ABlurMixesAlongBothAxesAndKeepsThePictureUpright) {
    Image blurred = Image::decode(Files::read(blur(sheet(), 8, "blurred.png", 1)));
    ASSERT_EQ(blurred.width, 200);
    // 25 pixels from the edge between red and blue, a radius of 8 does not reach. The mixed pixels
    // below lie 2 from an edge, one checking the vertical pass and one the horizontal.
    EXPECT_EQ(blurred.at(30, 15), red);
    EXPECT_EQ(blurred.at(30, 65), blue);
    EXPECT_GT(blurred.at(30, 38).b, 30);
    EXPECT_GT(blurred.at(78, 15).g, 30);

    Image copy = Image::decode(Files::read(blur(sheet(), 8, "copy.png", 5)));
    // With a step of 5 even the pixel in the corner of the red field, next to both other colours,
    // is unchanged.
    EXPECT_EQ(copy.at(79, 39), red);
}

TEST_F(PictureEffectsTest, ABlurThatFailsSaysSo) {
    // A file now has the name of the folder that is needed, so the picture cannot be written.
    files.write("taken", "by a file");
    EXPECT_EQ(blur(sheet(), 8, "taken/blurred.png", 1), "");
    EXPECT_EQ(blur(nullptr, 8, "a.png", 1), "");
    EXPECT_EQ(blur(sheet(), 8, "", 1), "");
    // 65 and 0 are no valid radius, 6 and 0 no valid step. Each pair has one value that is good,
    // so both are checked separately.
    for (auto [radius, step] : {std::pair{65, 1}, {0, 1}, {8, 6}, {8, 0}})
        EXPECT_EQ(blur(sheet(), radius, "a.png", step), "");
}

TEST(BlurWeights, FallOffAndMakeOne) {
    for (int count : {1, 2, 8, 64}) {
        std::vector<float> weights = TextureBlur::calculateGaussianWeights(count);
        ASSERT_EQ(std::ssize(weights), count);
        // The weights cover the centre and one side. The others count twice and the centre once,
        // which must add up to 1, or blurring would change the brightness.
        EXPECT_NEAR(2 * std::reduce(weights.begin(), weights.end()) - weights[0], 1, 1e-5);
        EXPECT_TRUE(std::ranges::is_sorted(weights, std::greater()));
    }
}
