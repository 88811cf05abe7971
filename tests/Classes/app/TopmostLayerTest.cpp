/*
 * Counts seconds on the test's own clock to check the layer that keeps a login alive and ends it
 * after idleness. A keep-alive is due about once a minute, and half an hour without a touch brings
 * a logout. Time either runs second by second with frames, or jumps as if the game had been in the
 * background.
 */
#include "Classes/app/CTopmostLayer.h"
#include "Classes/app/GameApplication.h"
#include "Classes/net/CWebClient.h"
#include "tests/support/game/GameStateTest.h"

namespace {

class TopmostLayerTest : public GameStateTest {
protected:
    void SetUp() override {
        GameStateTest::SetUp();
        Utility::CTopmostLayer::addTo(scene);
    }

    /// With a server that answers every keep-alive.
    void pass(int seconds) {
        // Each keep-alive is answered in the second it was sent, so none is outstanding when the
        // next falls due.
        for (; seconds > 0; --seconds, ++now) {
            int before = requests.count(Command::KeepAlive);
            Director::step(1);
            if (requests.count(Command::KeepAlive) > before) requests.answer(Command::KeepAlive, 0);
        }
    }
    void stayAway(int seconds) {
        now += seconds;
        Events::send(GameApplication::willEnterForeground);
    }
    int logouts() const { return requests.count(Command::AuthLogout); }
};

}  // namespace

TEST_F(TopmostLayerTest, TheMinuteOfAKeepAliveIsCountedAcrossScenesAndOnlyOnce) {
    pass(40);
    auto battle = Scene::create();
    Utility::CTopmostLayer::addTo(battle);
    Director::pushScene(battle);
    // 40 + 19 = 59 seconds, just short of the minute; the 4 that follow make 63. Both scenes have
    // a layer by then, yet one request is expected.
    pass(19);
    EXPECT_EQ(requests.count(Command::KeepAlive), 0);
    pass(4);
    EXPECT_EQ(requests.count(Command::KeepAlive), 1);

    Director::popScene();
    pass(125);
    EXPECT_EQ(requests.count(Command::KeepAlive), 3);
}

TEST_F(TopmostLayerTest, ATouchPutsTheLogoutOffAndStillReachesWhatLiesBelow) {
    int touches = 0;
    TouchListener* popup = scene->addTouchListener();
    popup->swallows = true;
    popup->began = {scene, [&] { return ++touches > 0; }};
    pass(1700);
    tap({100, 100});
    // 1700 + 1795 seconds are far more than 1800, but the touch in between starts the count anew.
    pass(1795);
    EXPECT_EQ(touches, 1);
    EXPECT_EQ(logouts(), 0);
    pass(10);
    EXPECT_EQ(logouts(), 1);

    requests.answer(Command::AuthLogout, 0);
    requests.clear();
    tap({100, 100});
    pass(2000);
    stayAway(2000);
    EXPECT_EQ(requests.commands(), std::vector<Command>()) << "the login is over";
}

TEST_F(TopmostLayerTest, TimeInTheBackgroundCountsUnlessAHuntRuns) {
    game->setAutoHunting(true);
    pass(3700);
    stayAway(1800);
    game->setAutoHunting(false);
    // Two absences of 1799 seconds are not added up, since each return starts the count again.
    stayAway(1799);
    stayAway(1799);
    EXPECT_EQ(logouts(), 0);
    stayAway(1800);
    EXPECT_EQ(logouts(), 1);
}
