/*
 * Moves the battle's map by direct calls and by simulated fingers, and reads the outcome from the
 * field node's position. The fixture opens an empty field of known width at its left end with the
 * automatic camera off, so that scrolling comes from the test alone. Touches enter through Input
 * and are judged after at least one frame or step. While a hero is under the player's control the
 * same fingers steer him and no longer drag the map, and the last tests turn to shakes and to the
 * pictures of the maps.
 */
#include "Classes/battle/field/BattleTouches.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "engine/base/Log.h"
#include "tests/support/game/BattleTest.h"

class CameraTest : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        openEmptyField();
        battle->heroes->autoCamera = false;
        battle->mapLayer->setMapWidth(3000);
        // Far more than the map allows: the move is cut off at the left end, which makes scroll()
        // start at 0.
        battle->mapLayer->doMoveMapLayer({-9999, 0});
    }
    float scroll() const { return -battle->fieldNode()->position().x; }
    // The furthest scroll is nine tenths of the width less one screen of 1280: 2700 - 1280 = 1420.
    static constexpr float farthest = 3000 * 0.9f - 1280;
};

TEST_F(CameraTest, ItClosesInOnItsTargetAndStopsAtTheEnds) {
    kelMorBattleMapLayer& map = *battle->mapLayer;
    constexpr Vec2 target{711 + 1000, 0};
    map.doMoveMap(target, 16);
    // The target at 1711 is reached with a scroll of 900. The first step covers a sixteenth of
    // that way in whole pixels, 900 / 16 = 56, and the later ones must still arrive at exactly 900
    // and not stop a few pixels short.
    EXPECT_EQ(scroll(), 900 / 16);
    for (int i = 0; i < 200; ++i) map.doMoveMap(target, 16);
    EXPECT_EQ(scroll(), 900);
    for (int i = 0; i < 200; ++i) map.doMoveMap({9000, 0}, 16);
    EXPECT_EQ(scroll(), farthest);
    for (int i = 0; i < 200; ++i) map.doMoveMap({}, 16);
    EXPECT_EQ(scroll(), 0);
}

TEST_F(CameraTest, ASlowDragEndsWhereTheFingerStopsAndAFlickGlidesOn) {
    Input::touchBegan(0, {900, 400});
    Input::touchMoved(0, {700, 400});
    // Resting for 0.2 seconds before lifting takes the speed out of the drag, so the map stays at
    // the 200 pixels the finger travelled. The quick drag below glides another 128 after its 100.
    play(0.2f);
    Input::touchEnded(0, {700, 400});
    play(2);
    EXPECT_EQ(scroll(), 200);

    drag({900, 400}, {800, 400});
    play(2);
    EXPECT_EQ(scroll(), 200 + 100 + 128);
    // From 428 a drag of 1000 would lead to 1428, just past the end at 1420.
    drag({1200, 400}, {200, 400});
    play(2);
    EXPECT_EQ(scroll(), farthest);
}

TEST_F(CameraTest, AFingerSteersTheHeroInsteadOnceHeIsThere) {
    using enum BattleTouches::Steering;
    drag({900, 110}, {850, 110});
    EXPECT_EQ(scroll(), 0) << "below the field";

    battle->heroes->controlled.player = true;
    Input::touchBegan(0, {900, 400});
    Input::touchMoved(0, {500, 400});
    Director::step(0);
    EXPECT_EQ(battle->touches->steering(), Right);
    // The finger slid 400 pixels to the left, which would have scrolled the map by as much if it
    // were still dragging.
    EXPECT_LE(scroll(), 1);

    battle->setPause(true);
    // The lift arrives while the battle stands still. If it were lost, the hero would walk on
    // after the pause with no finger on the screen.
    Input::touchEnded(0, {500, 400});
    frames(1);
    battle->setPause(false);
    EXPECT_EQ(battle->touches->steering(), None) << "a finger that was lifted during a pause";
}

TEST_F(CameraTest, OfTwoThumbsTheOneThatCameLastOntoTheFieldSteers) {
    using enum BattleTouches::Steering;
    battle->heroes->controlled.player = true;
    // Drops the place, so that a cancelled touch fits the same function pointer as the other two.
    auto cancel = [](int finger, Vec2) { Input::touchCancelled(finger); };
    const Vec2 right{900, 400};
    const Vec2 left{300, 400};
    const Vec2 belowTheField{900, 110};
    struct Case {
        void (*touch)(int, Vec2);
        int finger;
        Vec2 place;
        BattleTouches::Steering way;
    };
    int step = 0;
    // Lifting or cancelling the steering finger hands over to one that is still on the field: with
    // 1 held on the left, lifting 0 gives Left again. Finger 2 rests below the field and is no
    // candidate, so lifting 1 leaves None although 2 is still down.
    for (const Case& each : {Case{Input::touchBegan, 0, right, Right},
                             {Input::touchBegan, 1, left, Left},
                             {Input::touchEnded, 0, right, Left},
                             {Input::touchBegan, 0, right, Right},
                             {Input::touchEnded, 0, right, Left},
                             {Input::touchBegan, 2, belowTheField, Left},
                             {Input::touchEnded, 1, left, None},
                             {Input::touchBegan, 0, right, Right},
                             {Input::touchBegan, 1, left, Left},
                             {cancel, 1, left, Right},
                             {Input::touchEnded, 2, belowTheField, Right},
                             {Input::touchEnded, 0, right, None}}) {
        each.touch(each.finger, each.place);
        Director::step(0);
        EXPECT_EQ(battle->touches->steering(), each.way) << "step " << step;
        ++step;
    }
}

TEST_F(CameraTest, OfTwoFingersTheRemainingOneDragsWithoutAJump) {
    Input::touchBegan(0, {900, 400});
    Input::touchBegan(1, {500, 400});
    Input::touchBegan(2, {300, 400});
    // Finger 0 travels 200 pixels while finger 1 is down, and this way must not be made up for
    // once 1 is lifted. The next move counts from 700, so 690 scrolls by 10. The third finger's
    // own move changes nothing.
    Input::touchMoved(0, {700, 400});
    Input::touchEnded(1, {500, 400});
    Input::touchMoved(2, {100, 400});
    frames(1);
    EXPECT_EQ(scroll(), 0);
    Input::touchMoved(0, {690, 400});
    frames(1);
    EXPECT_EQ(scroll(), 10);
}

TEST_F(CameraTest, ShakesThatOverlapLeaveTheMapInItsPlace) {
    battle->mapLayer->setWaveBG(20, 20, 0.3f);
    // The second shake begins before the first has ended. Were the displaced position taken for
    // the map's home, the map would stay shifted once both are over.
    battle->mapLayer->setAfterWave(20, 20, 0.5f, 0.1f);
    play(0.2f);
    EXPECT_NE(battle->mapLayer->position(), Vec2{});
    play(1);
    EXPECT_EQ(battle->mapLayer->position(), Vec2{});
}

TEST_F(CameraTest, AShakeDoesNotShowTheEndOfTheSky) {
    const Node* sky = battle->mapLayer->childByName("Sky");
    // Each shift moves the map by 25 pixels towards a side where a gap could open; the sky has to
    // reach beyond the screen's edges by at least that much.
    for (Vec2 shift : {Vec2{25, -25}, {-25, -25}, {0, 25}}) {
        battle->mapLayer->setPosition(shift);
        EXPECT_TRUE(sky->worldBox().contains({0, 719}) && sky->worldBox().contains({1279, 300}));
    }
}

TEST_F(CameraTest, EveryMapHasItsPicturesAndGroundUnderTheWholeScreen) {
    for (int number : {0, 1, 2, 3, 4, 5, 6, 98, 99, 100, 101, 102, 103, 104, 105, 106, 107, 108, 109}) {
        SCOPED_TRACE(number);
        forgetMissingResources();
        // The map takes its number from the stage's record, so this has to be set before create().
        game->stageInfo->mapNumber = number;
        auto map = kelMorBattleMapLayer::create();
        map->setMapWidth(6000);
        for (float jump : {3333.0f, 700.0f, -2999.0f}) {
            map->doMoveMapLayer({jump, 0});
            // Samples the ground every 71 pixels at height 100. One sprite under the point is
            // enough, whichever layer it belongs to.
            for (float x = 1; x < 1280; x += 71) {
                bool covered = false;
                map->fieldNode->forEach([&](Node& node) {
                    covered |= dynamic_cast<Sprite*>(&node) && node.worldBox().contains({x, 100});
                });
                EXPECT_TRUE(covered) << x;
            }
        }
        EXPECT_EQ(missingResources(), std::vector<std::string>());
        map->releaseMap();
    }
}
