/*
 * Opens system popups through the shared popup manager, taps or closes them, and checks the
 * client, the game and the scenes afterwards. A popup that is refused comes back null and changes
 * nothing. An accepted restart logs the client out at once, but the game is reset and the scene
 * left on the frame after the tap, so the order of tap, step and check matters.
 */
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/net/CWebClient.h"
#include "tests/Classes/common/AlertTest.h"

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

class SystemAlertsTest : public AlertTest {
protected:
    CPopupManager* alerts = CPopupManager::getInstance();
};

TEST_F(SystemAlertsTest, OnlyTheFirstCauseIsShown) {
    CWebClient::getInstance()->isLoggedIn = true;
    CAlertPopupLayer* warning = alerts->showWarningPopup("first");
    ASSERT_TRUE(warning);
    EXPECT_EQ(warning->getMessageText()->text(), "first");
    EXPECT_FALSE(alerts->showWarningPopup("second"));
    // Had this refused restart taken effect, isLoggedIn would be false below.
    EXPECT_FALSE(alerts->showRestartPopup("third"));
    EXPECT_FALSE(alerts->showAbortPopup(EAlertType::Farewell, "fourth"));
    EXPECT_TRUE(CWebClient::getInstance()->isLoggedIn);
    EXPECT_FALSE(backKey().aborted);

    warning->close();
    EXPECT_TRUE(alerts->showRestartPopup("third"));
    EXPECT_FALSE(alerts->showRestartPopup("again"));
    EXPECT_FALSE(CWebClient::getInstance()->isLoggedIn);
}

TEST_F(SystemAlertsTest, RestartingBeginsWithANewGame) {
    CWebClient* client = CWebClient::getInstance();
    client->accountId = 7;
    game->age = 3;
    int frame = 0;
    scene->schedule("frame", 0, [&] { ++frame; });

    alerts->showRestartPopup("lost");
    Director::step(0);
    tap({640, 200});
    EXPECT_EQ(game->age, 3) << "until the next frame";
    // Frames before the tap are forgotten, so what counts is the one in which the restart happens.
    frame = 0;
    Director::step(0);
    EXPECT_EQ(frame, 0) << "the old scene must not see the new state";
    EXPECT_EQ(game->age, 1);
    EXPECT_FALSE(game->networkErrorFlag);
    EXPECT_EQ(client->accountId, CWebClient::noAccount);
    EXPECT_NE(Director::runningScene(), scene);
}

TEST_F(SystemAlertsTest, RestartingInABattleLeavesNoVillageBehind) {
    WeakPtr<Scene> village = scene.get();
    // The fixture's own reference has to go, or the weak pointer could not become null even when
    // the restart drops the village from under the battle.
    scene = nullptr;
    Director::pushScene(Scene::create());
    Director::step(0);
    alerts->showRestartPopup("lost");
    Director::step(0);
    tap({640, 200});
    frames(2);
    EXPECT_FALSE(village);
}

TEST_F(SystemAlertsTest, ForcedExitEndsTheGame) {
    alerts->showForceExitPopup("another device");
    tap({640, 200});
    EXPECT_TRUE(Director::hasEnded());
}

TEST_F(SystemAlertsTest, WhileTheConnectionIsLostNothingIsAskedFor) {
    CPlatform* platform = CPlatform::getInstance();
    // This raises a count. Opening the popup brings it back to 0, and a request made while the
    // popup is open leaves it there.
    platform->viewIndicate("loading");
    CAlertPopupLayer* lost = alerts->showAbortPopup(EAlertType::Question, "no network");
    EXPECT_EQ(platform->referenceCount(), 0);
    EXPECT_TRUE(backKey().aborted);
    EXPECT_TRUE(backKey().ignoresKey());
    platform->viewIndicate("loading");
    EXPECT_EQ(platform->referenceCount(), 0);

    lost->close();
    EXPECT_FALSE(backKey().aborted);
    EXPECT_FALSE(backKey().ignoresKey());
    alerts->showWarningPopup("a notice")->close();
    EXPECT_FALSE(backKey().aborted);
}
