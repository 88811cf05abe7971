/*
 * Checks the busy indicator, which counts open requests, closes a little after the last one has
 * ended and keeps touches from the game meanwhile. The first tests call it directly and read the
 * calls that reach the phone. The last one plays through real screens and taps buttons twice, to
 * see that the server is asked once. The indicator and the back key are shared by all tests, so
 * both are put back in order after each of the direct ones.
 */
#include "Classes/app/BackManager.h"
#include "Classes/common/popups/CPlatform.h"
#include "desktop/script/Screen.h"
#include "device/DesktopActivity.h"
#include "engine/data/Format.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/EngineTest.h"
#include "tests/support/game/PlayedTest.h"

class BusyIndicatorTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        backKey().aborted = false;
    }
    void TearDown() override {
        backKey().aborted = false;
        // The count goes first, so that a single hide is enough to close what a test left open.
        // The frames let the delay run out before the next test.
        platform.removeAllreferenceCount();
        platform.hideIndicate();
        frames(20);
        EngineTest::TearDown();
    }
    bool isOpen() {
        // Closing takes more than 10 frames but fewer than 20, so after these the answer is final.
        frames(20);
        return platform.isShowing();
    }

    CaughtCalls phone;
    CPlatform& platform = *CPlatform::getInstance();
};

TEST_F(BusyIndicatorTest, TheLastRequestClosesIt) {
    platform.viewIndicate("one");
    platform.viewIndicate("two");
    platform.hideIndicate();
    EXPECT_TRUE(isOpen());
    platform.hideIndicate();
    EXPECT_TRUE(platform.isShowing()) << "for a moment";
    EXPECT_FALSE(isOpen());

    auto before = phone.calls;
    for (int i = 0; i < 3; ++i) {
        // The count is already 0 and must not fall below it, or the next request would not open
        // the indicator. The last of these waits is still running when that request comes and must
        // not close it.
        platform.hideIndicate();
        frames(10);
    }
    EXPECT_EQ(phone.calls, before) << "each one starts the wait again";
    EXPECT_EQ(platform.referenceCount(), 0);
    platform.viewIndicate();
    EXPECT_TRUE(isOpen());
}

TEST_F(BusyIndicatorTest, StaysOpenBetweenTwoRequestsInARow) {
    platform.viewIndicate("one");
    platform.hideIndicate();
    frames(10);
    platform.viewIndicate("two");
    EXPECT_TRUE(isOpen());
    // The second request came within the delay, so the phone was never told to close in between.
    EXPECT_EQ(phone.calls, (std::vector<std::string>{"openIndicate", "openIndicate"}));
}

// The phone of this test shows nothing at all.
TEST_F(BusyIndicatorTest, UntilItIsClosedOnlyAFingerThatWasDownBeforeIsHeard) {
    std::string heard;
    auto listen = [&](Node* node) {
        TouchListener* touches = node->addTouchListener();
        touches->began = unowned([&] {
            heard += "(";
            return true;
        });
        touches->ended = unowned([&] { heard += ")"; });
    };
    listen(scene);
    // This finger is down before the indicator opens, so its end must still arrive, or the
    // listener would wait for it forever. The tap of finger 1 comes later and is dropped.
    Input::touchBegan(0, {10, 10});
    frames(1);
    platform.viewIndicate();
    tap({10, 10}, 1);
    EXPECT_EQ(heard, "(");
    Input::touchEnded(0, {10, 10});
    frames(1);
    EXPECT_EQ(heard, "()");

    auto next = Scene::create();
    listen(next);
    // The block must hold in a new scene too, and after hideForAll it lasts until the delay is
    // over.
    Director::replaceScene(next);
    frames(2);
    platform.hideForAll();
    tap({10, 10});
    EXPECT_EQ(heard, "()");
    frames(20);
    tap({10, 10});
    EXPECT_EQ(heard, "()()");
}

TEST_F(BusyIndicatorTest, StaysShutOnceTheConnectionIsLost) {
    backKey().aborted = true;
    platform.viewIndicate();
    // The request isn't counted either, so no later hide is needed to make up for it.
    EXPECT_FALSE(platform.isShowing());
    EXPECT_EQ(platform.referenceCount(), 0);
}

// ---- Double taps

/// A phone takes its time to draw the indicator. This one never does.
struct SlowPhone : DesktopActivity {
    Value call(std::string_view method, Arguments arguments, Value::Kind result) override {
        // The call to open is swallowed and answered with an empty value, while other calls go on
        // as usual. Nothing on the screen then helps to stop a second tap.
        return method == "openIndicate" ? Value() : DesktopActivity::call(method, arguments, result);
    }
};

class DoubleTapTest : public PlayedTest {
protected:
    void tapTwice(std::string_view button) {
        ASSERT_TRUE(play(formatted("expect %s\nwait 0.5", button)));
        // The place is looked up once, after the script has found the button, because the first
        // tap may take the button away. No frame passes between the two taps.
        const Vec2 place = Screen::find(button).front().box.middle();
        for (int tap = 0; tap < 2; ++tap) {
            Input::touchBegan(0, place);
            Input::touchEnded(0, place);
        }
    }
};

TEST_F(DoubleTapTest, DoesNothingTwice) {
    launch({.account = "Veteran"});
    Activity::use(std::make_unique<SlowPhone>());
    ASSERT_TRUE(play("include ToTheVillage.play\npress PackageButton"));
    tapTwice("BuyButton");
    // The 1 after the command's name is the point of the test: two taps, one purchase sent to the
    // server.
    ASSERT_TRUE(play("press OKButton\nexpect Bought (1/1)\nasked BeforeGetOneStorePurchaseVerify 1\nback\nwait 1"));

    ASSERT_TRUE(play("building 1002\npress UpgradeButton"));
    tapTwice("StartUpgradeButton");
    ASSERT_TRUE(play("gone StartUpgradeButton\nwait 1\nasked ProductionComplete 1\nasked EnchantObject 1\nagree"));
    EXPECT_FALSE(CPlatform::getInstance()->isShowing());
}
