/*
 * Plays a village and checks the map: how it loads its buildings, moves, zooms, keeps to its
 * limits and tells what a finger touches. Gestures come either from scripts or from the finger
 * functions, whose points are made from cells, so they fit the map's position at that moment. A
 * point has to be worked out again after the map has moved. Taps that choose a building end as a
 * status in the game's queue and switch further touches off.
 */
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "Classes/village/panels/kelMorInfoLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "desktop/script/Screen.h"
#include "engine/services/Settings.h"
#include "localserver/world/World.h"
#include "tests/Classes/village/PlayedVillageTest.h"

namespace {

class MapTest : public PlayedVillageTest {
protected:
    // The map is 1980 by 1584 and the screen 1280 by 720; both corners have to lie on or beyond
    // the screen's. A tenth of a point is allowed for rounding.
    static bool coversScreen() {
        Vec2 low = map().mapToScreen({0, 0});
        Vec2 high = map().mapToScreen({1980, 1584});
        return low.x <= 0 && low.y <= 0 && high.x >= 1279.9f && high.y >= 719.9f;
    }
    static constexpr Vec2 meadow{31, 32};
};

TEST_F(MapTest, SwoopsDownOnTheMiddleOfAVillageWhoseBuildingsTakeTheirCells) {
    // Two entries that can't be placed properly: an id that the tables lack and a cell far outside
    // the grid. Loading must get past both, and the unknown building must leave its cell free.
    enter("Veteran", [](Server::World& world) {
        world.account.buildings.push_back({.key = 900, .id = 4999, .x = 30, .y = 32});
        world.account.buildings.push_back({.key = 901, .id = 4005, .x = 3000, .y = -7});
    });
    EXPECT_FLOAT_EQ(map().scale().x, 0.85f);
    EXPECT_EQ(map().position(), (Vec2{-201, -313}));
    EXPECT_FALSE(building(4999)) << "the tables don't know it";
    EXPECT_FALSE(CWorldMap::getInstance()->GetMoveAtt({22, 22}));
    EXPECT_TRUE(CWorldMap::getInstance()->GetMapAtt({30, 32}, 0, false));
    EXPECT_GT(building(Building::FoodStorage)->zOrder(), game().temple->zOrder()) << "it stands before the wonder";
    EXPECT_EQ(game().productionBuildings.size(), 2u);
    EXPECT_EQ(game().eventBuildings.size(), 1u);
    EXPECT_EQ(game().idleVillagers, 2);
}

TEST_F(MapTest, TheArmyOfficeOpensThePlacesOfLowerLevels) {
    enter("Veteran", [](Server::World& world) {
        for (auto& each : world.account.buildings)
            if (each.id == Building::ArmyOffice) each.level = 5;
        for (auto& army : world.account.armies) army.attackSlot = 0;
    });
    EXPECT_EQ(std::ranges::count(game().attackSlotOpen, true), 5);
    game().armyOffice->setOBJ_Level(7);
    // Level 5 had opened places 0 to 4, so a rise to 7 reports just the two new ones, counted from
    // 0.
    EXPECT_EQ(map().openArmySlots(), (std::vector{5, 6}));
    EXPECT_EQ(game().armyOffice->kindValue, game().armyOffice->getOBJ_ArmyCost(7));
}

TEST_F(MapTest, FliesOnOnlyWhenTheFingerLeavesItInMotion) {
    enter();
    // Lifted at once, the map glides 20 further on both axes than the finger went. A rest of 0.2
    // seconds before lifting ends the motion, and it stays at the finger's (80, 10).
    for (float rest : {0.0f, 0.2f}) {
        lookAt({24, 24});
        Vec2 start = map().position();
        Vec2 finger = pointOf(meadow);
        fingerDown(finger);
        fingerTo(finger + Vec2{60, 0});
        fingerTo(finger + Vec2{80, 10});
        wait(rest);
        fingerUp(finger + Vec2{80, 10});
        wait(1.6f);
        Vec2 expected = rest == 0 ? Vec2{100, 30} : Vec2{80, 10};
        EXPECT_LT((map().position() - start).distance(expected), 2.1f) << rest;
        EXPECT_EQ(game().infoLayer->shownBuilding(), -1);
    }
}

TEST_F(MapTest, ComesBackWithinItsLimitsFromEveryDragAndPinch) {
    enter();
    // The gestures pull far beyond the edges on purpose. The wait gives the map time to come back
    // before the corners are checked, and the last pinch leaves it at its largest scale, 1.2.
    for (auto gesture : {"drag 640 600 640 -400 0.2", "drag 640 300 1900 900 0.2", "pinch 640 360 500 20",
                         "drag 700 400 -900 -600 0.3", "pinch 640 360 40 900"}) {
        ASSERT_TRUE(play(gesture));
        wait(1.6f);
        EXPECT_TRUE(coversScreen()) << gesture;
    }
    EXPECT_FLOAT_EQ(map().scale().x, 1.2f);
    // The cell is a corner of the village, where centring it exactly would show what lies beyond
    // the map.
    map().MoveFouces({36, 13}, kelMorWorldLayer::Zoom::Wide, 1);
    wait(1.1f);
    EXPECT_TRUE(coversScreen());
}

TEST_F(MapTest, ZoomsAroundTheMiddleOfTheScreen) {
    enter();
    Vec2 middle = map().screenToMap({640, 360});
    map().ZoomBackGround(150, 100);
    EXPECT_FLOAT_EQ(map().zoom(), 0.95f);
    EXPECT_LT(map().screenToMap({640, 360}).distance(middle), 0.01f);
    map().ZoomBackGround(100, 900);
    EXPECT_FLOAT_EQ(map().zoom(), 0.95f) << "the largest step would leave it hardly wider than the screen";
    // The scale changes by a five-hundredth of the difference: 150 to 100 added 0.1, and 100 to
    // 200 takes 0.2 from 0.95.
    map().ZoomBackGround(100, 200);
    EXPECT_FLOAT_EQ(map().scale().x, 0.75f);
}

TEST_F(MapTest, ZoomsByTheWheelUnlessSomethingCoversIt) {
    enter();
    ASSERT_TRUE(play("wheel 2\nwait 0.5"));
    EXPECT_FLOAT_EQ(map().scale().x, 0.95f);
    // More turns than the zoom has room for, so the limit is reached and then pushed against.
    for (int turn = 0; turn < 12; ++turn) {
        ASSERT_TRUE(play("wheel -1"));
        EXPECT_TRUE(coversScreen());
    }
    const float widest = map().scale().x;
    EXPECT_LT(widest, 0.75f);
    for (auto cover : {"press MailButton", "press StageButton", "press ShopButton"}) {
        ASSERT_TRUE(play(std::string(cover) + "\nwait 1\nwheel 3\nback\nwait 1"));
        EXPECT_FLOAT_EQ(map().scale().x, widest) << cover;
    }
}

TEST_F(MapTest, RestsDuringATutorialAndForgetsTheFingerThatWasOnIt) {
    enter();
    lookAt(meadow);  // clear of the overlay's buttons
    Vec2 start = map().position();
    Vec2 finger = pointOf(meadow);
    fingerDown(finger, 1);
    // The tutorial starts while finger 1 is down, so the map doesn't follow its move or its
    // lifting. Were that finger still counted afterwards, the next one would make a pair and not a
    // plain drag.
    game().tutorialInfo->isRunning = true;
    fingerTo(finger + Vec2{70, 0}, 1);
    fingerUp(finger + Vec2{70, 0}, 1);
    EXPECT_EQ(map().position(), start);

    game().tutorialInfo->isRunning = false;
    fingerDown(finger);
    fingerTo(finger + Vec2{70, 0});
    EXPECT_EQ(map().position(), (start + Vec2{70, 0}));
}

TEST_F(MapTest, OfPicturesThatOverlapTheOneThatStandsUnderTheFingerIsTouched) {
    enter();
    EXPECT_EQ(map().isTouchBuilding(pointOf({24, 24})), game().temple.get());
    EXPECT_EQ(map().isTouchBuilding(pointOf({20, 20})), building(3003)) << "the wonder rises before it";
    EXPECT_EQ(map().isTouchBuilding(pointOf(meadow)), nullptr);
}

TEST_F(MapTest, ATapAsksForTheBarThatSuitsTheBuilding) {
    enter();
    game().gameScene->openType(kelMorGameScene::OpenType::HideOverlay);  // requests stay in the queue
    CObjectManager* wonder = game().temple;
    Vec2 finger = pointOf({24, 24});
    auto askedByTap = [&] {
        // An answered tap leaves the map's touch switched off, so it has to be switched on before
        // the next.
        map().setTouch(true);
        tap(finger);
        return game().popStatus();
    };
    EXPECT_EQ(askedByTap(), VillageStatus::BuildingBar);
    EXPECT_EQ(game().GetSelectedObject(game().selectedObject), wonder);
    EXPECT_FALSE(map().getTouch());
    wonder->isTapLocked = true;
    EXPECT_EQ(askedByTap(), VillageStatus::Nothing);
    wonder->isTapLocked = false;

    wonder->objState = ObjectState::Upgrading;
    wonder->record.startTime = game().GetGameTime();
    wonder->record.runTime = 600;
    EXPECT_EQ(askedByTap(), VillageStatus::BuildingWorkBar);

    map().setTouch(true);
    fingerDown(finger);
    fingerTo(finger + Vec2{60, 0});
    // Long enough for a resting finger to lift the building, which one that has moved must not do.
    wait(1);
    fingerUp(finger + Vec2{60, 0});
    EXPECT_EQ(game().popStatus(), VillageStatus::Nothing) << "a drag neither taps nor lifts";
    EXPECT_EQ(game().selectedObject, -1);
    EXPECT_EQ(wonder->color(), Color3{});
}

TEST_F(MapTest, ABuildingThatWaitsForALevelSaysSo) {
    enter("Beginner");
    ASSERT_TRUE(building(Building::GuildHall));
    lookAt(game().guildHall->mapCell);
    tap(pointOf(game().guildHall->mapCell + Vec2{1, 1}));
    EXPECT_TRUE(play("expect notice-box.png"));
    EXPECT_EQ(game().infoLayer->shownBuilding(), -1);
    EXPECT_TRUE(map().getTouch());
}

TEST_F(MapTest, TheFirstTreasuryLeadsToItsGuideOnce) {
    enter("Veteran");
    CObjectManager* treasury = building(Building::GoldStorage);
    Settings::set("Tutorial_616", true);
    EXPECT_FALSE(map().startGuide(treasury)) << "it is far beyond its first level";
    treasury->setOBJ_Level(1);
    // Both the setting and the first level are needed, and starting the guide uses it up.
    EXPECT_TRUE(map().startGuide(treasury));
    EXPECT_FALSE(map().startGuide(treasury));
}

TEST_F(MapTest, TheGateShowsItsNewLevelAndOpensTheWarOffice) {
    enter();
    game().SetObjectWall(31);
    EXPECT_EQ(Screen::textOf(*map().gate->findBelow("object_label")), "31");

    ASSERT_TRUE(play("drag 500 300 900 700 0.3\nwait 2"));
    // A corner within the gate's rectangle where the picture is transparent: the picture decides
    // about the touch, not the rectangle.
    tap(map().gate->toWorld({1, map().gate->height() - 1}));
    wait(0.1f);
    EXPECT_FALSE(game().gameScene->isScreenOpen()) << "its picture is empty there";
    tap(map().gate->toWorld(map().gate->contentSize().middle()));
    wait(0.1f);
    EXPECT_TRUE(game().gameScene->isScreenOpen());
}

}  // namespace
