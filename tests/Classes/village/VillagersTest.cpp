/*
 * Logs into a village and watches its villagers stroll, run to work, hang on a finger and come
 * back when they are dropped in odd places, and also a gift box and the merchant. Each test begins
 * with enter(), which may change the server's world before the login; then it moves people
 * directly or by touches and lets time pass with wait(). beginWorkOn() marks a building as
 * upgrading and ends in sendTo(), which assigns the first villager. carryTo() leaves him hanging
 * on a finger that the test itself must deal with.
 */
#include "Classes/app/BackManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/village/people/CSecretUnit.h"
#include "Classes/village/people/CUnitManager.h"
#include "localserver/world/World.h"
#include "tests/Classes/village/PlayedVillageTest.h"

namespace {

class VillagersTest : public PlayedVillageTest {
protected:
    static CWorldMap& grid() { return *CWorldMap::getInstance(); }
    static CUnitManager* villager() { return game().villagers[0]; }
    // The spot comes from the map's own computation, with the mirroring taken into account, so
    // that the tests hold no door positions of their own.
    static Vec2 workSpotOf(const CObjectManager* place) {
        return grid().GetBuildingPos(place->mapCell, place->isMirrored(), place->footprint);
    }
    static void sendTo(CObjectManager* place) {
        game().selectedUnit = 0;
        game().SetObjToWorker(place, villager(), CGlobalData::Work::Assign);
    }
    // Fills in the upgrade by hand before he is sent, because a villager who finds nothing under
    // way at a building goes strolling again.
    static void beginWorkOn(CObjectManager* place) {
        place->objState = ObjectState::Upgrading;
        place->record.startTime = game().GetGameTime();
        // Far longer than the waits of these tests, so that the work never finishes in the middle
        // of one.
        place->record.runTime = 3600;
        sendTo(place);
    }
    /// From the meadow, where nothing else is in the way.
    void carryTo(Vec2 cell) {
        // With the interface hidden, the touches reach the map and not a button that lies over it.
        game().uiLayer->setVisible(false);
        villager()->standOn({31, 32});
        villager()->StartMove();
        Vec2 finger = middleOf(villager());
        fingerDown(finger);
        // He is lifted only after the finger has rested on him; a mere tap leaves him walking. The
        // scale of 1.5 shows that he hangs on it.
        wait(0.3f);
        EXPECT_EQ(villager()->scale().x, 1.5f);
        // The finger is still down after both moves, so the caller has to lift it or let something
        // else end the carrying.
        fingerTo(finger + Vec2{60, 0});
        fingerTo(pointOf(cell));
    }
};

TEST_F(VillagersTest, StrollOneCellInTwoSeconds) {
    enter();
    villager()->standOn({31, 32});
    villager()->StartMove();
    // Shifts the samples off the moments at which a step of two seconds begins and ends, so that a
    // frame more or less can't push a step into the neighbouring sample.
    wait(0.05f);
    float way = 0;
    for (int i = 0; i < 40; ++i) {
        Vec2 before = villager()->cell;
        wait(2);
        // He may choose the cell on which he stands, and waits there.
        float step = villager()->cell.distance(before);
        ASSERT_TRUE(step == 0 || step == 1) << i;
        way += step;
    }
    // Forty samples of at most one cell give 40, so this leaves room for nine pauses.
    EXPECT_GT(way, 30);
}

TEST_F(VillagersTest, RunToTheirWorkAndGoInsideWhereverItsDoorIs) {
    enter();
    CObjectManager* place = building(Building::FoodStorage);
    Vec2 spot = workSpotOf(place);
    for (bool isBlocked : {false, true}) {
        // The second round alters the map at the very cell where he has to arrive, and he must
        // still get there.
        if (isBlocked) grid().SetMapAtt(spot, 3, false);
        villager()->standOn({22, 31});
        beginWorkOn(place);
        // Still on his way and to be seen, but no longer counted among the idle.
        wait(0.5f);
        EXPECT_TRUE(villager()->isVisible());
        EXPECT_EQ(game().idleVillagers, 1);
        wait(12);
        EXPECT_FALSE(villager()->isVisible()) << isBlocked;
        EXPECT_EQ(villager()->cell, spot);
        game().SetObjToWorker(place, villager(), CGlobalData::Work::Release);
    }
}

TEST_F(VillagersTest, OneWhoFindsNothingToDoStrollsOnAtHisUsualPace) {
    enter();
    CObjectManager* place = building(Building::FoodStorage);
    // Two cells are a short run: within the next 0.45 seconds he arrives, finds no work and lets
    // go of the building.
    villager()->standOn(workSpotOf(place) + Vec2{0, 2});
    sendTo(place);
    wait(0.45f);
    EXPECT_FALSE(villager()->isWorking());
    EXPECT_EQ(place->workerIndex, -1);
    wait(4);
    Vec2 way = villager()->cell - workSpotOf(place);
    // Four seconds at one cell in two seconds make two cells. At his running pace he would have
    // taken more steps.
    EXPECT_EQ(std::abs(way.x) + std::abs(way.y), 2);
}

TEST_F(VillagersTest, KeepTheirBuildingWhenAnEarlierOneGoes) {
    enter();
    CObjectManager* place = building(Building::FoodStorage);
    villager()->standOn({22, 31});
    beginWorkOn(place);
    // Removing an earlier entry shifts those behind it, so a workplace remembered as a mere
    // position in the list would now mean another building.
    game().buildings.remove(building(3003));
    wait(12);
    EXPECT_EQ(villager()->cell, workSpotOf(place));
    EXPECT_FALSE(villager()->isVisible());
}

TEST_F(VillagersTest, AreInsideTheirBuildingsAfterTheLogin) {
    enter("Veteran", [](Server::World& world) {
        for (auto& each : world.account.buildings) {
            if (each.id != Building::FoodStorage) continue;
            // What the server tells at the login must be enough: worker 102 becomes index 1 in the
            // game, and a run of 3600 seconds that starts now is still rising.
            each.state = 2;
            each.worker = 102;
            each.start = world.now;
            each.seconds = 3600;
        }
    });
    CObjectManager* place = building(Building::FoodStorage);
    EXPECT_TRUE(place->isRising());
    EXPECT_EQ(place->workerIndex, 1);
    EXPECT_EQ(game().villagers[1]->workplace(), place);
    EXPECT_FALSE(game().villagers[1]->isVisible());
    EXPECT_EQ(game().idleVillagers, 1);
}

TEST_F(VillagersTest, OneWhoIsOnlyTouchedWalksOn) {
    enter();
    game().uiLayer->setVisible(false);
    villager()->standOn({31, 32});
    villager()->StartMove();
    wait(0.5f);
    Vec2 before = villager()->position();
    tap(middleOf(villager()));
    // The few points allow for what he walks during the tap itself.
    EXPECT_LT(villager()->position().distance(before), 5);
    EXPECT_TRUE(villager()->isActing());
}

TEST_F(VillagersTest, LeaveTheTouchToABuildingThatHidesThem) {
    enter("Veteran", [](Server::World& world) {
        for (auto& each : world.account.buildings)
            if (each.id == Building::FoodStorage) each.x = 29, each.y = 32;  // nothing else is in the way there
    });
    CObjectManager* granary = building(Building::FoodStorage);
    lookAt(granary->mapCell);
    // With his middle at a point of its picture, from 0 to 1.
    auto isLiftedAt = [&](Vec2 part) {
        Rect picture = granary->boundingBox();
        Vec2 place = picture.origin() + Vec2{picture.width * part.x, picture.height * part.y};
        // Moves him by the gap between the wanted point and the middle of his own picture, as his
        // position need not be that middle.
        villager()->setPosition(villager()->position() + place - villager()->boundingBox().middle());
        villager()->changeAni(CUnitManager::Ani::Struggle);  // he stays there
        wait(0.1f);
        Vec2 finger = middleOf(villager());
        // The map finds the granary under the finger in all three cases, so the outcome depends on
        // who stands in front and on what the picture shows there.
        EXPECT_EQ(map().isTouchBuilding(finger), granary);
        fingerDown(finger);
        wait(0.3f);
        bool isLifted = villager()->scale().x > 1;
        fingerUp(finger);
        return isLifted;
    };
    EXPECT_TRUE(isLiftedAt({0.5f, 0.1f})) << "he stands before it";
    EXPECT_TRUE(isLiftedAt({0.9f, 0.9f})) << "its picture is empty there";
    // Here the picture covers him and the granary gets the touch. This case comes last, so the
    // granary is still selected for the check below.
    EXPECT_FALSE(isLiftedAt({0.5f, 0.5f}));
    wait(0.5f);
    EXPECT_EQ(game().GetSelectedObject(game().infoLayer->shownBuilding()), granary);
}

TEST_F(VillagersTest, ArePutDownWithinTheVillage) {
    enter();
    carryTo({39, 24});
    fingerUp(pointOf({39, 24}));
    // Dropped a little outside, he is only set back, from 39 to 37. At 42 he would be thrown out,
    // as further below.
    EXPECT_EQ(villager()->cell, (Vec2{37, 24}));
    EXPECT_EQ(villager()->scale().x, 1);
    EXPECT_TRUE(villager()->isActing());
}

TEST_F(VillagersTest, DroppedOnAMysteryBuildingAskForARitual) {
    enter();
    CObjectManager* mystery = game().eventBuildings.front();
    carryTo(mystery->mapCell);
    fingerUp(pointOf(mystery->mapCell));
    EXPECT_EQ(backKey().level, VillageStatus::Ritual);
    EXPECT_EQ(game().GetSelectedObject(game().selectedObject), mystery);
    EXPECT_EQ(mystery->color(), Color3{});
}

TEST_F(VillagersTest, TheMapScrollsOnUnderAFingerAtTheEdgeUntilAScreenOpens) {
    enter();
    carryTo({31, 30});
    fingerTo({50, 400});
    wait(1);
    EXPECT_EQ(map().position().x, 0);
    // The finger has rested while the map moved, so his place on the map must have changed with
    // the scrolling to keep him under it.
    EXPECT_LT(map().mapToScreen(villager()->position()).distance({50, 400}), 0.1f);

    // Ends the carrying without the finger ever being lifted.
    map().setTouch(false);
    EXPECT_EQ(villager()->scale().x, 1);
    EXPECT_TRUE(villager()->isActing()) << "he walks on";
}

TEST_F(VillagersTest, ThrownOutAreBroughtBackByTheUfoWithACoinNowAndThen) {
    enter();
    int64_t before = game().GetGold() + game().GetCash();
    for (int flight = 0; flight < 8; ++flight) {
        carryTo({42, 24});
        fingerUp(pointOf({42, 24}));
        // The two waits enclose the flight: the ufo is there after 3 seconds and gone after 7.2.
        wait(3);
        EXPECT_TRUE(map().childByName("Ufo")->isVisible());
        wait(4.2f);
        EXPECT_FALSE(map().childByName("Ufo")->isVisible());
        EXPECT_EQ(villager()->scale().x, 1);
        EXPECT_TRUE(villager()->isActing());
    }
    int64_t coins = game().GetGold() + game().GetCash() - before;
    // Gold and cash are summed, so either will do. A sum from 1 to 7 over eight flights means that
    // some flight brought a coin and some flight none.
    EXPECT_GT(coins, 0);
    EXPECT_LT(coins, 8);
    EXPECT_TRUE(play("agree"));
}

TEST_F(VillagersTest, OneWhoIsCalledToWorkInMidAirGetsThere) {
    enter();
    carryTo({42, 24});
    fingerUp(pointOf({42, 24}));
    // He is still in the air then, as the ufo is seen even two seconds later. The 20 seconds below
    // cover the rest of the flight and the run.
    wait(1);
    beginWorkOn(building(Building::FoodStorage));
    wait(20);
    EXPECT_EQ(villager()->cell, workSpotOf(building(Building::FoodStorage)));
    EXPECT_FALSE(villager()->isVisible());
    EXPECT_EQ(villager()->scale().x, 1);
}

TEST_F(VillagersTest, TheGiftInTheBoxLandsInTheMailAndTheNextBoxComesInItsTime) {
    enter("Veteran", [](Server::World& world) { world.account.giftBox = {world.now - 60, world.now + 600}; });
    size_t mails = game().postList.size();
    // Either of the two villagers may have been given the box.
    CUnitManager* carrier = game().villagers[villager()->hasRandomBox ? 0 : 1];
    carrier->standOn({31, 32});
    carrier->StartMove();
    ASSERT_TRUE(play("press RandomBoxButton\ngone RandomBoxButton\nwait 1"));
    EXPECT_EQ(game().postList.size(), mails + 1);
    EXPECT_GT(game().workerEventStart, game().GetGameTime());

    // Pulling the start forward to now stands in for the wait until the next box is due.
    game().workerEventStart = game().GetGameTime();
    wait(1);
    EXPECT_TRUE(villager()->hasRandomBox || game().villagers[1]->hasRandomBox);
}

TEST_F(VillagersTest, TheMerchantTalksEveryThirteenSecondsThatHeIsSeen) {
    enter("Beginner");
    CSecretUnit* merchant = game().merchant;
    EXPECT_FALSE(merchant->isVisible());
    // Time out of sight must not count, or his words would come early. Once he is visible there is
    // nothing after 12.5 seconds and something after 13.5, which encloses the thirteen.
    wait(20);
    merchant->setVisible(true);
    wait(12.5f);
    EXPECT_FALSE(merchant->parent()->childByName("MerchantTalk"));
    wait(1);
    Node* words = merchant->parent()->childByName("MerchantTalk");
    ASSERT_TRUE(words);
    for (const auto& building : game().buildings) EXPECT_LT(building->zOrder(), words->zOrder());
    wait(5);
    EXPECT_FALSE(merchant->parent()->childByName("MerchantTalk"));
}

}  // namespace
