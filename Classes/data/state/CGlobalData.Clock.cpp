/*
 * Keeps the game's clock and converts between calendar records and counts since 1970. The game's
 * time is the device clock plus clockOffset_, a whole number of seconds that SetStartServerTime
 * works out from the server's time. Nothing ticks here: the methods add the offset at the moment
 * they are asked, so a new offset changes their next answers. Changes to a time go through a count
 * of microseconds and back through gameTimeAt, which carries overflow into minutes, days and
 * years.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/state/CInitManager.h"
#include "engine/base/Clock.h"

#include <algorithm>
#include <limits>

namespace {

constexpr int64_t second = 1'000'000;  // in microseconds

/// From microseconds since the start of 1970.
_GAME_TIME gameTimeAt(int64_t microseconds) {
    // The remainder is made positive so that the division below rounds down: -1 gives the fraction
    // 999'999 in second -1.
    int64_t fraction = (microseconds % second + second) % second;
    CalendarTime time = Clock::utcTime((microseconds - fraction) / second);
    return {.year = static_cast<uint16_t>(time.year),
            .month = static_cast<uint8_t>(time.month),
            .day = static_cast<uint8_t>(time.day),
            .hour = static_cast<uint8_t>(time.hour),
            .minute = static_cast<uint8_t>(time.minute),
            .second = static_cast<uint8_t>(time.second),
            .microseconds = static_cast<uint32_t>(fraction)};
}

/// False for what no calendar shows, like the 30th of February, and for times before 1970.
bool exists(const _GAME_TIME& time) {
    int64_t seconds = epochSeconds(time);
    // Going there and back has to return the same fields, so a microseconds value of 1'000'000 or
    // more fails too.
    return seconds >= 0 && gameTimeAt(seconds * second + time.microseconds) == time;
}

}  // namespace

_GAME_TIME CGlobalData::GetIsTime() const { return gameTimeAt(Clock::microseconds()); }
_GAME_TIME CGlobalData::GetGameTime() const { return gameTimeAt(Clock::microseconds() + clockOffset_ * second); }

void CGlobalData::SetStartServerTime(const _GAME_TIME& serverTime) {
    // A time that doesn't exist leaves the earlier offset in place.
    if (exists(serverTime)) clockOffset_ = epochSeconds(serverTime) - Clock::seconds();
}

void CGlobalData::SetServerTime(std::string_view serverTime) {
    SetStartServerTime(stringToGAME_TIME(serverTime));
    CInitManager::getInstance()->init();
}

int CGlobalData::GetCurrentGTime(const _GAME_TIME& time) const {
    constexpr int never = 9'999'999;
    int64_t then = epochSeconds(time);
    if (then < 0) return never;
    constexpr int64_t most = std::numeric_limits<int>::max();
    // Limited on both sides so that the cast to int can't overflow.
    return static_cast<int>(std::clamp(Clock::seconds() + clockOffset_ - then, -most, most));
}

TimeSpan CGlobalData::GetDeltaGameTime(const _GAME_TIME& time) const {
    // 3725 seconds become 1, 2 and 5; for a time still to come the parts are negative.
    int seconds = GetCurrentGTime(time);
    return {seconds / 3600, seconds % 3600 / 60, seconds % 60};
}

int64_t CGlobalData::GetGTimeToI64(const _GAME_TIME& time) const {
    int64_t then = epochSeconds(time);
    // Other results are multiples of 1000, so -1 can't be mistaken for a difference.
    return then < 0 ? -1 : 1000 * (Clock::seconds() + clockOffset_ - then);
}

int64_t CGlobalData::GetGameTimeToInt64(const _GAME_TIME& time) const {
    return epochSeconds(time) * second + time.microseconds;
}

_GAME_TIME CGlobalData::AddGameTimeSec(const _GAME_TIME& time, double seconds) const {
    // The seconds are cut to a whole number first: 1.9 adds 1.
    return gameTimeAt(GetGameTimeToInt64(time) + static_cast<int64_t>(seconds) * second);
}

_GAME_TIME CGlobalData::AddGameTime(const _GAME_TIME& time, double milliseconds) const {
    return gameTimeAt(GetGameTimeToInt64(time) + static_cast<int64_t>(milliseconds) * 1000);
}

int64_t CGlobalData::getPvPSeaonTime() const {
    constexpr int64_t week = 7 * 24 * 60 * 60;
    int64_t left = epochSeconds(battleRecord->seasonEndTime) - (Clock::seconds() + clockOffset_);
    // 100 seconds after the stored end, 604'700 are left of the week that follows.
    return left < 0 ? left + week : left;
}
