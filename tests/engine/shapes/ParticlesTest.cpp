/*
 * Checks particle systems by stepping the engine and then either counting the particles alive or
 * looking at pixels of the drawn scene. Most pixel tests start from dot(), a single long-lived
 * particle whose place and size can be worked out by hand. The fixture makes its temporary folder
 * the search folder, so effects can also be loaded from files written by a test. Sixty frames make
 * one second.
 */
#include "engine/draw/Particles.h"

#include "engine/base/Random.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "tests/engine/draw/Drawn.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/EngineTest.h"
#include "tests/support/TestFolder.h"

namespace {

class ParticlesTest : public EngineTest {
protected:
    // The base class sets up first and tears down last, so the search folders change only while
    // the engine fixture is in place.
    void SetUp() override {
        EngineTest::SetUp();
        Files::setSearchFolders({folder.path()});
    }
    void TearDown() override {
        Files::setSearchFolders({});
        EngineTest::TearDown();
    }
    // Puts the new system into the scene, because frames() moves only what is there. T lets a test
    // pass its own subclass.
    template <class T = Particles>
    RefPtr<T> add(const Value& settings) {
        auto particles = make<T>();
        EXPECT_TRUE(particles->initFromSettings(settings));
        scene->addChild(particles);
        return particles;
    }

    TestFolder folder;
};

/// One that stands still at the source, ten points wide.
Value dot() { return Value::map({{"total", 1}, {"emissionRate", 1000}, {"life", 10}, {"startSize", 10}}); }

}  // namespace

TEST_F(ParticlesTest, LiveAsLongAsTheySay) {
    auto particles = add(Value::map({{"total", 100}, {"duration", 0.5}, {"life", 0.25}, {"removesItself", true}}));
    frames(12);  // 400 a second for 0.2 seconds
    EXPECT_NEAR(particles->alive(), 80, 7);
    frames(16);
    EXPECT_NEAR(particles->alive(), 100, 7);
    // Now at 38 frames, or 0.63 seconds. Emission ended at 0.5, so what lives was born after 0.38:
    // about 0.12 * 400 = 47 particles.
    frames(10);
    EXPECT_FLOAT_EQ(particles->elapsed(), 0.5f);
    EXPECT_FALSE(particles->isEmitting());
    EXPECT_LT(particles->alive(), 60);
    EXPECT_EQ(particles->parent(), scene);
    // At 0.8 seconds the last particle, born at 0.5, has outlived its 0.25 seconds, and only then
    // does the system leave its parent.
    frames(10);
    EXPECT_EQ(particles->alive(), 0);
    EXPECT_EQ(particles->parent(), nullptr);
}

TEST_F(ParticlesTest, CanBeChangedWhileTheyRun) {
    auto particles = Particles::withTotal(50);
    scene->addChild(particles);
    frames(120);
    EXPECT_GT(particles->alive(), 40);
    particles->total = 10;
    frames(120);
    EXPECT_LE(particles->alive(), 10);
    particles->stopEmitting();
    frames(120);
    EXPECT_EQ(particles->alive(), 0);
    // Without removesItself an empty system stays in the scene.
    EXPECT_EQ(particles->parent(), scene);
}

TEST_F(ParticlesTest, FlyWhereTheyAreSent) {
    Value settings = dot();
    settings.set("speed", 20);
    settings.set("angle", 0);
    settings.set("gravity", Value::list({0, 20}));
    settings.set("startColor", Value::list({1, 0, 0, 1}));
    auto particles = add(settings);
    particles->setTexture(plain(white));
    particles->setPosition(10, 10);
    // After about one second the speed gives 20 to the right and the gravity 20 / 2 = 10 up, from
    // (10, 10) to (30, 20). The square covers 5 points to each side.
    frames(61);
    Drawn drawn(50, 50, scene);
    EXPECT_EQ(drawn.at(30, 20), red);  // 20 to the right, 10 up
    EXPECT_EQ(drawn.at(33, 24), red);
    EXPECT_EQ(drawn.at(30, 27), nothing);
    EXPECT_EQ(drawn.at(10, 10), nothing);
}

TEST_F(ParticlesTest, StayBehindOrFollow) {
    for (bool follows : {false, true}) {
        Value settings = dot();
        settings.set("followsNode", follows);
        auto particles = add(settings);
        particles->setTexture(plain(white));
        particles->setPosition(10, 10);
        // Makes the square 20 wide and 5 high, so it reaches 10 sideways but only 2.5 up and down.
        particles->setScale(2, 0.5f);
        frames(2);
        particles->setPosition(40, 10);
        Drawn drawn(60, 20, scene);
        // The particle was born at x 10 before the node moved to 40. The last check looks at the
        // other of the two places, 50 - middle, which must be empty.
        int middle = follows ? 40 : 10;
        EXPECT_EQ(drawn.at(middle - 9, 8), white);
        EXPECT_EQ(drawn.at(middle + 8, 11), white);
        EXPECT_EQ(drawn.at(middle, 14), nothing);
        EXPECT_EQ(drawn.at(50 - middle, 10), nothing);
        // Otherwise the first system would still be drawn in the second round.
        particles->removeFromParent();
    }
}

TEST_F(ParticlesTest, SubclassesChangeEachParticle) {
    struct Blinking : Particles {
        void beforeDrawing(Particle& particle) override {
            // Size 30 at scale 0.5 covers 7.5 points around (20, 20), so 26 is inside and 29
            // outside. The alpha is 1 - 2 * 0.25 = 0.5 at first and -1 after a full second, which
            // must draw nothing.
            particle.size = 30;
            particle.color[3] = 1 - 2 * elapsed();
            setScale(0.5f);
        }
    };
    auto particles = add<Blinking>(dot());
    particles->setTexture(plain(white));
    particles->setPosition(20, 20);
    Director::step(0.25f);
    Drawn half(40, 40, scene);
    EXPECT_NEAR(half.at(26, 26).a, 128, 2);
    EXPECT_EQ(half.at(29, 20), nothing);
    Director::step(0.75f);
    EXPECT_EQ(Drawn(40, 40, scene).at(20, 20), nothing);
}

TEST_F(ParticlesTest, ComeFromAFile) {
    folder.write("spark.plist", writePropertyList(dot()));
    folder.write("broken.plist", "<plist><dict>");
    auto particles = Particles::fromFile("spark.plist");
    ASSERT_TRUE(particles);
    EXPECT_EQ(particles->life.value, 10);
    // The settings name no end size, so it follows the start size.
    EXPECT_EQ(particles->endSize.value, 10);

    CaughtLog log;
    // Lets missing names be reported afresh, which the count of two lines depends on.
    forgetMissingResources();
    EXPECT_FALSE(Particles::fromFile("broken.plist"));
    EXPECT_FALSE(Particles::fromFile("missing.plist"));
    EXPECT_EQ(log.lines.size(), 2u);
}

TEST_F(ParticlesTest, LeaveTheGamesRandomNumbersAlone) {
    Random::seed(7);
    // The same seed must give the same next number after 30 frames of particles, so they may not
    // draw from this generator.
    int32_t first = Random::next();
    Random::seed(7);
    scene->addChild(Particles::withTotal(50));
    frames(30);
    EXPECT_EQ(Random::next(), first);
}
