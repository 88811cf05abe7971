/*
 * Sends the application to the background and back in several phases of the game and checks what
 * the player finds on return. No real time passes: leave() sets the phase, moves the test's clock
 * while the frames are stopped, and then runs some frames so that messages can appear. How long
 * the absence was and in which phase it began decide between going on, waiting for the server and
 * starting anew.
 */
#include "Classes/app/CTopmostLayer.h"
#include "Classes/app/GameApplication.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/net/CWebClient.h"
#include "engine/scene/Events.h"
#include "engine/ui/Widgets.h"
#include "tests/support/game/GameStateTest.h"

/// The game goes to the background and comes back.
class AbsenceTest : public GameStateTest {
protected:
    void SetUp() override {
        GameStateTest::SetUp();
        // Counts the returns that the game announces, which are fewer than the calls of leave():
        // on the way to the title none is announced.
        Events::listen(GameApplication::willEnterForeground, {game, [this] { ++returns; }});
    }

    void leave(G_STATUS phase, int seconds) {
        GameStatus = phase;
        application.enteredBackground();
        EXPECT_TRUE(Director::framesStopped());
        EXPECT_TRUE(game->getEnterBackground());
        now += seconds;
        application.returnedToForeground();
        EXPECT_FALSE(Director::framesStopped());
        frames(20);
    }

    GameApplication application;
    int returns = 0;
};

TEST_F(AbsenceTest, AfterFiveMinutesThePlayerStartsAnew) {
    leave(G_STATUS_CHECK_VERSION, 299);
    EXPECT_FALSE(CPopupManager::getInstance()->isShowPopup());
    EXPECT_FALSE(game->networkErrorFlag);
    // The limit itself counts as too long: 299 seconds pass unnoticed, 300 bring the message. The
    // clock runs on between the two, so the second absence is measured from its own start.
    leave(G_STATUS_CHECK_VERSION, 300);
    EXPECT_TRUE(CPopupManager::getInstance()->isShowPopup());
    EXPECT_TRUE(game->networkErrorFlag);
    EXPECT_EQ(returns, 2);
}

TEST_F(AbsenceTest, AShortOneDoesNotHideThatTheSessionIsLost) {
    CPopupManager* alerts = CPopupManager::getInstance();
    alerts->showWarningPopup("in the way");
    alerts->showRestartPopup("lost");
    leave(G_STATUS_VILLAGE, 5);
    alerts->closePopup();
    frames(20);
    ASSERT_TRUE(alerts->isShowPopup());
    EXPECT_EQ(alerts->shownPopup()->getMessageText()->text(), "lost");
}

TEST_F(AbsenceTest, AfterHalfAnHourOneMessageIsEnough) {
    Utility::CTopmostLayer::addTo(scene);
    frames(1);
    leave(G_STATUS_VILLAGE, 2000);
    int messages = 0;
    scene->forEach([&](Node& node) { messages += dynamic_cast<Utility::CAlertPopupLayer*>(&node) != nullptr; });
    EXPECT_EQ(messages, 1);
}

TEST_F(AbsenceTest, OnTheWayToTheTitleNothingIsMissed) {
    for (G_STATUS phase : {G_STATUS_LOGO, G_STATUS_SET_DATA, G_STATUS_LOGIN}) leave(phase, 10'000);
    EXPECT_FALSE(CPopupManager::getInstance()->isShowPopup());
    EXPECT_FALSE(game->getEnterBackground());
    EXPECT_EQ(returns, 0);
}

TEST_F(AbsenceTest, TheVillageRestsUntilTheServerHasSetTheClock) {
    leave(G_STATUS_VILLAGE, 5);
    EXPECT_EQ(requests.commands(), std::vector{Command::GetServerTime});
    // The frames run again, but the game still counts as away and one reference is held on
    // CPlatform until the answer comes. An error such as 4 releases both as well.
    EXPECT_TRUE(game->getEnterBackground());
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 1);
    requests.answer(Command::GetServerTime, 4);  // whatever it says
    EXPECT_FALSE(game->getEnterBackground());
    EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
}
