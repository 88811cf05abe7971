#include "engine/base/Clock.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

namespace {

/// Central European time, given by its rule, so that no time zone files are needed.
class ClockTest : public testing::Test {
protected:
    void SetUp() override { setZone("CET-1CEST,M3.5.0,M10.5.0/3"); }
    void TearDown() override {
        setZone("UTC");
        Clock::setSource({});
    }
    static void setZone(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }
};

constexpr int64_t hour = 3600;

TEST_F(ClockTest, ReadsTheCalendarBothWays) {
    int64_t leapDay = 1709210096;
    CalendarTime utc{2024, 2, 29, 12, 34, 56, 4};
    EXPECT_EQ(Clock::utcTime(leapDay), utc);
    EXPECT_EQ(Clock::fromUtcTime(utc), leapDay);
    CalendarTime local{2024, 2, 29, 13, 34, 56, 4};
    EXPECT_EQ(Clock::localTime(leapDay), local);
    EXPECT_EQ(Clock::fromLocalTime(local), leapDay);
    EXPECT_EQ(Clock::utcTime(-1), (CalendarTime{1969, 12, 31, 23, 59, 59, 3}));
}

TEST_F(ClockTest, CarriesOverWhatIsOutOfRange) {
    EXPECT_EQ(Clock::fromUtcTime({2024, 1, 32}), Clock::fromUtcTime({2024, 2, 1}));
    EXPECT_EQ(Clock::fromLocalTime({2024, 13, 1, -1}), Clock::fromLocalTime({2024, 12, 31, 23}));
}

TEST_F(ClockTest, KnowsTheDaysOnWhichTheClockChanges) {
    // 02:30 comes twice; the first one is still summer time.
    int64_t twice = Clock::fromLocalTime({2024, 10, 27, 2, 30});
    EXPECT_EQ(twice, Clock::fromUtcTime({2024, 10, 27, 0, 30}));
    EXPECT_EQ(Clock::localTime(twice + hour), Clock::localTime(twice));
    EXPECT_EQ(Clock::fromLocalTime({2024, 10, 27, 3, 30}), twice + 2 * hour);
    // 02:30 does not come at all: as long after midnight as ever.
    EXPECT_EQ(Clock::fromLocalTime({2024, 3, 31, 2, 30}), Clock::fromLocalTime({2024, 3, 31}) + 2 * hour + hour / 2);
}

TEST_F(ClockTest, CanBeReplaced) {
    Clock::setSource([] { return int64_t{-1}; });
    EXPECT_EQ(Clock::microseconds(), -1);
    EXPECT_EQ(Clock::seconds(), -1) << "rounded down, also before 1970";
    Clock::setSource({});
    EXPECT_NEAR(static_cast<double>(Clock::seconds()), static_cast<double>(std::time(nullptr)), 2);
}

}  // namespace
