/*
 * Timed actions are given to a node and driven by Director::step with chosen frame lengths, so a
 * test decides exactly how much time passes. The fixture puts one node into the scene that
 * EngineTest supplies. Tests hand actions to run, step the Director and then read position, scale
 * or opacity. Callbacks made by note append to one shared string, which shows both their order and
 * their number.
 */
#include "engine/scene/Actions.h"

#include "engine/scene/Node.h"
#include "tests/support/EngineTest.h"

class ActionsTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        node = Node::create();
        scene->addChild(node);
    }
    // The callback holds a bare this and writes to heard, so it must not run after the fixture is
    // gone.
    RefPtr<Action> note(std::string what) {
        return act::call(unowned([this, what] { heard += what; }));
    }

    RefPtr<Node> node;
    std::string heard;
};

TEST_F(ActionsTest, MovesEndExactlyAndStartFromWhereTheNodeIsThen) {
    // The move takes its start when the wait is over, so the position set after run counts: 1.5 s
    // leave half of the way from 20 to 100, which is 60. The later steps reach 1.9 s, just short
    // of the end, and then 2.1 s, where the overshoot must not carry the node past 100.
    node->run(act::sequence({act::wait(1), act::moveTo(1, {100, 0}), note("end")}));
    node->setPosition(20, 0);
    Director::step(1.5f);
    EXPECT_FLOAT_EQ(node->position().x, 60);
    Director::step(0.4f);
    EXPECT_EQ(heard, "");
    Director::step(0.2f);
    EXPECT_EQ(node->position(), Vec2(100, 0));
    EXPECT_EQ(heard, "end");
    EXPECT_FALSE(node->isActing());
}

TEST_F(ActionsTest, ChainsKeepTimeAcrossLongFrames) {
    node->run(act::sequence({act::moveBy(0.25f, {10, 0}), act::moveBy(0.25f, {0, 10}), act::moveBy(0.5f, {100, 0})}));
    // One frame spans three moves: two of 0.25 s are used up and the remaining 0.25 s is half of
    // the last, giving x = 10 + 50.
    Director::step(0.75f);
    EXPECT_NEAR(node->position().x, 60, 1e-3f);
    EXPECT_FLOAT_EQ(node->position().y, 10);
}

TEST_F(ActionsTest, StepsWithoutLengthHappenInOrderWithinOneFrame) {
    node->run(act::sequence({note("a"), act::place({5, 5}), note("b"), act::wait(0), note("c")}));
    Director::step(0);
    EXPECT_EQ(heard, "abc");
}

TEST_F(ActionsTest, ACallThatWaitsForItselfRunsOnceAFrame) {
    int calls = 0;
    std::function<void()> again = [&] {
        ++calls;
        // Each call starts a new chain from inside the old one. The new one must wait for the next
        // frame, however short its wait, or a single frame could go round many times. One direct
        // call and ten frames make 11.
        node->run(act::sequence({act::wait(0.001f), act::call(unowned([&] { again(); }))}));
    };
    again();
    frames(10);
    EXPECT_EQ(calls, 11);
}

TEST_F(ActionsTest, RepeatsKeepTimeAndEmptyRoundsRunOnceAFrame) {
    node->run(act::repeat(3, act::sequence({act::moveBy(0.1f, {10, 0}), note("x")})));
    // 0.25 s hold two full rounds of 0.1 s and half of the third, so x is 25. The long step after
    // it may finish only that third round.
    Director::step(0.25f);
    EXPECT_NEAR(node->position().x, 25, 1e-3f);
    EXPECT_EQ(heard, "xx");
    Director::step(1);
    EXPECT_EQ(heard, "xxx");

    heard.clear();
    // A round without length uses up no time, so endless repetition has to stop after one round
    // per frame or the step would not return.
    node->run(act::forever(note("y")));
    frames(4);
    EXPECT_EQ(heard, "yyyy");
}

TEST_F(ActionsTest, TheActionStartedLastWins) {
    node->run(act::moveTo(1, {100, 0}));
    node->run(act::moveTo(1, {0, 100}));
    // Both moves write the position and the later one writes last. Its start must still be the
    // origin: starting from the (50, 0) left by the first would give (25, 50).
    Director::step(0.5f);
    EXPECT_EQ(node->position(), Vec2(0, 50));
}

TEST_F(ActionsTest, OneActionMayBeGivenToSeveralNodes) {
    auto other = Node::create();
    scene->addChild(other);
    auto move = act::moveBy(1, {100, 0});
    node->run(move->setTag(3));
    // Both nodes get the same object, yet progress is kept per node: stopping it on one at half
    // way leaves the other to finish. The tag set beforehand counts for both.
    other->run(move);
    Director::step(0.5f);
    EXPECT_EQ(node->position(), other->position());
    other->stopActionsByTag(3);
    Director::step(1);
    EXPECT_EQ(node->position(), Vec2(100, 0));
    EXPECT_EQ(other->position(), Vec2(50, 0));
}

TEST_F(ActionsTest, ACallbackMayRemoveItsNodeOrStopEverything) {
    node->run(act::sequence({act::call([](Node* self) { self->removeFromParent(); }), note("never")}));
    node->run(act::sequence({act::wait(0.01f), note("neither")}));
    WeakPtr<Node> watch = node;
    // Drops the fixture's own reference, so that removal from the scene inside the callback can
    // end the node while its action is still being run.
    node = nullptr;
    Director::step(0.1f);
    EXPECT_FALSE(watch);
    EXPECT_EQ(heard, "");
}

TEST_F(ActionsTest, StoppingByTagLeavesTheOthers) {
    node->run(act::moveBy(1, {10, 0}))->setTag(7);
    node->run(act::fadeOut(1))->setTag(8);
    EXPECT_TRUE(node->actionByTag(7));
    node->stopActionsByTag(7);
    Director::step(1);
    EXPECT_EQ(node->position(), Vec2());
    EXPECT_EQ(node->opacity(), 0);
}

TEST_F(ActionsTest, ANewLengthScalesAllSteps) {
    auto steps = act::sequence({act::moveBy(1, {10, 0}), act::moveBy(1, {0, 10})});
    // The chain shrinks from 2 s to 0.5 s, so each move now takes 0.25 s. At 0.375 s the first is
    // complete and the second half done.
    steps->setDuration(0.5f);
    node->run(steps);
    Director::step(0.375f);
    EXPECT_EQ(node->position(), Vec2(10, 5));
    EXPECT_FLOAT_EQ(steps->elapsed(), 0.375f);
    EXPECT_FLOAT_EQ(steps->duration(), 0.5f);
}

TEST_F(ActionsTest, ReversedMovesLeadBack) {
    auto there = act::sequence({act::moveBy(1, {10, 0}), act::scaleBy(1, 2)});
    node->run(act::sequence({there, there->reversed()}));
    Director::step(2);
    EXPECT_EQ(node->scale(), Vec2(2, 2));
    Director::step(2);
    EXPECT_EQ(node->scale(), Vec2(1, 1));
    EXPECT_EQ(node->position(), Vec2());
}

TEST_F(ActionsTest, EveryEasingGoesFromStartToEnd) {
    struct Case {
        Ease ease;
        float middle;  // at half time
    };
    // The move is one unit in one second, so x at half time is the eased value itself, such as 0.5
    // * 0.5 = 0.25 for In. BackIn and BackOut leave the range 0 to 1 on the way, so that range
    // must not be enforced before the end.
    for (auto [ease, middle] : std::initializer_list<Case>{{Ease::In, 0.25f},
                                                           {Ease::Out, 0.70711f},
                                                           {Ease::InOut, 0.5f},
                                                           {Ease::SineIn, 0.29289f},
                                                           {Ease::SineOut, 0.70711f},
                                                           {Ease::SineInOut, 0.5f},
                                                           {Ease::CubicIn, 0.125f},
                                                           {Ease::CubicInOut, 0.5f},
                                                           {Ease::ExponentialOut, 0.96875f},
                                                           {Ease::CircularIn, 0.13397f},
                                                           {Ease::CircularOut, 0.86603f},
                                                           {Ease::BackIn, -0.0877f},
                                                           {Ease::BackOut, 1.0877f},
                                                           {Ease::BounceIn, 0.23438f},
                                                           {Ease::BounceOut, 0.76563f}}) {
        // The move is relative and the previous case left the node at 1.
        node->setPosition(0, 0);
        node->run(act::ease(ease, act::moveBy(1, {1, 0})));
        Director::step(0.5f);
        EXPECT_NEAR(node->position().x, middle, 1e-3f) << static_cast<int>(ease);
        Director::step(0.6f);
        EXPECT_EQ(node->position().x, 1) << static_cast<int>(ease);
    }
}

TEST_F(ActionsTest, JumpsAndCurvesPassThroughTheirPlaces) {
    // Two jumps share the second, so 0.25 s is the top of the first one: a quarter of the way
    // along and the full 40 up.
    node->run(act::jumpBy(1, {100, 0}, 40, 2));
    Director::step(0.25f);
    EXPECT_EQ(node->position(), Vec2(25, 40));
    Director::step(1);
    EXPECT_EQ(node->position(), Vec2(100, 0));

    // A cubic curve from (100, 0): at half time the four points weigh 1, 3, 3 and 1 eighths, so y
    // = (3 * 80 + 3 * 80) / 8 = 60.
    node->run(act::curveTo(1, {100, 80}, {200, 80}, {200, 0}));
    Director::step(0.5f);
    EXPECT_EQ(node->position(), Vec2(150, 60));

    // The curve is only half done and would go on writing the position.
    node->stopAllActions();
    node->setPosition(0, 0);
    node->run(act::splineBy(1, {{10, 0}, {20, 30}}));
    Director::step(0.5f);
    EXPECT_EQ(node->position(), Vec2(10, 0));
    Director::step(0.6f);
    EXPECT_EQ(node->position(), Vec2(20, 30));
}

TEST_F(ActionsTest, TheTimeScaleCountsForActionsAndTimers) {
    int calls = 0;
    node->schedule("tick", 0.1f, [&] { ++calls; });
    node->run(act::moveBy(1, {100, 0}));
    Director::setTimeScale(0.5f);
    // One second at half speed is 0.5 s for both: half of the move and five intervals of 0.1 s.
    Director::step(1);
    EXPECT_FLOAT_EQ(node->position().x, 50);
    EXPECT_EQ(calls, 5);
}
