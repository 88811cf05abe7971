/*
 * Checks the node tree: child order, lookup, coordinates, inherited opacity and colour, and what
 * happens to actions, timers and hooks when nodes enter, leave, pause or end. Geometry and order
 * are read straight after a change, without a frame in between, while timed behaviour is driven
 * through Director::step or frames. Several tests change the tree from within a walk or a hook,
 * where the tree has to stay consistent although the caller is still going through it.
 */
#include "engine/scene/Node.h"

#include "engine/base/Log.h"
#include "engine/scene/Actions.h"
#include "tests/support/EngineTest.h"

using NodeTest = EngineTest;

// Joins the tags in child order without separators, so only tags of one digit can be told apart.
static std::string tags(const Node& node) {
    std::string all;
    for (Node* child : node.children()) all += std::to_string(child->tag());
    return all;
}

TEST_F(NodeTest, ChildrenStandInDrawingOrder) {
    struct Child {
        int z, tag;
    };
    // Children are sorted by z, and those with equal z keep the order in which they were added: 4
    // at -1, then 2 and 6 at 0, then 1 and 3 at 5.
    for (auto [z, tag] : std::initializer_list<Child>{{5, 1}, {0, 2}, {5, 3}, {-1, 4}, {2147483647, 5}, {0, 6}})
        scene->addChild(Node::create(), z, tag);
    EXPECT_EQ(tags(*scene), "426135");
    // Moves the child past 3, its equal in z, but not past 5, which stands at the largest int.
    // There is no higher z to give, so the order must change without adding to z.
    scene->childByTag(1)->bringToFront();
    EXPECT_EQ(tags(*scene), "426315");
    scene->childByTag(5)->setZOrder(-5);
    EXPECT_EQ(tags(*scene), "542631");
}

TEST_F(NodeTest, WalkingTheChildrenMayChangeThem) {
    for (int tag = 0; tag < 9; ++tag) scene->addChild(Node::create(), 0, tag);
    for (Node* child : scene->children()) {
        if (child->tag() % 3) child->removeFromParent();
        // Also runs for children just removed, which the scene alone owned, so they must live on
        // during the walk. The rest, 0, 3 and 6, get z 0, -3 and -6 and end up as 6, 3, 0.
        child->setZOrder(-child->tag());
    }
    EXPECT_EQ(tags(*scene), "630");
}

TEST_F(NodeTest, ANodeWithAParentIsRefused) {
    std::vector<std::string> log;
    setLogSink([&](std::string_view line) { log.emplace_back(line); });
    auto node = Node::create();
    auto other = Node::create();
    scene->addChild(node);
    // The refused call must change nothing: parent, z and tag stay as they were, and one line is
    // logged. The same holds for a node added to itself.
    other->addChild(node, 5, 6);
    node->addChild(node, 7, "stray");
    // The sink refers to the local log, so it is taken out before that goes away.
    setLogSink(nullptr);
    EXPECT_EQ(std::tuple(node->zOrder(), node->tag(), node->name()), std::tuple(0, Node::noTag, ""));
    EXPECT_EQ(node->parent(), scene);
    EXPECT_EQ(log.size(), 2u);

    node->removeFromParentAndCleanup(false);
    other->addChild(node);
    EXPECT_EQ(node->parent(), other);
}

TEST_F(NodeTest, NamesAreFoundAmongChildrenAndBelow) {
    auto box = Node::create();
    auto button = Node::create();
    scene->addChild(box, 0, "box");
    box->addChild(button, 0, "button");
    EXPECT_EQ(scene->childByName("button"), nullptr);
    EXPECT_EQ(scene->findBelow("button"), button);
    // The name matches but the type does not, which gives null.
    EXPECT_EQ(scene->child<Layer>("box"), nullptr);
}

TEST_F(NodeTest, PlacesAreRightAtOnce) {
    auto parent = Node::create();
    parent->setPosition(100, 50);
    parent->setScale(2);
    auto node = Node::create();
    node->setContentSize({40, 20});
    node->setAnchor({0.5f, 0.5f});
    node->setPosition(10, 10);
    parent->addChild(node);

    // Half of the size, (20, 10), lies left of and below the position, so the corner is (-10, 0).
    // The parent doubles that and adds (100, 50), which gives (80, 50) in the world.
    EXPECT_EQ(node->boundingBox(), Rect(-10, 0, 40, 20));
    EXPECT_EQ(node->worldBox(), Rect(80, 50, 80, 40));
    EXPECT_EQ(node->toWorld({20, 10}), Vec2(120, 70));
    EXPECT_EQ(node->fromWorld({120, 70}), Vec2(20, 10));

    node->setRotation(90);  // clockwise: what was right points down
    // This point is 20 from the anchor and 40 in the world after scaling, so it lands at 70 - 40 =
    // 30.
    Vec2 right = node->toWorld({40, 10});
    EXPECT_NEAR(right.x, 120, 1e-3f);
    EXPECT_NEAR(right.y, 30, 1e-3f);
}

TEST_F(NodeTest, EveryWayOfMirroringKeepsTheTouchArea) {
    auto node = Node::create();
    node->setContentSize({100, 10});
    node->setAnchor({0.5f, 0.5f});
    // The right edge lands at -50 instead of 50 when mirrored. The point at -49 lies inside either
    // way, so it catches an area that a negative width has turned inside out.
    auto mirrored = [&] { return node->toWorld({100, 5}).x < 0 && node->containsWorld({-49, 0}); };
    EXPECT_FALSE(mirrored());
    node->setSkew({0, 180});
    EXPECT_TRUE(mirrored());
    // Reset before the next way is tried, since two mirrorings would cancel out.
    node->setSkew({});
    EXPECT_FALSE(mirrored());
    node->setTurn({0, 180});
    EXPECT_TRUE(mirrored());
    node->setTurn({});
    node->setScale(-1, 1);
    EXPECT_TRUE(mirrored());
}

TEST_F(NodeTest, LayersStandAtTheirCornerAndScaleAroundTheirMiddle) {
    auto layer = Layer::create();
    layer->setPosition(10, 0);
    EXPECT_EQ(layer->boundingBox(), Rect(10, 0, 1280, 720));
    layer->setScale(0.5f);
    // The middle stays at (650, 360), so half the size starts at (650 - 320, 360 - 180).
    EXPECT_EQ(layer->boundingBox(), Rect(330, 180, 640, 360));
}

TEST_F(NodeTest, OpacityAndColourArePassedOnOnlyWhenAsked) {
    auto parent = Node::create();
    auto child = Node::create();
    parent->addChild(child);
    parent->setOpacity(128);
    parent->setColor({255, 0, 0});
    EXPECT_EQ(child->displayedOpacity(), 255);
    parent->setPassesOpacity(true);
    parent->setPassesColor(true);
    child->setOpacity(128);
    // 128 * 128 / 255, rounded down to 64.
    EXPECT_EQ(child->displayedOpacity(), 64);
    EXPECT_EQ(child->displayedColor(), Color3(255, 0, 0));
    child->removeFromParent();
    EXPECT_EQ(child->displayedOpacity(), 128);
}

TEST_F(NodeTest, RemovalWithCleanUpEndsActionsWithoutTheirEndCalls) {
    int calls = 0;
    auto node = Node::create();
    auto child = Node::create();
    node->addChild(child);
    scene->addChild(node);
    child->run(act::sequence({act::wait(0.1f), act::call(unowned([&] { ++calls; }))}));
    child->schedule("tick", 0, [&] { ++calls; });

    node->removeFromParentAndCleanup(false);
    frames(20);
    EXPECT_EQ(calls, 0);  // at rest
    scene->addChild(node);
    frames(1);
    // Only the timer has fired. The time spent off the scene did not count for the wait of 0.1 s.
    EXPECT_EQ(calls, 1);
    // This form cleans up, also below the node, so adding it again brings back neither timer nor
    // action.
    node->removeFromParent();
    scene->addChild(node);
    frames(20);
    EXPECT_EQ(calls, 1);  // ended
}

TEST_F(NodeTest, HiddenNodesRunOnAndPausedOnesWait) {
    auto node = Node::create();
    scene->addChild(node);
    node->run(act::moveBy(1, {100, 0}));
    node->setVisible(false);
    Director::step(0.25f);
    EXPECT_FLOAT_EQ(node->position().x, 25);
    node->pause();
    // An action started during a pause waits too, so the opacity is still 255 after more than its
    // length.
    node->run(act::fadeOut(0.1f));
    Director::step(0.25f);
    EXPECT_FLOAT_EQ(node->position().x, 25);
    EXPECT_EQ(node->opacity(), 255);
    node->resume();
    Director::step(0.25f);
    EXPECT_FLOAT_EQ(node->position().x, 50);
}

TEST_F(NodeTest, HooksMayEmptyTheTreeTheyBelongTo) {
    auto parent = Node::create();
    for (int i = 0; i < 5; ++i) {
        auto child = Node::create();
        // The first hook empties the list that the exit is still walking. The parent is captured
        // as a bare pointer because a counted one would tie parent and child into a ring.
        child->setOnExit({parent, [parent = parent.get()] { parent->removeAllChildren(); }});
        parent->addChild(child);
    }
    scene->addChild(parent);
    parent->removeFromParent();
    EXPECT_TRUE(parent->children().empty());
    EXPECT_FALSE(parent->isRunning());
}

TEST_F(NodeTest, CleanUpComesOnceAndAtTheLatestBeforeTheEnd) {
    struct Counting : Node {
        explicit Counting(int& count) : count(count) {}
        void cleanup() override {
            // A destructor of Node could not reach this override, so the count shows that cleanup
            // comes while the object is still whole.
            Node::cleanup();
            ++count;
        }
        int& count;
    };
    int neverAdded = 0, removed = 0;
    make<Counting>(neverAdded);
    auto node = make<Counting>(removed);
    scene->addChild(node);
    node->removeFromParent();
    node = nullptr;
    Director::step(0);
    EXPECT_EQ(neverAdded, 1);
    EXPECT_EQ(removed, 1);
}

TEST_F(NodeTest, WhatIsRemovedWhileItEntersIsOffTheSceneAsAWhole) {
    auto parent = Node::create();
    auto closing = Node::create();
    auto sibling = Node::create();
    // The parent leaves while its first child is entering, before the sibling has had its turn.
    // The sibling must not be left running without a scene.
    closing->setOnEnter({parent, [parent = parent.get()] { parent->removeFromParent(); }});
    parent->addChild(closing);
    parent->addChild(sibling);
    scene->addChild(parent);
    EXPECT_FALSE(parent->isRunning());
    EXPECT_FALSE(sibling->isRunning());

    // Otherwise the hook would remove the parent again.
    closing->setOnEnter({});
    scene->addChild(parent);
    EXPECT_TRUE(sibling->isRunning());
}
