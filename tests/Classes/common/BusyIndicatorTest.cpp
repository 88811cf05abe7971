#include "Classes/app/BackManager.h"
#include "Classes/common/CPlatform.h"
#include "device/Activity.h"
#include "tests/support/EngineTest.h"

#include <memory>

class BusyIndicatorTest : public EngineTest {
protected:
    struct Phone : Activity {
        explicit Phone(std::string& asked) : asked(asked) {}
        Value call(std::string_view method, Arguments, Value::Kind) override {
            asked += std::string(method) + " ";
            return {};
        }
        void sendMessage(std::string_view, std::string_view) override {}
        std::string& asked;
    };

    void SetUp() override {
        EngineTest::SetUp();
        BackManager::getShared()->aborted = false;
        Activity::use(std::make_unique<Phone>(asked));
    }
    void TearDown() override {
        BackManager::getShared()->aborted = false;
        platform.removeAllreferenceCount();
        platform.hideIndicate();
        frames(20);
        Activity::use(nullptr);
        EngineTest::TearDown();
    }
    bool isOpen() {
        frames(20);
        return platform.isShowing();
    }

    std::string asked;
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

    std::string before = asked;
    for (int i = 0; i < 3; ++i) {
        platform.hideIndicate();
        frames(10);
    }
    EXPECT_EQ(asked, before) << "each one starts the wait again";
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
    EXPECT_EQ(asked, "openIndicate openIndicate ");
}

TEST_F(BusyIndicatorTest, StaysShutOnceTheConnectionIsLost) {
    BackManager::getShared()->aborted = true;
    platform.viewIndicate();
    EXPECT_FALSE(platform.isShowing());
    EXPECT_EQ(platform.referenceCount(), 0);
}
