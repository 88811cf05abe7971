/*
 * Plays scripts into the village, then brings on a restart or its announcement at an awkward
 * moment and checks what is left over. Toasts that still wait and a busy indicator whose answer is
 * outstanding have to go with the old village, while the restart message has to wait its turn
 * behind an earlier warning.
 */
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/CToastManager.h"
#include "tests/support/game/PlayedTest.h"

using RestartTest = PlayedTest;

// Their pictures have gone with the village.
TEST_F(RestartTest, ToastsThatWaitDoNotComeUpAfterwards) {
    launch({.account = "Beginner"});
    ASSERT_TRUE(play("include ToTheVillage.play\npace 10"));
    const std::initializer_list<CToastManager*> managers = {CCompleteToastManager::getInstance(),
                                                            CGMNoticeToastManager::getInstance()};
    // Both managers get five toasts at once, so that some are still waiting in line when the
    // restart comes.
    for (CToastManager* toasts : managers)
        for (int i = 0; i < 5; ++i) toasts->showMessage("Title", "Message");

    CPopupManager::getInstance()->restart();
    ASSERT_TRUE(play("wait 16"));  // as long as one stays
    for (CToastManager* toasts : managers) EXPECT_FALSE(toasts->isShowing());
}

// A store may sign the player out at any moment.
TEST_F(RestartTest, NobodyOfTheOldVillageKeepsTheGameBusy) {
    launch({.account = "Veteran"});
    // One answer is held back by 5 seconds, which keeps the indicator up until the restart; it
    // then has to go without that answer.
    ASSERT_TRUE(play(R"(include ToTheVillage.play
                        trouble ProductionComplete delay=5 x1
                        building 1002
                        press UpgradeButton
                        press StartUpgradeButton
                        expect BusyIndicator)"));
    CPopupManager::getInstance()->restart();
    ASSERT_TRUE(play("wait 0.5"));
    EXPECT_FALSE(CPlatform::getInstance()->isShowing());
}

TEST_F(RestartTest, ThatTheSessionIsOverIsSaidAfterAnyOtherMessage) {
    launch({.account = "Beginner"});
    ASSERT_TRUE(play("include ToTheVillage.play"));
    CPopupManager& popups = *CPopupManager::getInstance();
    // Both are asked for in a row, so the second may appear only after OK has closed the first.
    popups.showWarningPopup("Good morning");
    popups.showRestartPopup("Good night");
    EXPECT_TRUE(play("expect Good morning\npress OKButton\nexpect Good night\npress OKButton\npatience 30\nphase 40"));
}
