/*
 * Simulated fingers and keys are queued through Input and delivered by Director::step, or by the
 * tap and drag helpers. Listener nodes log their calls into one string, from which the tests read
 * who heard a touch, in what order and how it ended. Touches go from the topmost node down until
 * one claims and swallows them, and later calls go to those that claimed. Further tests cover the
 * exceptions: lists, early listeners, blocks, changed screens and listeners that leave while a
 * finger is down.
 */
#include "engine/scene/Input.h"

#include "tests/support/EngineTest.h"

#include <memory>

class TouchesTest : public EngineTest {
protected:
    // Logs the bare name for began, and the name with > for moved, a full stop for ended and ! for
    // cancelled. The parent owns the returned node. It has no size and still hears the places used
    // here, so order and claims alone decide.
    Node* listener(Node* parent, std::string name, int z, bool claims, bool swallows,
                   TouchListener::Kind kind = TouchListener::Kind::Normal) {
        auto node = Node::create();
        parent->addChild(node, z);
        TouchListener* touches = node->addTouchListener();
        touches->swallows = swallows;
        touches->kind = kind;
        touches->began = unowned([=, this] {
            heard += name;
            return claims;
        });
        touches->moved = unowned([=, this] { heard += name + ">"; });
        touches->ended = unowned([=, this] { heard += name + "."; });
        touches->cancelled = unowned([=, this] { heard += name + "!"; });
        // Held weakly, so the entry does not keep a removed listener alive.
        listeners[name] = touches;
        return node;
    }

    std::string heard;
    std::map<std::string, WeakPtr<TouchListener>> listeners;
};

TEST_F(TouchesTest, TheTopmostHearsFirstAndSwallows) {
    Node* back = listener(scene, "a", 0, true, false);
    // A child lies above its parent, so it hears first and keeps the touch from it. The node at z
    // 1 swallows too but claims nothing, so the touch passes on.
    listener(back, "b", 0, true, true);
    listener(scene, "c", 1, false, true);
    listener(scene, "d", 5, true, false)->setVisible(false);
    tap({10, 10});
    EXPECT_EQ(heard, "cbb.");
}

TEST_F(TouchesTest, OfTwoHeldButtonsTheSecondCountsOnlyOnAScreenThatHasStayed) {
    listener(scene, "b", 0, true, true);
    auto releaseBoth = [&](const std::function<void()>& between) {
        for (int finger : {0, 1}) Input::touchBegan(finger, {10, 10});
        Director::step(0);
        // Both fingers are down and claimed, so only what follows the releases is compared.
        heard.clear();
        Input::touchEnded(0, {10, 10});
        between();
        Input::touchEnded(1, {10, 10});
        Director::step(0);
        return heard;
    };
    // Both releases fall into one frame, and the second is cancelled because the first may have
    // changed the screen. With a frame between them and nothing changed, both count.
    EXPECT_EQ(releaseBoth([] {}), "b.b!");
    EXPECT_EQ(releaseBoth([] { Director::step(0); }), "b.b.");
    Node* note = listener(scene, "note", 1, false, false);
    EXPECT_EQ(releaseBoth([&] {
                  note->removeFromParent();
                  Director::step(0);
                  listener(scene, "next", 1, false, false);  // perhaps where the other was in memory
              }),
              "b.b!");
    EXPECT_EQ(releaseBoth([&] {
                  Director::step(0);
                  // The popup comes after the frame, so the second finger would act on a screen it
                  // was not pressed on, and is cancelled.
                  listener(scene, "popup", 1, true, true);
              }),
              "b.b!");
}

TEST_F(TouchesTest, TheSecondHalfOfADoubleTapReachesOnlyTheSurfaceThatHadTheFirst) {
    WeakPtr<Layer> popup;
    Node* button = listener(scene, "b", 0, true, true);
    // Taps, lets between change the screen, and returns only what the second tap causes. The move
    // by 2 shows whether that tap is passed on in full or cancelled straight after began.
    auto tapTwice = [&](float pause, float distance, const std::function<void()>& between) {
        tap({10, 10});
        between();
        heard.clear();
        Director::step(pause);
        Input::touchBegan(0, {10 + distance, 10});
        Input::touchMoved(0, {12 + distance, 10});
        Input::touchEnded(0, {12 + distance, 10});
        Director::step(0);
        return heard;
    };
    auto open = [&] {
        popup = Layer::create();
        popup->setTouchEnabled(true);
        scene->addChild(popup, 1);
        listener(popup, "ok", 0, true, true);
    };
    auto close = [&] { popup->removeFromParent(); };
    auto drawAnew = [&] {
        button->removeFromParent();
        listener(scene, "new", 0, true, false);
    };
    // The popup did not have the first tap, so its button hears began and then a cancel. The cases
    // build on each other: each close needs the popup opened just before it.
    EXPECT_EQ(tapTwice(0.2f, 0, open), "okok!");
    EXPECT_EQ(tapTwice(0.2f, 0, close), "bb!");
    // After 0.3 s the second tap stands for itself and counts in full, as does one 50 away in the
    // next case.
    EXPECT_EQ(tapTwice(0.3f, 0, open), "okok>ok.");
    EXPECT_EQ(tapTwice(0.2f, 50, close), "bb>b.");
    // The new button is in the same scene, outside any popup layer, so it lies on the surface that
    // had the first tap.
    EXPECT_EQ(tapTwice(0, 0, drawAnew), "newnew>new.");
}

TEST_F(TouchesTest, GlobalZAndTheNodeAboveAllScenesComeFirst) {
    listener(scene, "a", 5, false, false);
    // One more than the largest 32-bit int, so an order that turned it into an int would go wrong.
    // It outranks the z of 5, though its own z is 0.
    listener(scene, "b", 0, false, false)->setGlobalZ(2147483648.0f);
    listener(Director::topNode(), "c", 0, false, false);
    tap({10, 10});
    EXPECT_EQ(heard, "cba");
}

TEST_F(TouchesTest, AListTakesADragOverFromTheButtonInside) {
    Node* list = listener(scene, "l", 0, true, false, TouchListener::Kind::List);
    listener(scene, "behind", -1, true, false);
    listener(list, "b", 0, true, true);
    bool swallowed = false;
    // Replaces the logging handler, so the list's moves leave no mark. The list hears the touch
    // although its button swallowed it, while the node behind does not. Past a distance of 5 it
    // takes over: the button gets its cancel and the list the end.
    listeners["l"]->moved = unowned([&](Touch& touch) {
        swallowed = listeners["l"]->isSwallowed(touch);
        if (touch.position().distance(touch.start()) > 5) listeners["l"]->takeOver(touch);
    });
    drag({10, 10}, {10, 50});
    EXPECT_EQ(heard, "blb>b!l.");
    EXPECT_TRUE(swallowed);
}

TEST_F(TouchesTest, WhoLeavesDuringATouchHearsNothingOrItsEnd) {
    Node* removed = listener(scene, "r", 0, true, false);
    listener(scene, "s", 0, true, false);
    Input::touchBegan(0, {5, 5});
    Director::step(0);
    removed->removeFromParent();
    // A disabled listener still gets a cancel so it can let go, whereas the removed one hears
    // nothing more.
    listeners["s"]->enabled = false;
    Input::touchEnded(0, {5, 5});
    Director::step(0);
    EXPECT_EQ(heard, "srs!");
}

TEST_F(TouchesTest, AnEarlyListenerHearsSwallowedTouchesToo) {
    listener(scene, "f", 0, true, true, TouchListener::Kind::First);
    listener(scene, "b", 9, true, true);
    tap({5, 5});
    // The early listener hears began although the other lies above it and swallows. Its own claim
    // and swallowing hold nothing back, and it does not get the end.
    EXPECT_EQ(heard, "fbb.");
}

TEST_F(TouchesTest, FingersKeepTheirIdentityAndABlockHoldsThemBack) {
    std::vector<Touch*> began, ended;
    AllTouchesListener* all = scene->addAllTouchesListener();
    all->began = unowned([&](const std::vector<Touch*>& touches) { began.push_back(touches[0]); });
    all->ended = unowned([&](const std::vector<Touch*>& touches) {
        ended.push_back(touches[0]);
        // Each finger comes down at x equal to its id and is lifted at (50, 50), so this shows
        // that start stays put and that ids do not mix.
        EXPECT_EQ(touches[0]->start(), Vec2(static_cast<float>(touches[0]->id()), 0));
    });
    for (int finger = 0; finger < 4; ++finger) Input::touchBegan(finger, {static_cast<float>(finger), 0});
    Director::step(0);
    for (int finger = 0; finger < 4; ++finger) Input::touchEnded(finger, {50, 50});
    Director::step(0);
    EXPECT_EQ(began.size(), 4u);
    EXPECT_EQ(began, ended);

    auto block = std::make_unique<TouchBlock>();
    tap({1, 1});
    EXPECT_EQ(began.size(), 4u);
    block.reset();
    // Has to begin at the origin, because the ended handler above compares the start with the id.
    tap({0, 0});
    EXPECT_EQ(began.size(), 5u);
}

TEST_F(TouchesTest, WhoHearsAllTouchesLearnsOfTheirEndWhateverHappens) {
    AllTouchesListener* all = scene->addAllTouchesListener();
    std::vector<Touch*> tracked;
    all->began = unowned([&](const std::vector<Touch*>& touches) { tracked.push_back(touches[0]); });
    all->ended = all->cancelled = unowned([&](const std::vector<Touch*>& touches) { std::erase(tracked, touches[0]); });
    auto holdAndLetGo = [&] {
        Input::touchBegan(0, {5, 5});
        Director::step(0);
        EXPECT_EQ(tracked.size(), 1u);
        // Switched off while the finger is down: the cancel must still come, or tracked would keep
        // a pointer to a touch that is over.
        all->enabled = false;
        Input::touchEnded(0, {5, 5});
        Director::step(0);
        EXPECT_TRUE(tracked.empty());
        all->enabled = true;
    };
    holdAndLetGo();

    Input::touchBegan(0, {5, 5});
    Director::step(0);
    {
        // A block that starts during a touch cancels it at the next frame. Lifting the finger
        // afterwards belongs to no live touch and must not disturb the next one.
        TouchBlock block;
        Input::touchMoved(0, {6, 6});
        Director::step(0);
        EXPECT_TRUE(tracked.empty());
    }
    Input::touchEnded(0, {6, 6});
    holdAndLetGo();
}

TEST_F(TouchesTest, ABlockEndsWithItsOwnerAlsoAfterAReset) {
    struct Busy : Node {
        TouchBlock block;
    };
    scene->addChild(make<Busy>());
    // Ends the scene, and with it the node and its block, then sets up afresh. Teardown comes
    // first so that the calls made by the test framework stay paired. A block left over would keep
    // the tap below from being heard.
    TearDown();
    SetUp();
    listener(scene, "a", 0, true, false);
    tap({5, 5});
    EXPECT_EQ(heard, "aa.");
}

TEST_F(TouchesTest, KeysGoToTheSceneOnTop) {
    auto child = Node::create();
    scene->addChild(child);
    child->setKeyListener(unowned([this](Key key) { heard += key == Key::Back ? "child" : "?"; }));
    scene->setKeyListener(unowned([this] { heard += " scene"; }));
    Input::keyReleased(Key::Back);
    Director::step(0);
    EXPECT_EQ(heard, "child scene");
    Director::pushScene(Scene::create());
    Director::step(0);
    Input::keyReleased(Key::Back);
    Director::step(0);
    // Unchanged: the covered scene and its child do not hear the second key.
    EXPECT_EQ(heard, "child scene");
}

TEST_F(TouchesTest, WhatTheKeyHasClosedHearsItNoMore) {
    auto below = Node::create();
    auto above = Node::create();
    scene->addChild(below);
    scene->addChild(above);
    below->setKeyListener(unowned([this] { heard += "below"; }));
    above->setKeyListener(unowned([&] {
        heard += "above";
        // The node added last hears the key first, so the other is gone before its turn and must
        // be skipped although it was there when the key came.
        below->removeFromParent();
    }));
    Input::keyReleased(Key::Back);
    Director::step(0);
    EXPECT_EQ(heard, "above");
}

TEST_F(TouchesTest, AFingerThatIsLiftedElsewhereHasMovedThere) {
    listener(scene, "a", 0, true, true);
    Input::touchBegan(0, {1, 1});
    // No move was reported, so one to the new place is put in before the end. Otherwise a listener
    // would take this for a tap on the spot.
    Input::touchEnded(0, {600, 600});
    frames(1);
    EXPECT_EQ(heard, "aa>a.");
}
