/*
 * Checks calendar arithmetic, time zones and the replaceable source of Clock. A clock_gettime
 * defined here takes the place of the system's, so that a test can shift the device's clock by
 * secondsAhead.
 */
#include "engine/base/Clock.h"

#include "tests/support/DeviceZone.h"

#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>

/// That the owner of the device has set its clock ahead.
static std::atomic<int> secondsAhead = 0;

/// In the place of the system's.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
    // Asks the kernel directly, since calling clock_gettime would end up here again.
    const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
    // Only the calendar clock is shifted; the monotonic one runs on, as on a real device.
    if (clock == CLOCK_REALTIME) time->tv_sec += secondsAhead;
    return result;
}

namespace {

TEST(ClockTest, ReadsTheCalendarBothWays) {
    int64_t leapDay = 1709210096;
    // The last field is the weekday counted from Sunday as 0, so 4 is a Thursday.
    CalendarTime utc{2024, 2, 29, 12, 34, 56, 4};
    EXPECT_EQ(Clock::utcTime(leapDay), utc);
    EXPECT_EQ(Clock::fromUtcTime(utc), leapDay);
    EXPECT_EQ(Clock::utcTime(-1), (CalendarTime{1969, 12, 31, 23, 59, 59, 3}));
}

TEST(ClockTest, CarriesOverWhatIsOutOfRange) {
    EXPECT_EQ(Clock::fromUtcTime({2024, 1, 32}), Clock::fromUtcTime({2024, 2, 1}));
    // Month 13 is January 2025, and hour -1 goes back to 23:00 on 31 December 2024.
    EXPECT_EQ(Clock::fromUtcTime({2024, 13, 1, -1}), Clock::fromUtcTime({2024, 12, 31, 23}));
}

TEST(ClockTest, TravelsWithThePlayer) {
    int64_t noon = Clock::fromUtcTime({2024, 2, 29, 12});
    DeviceZone home(DeviceZone::centralEurope);
    EXPECT_EQ(Clock::localTime(noon), (CalendarTime{2024, 2, 29, 13, 0, 0, 4}));
    // POSIX counts zones westward, so -9 means nine hours ahead of UTC: 12:00 becomes 21:00.
    setenv("TZ", "KST-9", 1);  // nobody tells the game
    EXPECT_EQ(Clock::localTime(noon), (CalendarTime{2024, 2, 29, 21, 0, 0, 4}));
}

TEST(ClockTest, CanBeReplaced) {
    Clock::setSource([] { return int64_t{-1}; });
    EXPECT_EQ(Clock::microseconds(), -1);
    // Dividing -1 microsecond by a million would truncate to 0.
    EXPECT_EQ(Clock::seconds(), -1) << "rounded down, also before 1970";
    Clock::setSource({});
    EXPECT_NEAR(static_cast<double>(Clock::seconds()), static_cast<double>(std::time(nullptr)), 2);
}

TEST(ClockTest, GoesOnEvenlyWhenTheDevicesClockIsSet) {
    const auto before = static_cast<double>(Clock::seconds());
    secondsAhead = -7200;
    EXPECT_NEAR(static_cast<double>(Clock::seconds()), before, 2);
    EXPECT_NEAR(static_cast<double>(Clock::secondsShown()), before - 7200, 2);
    secondsAhead = 0;
}

}  // namespace
