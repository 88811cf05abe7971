/*
 * Starts the application object and checks what it has set up by then: the store's key taken from
 * the deployment, and layouts whose text keys are looked up in the game's texts.
 */
#include "Classes/app/GameApplication.h"
#include "device/ActivityReports.h"
#include "engine/services/Settings.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"
#include "tests/support/game/GameStateTest.h"

class LaunchTest : public GameStateTest {
protected:
    void TearDown() override {
        // The launch leaves these in global state, where they would leak into the next test.
        ActivityReports::use(nullptr);
        Layouts::setTextHook({});
        Layouts::clearCache();
        GameStateTest::TearDown();
    }
};

TEST_F(LaunchTest, TheStoreLearnsThePublicKeyOfThisDeployment) {
    Deployment::override("billingKey", "public key");
    GameApplication game;
    EXPECT_TRUE(game.launched());
    EXPECT_EQ(ActivityReports::getKey(), "public key");
}

TEST_F(LaunchTest, LayoutsSpeakTheLanguageOfTheGame) {
    files.setTexts("\"CPostLayer_001\" = \"Mail\";");
    files.write("PostLayer.layout", "text TitleText \"CPostLayer_001\"");
    GameApplication game;
    EXPECT_TRUE(game.launched());
    RefPtr<Node> post = Layouts::load("PostLayer");
    EXPECT_EQ(Layouts::part<TextWidget>(post, "TitleText")->text(), "Mail");
}
