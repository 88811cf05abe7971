/*
 * Runs shaking, clipping and brightness actions on nodes in the scene and checks values on the way
 * and at the end. Random numbers are seeded where the outcome depends on them. Time advances
 * either by frames or by exact half seconds, where the middle value can be worked out by hand.
 */
#include "Classes/Shake/CBright.h"
#include "Classes/Shake/ClipTo.h"
#include "Classes/Shake/Shake.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/effects/RandomRanges.h"
#include "engine/base/Random.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/support/game/GameStateTest.h"

class EffectActionsTest : public GameStateTest {
protected:
    /// Around the places that a node at (100, 50) takes in an action of one second.
    Rect shakenBy(Action* action) {
        auto node = Node::create();
        node->setPosition(100, 50);
        scene->addChild(node);
        node->run(action);
        // The action has to move the node first. The 1 + 50 frames read here lie within its
        // second, and the 20 after the loop take it past the end.
        frames(1);
        Rect places(node->position(), {});
        for (int i = 0; i < 50; ++i) {
            frames(1);
            places = places.united({node->position(), {}});
        }
        frames(20);
        EXPECT_EQ(node->position(), (Vec2{100, 50}));
        return places;
    }
};

TEST_F(EffectActionsTest, ShakesFillTheirRangeAndPutTheNodeBack) {
    auto inPlace = TargetPositionShake::actionWithDuration(1, 10);
    // Shake moves the node around (0, 0) and TargetPositionShake around its own place, (100, 50),
    // so that range begins at (90, 40). In the second case the sequence still waits when the place
    // is checked, so the shake itself must put the node back.
    const std::pair<RefPtr<Action>, Rect> cases[] = {
        {Shake::actionWithDuration(1, 10, 2), {-10, -2, 20, 4}},
        {act::sequence({Shake::actionWithDuration(1, 10), act::wait(5)}), {-10, -10, 20, 20}},
        {inPlace, {90, 40, 20, 20}},
        {inPlace->copy(), {90, 40, 20, 20}},
        {inPlace->reversed(), {90, 40, 20, 20}},
    };
    Random::seed(1);
    for (const auto& [action, range] : cases) {
        Rect places = shakenBy(action);
        // A union that equals the range means that no place lay outside it.
        EXPECT_EQ(range.united(places), range);
        EXPECT_GT(places.width * places.height, range.width * range.height / 2);
    }
}

TEST_F(EffectActionsTest, ClippingCutsFromThePicturesOwnCorner) {
    auto bar = Sprite::withTexture(Texture::fromImage(Image::filled(300, 40, {})), {30, 10, 200, 20});
    scene->addChild(bar);
    bar->run(ClipTo::create(1, 0, 20));
    Director::step(0.5f);
    // Half way from 200 to 0 is 100. The corner stays at (30, 10) in the texture, not at (0, 0).
    EXPECT_EQ(bar->textureRect(), Rect(30, 10, 100, 20));
    Director::step(0.5f);
    EXPECT_EQ(bar->contentSize(), (Size{0, 20}));
}

TEST_F(EffectActionsTest, BrightnessGoesOnFromWhereTheProgramIs) {
    for (RefPtr<Node> node : std::vector<RefPtr<Node>>{Sprite::create(), make<NineSlice>(), make<Skeleton>()}) {
        auto program = ShaderProgram::fromFragment("");
        program->set("u_brightness", 0.5f);
        setProgram(node, program);
        scene->addChild(node);
        node->run(CBright::create(1, 1.5f)->reversed());
        Director::step(0.5f);
        // Half way from 0.5, which the program held, to 1.5. The reversed action has the same
        // goal.
        EXPECT_FLOAT_EQ(program->get("u_brightness"), 1);

        // A unit that is hit twice gets its usual look back while the second flash still runs.
        normalSprite(node);
        Director::step(0.5f);
        // The node no longer uses this program, so the running flash must leave it at 1 instead of
        // taking it on to 1.5.
        EXPECT_FLOAT_EQ(program->get("u_brightness"), 1);
    }
}

TEST(RandomRanges, StayAroundTheirCentreAndDrawOnlyWhenThereIsAChoice) {
    Random::seed(7);
    int32_t first = Random::next();
    Random::seed(7);
    EXPECT_EQ(randf(5, 0), 5);
    EXPECT_EQ(randf(5, 0.00001f), 5);
    // This equals the first number after the seed just if the two calls above drew none. The
    // result lies from 4 to just under 6 in steps of 0.0001, and a range of 0.00001 is too small
    // for one step.
    EXPECT_NEAR(randf(5, 1), 4 + first % 20'000 / 10'000.0, 1e-5);
}
