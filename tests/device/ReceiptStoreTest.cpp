/*
 * Follows a desktop purchase from dasquin_StartPurchase through ReceiptStore to the reports that
 * the game hears. The fixture installs a new activity and a clock that moves only when waitLong
 * advances it. Each test signs in by itself, and the reports gather in heard, where a payment is
 * noted by its key. A paid purchase stays open, and is reported again after a new start, until
 * iap_consume closes it.
 */
#include "device/ReceiptStore.h"

#include "device/ActivityCalls.h"
#include "device/ActivityReports.h"
#include "device/DesktopActivity.h"
#include "engine/base/Clock.h"
#include "engine/services/Settings.h"
#include "tests/support/EngineTest.h"

#include <algorithm>
#include <memory>
#include <set>

namespace {

class ReceiptStoreTest : public EngineTest {
protected:
    struct Reports : ActivityReports {
        explicit Reports(std::vector<std::string>& heard) : heard(heard) {}
        void payProduct(int32_t) override { heard.push_back("cancelled"); }
        void iapFail() override { heard.push_back("failed"); }
        void remainPopup() override { heard.push_back("waits"); }
        void reqIapAuth(const std::string& key, const std::string&, const std::string&, const std::string&,
                        const std::string&) override {
            heard.push_back(key);
        }
        std::vector<std::string>& heard;
    };

    void SetUp() override {
        EngineTest::SetUp();
        Settings::clear();
        Deployment::override("pretendStore", "moody");
        // The source answers in microseconds, so 1000 seconds become 1'000'000'000. It refers to
        // this fixture, which is why TearDown takes it out again.
        Clock::setSource([this] { return seconds_ * 1'000'000; });
        ActivityReports::use(std::make_unique<Reports>(heard));
        start();
    }
    void TearDown() override {
        Activity::use(nullptr);
        ActivityReports::use(nullptr);
        Clock::setSource({});
        Deployment::forgetOverrides();
        EngineTest::TearDown();
    }

    /// Of the game. Nobody is signed in then.
    static void start() {
        Activity::use(std::make_unique<DesktopActivity>());
        IAP_On();
    }
    /// So long that the store has nothing more to say about a purchase that is under way.
    void waitLong() {
        // Passes 500 seconds in 50 pairs of frames. The clock moves after each pair, so the last
        // 10 seconds are noticed only by frames that run later.
        for (int step = 0; step < 50; ++step, seconds_ += 10) frames(2);
    }
    void buy(const std::string& key) {
        dasquin_StartPurchase(key, "gold", "1", "");
        waitLong();
    }

    std::vector<std::string> heard;
    int64_t seconds_ = 1000;
};

}  // namespace

TEST_F(ReceiptStoreTest, WhateverItsMoodAPaidPurchaseIsReportedAndStaysOpenUntilItIsClosed) {
    dasquin_login(0);
    std::set<std::string> answers;
    for (int number = 0; number < 100; ++number) {
        SCOPED_TRACE(number);
        const std::string key = std::to_string(number);
        const size_t before = ReceiptStore::purchases().size();
        heard.clear();
        buy(key);
        // A receipt is added only for a payment, so a longer list tells that this purchase was
        // paid, whatever was reported.
        const bool isPaid = ReceiptStore::purchases().size() > before;
        EXPECT_EQ(std::ranges::count(heard, key) > 0, isPaid);
        for (const std::string& answer : heard) answers.insert(answer == key ? "paid" : answer);
        if (!isPaid) continue;

        // While the first purchase of gold is open, a second one adds no receipt, so back() is
        // still the first.
        buy("another");
        EXPECT_EQ(ReceiptStore::purchases().size(), before + 1);
        EXPECT_TRUE(ReceiptStore::purchases().back().isOpen());
        // Closing goes by the product, not by the key of the purchase.
        iap_consume("gold");
        waitLong();
        EXPECT_FALSE(ReceiptStore::purchases().back().isOpen());
    }
    for (const char* answer : {"paid", "cancelled", "failed", "waits"}) EXPECT_TRUE(answers.contains(answer)) << answer;
}

TEST_F(ReceiptStoreTest, WhatIsOpenIsReportedAtTheNextStartToWhomeverHasPaid) {
    dasquin_login(0);
    while (ReceiptStore::purchases().empty()) buy("7");
    // The new activity has nobody signed in, while the open purchase outlasts the old one in
    // ReceiptStore.
    start();
    heard.clear();
    waitLong();
    EXPECT_EQ(heard, std::vector<std::string>()) << "nobody is signed in";
    dasquin_login(0);
    waitLong();
    // Equal numbers mean that nothing but "7" was heard. An empty list would pass too, with 0 on
    // both sides, so the next line rules it out.
    EXPECT_EQ(std::ranges::count(heard, "7"), std::ssize(heard));
    EXPECT_FALSE(heard.empty());
}
