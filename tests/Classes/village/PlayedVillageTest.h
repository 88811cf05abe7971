#pragma once

#include "engine/base/Geometry.h"
#include "tests/support/game/PlayedTest.h"

#include <functional>

class CGlobalData;
class CObjectManager;
class Node;
class kelMorWorldLayer;
namespace Server {
struct World;
}

/// A test in the whole game that begins in the village of a sample account, when the camera has come to rest.
class PlayedVillageTest : public PlayedTest {
protected:
    /// The account may be changed on the server before the player logs in.
    void enter(const std::string& account = "Veteran", const std::function<void(Server::World&)>& change = {});

    static kelMorWorldLayer& map();
    /// The first with this object id.
    static CObjectManager* building(int objectId);
    /// Points of the screen.
    static Vec2 pointOf(Vec2 cell);
    static Vec2 middleOf(const Node* node);

    void wait(float seconds);
    /// Its timer has begun so much earlier, on the device and on the server.
    void skipTime(CObjectManager* building, int seconds);
    /// Each of these takes a frame.
    void fingerDown(Vec2 point, int finger = 0);
    void fingerTo(Vec2 point, int finger = 0);
    void fingerUp(Vec2 point, int finger = 0);
    void tap(Vec2 point);
    /// Brings a cell as near to the middle of the screen as it can come.
    void lookAt(Vec2 cell);
};
