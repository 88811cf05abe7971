/*
 * Scene changes are requested through the Director and carried out during a later step, so tests
 * call step(0) to let a change happen without passing time. Scenes made by named log +name on
 * entering and -name on leaving, and the joined string shows which changes really took place and
 * in what order. The last tests cover events, whose listeners may be replaced during a call and
 * end with their owner.
 */
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "tests/support/EngineTest.h"

class ScenesTest : public EngineTest {
protected:
    RefPtr<Scene> named(std::string name) {
        auto made = Scene::create();
        // The name is copied because the hook runs after named has returned.
        made->setOnEnter(unowned([=, this] { heard += "+" + name; }));
        made->setOnExit(unowned([=, this] { heard += "-" + name; }));
        return made;
    }
    std::string heard;
};

TEST_F(ScenesTest, TheRunningSceneIsTheNewOneFromTheCallOn) {
    auto a = named("a");
    Director::runScene(a);
    // The answer changes at once, but the hooks wait for the next frame.
    EXPECT_EQ(Director::runningScene(), a);
    EXPECT_EQ(heard, "");
    Director::step(0);
    EXPECT_EQ(heard, "+a");
}

TEST_F(ScenesTest, ACoveredSceneRestsAndComesBackAsItWas) {
    auto a = named("a");
    Director::runScene(a);
    Director::step(0);
    auto walker = Node::create();
    a->addChild(walker);
    walker->run(act::moveBy(1, {100, 0}));
    Director::step(0.25f);

    Director::pushScene(named("b"));
    // The covered scene still gets this frame, which brings the walker from 25 to 50. The exchange
    // follows it, so the second step no longer moves the walker.
    Director::step(0.25f);
    Director::step(0.25f);
    EXPECT_FALSE(walker->isRunning());
    EXPECT_FLOAT_EQ(walker->position().x, 50);
    Director::popScene();
    // Brings the scene back without passing time, so that the next 0.25 s belong to it alone and
    // lead to 75.
    Director::step(0);
    Director::step(0.25f);
    EXPECT_FLOAT_EQ(walker->position().x, 75);
    EXPECT_EQ(heard, "+a-a+b-b+a");
}

TEST_F(ScenesTest, CoveredAndUncoveredInOneCallNoticesNothing) {
    auto a = named("a");
    Director::runScene(a);
    Director::step(0);
    Director::pushScene(named("b"));
    // Undoes the push before a frame has seen it, so neither scene gets a hook call.
    Director::popScene();
    Director::step(0);
    EXPECT_EQ(heard, "+a");
}

TEST_F(ScenesTest, AFadeBringsTheNewSceneAtOnceAndLetsTheOldOneRest) {
    auto a = named("a");
    auto b = named("b");
    Director::runScene(a);
    Director::step(0);
    int calls = 0;
    a->schedule("tick", 0, [&] { ++calls; });
    Director::replaceScene(b, Transition::crossFade(1));
    Director::step(0.1f);
    EXPECT_EQ(heard, "+a+b");
    // The old scene has its timers run once more in the frame that starts the fade and then rests.
    // It has not left yet: its exit hook comes only when the fade is over.
    EXPECT_EQ(calls, 1);
    Director::step(0.5f);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(heard, "+a+b");
    Director::step(0.6f);
    EXPECT_EQ(heard, "+a+b-a");
}

TEST_F(ScenesTest, ASceneMayPopItselfAndPushAnotherFromItsOwnFrame) {
    Director::runScene(named("a"));
    auto b = named("b");
    // Covers the first scene before any frame, so that one never enters and is missing from the
    // log.
    Director::pushScene(b);
    Director::step(0);
    b->scheduleOnce("go", 0, [&] {
        // Takes away the scene whose timer is running. It must outlast this callback although the
        // stack holds the last reference, and be gone by the end of the step. The scene at the
        // bottom must not enter between the two calls.
        Director::popScene();
        Director::pushScene(named("c"));
    });
    WeakPtr<Scene> watch = b;
    b = nullptr;
    Director::step(0);
    EXPECT_EQ(heard, "+b-b+c");
    EXPECT_FALSE(watch);
}

TEST_F(ScenesTest, ASceneTakenOffAndPutBackInOneCallNoticesNothing) {
    auto a = named("a");
    Director::runScene(a);
    Director::step(0);
    int calls = 0;
    a->schedule("tick", 0, [&] { ++calls; });
    Director::popScene();
    // The scene is off the stack for a moment, but only the state at the next frame counts. Its
    // timer survives too and fires in all three steps.
    Director::pushScene(a);
    Director::step(0);
    Director::replaceScene(a);
    Director::step(0);
    Director::step(0);
    EXPECT_EQ(heard, "+a");
    EXPECT_EQ(calls, 3);
}

TEST_F(ScenesTest, TheEntranceEndsWithTheTransitionAndForLatecomersAtOnce) {
    struct Counting : Node {
        void onEntranceFinished() override {
            Node::onEntranceFinished();
            ++entrances;
        }
        int entrances = 0;
    };
    auto first = make<Counting>(), early = make<Counting>(), late = make<Counting>();
    auto next = Scene::create();
    next->addChild(first);
    Director::replaceScene(next, Transition::fade(1));
    Director::step(0);
    // Joins during the fade, so it has to wait for the end together with the node above it.
    first->addChild(early);
    Director::step(0.5f);
    EXPECT_EQ(first->entrances + early->entrances, 0);
    Director::step(0.6f);
    // The transition is over, so the entrance is finished within addChild.
    first->addChild(late);
    EXPECT_EQ(first->entrances, 1);
    EXPECT_EQ(early->entrances, 1);
    EXPECT_EQ(late->entrances, 1);

    // Each time it comes back.
    Director::pushScene(Scene::create());
    Director::step(0);
    Director::popScene();
    Director::step(0);
    EXPECT_EQ(late->entrances, 2);
}

TEST_F(ScenesTest, AfterUpdateComesOnceAFrameAndItsListenersMayChange) {
    int calls = 0;
    Events::Handle handle = 0;
    std::function<void()> listen = [&] {
        handle = Events::listen(Events::afterUpdate, unowned([&] {
                                    ++calls;
                                    // Has to come before listen, which overwrites the handle. The
                                    // new listener must not be called in the same round, or the
                                    // count would exceed one per frame.
                                    Events::remove(handle);
                                    listen();
                                }));
    };
    listen();
    frames(3);
    EXPECT_EQ(calls, 3);
}

TEST_F(ScenesTest, EventsCarryValuesAndEndWithTheirOwner) {
    auto owner = Node::create();
    std::string texts;
    Events::listen("News", {owner, [&](const Value& value) { texts += value.toText(); }});
    Events::send("News", 7);
    Events::send("News", "!");
    // The listener was registered with this owner, so the 8 sent later is not heard.
    owner = nullptr;
    Director::step(0);
    Events::send("News", 8);
    EXPECT_EQ(texts, "7!");
}
