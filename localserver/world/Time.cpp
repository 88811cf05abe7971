/*
 * Turns moments into calendar text and back, leaving the calendar itself to Clock.
 */
#include "localserver/world/Time.h"

#include "engine/base/Clock.h"
#include "engine/data/Format.h"

#include <cstdio>

namespace Server {

Time Time::now() { return {Clock::seconds()}; }

std::optional<Time> Time::read(std::string_view text) {
    CalendarTime at;
    int length = 0;
    // %n stores how much was read, but only if the scan gets that far. Comparing it with the
    // text's size refuses both a short text and one with something after the seconds.
    std::sscanf(std::string(text).c_str(), "%4d-%2d-%2d %2d:%2d:%2d%n", &at.year, &at.month, &at.day, &at.hour,
                &at.minute, &at.second, &length);
    if (length == 0 || length != static_cast<int>(text.size())) return std::nullopt;
    return Time{Clock::fromUtcTime(at)};
}

std::string Time::text() const {
    CalendarTime at = calendar();
    return formatted("%04d-%02d-%02d %02d:%02d:%02d", at.year, at.month, at.day, at.hour, at.minute, at.second);
}

CalendarTime Time::calendar() const { return Clock::utcTime(seconds); }

}  // namespace Server
