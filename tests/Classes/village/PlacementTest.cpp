/*
 * Plays the placing, moving, turning and selling of village objects in the running game against
 * the local server. An object is first taken in hand, either new by its id or from the village by
 * its index in the list of buildings, and then confirmed, cancelled or offered for sale. The tests
 * act through script lines, fingers or direct calls on the placement. They then compare the state
 * of the hand, the cells of the shared world map, the lists on the device and the account on the
 * server.
 */
#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/BuildingPlacement.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/people/CUnitManager.h"
#include "engine/data/Format.h"
#include "localserver/world/World.h"
#include "tests/Classes/village/PlayedVillageTest.h"

namespace {

constexpr int wizardsTower = 2006, statue = 3001, fence = 4001, road = 4061, oak = 4011;
constexpr Vec2 meadow{28, 31};

class Placing : public PlayedVillageTest {
protected:
    static BuildingPlacement& hand() { return map().placement(); }
    static bool isFree(Vec2 cell) { return CWorldMap::getInstance()->GetMapAtt(cell, 0, false); }
    bool canConfirm() { return hand().menu()->child<MenuItem>("PlaceOKButton")->isEnabled(); }

    // The camera has to move before the tap, because the screen point of a cell depends on where
    // the map stands. The object returned is still in hand: nothing is confirmed until
    // PlaceOKButton is pressed.
    CObjectManager* buy(int objectId, Vec2 cell = meadow) {
        lookAt(cell);
        hand().SetReadyBuilding(objectId);
        tap(pointOf(cell));
        return hand().building();
    }
    // The selection is an index into the buildings, so it is looked up afresh for each call. A
    // failing ASSERT_TRUE leaves this helper but not the calling test. At the end the question is
    // open and the sale still has to be answered.
    void offerForSale(int objectId) {
        game().selectedObject = game().buildings.positionOf(building(objectId));
        ASSERT_TRUE(hand().SetMoveBuild());
        hand().Building_DELETE();
        wait(0.5f);
    }
};

TEST_F(Placing, AMysteryIsTurnedPaidBuiltAndStillThereAfterARestart) {
    enter();
    hand().SetReadyBuilding(wizardsTower);
    // This cell is taken, so the tower hangs there with its OK button disabled.
    tap(pointOf({23, 23}));
    EXPECT_FALSE(canConfirm());
    ASSERT_TRUE(play("wait 1\nshot blocked.png"));
    lookAt(meadow);
    tap(pointOf(meadow));
    ASSERT_TRUE(
        play("press PlaceTurnButton\nshot free.png\nwait 20\npress PlaceOKButton\npatience 30\n"
             "expect Gauge2006\nshot rising.png\naccount buildings.id=2006.mirrored true\nagree"));
    CObjectManager* tower = building(wizardsTower);
    EXPECT_LT(game().GetFood(), 60'000);
    EXPECT_FALSE(isFree(meadow));
    EXPECT_TRUE(play(formatted("account buildings.id=2006.worker %d", tower->record.workerKey)));

    // Skips 700 seconds. The tower also spent 20 seconds in hand before it was confirmed, and 700
    // + 20 would make up the full 720 of its twelve minutes. That it is still rising shows that
    // the timer starts with the confirmation.
    skipTime(tower, 12 * 60 - 20);
    wait(1);
    EXPECT_TRUE(tower->isRising());  // the time in hand doesn't count
    ASSERT_TRUE(play("restart\ninclude ToTheVillage.play\nagree\npatience 30\nexpect RitualBalloon2006\nagree"));
    EXPECT_EQ(game().idleVillagers, 2);
}

TEST_F(Placing, AStatueIsFinishedByItsTimer) {
    enter();
    CObjectManager* settler = buy(statue);
    ASSERT_TRUE(play("press PlaceOKButton\npatience 30\nexpect Gauge3001"));
    skipTime(settler, 600);
    EXPECT_TRUE(play("gone Gauge3001\nagree"));
    EXPECT_FALSE(settler->worker());
}

// The gold is set on the server before login, so that the row ends by itself: four confirmations
// take it from 300 to 100.
TEST_F(Placing, ARowGoesOnInItsDirectionUntilTheGoldRunsShort) {
    enter("Veteran", [](Server::World& world) { world.account.gold = 300; });
    auto confirm = [this] { EXPECT_TRUE(play("press PlaceOKButton\nwait 1.2")); };
    buy(fence);
    confirm();
    // After the first fence there is no direction yet, and the next one is offered one cell along
    // x, at (29, 31).
    EXPECT_EQ(hand().building()->mapCell, meadow + Vec2(1, 0));
    confirm();
    tap(pointOf(meadow + Vec2{2, 1}));
    confirm();
    // The tap moved the third fence to (30, 32), a step of (1, 1) from the second at (29, 31). The
    // fourth repeats that step and waits at (31, 33).
    EXPECT_EQ(hand().building()->mapCell, meadow + Vec2(3, 2));
    ASSERT_TRUE(play("shot row.png"));
    confirm();
    EXPECT_FALSE(hand().isPlacing());
    EXPECT_EQ(game().GetObjectCount(fence), 4);
    constexpr int goodFences = 35000;
    EXPECT_EQ(game().missions.find(goodFences)->progress, 4);
    EXPECT_TRUE(play("account gold 100\nagree\nrestart\ninclude ToTheVillage.play\nagree"));
}

TEST_F(Placing, ARoadTakesNoCell) {
    enter();
    CObjectManager* tile = buy(road);
    ASSERT_TRUE(play("press PlaceOKButton\nasked BuildObject 1\nagree"));
    EXPECT_FALSE(hand().isPlacing());
    // A road is listed among the decorations and not among the buildings, so `building()` would
    // not find it. Its cell stays free for other objects.
    EXPECT_GE(game().decorations.positionOf(tile), 0);
    EXPECT_EQ(tile->zOrder(), tile->drawLayer);
    EXPECT_TRUE(isFree(meadow));
}

TEST_F(Placing, ARefusedOrCancelledBuildingLeavesNoTrace) {
    enter();
    buy(wizardsTower);
    ASSERT_TRUE(play("back\ngone Building2006"));

    buy(wizardsTower);
    ASSERT_TRUE(
        play("trouble BuildObject result=1 x1\npress PlaceOKButton\nexpect That isn't possible at the moment.\n"
             "gone Building2006\nagree"));
    EXPECT_TRUE(isFree(meadow));
    EXPECT_EQ(game().eventBuildings.size(), 1u);

    // With the work of all villagers set to null, the confirmation finds nobody to build. The
    // count of BuildObject requests is still 1, from the refused attempt above, so this attempt
    // ends on the device without asking the server.
    for (const auto& villager : game().villagers) villager->SetWork(nullptr);
    buy(wizardsTower);
    EXPECT_TRUE(play("press PlaceOKButton\nexpect Everybody is busy*\ngone Building2006\nasked BuildObject 1"));
    EXPECT_FALSE(hand().isPlacing());
}

TEST_F(Placing, ALongPressMovesABuildingAndACancelPutsItBack) {
    enter();
    CObjectManager* circle = building(2005);
    const Vec2 home = circle->mapCell;
    // Holding the finger still for 0.7 seconds picks the building up; the moves after that carry
    // it. The start point is taken anew on each call, so the second carry depends on the first
    // having been cancelled properly.
    auto carryToMeadow = [&] {
        fingerDown(middleOf(circle));
        wait(0.7f);
        fingerTo(pointOf({26, 26}));
        fingerTo(pointOf(meadow));
        EXPECT_TRUE(play("expect Ghost\nshot carried.png"));
        fingerUp(pointOf(meadow));
    };
    carryToMeadow();
    // Turning before the cancel gives the cancel two changes to take back, the cell and the
    // direction.
    ASSERT_TRUE(play("press PlaceTurnButton\npress PlaceCancelButton\nagree"));
    EXPECT_FALSE(isFree(home));
    EXPECT_TRUE(isFree(meadow));

    carryToMeadow();
    ASSERT_TRUE(play("press PlaceOKButton\naccount buildings.id=2005.y 31\nagree"));
    EXPECT_TRUE(isFree(home));
    EXPECT_FALSE(isFree(meadow));
}

TEST_F(Placing, ALongPressClosesTheBarOfAnotherBuilding) {
    enter();
    ASSERT_TRUE(play("building 5007\nexpect WorkshopButton\nwait 0.4"));
    // Measured once the bar is open, so that the point fits the map as it stands then.
    const Vec2 circle = middleOf(building(2005));
    fingerDown(circle);
    wait(0.7f);
    fingerUp(circle);
    ASSERT_TRUE(play("expect PlaceCancelButton\ngone WorkshopButton\nback\ngone PlaceCancelButton\nexpect ShopButton"));
    EXPECT_FALSE(hand().isPlacing());
    EXPECT_TRUE(play("wait 0.4\nbuilding 5007\nexpect WorkshopButton"));
}

TEST_F(Placing, ANewLevelIsCelebratedAndExplainedWhenTheBuildingIsPutDown) {
    enter("Beginner");
    buy(fence);
    // The fence is in hand while exactly the missing experience is added. The celebration and its
    // guide must hold back until the hand is empty; a cancel is enough for that.
    game().SetLevel(9);
    game().SetNextExp(9);
    game().AddExpPoint(game().GetNextExp() - game().GetExp());
    ASSERT_TRUE(play("wait 1\ngone LevelUpOKButton\nguide 0\npress PlaceCancelButton\npress LevelUpOKButton"));
    EXPECT_TRUE(play("guide 604\nlisten"));
}

TEST_F(Placing, EachKindOfBuildingTellsTheServerOfItsMove) {
    enter();
    // The objects are turned on the spot, without a new cell, which has to reach the server just
    // as a move does.
    for (int id : {1001, 1003, 5005, oak}) {
        game().selectedObject = game().buildings.positionOf(building(id));
        ASSERT_TRUE(hand().SetMoveBuild());
        hand().Building_FLIP();
        hand().Building_OK();
        EXPECT_TRUE(play(formatted("account buildings.id=%d.mirrored true", id)));
    }
    EXPECT_TRUE(play("agree"));
}

TEST_F(Placing, ASaleGivesATenthOnceTheServerAgrees) {
    enter();
    const Vec2 home = building(oak)->mapCell;
    offerForSale(oak);
    // Going back closes the question without a request and gives the map its touches again.
    ASSERT_TRUE(play("expect Oak Tree*for 12 gold?\nshot sale.png\nback\ngone SellYesButton\nasked SellObject 0"));
    EXPECT_TRUE(map().getTouch());

    offerForSale(oak);
    // The server refuses once. The oak must keep its cell, since it may leave the map only after a
    // successful answer; the next sale then goes through and adds the 12 gold.
    ASSERT_TRUE(
        play("trouble SellObject result=1 x1\npress SellYesButton\nexpect *ErrorCode*\nasked SellObject 1\nagree"));
    EXPECT_FALSE(isFree(home));

    offerForSale(oak);
    ASSERT_TRUE(play("press SellYesButton\ngone Building4011\naccount gold 300012\nagree"));
    EXPECT_TRUE(isFree(home));
}

TEST_F(Placing, ASaleFreesTheVillagerAndStopsAtTheFullStorage) {
    enter("Veteran", [](Server::World& world) {
        // Leaves room for 200 gold, less than the sale brings, so the overflow question appears
        // and the gold ends at the maximum. The whole record of building 2005 is replaced by one
        // in the making with worker 101, which leaves one of the two villagers idle until the
        // sale.
        world.account.gold = world.account.capacity(Server::Currency::Gold) - 200;
        *Server::findId(world.account.buildings, 2005) = {
            .key = 12, .id = 2005, .x = 30, .y = 20, .start = world.now, .seconds = 3600, .worker = 101};
    });
    ASSERT_EQ(game().idleVillagers, 1);
    offerForSale(2005);
    ASSERT_TRUE(play("press SellYesButton\nwait 0.5\nshot overflow.png\npress OKButton\ngone Building2005\nagree"));
    wait(0.1f);
    EXPECT_EQ(game().GetGold(), game().getMaxGold());
    EXPECT_EQ(game().idleVillagers, 2);
}

}  // namespace
