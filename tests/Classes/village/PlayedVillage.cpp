/*
 * Carries out the steps that the village tests share: entering with a sample account, finding
 * buildings, turning cells and nodes into screen points, touching the screen and letting time
 * pass. Game time advances through frames that are run here or by the script, so each touch is
 * followed by one frame in which the game can react to it.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/map/CWorldMap.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "localserver/world/World.h"
#include "tests/Classes/village/PlayedVillageTest.h"

#include <algorithm>
#include <stdexcept>

// The change has to come between the launch and the script, which logs in and so reads the
// account. A failed script throws, because an assertion would leave this method and let the test
// run on.
void PlayedVillageTest::enter(const std::string& account, const std::function<void(Server::World&)>& change) {
    launch({.account = account});
    if (change) session->servers().game.changeAccount(change);
    if (!session->play("include ToTheVillage.play")) throw std::runtime_error(session->script().failure());
}

kelMorWorldLayer& PlayedVillageTest::map() { return *game().worldLayer.get(); }

// Gives null if the village has no such building.
CObjectManager* PlayedVillageTest::building(int objectId) {
    auto found = std::ranges::find(game().buildings, objectId, &CObjectManager::objectId);
    return found == game().buildings.end() ? nullptr : found->get();
}

Vec2 PlayedVillageTest::pointOf(Vec2 cell) {
    // Added before the conversion, so the offset goes through the same map transformation as the
    // cell.
    constexpr Vec2 toMiddleOfCell{0, 12};
    return map().mapToScreen(CWorldMap::getInstance()->GetMapToPOS(cell) + toMiddleOfCell);
}

// A bounding box is in the coordinates of the parent, so the parent converts it; the node must
// have one.
Vec2 PlayedVillageTest::middleOf(const Node* node) { return node->parent()->toWorld(node->boundingBox().middle()); }

// Runs whole frames until their sum reaches the time, so it may overshoot by part of a frame. Zero
// seconds run none.
void PlayedVillageTest::wait(float seconds) {
    for (float passed = 0; passed < seconds;) passed += session->game().frame();
}

// Both starts must shift by the same amount, or device and server would disagree about when the
// work ends. The server's record is found by key, so the building must already be known there.
void PlayedVillageTest::skipTime(CObjectManager* building, int seconds) {
    building->record.startTime = game().AddGameTimeSec(building->record.startTime, -seconds);
    session->servers().game.changeAccount([&](Server::World& world) {
        Server::findKey(world.account.buildings, building->record.objectKey)->start.seconds -= seconds;
    });
}

void PlayedVillageTest::fingerDown(Vec2 point, int finger) {
    Input::touchBegan(finger, point);
    session->game().frame();
}

void PlayedVillageTest::fingerTo(Vec2 point, int finger) {
    Input::touchMoved(finger, point);
    session->game().frame();
}

void PlayedVillageTest::fingerUp(Vec2 point, int finger) {
    Input::touchEnded(finger, point);
    session->game().frame();
}

void PlayedVillageTest::tap(Vec2 point) {
    fingerDown(point);
    fingerUp(point);
}

// The frames afterwards let the map settle before a caller computes points from it.
void PlayedVillageTest::lookAt(Vec2 cell) {
    map().MoveFouces(cell, kelMorWorldLayer::Zoom::Keep, 0);
    wait(0.1f);
}
