/*
 * Drags, flings and taps a scrolling list and checks where its content comes to rest and who
 * receives the touch. The content sits in a container whose offset runs from the view's size less
 * the inner size, where the top shows, up to zero, where the bottom shows. Most tests start from
 * the fixture's list(), move a finger and let frames pass, then compare the offset. Others put
 * buttons, text or a second list inside, so that taps and drags compete for one finger.
 */
#include "engine/ui/ScrollView.h"

#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/text/RichText.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Menu.h"
#include "engine/ui/Widgets.h"
#include "tests/support/EngineTest.h"

namespace {

using Phase = ScrollView::Phase;

struct ScrollViewTest : EngineTest {
    /// A view of 400 by 300 points at (100, 100), 1,000 points high inside.
    RefPtr<ScrollView> list(ScrollDirection direction = ScrollDirection::Vertical, Size inner = {400, 1000}) {
        auto view = ScrollView::create({400, 300}, direction);
        view->setPosition({100, 100});
        view->setInnerSize(inner);
        scene->addChild(view);
        return view;
    }
    // One huge time step lets a glide run out at once, so that later checks see a list at rest.
    void settle(ScrollView* view) { view->update(1000); }
};

TEST_F(ScrollViewTest, StartsAtTheTopAndFollowsTheFinger) {
    auto view = list();
    // 300 - 1000 = -700 brings the upper edge of the content to the upper edge of the view.
    EXPECT_EQ(view->offset(), Vec2(0, -700));

    Input::touchBegan(0, {300, 150});
    Input::touchMoved(0, {300, 155});
    Director::step(0);
    EXPECT_EQ(view->offset(), Vec2(0, -700));
    EXPECT_FALSE(view->isDragging());
    Input::touchMoved(0, {300, 250});
    Director::step(0);
    // The slip of 5 points is not made up for: the list moves by 250 - 155 = 95, from the last
    // place before the drag began.
    EXPECT_EQ(view->offset(), Vec2(0, -605));
    EXPECT_TRUE(view->isDragging());
    Input::touchEnded(0, {300, 250});
    Director::step(0);
    EXPECT_FALSE(view->isDragging());
}

TEST_F(ScrollViewTest, AFingerMaySlipInATapAndTheListFollowsItWithoutALeap) {
    auto view = list();
    int presses = 0;
    auto menu = Menu::create({MenuItem::create({100, 100}, unowned([&] { ++presses; }))});
    // In the world this is (100 + 200, 100 + 900 - 700) = (300, 300), so the button spans 250 to
    // 350 and x = 150 lies beside it.
    menu->setPosition({200, 900});
    view->addChild(menu);
    constexpr float onButton = 300, beside = 150;
    struct Case {
        // The reach set on the view and the one that then applies. On a button, 8 still allows 14
        // points; beside it, 8 stays 8.
        float x, given, reach;
    };
    for (auto [x, given, reach] : {Case{beside, 14, 14}, {beside, 8, 8}, {onButton, 8, 14}}) {
        SCOPED_TRACE(formatted("%g, %g", x, given));
        view->setTapReach(given);
        view->jumpToStart();
        presses = 0;
        drag({x, 300}, {x, 300 + reach});
        EXPECT_EQ(view->offset().y, -700);
        EXPECT_EQ(presses, x == onButton);

        Input::touchBegan(0, {x, 300});
        // Moving point by point makes the step out of the reach exactly 1 long, so the list moves
        // from -700 to -699.
        for (float way = 1; way <= reach + 1; ++way) Input::touchMoved(0, {x, 300 + way});
        Director::step(0);
        EXPECT_EQ(view->offset().y, -699);
        Input::touchEnded(0, {x, 300 + reach + 1});
        Director::step(0);
        // The count from the tap above is kept. The finger never left the button, so it is the
        // drag that prevents a second press.
        EXPECT_EQ(presses, x == onButton);
    }
}

TEST_F(ScrollViewTest, GlidesOnAfterAFlingAndStopsInside) {
    auto view = list();
    drag({300, 110}, {300, 210});
    float released = view->offset().y;
    frames(10);
    EXPECT_GT(view->offset().y, released + 20);
    frames(300);
    float end = view->offset().y;
    // Zero is the far end: even a glide must not come to rest beyond it.
    EXPECT_LE(end, 0);
    frames(10);
    EXPECT_EQ(view->offset().y, end);
}

TEST_F(ScrollViewTest, ComesBackFromBeyondItsEnds) {
    auto view = list();
    drag({300, 350}, {300, 150});
    // The finger pulls the list down by 200 although it is already at its start, so it goes past
    // -700 before it swings back.
    EXPECT_LT(view->offset().y, -800);
    frames(120);
    EXPECT_EQ(view->offset(), Vec2(0, -700));

    view->setBounces(false);
    drag({300, 350}, {300, 150});
    EXPECT_EQ(view->offset(), Vec2(0, -700));
}

TEST_F(ScrollViewTest, OneLongStepFinishesAGlide) {
    auto view = list();
    drag({300, 110}, {300, 380});
    view->update(1000);
    Vec2 end = view->offset();
    EXPECT_LE(end.y, 0);
    frames(20);
    EXPECT_EQ(view->offset(), end);
}

TEST_F(ScrollViewTest, ContentLowerThanTheViewHangsFromTheTopAndStays) {
    auto view = list(ScrollDirection::Vertical, {400, 120});
    // Lower content is hung up: 300 - 120 = 180. With no height at all the offset becomes 300.
    EXPECT_EQ(view->offset(), Vec2(0, 180));
    drag({300, 110}, {300, 310});
    EXPECT_EQ(view->offset(), Vec2(0, 180));
    view->setInnerSize({400, 0});
    EXPECT_EQ(view->offset(), Vec2(0, 300));
}

TEST_F(ScrollViewTest, FitsItsChildrenUntilItIsGivenASize) {
    auto view = ScrollView::create({400, 300}, ScrollDirection::Horizontal);
    auto child = Node::create();
    child->setContentSize({100, 100});
    child->setPosition({900, 50});
    view->addChild(child, 0, 7);
    // The child ends at 900 + 100 = 1000. Across the scrolling axis the view's own 300 remains.
    EXPECT_EQ(view->innerSize(), Size(1000, 300));
    EXPECT_EQ(view->minOffset(), Vec2(-600, 0));
    EXPECT_EQ(view->childByTag(7), child);
    view->removeAllChildren();
    EXPECT_EQ(view->innerSize(), Size(400, 300));
    // Removing the children empties the container but must leave the container itself in the view,
    // or later children would have no place.
    EXPECT_NE(view->container()->parent(), nullptr);
}

TEST_F(ScrollViewTest, GrowingKeepsWhatIsShownAtTheTop) {
    auto view = list();
    view->setOffset({0, -500});
    view->setInnerSize({400, 1200});
    // The distance hidden above stays: 1000 - 500 - 300 = 200 before, 1200 - 700 - 300 = 200
    // after. Resizing the container directly has to follow the same rule.
    EXPECT_EQ(view->offset(), Vec2(0, -700));
    view->container()->setContentSize({400, 1000});
    EXPECT_EQ(view->offset(), Vec2(0, -500));
}

TEST_F(ScrollViewTest, OffsetMayBeSetBeyondTheEndsAndAnimated) {
    auto view = list();
    view->setOffset({0, -1000});
    tap({300, 200});
    frames(5);
    // An offset set from code is not pulled back into the range, not even after a touch.
    EXPECT_EQ(view->offset(), Vec2(0, -1000));
    view->animateOffset({0, -100}, 0.5f);
    frames(40);
    EXPECT_EQ(view->offset(), Vec2(0, -100));
    view->jumpToStart();
    EXPECT_EQ(view->offset(), Vec2(0, -700));
}

TEST_F(ScrollViewTest, WhoeverMovesTheContainerTakesItOverFromAGlide) {
    auto view = list();
    drag({300, 110}, {300, 210});
    view->container()->run(act::moveTo(1, {0, 720}));
    frames(70);
    // 720 lies far beyond the end at 0, so neither the fling nor the return to the range may
    // interfere with the action.
    EXPECT_EQ(view->offset(), Vec2(0, 720));
}

TEST_F(ScrollViewTest, ButtonInsideGetsTheTapAndLosesTheTouchToADrag) {
    auto view = list();
    int presses = 0;
    std::vector<Phase> heard;
    auto item = MenuItem::create({100, 100}, unowned([&] { ++presses; }));
    auto menu = Menu::create({item});
    menu->setPosition({200, 900});
    view->addChild(menu);
    view->setTouchHandler(unowned([&](Phase phase) { heard.push_back(phase); }));

    tap({300, 300});
    EXPECT_EQ(presses, 1);
    EXPECT_TRUE(heard.empty());

    Input::touchBegan(0, {300, 300});
    Director::step(0);
    EXPECT_TRUE(item->isSelected());
    Input::touchMoved(0, {300, 320});
    Director::step(0);
    EXPECT_FALSE(item->isSelected());
    // A single move of 20 goes beyond the slip allowed in a tap, so the whole step counts: -700 +
    // 20.
    EXPECT_EQ(view->offset(), Vec2(0, -680));
    Input::touchEnded(0, {300, 320});
    Director::step(0);
    EXPECT_EQ(presses, 1);

    view->jumpToStart();
    tap({150, 150});
    // The list is not cleared in between, so this also shows that the drag begun on the button
    // reported nothing.
    EXPECT_EQ(heard, (std::vector{Phase::Began, Phase::Ended}));
}

TEST_F(ScrollViewTest, ButtonsScrolledOutOfSightCannotBePressed) {
    auto view = list();
    int presses = 0;
    auto menu = Menu::create({MenuItem::create({100, 100}, unowned([&] { ++presses; }))});
    auto widget = Button::create();
    widget->setContentSize({100, 100});
    widget->setClickHandler(unowned([&] { ++presses; }));
    menu->setPosition({100, 900});
    widget->setPosition({300, 900});
    view->addChild(menu);
    view->addChild(widget);
    // Both buttons now stand at y = 100 + 900 - 500 = 500, above the view, which ends at 400. The
    // taps hit their places exactly.
    view->setOffset({0, -500});
    tap({200, 500});
    tap({400, 500});
    EXPECT_EQ(presses, 0);
}

TEST_F(ScrollViewTest, ListInAListScrollsAlongItsOwnAxis) {
    auto outer = list();
    auto inner = ScrollView::create({400, 100}, ScrollDirection::Horizontal);
    inner->setInnerSize({800, 100});
    inner->setPosition({0, 850});
    outer->addChild(inner);

    Vec2 start = inner->toWorld({200, 50});
    drag(start, start + Vec2{-100, 0});
    // The inner list must be at rest, or its glide would change the offset compared after the
    // second drag.
    settle(inner);
    EXPECT_LT(inner->offset().x, -99);
    EXPECT_EQ(outer->offset().y, -700);

    Vec2 before = inner->offset();
    drag(start, start + Vec2{0, 60});
    // The upward drag starts on the inner list but moves the outer one, by more than 50 of its 60
    // points.
    EXPECT_GT(outer->offset().y, -650);
    EXPECT_EQ(inner->offset(), before);
}

TEST_F(ScrollViewTest, ScreenBelowHearsTheSameTap) {
    struct Screen : Layer {
        bool onTouchBegan(Touch&) override { return true; }
        void onTouchEnded(Touch&) override { ++ends; }
        int ends = 0;
    };
    auto screen = make<Screen>();
    screen->setTouchEnabled(true);
    scene->addChild(screen);
    auto view = ScrollView::create({400, 300});
    view->setInnerSize({400, 1000});
    screen->addChild(view);
    tap({200, 200});
    drag({200, 100}, {200, 200});
    // One end comes from the tap and one from the drag: the view does not keep either from the
    // layer around it.
    EXPECT_EQ(screen->ends, 2);
}

}  // namespace

TEST_F(ScrollViewTest, WhatIsOutOfSightCannotBeTouched) {
    auto view = list();
    view->setOffset({0, 0});
    int touches = 0;
    auto text = RichBlock::create();
    text->addText("village", {}, unowned([&] { ++touches; }));
    text->layOut();
    auto box = EditBox::create({200, 40});
    box->began = unowned([&] { ++touches; });
    for (Node* node : {static_cast<Node*>(text), static_cast<Node*>(box)}) {
        view->addChild(node);
        // With offset 0 this is y = 500 in the world, above the view's edge at 400; y = 200 gives
        // 300, inside it.
        node->setPosition(200, 400);
        tap({300, 500});
        EXPECT_EQ(touches, 0);
        node->setPosition(200, 200);
        tap({300, 300});
        EXPECT_EQ(std::exchange(touches, 0), 1);
        node->removeFromParent();
    }
}
