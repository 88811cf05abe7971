/*
 * Drives menus with simulated fingers and checks which item reacts, when its callback runs and
 * which face it shows. Touches given to Input take effect at the next Director::step, so a test
 * queues them, steps and then looks at the item. Most tests build their items with the fixture's
 * button() and count activations in its shared counter. Several let a handler or an outside change
 * disable, hide or remove the item in the middle of a press.
 */
#include "engine/ui/Menu.h"

#include "engine/ui/Widgets.h"
#include "tests/support/EngineTest.h"

namespace {

struct MenuTest : EngineTest {
    /// An item of 100 by 100 points in a menu of its own.
    MenuItem* button(Vec2 at, MenuItem::Function function, Node* parent = nullptr) {
        auto item = MenuItem::create({100, 100}, std::move(function));
        auto menu = Menu::create({item});
        // The item is centred on its menu, so one placed at (300, 300) reaches from 250 to 350 on
        // both axes.
        menu->setPosition(at);
        (parent ? parent : scene.get())->addChild(menu);
        return item;
    }
    // Queues a press and its moves but neither releases the finger nor steps, which is left to the
    // caller. The way must hold at least one point.
    static void touch(std::vector<Vec2> way) {
        Input::touchBegan(0, way.front());
        for (Vec2 place : way) Input::touchMoved(0, place);
    }

    int presses = 0;
    MenuItem::Function count = unowned([this] { ++presses; });
};

TEST_F(MenuTest, ItemIsPressedWhileTheFingerIsOnItAndActivatedByTheRelease) {
    Node* sender = nullptr;
    MenuItem* item = button({300, 300}, unowned([&](Node* from) { sender = from; }));

    Input::touchBegan(0, {340, 340});
    Director::step(0);
    EXPECT_TRUE(item->isSelected());
    // 360 is 10 points past the item's edge at 350. The press is suspended, not ended: coming back
    // selects the item again.
    Input::touchMoved(0, {360, 340});
    Director::step(0);
    EXPECT_FALSE(item->isSelected());
    Input::touchMoved(0, {300, 300});
    Director::step(0);
    EXPECT_TRUE(item->isSelected());
    EXPECT_EQ(sender, nullptr);

    Input::touchEnded(0, {300, 300});
    Director::step(0);
    EXPECT_FALSE(item->isSelected());
    EXPECT_EQ(sender, item);
}

TEST_F(MenuTest, FingerMayLeaveToCallThePressOff) {
    button({300, 300}, count);
    touch({{300, 300}, {500, 300}});
    Input::touchEnded(0, {500, 300});
    Director::step(0);
    EXPECT_EQ(presses, 0);
}

TEST_F(MenuTest, TouchGoesToTheTopmostButtonThatCanTakeIt) {
    struct Case {
        const char* what;
        std::function<void(MenuItem* top)> change;
        // Presses expected at the lower of two buttons in the same place; 1 means that the upper
        // one let the touch through.
        int below;
    };
    const Case cases[] = {
        {"as it is", [](MenuItem*) {}, 0},
        {"item disabled", [](MenuItem* top) { top->setEnabled(false); }, 1},
        {"item hidden", [](MenuItem* top) { top->setVisible(false); }, 1},
        {"menu disabled", [](MenuItem* top) { dynamic_cast<Menu&>(*top->parent()).setEnabled(false); }, 1},
        {"menu hidden", [](MenuItem* top) { top->parent()->setVisible(false); }, 1},
        {"touch area elsewhere",
         [](MenuItem* top) {
             // This area ends at x = 200, so the tap at 340 misses it. The area of the next case
             // runs from 250 to 450 and contains the tap.
             dynamic_cast<Menu&>(*top->parent()).setTouchArea({0, 0, 200, 720});
         },
         1},
        {"touch area here",
         [](MenuItem* top) {
             dynamic_cast<Menu&>(*top->parent()).setTouchArea({250, 0, 200, 720});
         },
         0},
        {"shrunk", [](MenuItem* top) { top->setScale(0.5f); }, 1},
        {"transparent", [](MenuItem* top) { top->setOpacity(0); }, 0},
    };
    for (const Case& each : cases) {
        scene->removeAllChildren();
        presses = 0;
        button({300, 300}, count);
        // Added last, this button lies on top. Its own callback does nothing, so presses counts
        // the lower button alone.
        each.change(button({300, 300}, [] {}));
        // At half scale the upper item reaches from 275 to 325, so 340 misses it and still hits
        // the lower one.
        tap({340, 300});
        EXPECT_EQ(presses, each.below) << each.what;
    }
}

TEST_F(MenuTest, HandlerMayRemoveItsMenuAndTheWholeScene) {
    MenuItem* item = button({300, 300}, {});
    // The item, its menu and its scene all lose their place while the item's callback is still
    // running. The second tap must then find nothing to press.
    item->setCallback(unowned([this](Node* sender) {
        ++presses;
        sender->parent()->removeFromParent();
        Director::replaceScene(Scene::create());
    }));
    tap({300, 300});
    tap({300, 300});
    EXPECT_EQ(presses, 1);
}

TEST_F(MenuTest, ButtonLockedDuringThePressIsNotActivated) {
    // The plus signs turn the lambdas into function pointers. Each lambda has a type of its own,
    // and the loop could not deduce one common type for the list without them.
    for (auto lock :
         {+[](MenuItem* item) { dynamic_cast<Menu&>(*item->parent()).setEnabled(false); },
          +[](MenuItem* item) { item->setEnabled(false); }, +[](MenuItem* item) { item->parent()->setVisible(false); },
          +[](MenuItem* item) { item->removeFromParent(); }}) {
        scene->removeAllChildren();
        // One of the locks takes the item out of its menu, so this reference keeps it alive for
        // the check at the end.
        RefPtr<MenuItem> item = button({300, 300}, count);
        touch({{300, 300}});
        Director::step(0);
        lock(item);
        Input::touchEnded(0, {300, 300});
        Director::step(0);
        EXPECT_EQ(presses, 0);
        EXPECT_FALSE(item->isSelected());
    }
}

TEST_F(MenuTest, SecondFingerDoesNotDisturbTheFirst) {
    MenuItem* item = button({300, 300}, count);
    Input::touchBegan(0, {300, 300});
    // The second finger goes down and up on the same item. Its release must neither activate the
    // item nor end the first finger's press.
    Input::touchBegan(1, {300, 300});
    Input::touchEnded(1, {300, 300});
    Director::step(0);
    EXPECT_TRUE(item->isSelected());
    Input::touchEnded(0, {300, 300});
    Director::step(0);
    EXPECT_EQ(presses, 1);
}

TEST_F(MenuTest, FaceFollowsTheState) {
    auto face = [](Size size) {
        auto node = Node::create();
        node->setContentSize(size);
        return node;
    };
    auto normal = face({80, 40});
    auto pressed = face({100, 60});
    auto disabled = face({80, 40});
    auto item = MenuItemSprite::create(normal, pressed, disabled);
    // Names the visible faces, so a comparison also fails when two of them show at once.
    auto seen = [&] {
        return std::string(normal->isVisible() ? "normal " : "") + (pressed->isVisible() ? "pressed " : "") +
               (disabled->isVisible() ? "disabled " : "");
    };
    // The size is that of the normal face, although the pressed one is larger.
    EXPECT_EQ(item->contentSize(), Size(80, 40));
    EXPECT_EQ(seen(), "normal ");
    item->selected();
    EXPECT_EQ(seen(), "pressed ");
    // The item is still selected here: being disabled takes precedence over being pressed.
    item->setEnabled(false);
    EXPECT_EQ(seen(), "disabled ");
    item->setEnabled(true);
    item->unselected();
    EXPECT_EQ(seen(), "normal ");

    // Without a face for the state, the normal one stays.
    item->setSelectedImage(nullptr);
    item->selected();
    EXPECT_EQ(seen(), "normal ");

    auto other = face({50, 50});
    item->setNormalImage(other);
    EXPECT_EQ(normal->parent(), nullptr);
    EXPECT_EQ(other->parent(), item);
    EXPECT_EQ(item->contentSize(), Size(50, 50));
}

TEST_F(MenuTest, ToggleIsFlippedBeforeItsCallback) {
    std::vector<int> heard;
    auto toggle = MenuItemToggle::create(
        {MenuItem::create({50, 50}), MenuItem::create({70, 70})},
        unowned([&](Node* item) { heard.push_back(dynamic_cast<MenuItemToggle*>(item)->index()); }));
    scene->addChild(Menu::create({toggle}));
    tap({0, 0});
    EXPECT_EQ(toggle->contentSize(), Size(70, 70));
    tap({0, 0});
    // Setting the index from code changes the toggle without calling the callback, so heard keeps
    // just the two taps.
    toggle->setIndex(1);
    EXPECT_EQ(heard, (std::vector{1, 0}));
    EXPECT_EQ(toggle->index(), 1);
}

TEST_F(MenuTest, AButtonShrunkToNothingIsHitNowhere) {
    int presses = 0;
    auto popup = Layer::create();
    auto menu = Menu::create({MenuItem::create({200, 100}, unowned([&] { ++presses; }))});
    auto button = Button::create();
    button->setContentSize({200, 100});
    button->setClickHandler(unowned([&] { ++presses; }));
    scene->addChild(popup);
    for (Node* each : {static_cast<Node*>(menu), static_cast<Node*>(button)}) {
        popup->addChild(each);
        each->setPosition(700, 400);
        // A scale of zero cannot be inverted, so a touch has no proper place inside the popup. It
        // must count as a miss, not as a hit at some default point.
        popup->setScale(0);
        tap({50, 50});
        EXPECT_EQ(presses, 0);
        popup->setScale(1);
        tap({700, 400});
        // Reads the count and clears it for the second widget.
        EXPECT_EQ(std::exchange(presses, 0), 1);
        each->removeFromParent();
    }
}

TEST_F(MenuTest, ItemsLineUpAroundTheMenu) {
    auto narrow = MenuItem::create({20, 10});
    auto wide = MenuItem::create({40, 30});
    wide->setScale(2);
    auto menu = Menu::create({narrow, wide});
    menu->alignHorizontally(10);
    // The row is 20 + 10 + 80 = 110 points wide, as the scale counts, and is centred: it starts at
    // -55, and the wide item follows at -55 + 20 + 10 = -25.
    EXPECT_EQ(narrow->boundingBox(), Rect(-55, -5, 20, 10));
    EXPECT_EQ(wide->boundingBox(), Rect(-25, -30, 80, 60));
}

}  // namespace
