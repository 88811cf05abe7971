/*
 * Queues messages with three toast managers and reads the label texts on the screen at chosen
 * moments. The managers are reached through getInstance and outlive a test, so each test ends by
 * letting the time run on. The checks lie shortly before and after the moment of a change, so they
 * depend on exact frame counts.
 */
#include "Classes/common/popups/CToastManager.h"
#include "engine/text/Label.h"
#include "tests/Classes/common/DrawingTest.h"

class ToastsTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        addPicture("ui_common_top_notice.png", 400, 80);
        addPicture("00_main_noticebg.png", 640, 40);
    }
    void TearDown() override {
        // Long enough for toasts still on show or waiting to finish, which would otherwise turn up
        // in the next test.
        seconds(200);
        DrawingTest::TearDown();
    }

    // Adding a half rounds to the nearest frame, so 5.1 seconds are 306 frames even if the product
    // comes out slightly lower.
    static void seconds(float time) { frames(static_cast<int>(time * 60 + 0.5f)); }
    /// What the toast on the screen says, or "".
    static std::string shown() {
        std::string texts;
        Director::topNode()->forEach([&](Node& node) {
            if (auto* label = dynamic_cast<Label*>(&node)) texts += label->text();
        });
        return texts;
    }
};

TEST_F(ToastsTest, LeavesSoonerWhenOthersWait) {
    auto* toasts = CCompleteToastManager::getInstance();
    toasts->showMessage("1", "a");
    seconds(1);
    Director::replaceScene(Scene::create());
    seconds(1);
    EXPECT_EQ(shown(), "1a") << "also on the next scene";
    toasts->showMessage("2", "b");  // the first now ends after 3.3 seconds
    toasts->showMessage("3", "c");  // and now after 2.2
    seconds(0.15f);
    EXPECT_EQ(shown(), "1a");
    seconds(0.15f);
    EXPECT_EQ(shown(), "2b");
    // "2b" began at about 2.2 seconds and is still there at 7.4. That "3c" was already waiting
    // when it began does not shorten it.
    seconds(5.1f);
    EXPECT_EQ(shown(), "2b") << "nobody came while it was shown";
    seconds(0.3f);
    EXPECT_EQ(shown(), "3c");
    seconds(5.4f);
    EXPECT_EQ(shown(), "");
    EXPECT_FALSE(toasts->isShowing());
}

TEST_F(ToastsTest, OperatorsAreHeardOut) {
    auto* toasts = CGMNoticeToastManager::getInstance();
    toasts->showMessage("GM", "100% off %s");
    toasts->showMessage("GM", "next");
    seconds(15.3f);
    EXPECT_EQ(shown(), "[GM] 100% off %s");
    seconds(0.2f);
    EXPECT_EQ(shown(), "[GM] next");
}

TEST_F(ToastsTest, TheBarStaysUntilTheNextMessage) {
    auto* toasts = CAlertToastManager::getInstance();
    toasts->showMessage("1", "a");
    seconds(60);
    EXPECT_EQ(shown(), "1a");
    toasts->showMessage("2", "b");
    toasts->showMessage("3", "c");
    seconds(0.25f);
    EXPECT_EQ(shown(), "2b");
    toasts->hideMessage();
    // The second call falls on a toast that is already leaving and must not use up "3c".
    toasts->hideMessage();
    seconds(0.25f);
    EXPECT_EQ(shown(), "3c");
    toasts->hideMessage();
    seconds(0.25f);
    EXPECT_EQ(shown(), "");
}

TEST_F(ToastsTest, GoesOnAfterTheScreenWasCleared) {
    auto* toasts = CCompleteToastManager::getInstance();
    toasts->showMessage("1", "a");
    Director::topNode()->removeAllChildren();
    Director::step(0);
    toasts->showMessage("2", "b");
    EXPECT_EQ(shown(), "2b");
}
