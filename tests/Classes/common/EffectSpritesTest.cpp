/*
 * Checks shaders, masks and particles by drawing nodes into a small picture and reading pixels
 * back. Test shaders paint one flat colour, so the colour read tells which shader ran and in what
 * order. Other tests compare the shader programs of a sprite to see whether they are shared, or
 * run frames to follow an animation over time. Here a frame lasts a sixtieth of a second, so 30
 * frames are half a second.
 */
#include "Classes/common/effects/CMask.h"
#include "Classes/common/effects/CParticleEffectGenerator.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/effects/EffectSprite.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/sound/Sounds.h"
#include "engine/data/Documents.h"
#include "engine/draw/Particles.h"
#include "engine/draw/ShaderProgram.h"
#include "tests/Classes/common/DrawingTest.h"
#include "tests/engine/draw/Drawn.h"

class EffectSpritesTest : public DrawingTest {
protected:
    /// A shader that shows everything in one colour.
    void writeShader(std::string_view name, std::string_view color) {
        // The colour is pasted into vec4(), so it may be four numbers or a single one that fills
        // all four.
        files.write(name, "void main() { gl_FragColor = vec4(" + std::string(color) + "); }");
    }
    // Moves the node so that its lower left corner is at the origin, and leaves it there. A
    // picture of 4 by 4 then fills the whole drawing, and the pixel at (2, 2) is well inside it.
    static Color4 colorOf(Node* node) {
        node->setAnchor({});
        node->setPosition(0, 0);
        return Drawn(4, 4, node).at(2, 2);
    }
};

TEST_F(EffectSpritesTest, ALookCanBeChanged) {
    addPicture("coin.png", 4, 4);
    writeShader("CSGray.fsh", "0.0, 1.0, 0.0, 1.0");
    auto coin = EffSprite::createWithSpriteFrameName("coin.png");
    ASSERT_TRUE(coin);
    coin->setGray();
    EXPECT_EQ(colorOf(coin), green);
    ShaderProgram* gray = coin->program();
    coin->setNormal();
    EXPECT_EQ(colorOf(coin), white);
    coin->setGray();
    EXPECT_EQ(coin->program(), gray) << "it is built once";
    EXPECT_EQ(colorOf(getGraySprite("coin.png")), green);
    // A missing picture gives null here, not an empty sprite as drawSprite does.
    EXPECT_FALSE(getGraySprite("nowhere.png"));
    EXPECT_FALSE(EffSprite::createWithSpriteFrameName("nowhere.png"));

    writeShader("CSLens.fsh", "1.0");
    // The coin has to be in the scene, or the frames would not move its time on.
    scene->addChild(coin);
    coin->setFlap();
    frames(30);
    EXPECT_NEAR(coin->program()->get("u_time"), 0.5f, 0.01f);

    setBright(coin);
    ShaderProgram* bright = coin->program();
    setBright(coin);
    EXPECT_EQ(coin->program(), bright);
    setBlur(coin);
    // Holding the first blur keeps it alive. If it were released, the second could be built at the
    // same address and the comparison would fail for no reason.
    RefPtr<ShaderProgram> blur = coin->program();
    setBlur(coin);
    EXPECT_NE(coin->program(), blur.get());
    normalSprite(coin);
    EXPECT_FALSE(coin->program());
    normalSprite(nullptr);
}

TEST_F(EffectSpritesTest, EffectsAreDrawnInTheirOrder) {
    files.write("coin.png", Image::filled(4, 4, {}).encodePng());
    auto sprite = EffectSprite::create("coin.png");
    ASSERT_TRUE(sprite);
    EXPECT_EQ(colorOf(sprite), white);
    writeShader("half.fsh", "0.5, 0.0, 0.0, 0.5");
    writeShader("green.fsh", "0.0, 1.0, 0.0, 1.0");
    writeShader("blue.fsh", "0.0, 0.0, 1.0, 1.0");
    // The effects are added from the highest order to the lowest, so the order added can't pass
    // for the order drawn. Blue at -1 lies behind the white picture, green at 0 covers it, and the
    // half transparent red at 2 comes last: it adds 0.5 red and leaves half of the green, which
    // gives about 128 for both.
    sprite->addEffect(EffectSprite::Effect::create("half.fsh"), 2);
    sprite->addEffect(EffectSprite::Effect::create("green.fsh"), 0);
    sprite->addEffect(EffectSprite::Effect::create("blue.fsh"), -1);
    Color4 color = colorOf(sprite);
    EXPECT_NEAR(color.r, 128, 1);
    EXPECT_NEAR(color.g, 128, 1);
    EXPECT_EQ(color.b, 0) << "behind the picture";
    EXPECT_FALSE(EffectSprite::Effect::create("nowhere.fsh"));
    sprite->setEffect(nullptr);
    sprite->addEffect(nullptr, 3);
    EXPECT_FALSE(sprite->program());
}

TEST_F(EffectSpritesTest, AMaskHidesWhereItIsTransparent) {
    files.write("map.png", Image::filled(8, 8, red).encodePng());
    Image half = Image::filled(2, 2, {});
    // A pixel has four bytes, the last of them its alpha. Bytes 3 and 11 belong to pixels 0 and 2,
    // the left one of each row, so the left half of the mask is transparent.
    half.pixels[3] = half.pixels[11] = 0;
    files.write("mask.png", half.encodePng());
    auto mask = CMask::create("map.png", "mask.png");
    ASSERT_TRUE(mask);
    mask->setAnchor({});
    Drawn drawn(8, 8, mask);
    // The mask of 2 by 2 is stretched over the map of 8 by 8, so each of its columns covers four
    // of the map's.
    EXPECT_EQ(drawn.at(0, 4), nothing);
    EXPECT_EQ(drawn.at(7, 4), red);
    EXPECT_FALSE(CMask::create("map.png", "nowhere.png"));
}

TEST_F(EffectSpritesTest, ExplosionsBurnOutByThemselves) {
    for (const char* file : {"circleGlow", "starGlow", "flatGlow", "implodingFlare"})
        files.write(std::string(file) + ".plist",
                    writePropertyList(Value::map({{"total", 5}, {"duration", 1}, {"life", 0.2}, {"startSize", 50}})));
    auto explosion = CParticleEffectGenerator::getBigBangEffectEmitter();
    scene->addChild(explosion);
    ASSERT_EQ(explosion->children().size(), 3) << "what is missing is left out";
    auto* stars = dynamic_cast<Particles*>(explosion->children()[1].get());
    // The file says 50, so the generator sets its own size after loading.
    EXPECT_EQ(stars->startSize.value, 300);
    Node* ground = explosion->children()[2];
    frames(30);
    EXPECT_NEAR(ground->scale().x, 3.25f, 0.2f);
    EXPECT_EQ(ground->scale().y, 0.2f);
    frames(24);
    // By now 54 frames have passed, which is 0.9 seconds: the ground light spreads sideways and
    // gets flatter.
    EXPECT_NEAR(ground->scale().x, 126, 4);
    EXPECT_NEAR(ground->scale().y, 0.04f, 0.01f);
    frames(30);
    // After 84 frames, or 1.4 seconds, the duration of 1 and the life of 0.2 are over and the
    // emitters are gone. The plain pointers above must not be used from here on.
    EXPECT_TRUE(explosion->children().empty());
    EXPECT_EQ(CParticleEffectGenerator::getBurstFlareEffectEmitter()->children().size(), 1);
}
