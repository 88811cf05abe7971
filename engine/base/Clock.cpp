/*
 * Time is counted in microseconds since 1970 and taken from the replaceable source if one is set,
 * else from the system's clocks. Whole seconds are derived from that, and the calendar functions
 * turn seconds into dates and back.
 */
#include "engine/base/Clock.h"

#include <ctime>

namespace Clock {

namespace {

std::function<int64_t()>& source() {
    static std::function<int64_t()> source;
    return source;
}

CalendarTime calendarTime(const tm& t) {
    return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec, t.tm_wday};
}

// Rounds down for a positive divisor, also below zero: -1 by 1'000'000 gives -1, where plain
// division gives 0.
int64_t floorDivided(int64_t number, int64_t by) { return number / by - (number % by < 0); }

constexpr int64_t second = 1'000'000;

int64_t read(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec * second + time.tv_nsec / 1000;
}

}  // namespace

int64_t deviceMicroseconds() {
    // Worked out once, at the first call: a new offset each time would let changes of the wall
    // clock through.
    static const int64_t boot = read(CLOCK_REALTIME) - read(CLOCK_BOOTTIME);
    return boot + read(CLOCK_BOOTTIME);
}

int64_t microseconds() { return source() ? source()() : deviceMicroseconds(); }
int64_t seconds() { return floorDivided(microseconds(), second); }
int64_t secondsShown() { return floorDivided(source() ? source()() : read(CLOCK_REALTIME), second); }

void setSource(std::function<int64_t()> microseconds) { source() = std::move(microseconds); }

CalendarTime localTime(int64_t seconds) {
    tzset();  // the player may have travelled
    const auto time = static_cast<time_t>(seconds);
    tm t{};
    return localtime_r(&time, &t) ? calendarTime(t) : CalendarTime();
}

CalendarTime utcTime(int64_t seconds) {
    const auto time = static_cast<time_t>(seconds);
    tm t{};
    return gmtime_r(&time, &t) ? calendarTime(t) : CalendarTime();
}

int64_t fromUtcTime(const CalendarTime& time) {
    // Years begin in March here, so that the odd day comes last.
    const int64_t months = int64_t{time.year} * 12 + time.month - 3;
    // For 1 January 1970 months is 23638, so year is 1969 with 10 months over. The days before are
    // 719162 + 306, and with day 1 the result is 0.
    const int64_t year = floorDivided(months, 12);
    const int64_t daysBefore = 365 * year + floorDivided(year, 4) - floorDivided(year, 100) + floorDivided(year, 400) +
                               ((months - 12 * year) * 153 + 2) / 5;
    constexpr int64_t daysUntil1970 = 719'469;
    const int64_t days = daysBefore + time.day - daysUntil1970;
    return ((days * 24 + time.hour) * 60 + time.minute) * 60 + time.second;
}

}  // namespace Clock
