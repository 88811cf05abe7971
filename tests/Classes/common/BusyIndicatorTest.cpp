#include "Classes/app/BackManager.h"
#include "Classes/common/popups/CPlatform.h"
#include "tests/support/CaughtCalls.h"
#include "tests/support/EngineTest.h"

class BusyIndicatorTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        backKey().aborted = false;
    }
    void TearDown() override {
        backKey().aborted = false;
        platform.removeAllreferenceCount();
        platform.hideIndicate();
        frames(20);
        EngineTest::TearDown();
    }
    bool isOpen() {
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
    EXPECT_EQ(phone.calls, (std::vector<std::string>{"openIndicate", "openIndicate"}));
}

TEST_F(BusyIndicatorTest, StaysShutOnceTheConnectionIsLost) {
    backKey().aborted = true;
    platform.viewIndicate();
    EXPECT_FALSE(platform.isShowing());
    EXPECT_EQ(platform.referenceCount(), 0);
}
