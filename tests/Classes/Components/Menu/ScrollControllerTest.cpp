/*
 * Drives a scroll controller with simulated fingers and checks where its container stands after a
 * given number of frames. The map is twice as wide as its view, so x runs from 0 at the left end
 * to -1280 at the right end. Items write down what they hear of a touch, and the watcher counts
 * rests and releases. Many expected numbers are positions in mid-movement, so an extra frame
 * anywhere changes them.
 */
#include "Classes/Components/Menu/RScrollViewController.h"
#include "tests/support/EngineTest.h"

namespace {

using Motion = RScrollViewController::Motion;

struct Item : RScrollViewItem {
    void onTouchBeganItem(Vec2) override { heard += "press "; }
    void onTouchMovedItem(Vec2) override { heard += "withdrawn "; }
    void onTouchEndedItem(Vec2) override { heard += "tap "; }
    std::string heard;
};

struct Watcher : RScrollViewControllerDelegate {
    void onScrollViewDidEndScrolling(Vec2) override { ++rests; }
    void onScrollViewTouchEnded(Vec2) override { ++releases; }
    void onScrollViewOverScrollReleased(Vec2 beyond) override { releasedBeyond = beyond; }
    int rests = 0;
    int releases = 0;
    Vec2 releasedBeyond;
};

}  // namespace

/// A map of two screens side by side, with an item around (500, 300).
class ScrollControllerTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        map->setScrollViewSize({1280, 720});
        map->setScrollViewContentSize({2560, 720});
        map->setScrollDirection(RScrollViewControllerDirection::Horizontal);
        map->setScrollViewControllerDelegate(watcher);
        scene->addChild(map->getScrollView());
        item = addItem(400);
    }
    RefPtr<Item> addItem(float x) {
        auto added = make<Item>();
        added->setContentSize({200, 200});
        added->setPosition(x, 200);
        map->addScrollViewItem(added);
        return added;
    }
    // Stays down for three frames so that the item under the finger hears its press. A touch that
    // ends sooner can give a tap without a press, as the fling test expects.
    static void hold(Vec2 at) {
        Input::touchBegan(0, at);
        frames(3);
    }
    static void moveTo(Vec2 to) {
        Input::touchMoved(0, to);
        frames(1);
    }
    static void lift(Vec2 at) {
        Input::touchEnded(0, at);
        frames(1);
    }
    float x() const { return map->containerPosition().x; }

    RefPtr<RScrollViewController> map = RScrollViewController::create();
    RefPtr<Watcher> watcher = make<Watcher>();
    RefPtr<Item> item;
};

TEST_F(ScrollControllerTest, AFlingGlidesOnAlongItsAxisAndComesToRest) {
    for (bool bounces : {true, false}) {
        map->setScrollBounces(bounces);
        // Both rounds start from the left end, and the count of rests is cleared after the jump so
        // that only the fling is counted.
        map->scrollToLeft(Motion::AtOnce);
        watcher->rests = 0;
        drag({1000, 600}, {950, 500});
        // The finger gives 50 and the first glide step 10. The next step is 9, a tenth less, and
        // steps shrinking like that add up to nearly 100, so the map rests close to -147. The
        // finger's 100 downwards is ignored.
        EXPECT_FLOAT_EQ(x(), -60);
        frames(1);
        EXPECT_FLOAT_EQ(x(), -69);
        frames(60);
        EXPECT_NEAR(x(), -147, 1);
        EXPECT_EQ(map->containerPosition().y, 0);
        EXPECT_EQ(watcher->rests, 1);
        // With the map near -147 this is about 497 in the content, inside the item, so its touch
        // area must have moved along.
        tap({350, 300});
        frames(1);
    }
    EXPECT_EQ(item->heard, "tap tap ");
}

TEST_F(ScrollControllerTest, BeyondItsEdgeItResistsAndSpringsBack) {
    hold({100, 600});
    moveTo({110, 600});
    moveTo({210, 600});
    // The finger has gone 110 to the right, but beyond the edge the map follows only in part.
    EXPECT_FLOAT_EQ(x(), 50);
    // This last move has nothing along the axis, so the map is still 50 beyond its edge when the
    // finger leaves it.
    moveTo({210, 601});
    lift({210, 601});
    EXPECT_EQ(watcher->releasedBeyond, (Vec2{50, 0}));
    // The first step back takes a fifth of the 50; after 30 frames the map must be at exactly 0,
    // not merely near it.
    EXPECT_FLOAT_EQ(x(), 40);
    frames(30);
    EXPECT_EQ(x(), 0);
}

TEST_F(ScrollControllerTest, WithoutBounceItStopsHardAndWhatIsOutOfSightIsHidden) {
    map->setScrollBounces(false);
    map->setScrollDirection(RScrollViewControllerDirection::Both);
    drag({1200, 600}, {100, 100}, 2);
    // 1280 - 2560 = -1280 is the furthest the throw may go. The content is as high as the view, so
    // y stays 0 although both directions are allowed.
    EXPECT_EQ(map->containerPosition(), (Vec2{-1280, 0}));
    EXPECT_FALSE(item->isVisible());
}

TEST_F(ScrollControllerTest, APressSurvivesAWobbleButNotADrag) {
    // It overlaps the first item at (500, 300), and only the one added later may hear the touch.
    RefPtr<Item> onTop = addItem(450);
    hold({500, 300});
    // A way of 25 leaves the map still and the press alive. The second press goes 40 and is
    // withdrawn, once and not for both moves, and its release is no tap.
    moveTo({475, 300});
    lift({475, 300});
    EXPECT_EQ(x(), 0);
    hold({500, 300});
    moveTo({470, 300});
    moveTo({460, 300});
    lift({460, 300});
    EXPECT_EQ(onTop->heard, "press tap press withdrawn ");
    EXPECT_EQ(item->heard, "");
}

TEST_F(ScrollControllerTest, ATouchDuringAGlideOnlyStopsIt) {
    drag({1000, 600}, {950, 600});
    float caught = x();
    // The map is near -60, so the finger lies on the item, yet the touch is used up by stopping
    // the glide.
    hold({450, 300});
    lift({450, 300});
    frames(30);
    EXPECT_EQ(x(), caught);
    EXPECT_EQ(item->heard, "");
}

TEST_F(ScrollControllerTest, OfTwoFingersItFollowsTheOneThatCameLast) {
    for (int finger : {0, 1}) Input::touchBegan(finger, {900, 600});
    for (int finger : {0, 1}) Input::touchMoved(finger, {800, 600});
    Input::touchEnded(0, {800, 600});
    frames(3);
    // Both fingers move by 100 and the map goes 100, not 200. Lifting the earlier finger starts no
    // glide while the later one is down.
    EXPECT_EQ(x(), -100);
}

TEST_F(ScrollControllerTest, ACancelledTouchEndsLikeAReleaseWithoutTheTap) {
    Input::touchBegan(0, {500, 300});
    // No frame runs between touch and cancel, so not even the press is heard, but the watcher
    // still counts a release.
    Input::touchCancelled(0);
    frames(5);
    EXPECT_EQ(item->heard, "");

    hold({100, 600});
    moveTo({300, 600});
    Input::touchCancelled(0);
    frames(120);
    EXPECT_EQ(x(), 0);
    EXPECT_EQ(watcher->releases, 2);
}

TEST_F(ScrollControllerTest, AnItemThatIsRemovedUnderTheFingerHearsNoMore) {
    hold({500, 300});
    map->removeScrollViewItem(item);
    lift({500, 300});
    EXPECT_EQ(item->heard, "press ");
    EXPECT_EQ(item->parent(), nullptr);
}

TEST_F(ScrollControllerTest, AGlideRestsOffTheSceneAndEndsOnRequest) {
    drag({1000, 600}, {950, 600});
    // Without the cleanup the glide survives. The ten frames off the scene must not move it: after
    // one more frame on the scene it is at -69, just one step on from -60.
    map->getScrollView()->removeFromParentAndCleanup(false);
    frames(10);
    scene->addChild(map->getScrollView());
    frames(1);
    EXPECT_FLOAT_EQ(x(), -69);
    map->stopScrolling();
    frames(10);
    EXPECT_FLOAT_EQ(x(), -69);
}

// A disabled map still reports its release, which is the single one counted. The later drags are
// ignored in turn because touch events are off, because y = 600 is outside the touch area, and
// because the controller is destroyed. The last drag starts inside that area, so only the
// destruction can silence it.
TEST_F(ScrollControllerTest, TouchesCanBeRefusedOrOnlyReported) {
    map->setScrollEnabled(false);
    drag({1000, 600}, {950, 600});
    EXPECT_EQ(watcher->releases, 1);
    map->setScrollEnabled(true);
    map->setScrollTouchEvent(false);
    drag({1000, 600}, {950, 600});
    map->setScrollTouchEvent(true);
    map->setScrollViewTouchRect({0, 0, 1280, 100});
    drag({1000, 600}, {950, 600});
    map->destroyController();
    drag({1000, 50}, {950, 50});
    EXPECT_EQ(watcher->releases, 1);
    EXPECT_EQ(x(), 0);
}

TEST_F(ScrollControllerTest, OnlyAnAnimatedScrollTellsOfItsEnd) {
    int ends = 0;
    Callback<void()> count{scene, [&] { ++ends; }};
    map->scrollToRight(Motion::AtOnce, count);
    EXPECT_EQ(x(), -1280);
    map->scrollBy({100, 5}, Motion::Animated, count);
    // No frame has run since the jump, so the item is still visible although it is already out of
    // sight.
    EXPECT_TRUE(item->isVisible());
    frames(20);
    EXPECT_EQ(map->containerPosition(), (Vec2{-1180, 5}));
    EXPECT_TRUE(map->isScrollViewOverTheBottom());
    EXPECT_FALSE(item->isVisible());
    EXPECT_EQ(ends, 1);
}
