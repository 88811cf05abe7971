/*
 * Draws sprites, textures, nine slices, clipping nodes and render targets into small pictures and
 * compares pixels with values found by a second, slower way or by hand. Drawn is asked for a pixel
 * from the bottom left, while an Image counts its rows from the top, so one pixel has a different
 * y in each. The tests based on EngineTest add a scene whose frames they advance themselves.
 */
#include "engine/draw/Sprite.h"

#include "engine/draw/Clipping.h"
#include "engine/scene/Actions.h"
#include "engine/services/Files.h"
#include "tests/engine/draw/Drawn.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/EngineTest.h"
#include "tests/support/TestFolder.h"

namespace {

/// Every pixel has a colour and an alpha of its own.
Image pattern(int width, int height) {
    // Blue stays as white left it. The other values have to fit a byte: column 11 gives 220, and
    // the last alpha of 12 by 10 pixels is 219.
    Image image = Image::filled(width, height, white);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            uint8_t* pixel = image.pixels.data() + 4 * (y * width + x);
            pixel[0] = static_cast<uint8_t>(x * 20);
            pixel[1] = static_cast<uint8_t>(y * 20);
            pixel[3] = static_cast<uint8_t>(100 + y * width + x);
        }
    return image;
}

/// The picture of a frame, found pixel by pixel: what drawing and asking for alpha have to match.
Color4 expectedAt(const Image& sheet, const SpriteFrame& frame, bool flipX, bool flipY, int x, int y) {
    auto full = frame.fullSize();
    // Mirroring applies to the whole picture with its trimmed margins, so it comes before the kept
    // part is taken off: in a width of 8, x 1 becomes 6.
    if (flipX) x = static_cast<int>(full.width) - 1 - x;
    if (flipY) y = static_cast<int>(full.height) - 1 - y;
    Rect kept = frame.keptPart();
    int column = x - static_cast<int>(kept.x);
    // Points count upward and sheet rows downward: with a kept part from y 2 to 7, y 6 is row 0.
    int row = static_cast<int>(kept.maxY()) - 1 - y;
    if (column < 0 || row < 0 || column >= kept.width || row >= kept.height) return nothing;
    Rect rect = frame.rect();
    auto left = static_cast<int>(rect.x);
    auto top = static_cast<int>(rect.y);
    if (!frame.isTurned()) return sheet.at(left + column, top + row);
    // rect has the size of the upright picture, so a turned one takes height columns and width
    // rows of the sheet, with its top row in the rightmost column. For Rect(2, 1, 3, 5) the top
    // left pixel is at 2 + 5 - 1 - 0 = 6 across and 1 down.
    return sheet.at(left + static_cast<int>(rect.height) - 1 - row, top + column);
}

TEST(Sprite, ShowsTrimmedTurnedAndMirroredPicturesRight) {
    Image sheet = pattern(12, 10);
    auto texture = Texture::fromImage(sheet);
    // The offset lies between the two middles: 4 - 1.5 - 1.5 = 1 and 3.5 + 1 - 2.5 = 2, so the
    // kept part begins on whole pixels.
    for (bool turned : {false, true}) {
        // 3 wide and 5 high of 8 by 7, two to the left of the middle and one up.
        auto frame = make<SpriteFrame>("", texture, Rect(2, 1, 3, 5), turned, Vec2{-1.5f, 1}, Size{8, 7});
        auto sprite = Sprite::withFrame(frame);
        sprite->setAnchor({0, 0});
        EXPECT_EQ(sprite->contentSize(), (Size{8, 7}));
        for (bool flipX : {false, true}) {
            for (bool flipY : {false, true}) {
                sprite->setFlipX(flipX);
                sprite->setFlipY(flipY);
                Drawn picture(8, 7, sprite);
                for (int y = 0; y < 7; ++y)
                    for (int x = 0; x < 8; ++x) {
                        Color4 expected = expectedAt(sheet, *frame, flipX, flipY, x, y);
                        Color4 drawn = picture.at(x, y);
                        ASSERT_NEAR(drawn.r, expected.r, 2) << x << ", " << y;
                        ASSERT_NEAR(drawn.g, expected.g, 2) << x << ", " << y;
                        ASSERT_EQ(drawn.a, expected.a) << x << ", " << y;
                        Vec2 middle{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                        ASSERT_EQ(sprite->alphaAt(middle), expected.a) << x << ", " << y;
                    }
            }
        }
    }
}

TEST(Sprite, GaugesCutTurnedPicturesLikeOthers) {
    Image image = pattern(4, 6);
    Image turned = Image::filled(6, 4, white);
    // Turns the picture clockwise, the way expectedAt reads a turned frame: pixel (x, y) goes to
    // column 5 - y of row x, so the top left one lands at the top right.
    for (int y = 0; y < 6; ++y)
        for (int x = 0; x < 4; ++x)
            std::copy_n(image.pixels.data() + 4 * (y * 4 + x), 4, turned.pixels.data() + 4 * (x * 6 + 5 - y));
    auto plainFrame = make<SpriteFrame>(Texture::fromImage(image), Rect(0, 0, 4, 6));
    auto turnedFrame = make<SpriteFrame>("", Texture::fromImage(turned), Rect(0, 0, 4, 6), true, Vec2(), Size{4, 6});
    for (Rect part : {Rect(0, 0, 4, 3), Rect(0, 3, 4, 3), Rect(0, 0, 1, 6), Rect(2, 1, 2, 4)}) {
        Image pictures[2];
        for (int i = 0; i < 2; ++i) {
            auto sprite = Sprite::withFrame(i == 0 ? plainFrame : turnedFrame);
            sprite->setAnchor({0, 0});
            sprite->setTextureRect(part);
            EXPECT_EQ(sprite->contentSize(), part.size());
            pictures[i] = Drawn(4, 6, sprite).image;
        }
        EXPECT_EQ(pictures[0].pixels, pictures[1].pixels);
        // Two equal pictures could be wrong in the same way, so one pixel is checked against the
        // source. Rect(2, 1, 2, 4) begins in row 6 - 4 = 2, with alpha 100 + 1 * 4 + 2 = 106.
        Color4 topLeft = pictures[0].at(0, 6 - static_cast<int>(part.height));
        EXPECT_EQ(topLeft.a, image.at(static_cast<int>(part.x), static_cast<int>(part.y)).a);
    }
}

TEST(Sprite, TintOpacityAndBlending) {
    auto ground = spriteAt(plain(Color4(100, 100, 100)), {0, 0});
    auto sprite = spriteAt(plain(Color4(200, 200, 0)), {0, 0});
    ground->addChild(sprite);
    sprite->setColor({128, 255, 255});
    EXPECT_EQ(Drawn(4, 4, ground).at(1, 1), Color4(100, 200, 0));
    // 51 of 255 is a fifth, so green becomes 100 * 4 / 5 + 200 / 5 = 120.
    sprite->setOpacity(51);
    EXPECT_EQ(Drawn(4, 4, ground).at(1, 1), Color4(100, 120, 80));
    sprite->setBlend(Blend::additive());
    EXPECT_EQ(Drawn(4, 4, ground).at(1, 1), Color4(120, 140, 100));
    sprite->setOpacity(255);
    // The sprite counts by as much as the ground is short of full, (255 - 100) / 255, which adds
    // 121 to the 100 of green.
    sprite->setBlend({BlendFactor::OneMinusDestinationColor, BlendFactor::One});
    EXPECT_NEAR(Drawn(4, 4, ground).at(1, 1).g, 100 + 200 * 155 / 255, 1);
}

TEST(Sprite, AnotherPictureKeepsThePlace) {
    auto sprite = Sprite::create();
    EXPECT_EQ(sprite->contentSize(), Size());
    sprite->setPosition(2, 2);
    EXPECT_EQ(Drawn(4, 4, sprite).at(2, 2), nothing);
    sprite->setTexture(plain(red, 2, 2));
    EXPECT_EQ(sprite->boundingBox(), Rect(1, 1, 2, 2));
    EXPECT_EQ(Drawn(4, 4, sprite).at(1, 1), red);
    sprite->setTexture(nullptr);
    EXPECT_EQ(Drawn(4, 4, sprite).at(1, 1), nothing);
}

TEST(Texture, ShowsWhatWasChanged) {
    auto texture = plain(red, 4, 4);
    auto sprite = spriteAt(texture, {0, 0});
    EXPECT_EQ(Drawn(4, 4, sprite).at(3, 0), red);
    // The place is counted from the top left. Just 2 by 2 of the pixels fit, in the lower right
    // corner, which at(3, 0) reads from below.
    texture->update(Image::filled(3, 3, blue), 2, 2);  // partly beyond the edge
    texture->update(Image::filled(1, 1, green), 0, 0);
    Drawn changed(4, 4, sprite);
    EXPECT_EQ(changed.at(3, 0), blue);
    EXPECT_EQ(changed.at(0, 3), green);
    EXPECT_EQ(changed.at(1, 2), red);
    // Without a place the image replaces the whole texture and not its corner, or the top right
    // pixel would still be red.
    texture->update(Image::filled(2, 2, white));
    EXPECT_EQ(Drawn(4, 4, sprite).at(3, 3), white);
}

// ---- Nine slices

TEST(NineSlice, StretchesOnlyItsMiddle) {
    // A border one pixel wide, red on the left, green at the bottom.
    Image image = Image::filled(5, 5, white);
    auto paint = [&](int x, int y, Color4 color) {
        uint8_t* pixel = image.pixels.data() + 4 * (y * 5 + x);
        pixel[0] = color.r;
        pixel[1] = color.g;
        pixel[2] = color.b;
    };
    for (int i = 0; i < 5; ++i) {
        paint(0, i, red);
        paint(i, 4, green);
    }
    auto texture = Texture::fromImage(image);
    texture->setSmooth(false);
    auto box = NineSlice::withFrame(make<SpriteFrame>(texture, Rect(0, 0, 5, 5)), Rect(1, 1, 3, 3));
    EXPECT_EQ(box->contentSize(), (Size{5, 5}));
    box->setAnchor({0, 0});
    // The borders stay one pixel wide and the middle grows to 18 by 8. Plain stretching by 4 and 2
    // would make (1, 9) red and (10, 1) green.
    box->setContentSize({20, 10});
    Drawn large(20, 10, box);
    EXPECT_EQ(large.at(0, 9), red);
    EXPECT_EQ(large.at(1, 9), white);
    EXPECT_EQ(large.at(10, 0), green);
    EXPECT_EQ(large.at(10, 1), white);

    // Without room for the borders they shrink, and nothing leaves the box.
    box->setContentSize({1, 1});
    Drawn tiny(3, 3, box);
    EXPECT_EQ(tiny.at(0, 0).a, 255);
    EXPECT_EQ(tiny.at(1, 1), nothing);
}

// ---- Clipping by nodes

TEST(ClippingNode, FollowsItsStencil) {
    // The stencil's place is relative to the clipping node, so it covers x 1 + 1 = 2 and 3 of the
    // drawing.
    auto stencil = spriteAt(plain(white, 2, 2), {1, 1});
    auto clipping = ClippingNode::create(stencil);
    clipping->setPosition(1, 0);
    clipping->addChild(spriteAt(plain(red, 8, 8), {-2, -2}));
    Drawn before(6, 4, clipping);
    EXPECT_EQ(before.at(2, 1), red);
    EXPECT_EQ(before.at(1, 1), nothing);
    stencil->setPosition(3, 1);
    EXPECT_EQ(Drawn(6, 4, clipping).at(2, 1), nothing);
    clipping->setInverted(true);
    EXPECT_EQ(Drawn(6, 4, clipping).at(2, 1), red);
    clipping->setStencil(nullptr);
    EXPECT_EQ(Drawn(6, 4, clipping).at(4, 1), red);
    clipping->setInverted(false);
    EXPECT_EQ(Drawn(6, 4, clipping).at(4, 1), nothing);
}

TEST(ClippingNode, ItsStencilMayBeSeenElsewhereAsWell) {
    // A picture on a button, with a light that is clipped to it.
    auto button = Node::create();
    button->setPosition(1, 0);
    auto picture = spriteAt(plain(blue, 2, 2), {2, 0});
    button->addChild(picture);
    auto clipping = ClippingNode::create(picture);
    // The stencil keeps the place its own parent gives it, x 1 + 2 = 3 and 4. Counted from the
    // clipping node, which is at 4, it would cover 6 and 7.
    clipping->setPosition(3, 1);
    clipping->addChild(spriteAt(plain(red, 8, 1), {-4, 0}));
    button->addChild(clipping, 2);
    Drawn drawn(8, 2, button);
    for (int x = 0; x < 8; ++x) {
        bool isOnPicture = x == 3 || x == 4;
        EXPECT_EQ(drawn.at(x, 0), isOnPicture ? blue : nothing) << x;
        EXPECT_EQ(drawn.at(x, 1), isOnPicture ? red : nothing) << x;
    }
}

using StencilTest = EngineTest;

// A stencil enters and leaves the scene with its clipping node, so its action waits until the node
// is added.
TEST_F(StencilTest, ActsLikeAnyNode) {
    auto stencil = spriteAt(plain(white), {0, 0});
    auto clipping = ClippingNode::create(stencil);
    stencil->run(act::moveTo(1, {10, 0}));
    frames(2);
    EXPECT_EQ(stencil->position().x, 0);
    scene->addChild(clipping);
    frames(61);
    EXPECT_EQ(stencil->position().x, 10);
    clipping->removeFromParent();
    EXPECT_FALSE(stencil->isRunning());
}

// ---- Render targets

using RenderTargetTest = EngineTest;

// The sprite is drawn alone, at its own x of 1, between two drawings of its parent. A place left
// behind by that would keep the last drawing from showing it at 2 + 1 = 3.
TEST_F(RenderTargetTest, ATargetLeavesNodesWhereTheyWere) {
    auto parent = Node::create();
    parent->setPosition(2, 0);
    auto sprite = spriteAt(plain(red, 1, 1), {1, 0});
    parent->addChild(sprite);
    EXPECT_EQ(Drawn(5, 1, parent).at(3, 0), red);
    EXPECT_EQ(Drawn(5, 1, sprite).at(1, 0), red);
    Drawn again(5, 1, [&](Renderer& renderer) { parent->visit(renderer, {}, false); });
    EXPECT_EQ(again.at(3, 0), red);
}

TEST_F(RenderTargetTest, ATargetShowsAndSavesItsPicture) {
    CaughtLog log;
    TestFolder folder;
    Files::setWritableFolder(folder.path());
    auto target = RenderTarget::create(4, 2);
    target->begin(Color4(0, 0, 255, 128));
    target->add(spriteAt(plain(red, 1, 1), {0, 0}));
    target->end();
    EXPECT_EQ(target->read().at(0, 1), red);
    EXPECT_EQ(target->read().at(3, 0), Color4(0, 0, 255, 128));
    EXPECT_EQ(Drawn(4, 2, target).at(0, 0), red);
    EXPECT_EQ(target->sprite()->alphaAt({0.5f, 0.5f}), 255);
    EXPECT_EQ(target->sprite()->alphaAt({0.5f, 1.5f}), 128);
    // Others that show the texture see it upside down.
    EXPECT_EQ(Drawn(4, 2, spriteAt(target->texture(), {0, 0})).at(0, 1), red);

    std::vector<std::string> saved;
    auto note = [&](const std::string& path) { saved.push_back(path); };
    // The file is there when save returns, but the handler hears of it in a later frame, in the
    // order of the calls and with an empty path for a failure.
    EXPECT_TRUE(target->save("emblem.png", unowned(note)));
    EXPECT_EQ(Image::decode(Files::read(folder / "emblem.png")).at(0, 1), red);
    EXPECT_FALSE(target->save("no folder/emblem.png", unowned(note)));
    EXPECT_TRUE(saved.empty());
    frames(1);
    EXPECT_EQ(saved, (std::vector<std::string>{folder / "emblem.png", ""}));
}

}  // namespace

// The action is driven by hand: 0.2 seconds cover two frames of 0.1, so it has to be over.
TEST(PictureActions, FramesThatAreAllMissingPass) {
    auto sprite = Sprite::create();
    auto action = act::frames(0.1f, {nullptr, nullptr});
    action->start(sprite);
    EXPECT_NE(action->advance(0.2f), Action::running);
    action->stop();
}
