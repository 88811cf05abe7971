#pragma once

#include <cstdint>
#include <functional>

/// The date and time of day that a clock on the wall shows.
struct CalendarTime {
    int year = 1970;
    int month = 1;  // 1 to 12
    int day = 1;    // 1 to 31
    int hour = 0;
    int minute = 0;
    int second = 0;
    int weekday = 4;  // 0 is Sunday; worked out from the date, never read

    bool operator==(const CalendarTime&) const = default;
};

/// The device's clock. Everything that asks for the time asks here, so a test can set it.
namespace Clock {

/// Microseconds since the start of 1970 in UTC, as the device knew it when it was first asked. They go on evenly,
/// also while it sleeps and when its clock is set.
int64_t microseconds();
/// Whole seconds of the same.
int64_t seconds();
/// Whole seconds as the device shows them now: only for what the player compares with its clock or calendar.
int64_t secondsShown();

/// Replaces the device's clock; an empty function puts it back.
void setSource(std::function<int64_t()> microseconds);
/// What `microseconds` answers without a source.
int64_t deviceMicroseconds();

/// By the time zone in which the device lies now.
CalendarTime localTime(int64_t seconds);
CalendarTime utcTime(int64_t seconds);
/// The way back. Values out of range carry over: day 32 is the next month's first or second.
int64_t fromUtcTime(const CalendarTime& time);

}  // namespace Clock
