#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct CalendarTime;

namespace Server {

/// Lengths of time are seconds.
constexpr int64_t minute = 60;
constexpr int64_t hour = 60 * minute;
constexpr int64_t day = 24 * hour;

/// A moment on the server's clock, which shows UTC.
struct Time {
    /// Since 1970. What has never happened did so on the first day of 2000: packed records can't name an earlier one.
    int64_t seconds = 946'684'800;

    static Time now();
    /// From "2026-03-05 17:30:00"; none from anything else.
    static std::optional<Time> read(std::string_view text);
    std::string text() const;
    CalendarTime calendar() const;

    Time operator+(int64_t length) const { return {seconds + length}; }
    Time operator-(int64_t length) const { return {seconds - length}; }
    int64_t operator-(Time earlier) const { return seconds - earlier.seconds; }
    auto operator<=>(const Time&) const = default;
};

}  // namespace Server
