#include "Classes/common/drawing/NodeTree.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Menu.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/EngineTest.h"

#include <numbers>

class NodeTreeTest : public EngineTest {
protected:
    RefPtr<MenuItem> addButton(bool enabled) {
        auto button = MenuItem::create({10, 10});
        button->setEnabled(enabled);
        scene->addChild(Menu::create({button}));
        return button;
    }

    CaughtLog log;
};

TEST_F(NodeTreeTest, FrozenButtonsGetBackWhatTheyWere) {
    auto on = addButton(true), off = addButton(false), pressed = addButton(true);
    pressed->selected();
    EXPECT_EQ(_isPressedButtons(scene), 1);

    std::vector<RefPtr<MenuItem>> disabled;
    _getEnableButtons(scene, disabled);
    EXPECT_EQ(disabled.size(), 2);
    EXPECT_FALSE(on->isEnabled());
    _EnableButtonsArray(disabled);
    EXPECT_TRUE(disabled.empty());
    EXPECT_TRUE(on->isEnabled());
    EXPECT_FALSE(off->isEnabled());

    _cancelButtons(scene);
    EXPECT_EQ(_isPressedButtons(scene), 0);
    EXPECT_FALSE(dynamic_cast<Menu*>(pressed->parent())->isEnabled());
    _enableButtons(scene, true);
    EXPECT_TRUE(off->isEnabled());
    _enableButtons(nullptr, true);
}

TEST_F(NodeTreeTest, FadesEveryNodeFromWhereItIs) {
    auto parent = Node::create(), child = Node::create();
    scene->addChild(parent);
    parent->addChild(child);
    child->setOpacity(100);
    SetAllFadeIn(parent, 0.1f);
    Director::step(0.05f);
    EXPECT_EQ(parent->opacity(), 255);
    EXPECT_GT(child->opacity(), 100);
    frames(10);
    EXPECT_EQ(child->opacity(), 255);
    SetAllFadeIn(parent, 0.1f, 0.1f, FadeFrom::Nothing);
    EXPECT_EQ(parent->opacity(), 0);
    SetAllStopAction(parent);
    frames(20);
    EXPECT_EQ(child->opacity(), 0);
}

TEST_F(NodeTreeTest, PausesFiguresAndTellsWhichStoodStill) {
    auto still = Skeleton::create("nobody"), moving = Skeleton::create("nobody");
    scene->addChild(still);
    scene->addChild(moving);
    still->setFrozen(true);
    std::vector<RefPtr<Node>> frozenBefore;
    _pauseGetActions(scene, frozenBefore);
    ASSERT_EQ(frozenBefore.size(), 1);
    EXPECT_EQ(frozenBefore[0].get(), still.get());
    EXPECT_TRUE(moving->isFrozen());
    EXPECT_TRUE(moving->isPaused());
    _pauseActions(scene, false);
    EXPECT_FALSE(moving->isFrozen());
    EXPECT_FALSE(moving->isPaused());
}

TEST_F(NodeTreeTest, PutsNodesSideBySideInTheMiddle) {
    scene->setContentSize({600, 100});
    std::vector<Node*> nodes;
    for (float width : {100, 50, 150}) {
        nodes.push_back(Node::create());
        nodes.back()->setContentSize({width, 10});
        nodes.back()->setPosition(0, 7);
    }
    sortMidPositionX(nodes, scene);
    EXPECT_EQ(nodes[0]->position(), Vec2(200, 7));
    EXPECT_EQ(nodes[1]->position(), Vec2(275, 7));
    EXPECT_EQ(nodes[2]->position(), Vec2(375, 7));

    EXPECT_FLOAT_EQ(GetAngleWithPoint2({0, 1}, {0, 0}), std::numbers::pi_v<float> / 2);
}

TEST_F(NodeTreeTest, TheRowsOfATeamChangePlaces) {
    std::vector<Node*> slots;
    for (int i = 0; i < 10; ++i) {
        slots.push_back(Node::create());
        scene->addChild(slots[i], i < 5 ? 1 : 0);
        auto scale = make<SlotScale>();
        scale->scale = 2;
        slots[i]->setUserObject(scale);
    }
    runActionArmySwap(slots, {68, 86}, 108, 25);
    frames(30);
    EXPECT_EQ(slots[1]->position(), Vec2(176, 111));
    EXPECT_EQ(slots[1]->zOrder(), 0);
    EXPECT_FLOAT_EQ(slots[1]->scale().x, 1.7f);
    EXPECT_EQ(slots[6]->position(), Vec2(176, 86));
    EXPECT_EQ(slots[6]->zOrder(), 1);
    EXPECT_FLOAT_EQ(slots[6]->scale().x, 2);
}
