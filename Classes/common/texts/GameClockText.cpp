/*
 * Converts dates between text, packed bytes, `_GAME_TIME` and seconds since 1970, and turns
 * durations into text. Dates are compared by way of `epochSeconds`, which drops the microseconds.
 * The duration texts share `Duration`, which splits a number of seconds into units, and differ in
 * the units they show and in whether they use the player's language.
 */
#include "Classes/common/texts/GameClockText.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "engine/data/Bytes.h"
#include "engine/data/Format.h"
#include "engine/data/Value.h"

#include <algorithm>

namespace {

// Each unit is what the larger ones leave over: 93,784 seconds are 1 day, 2 hours, 3 minutes and 4
// seconds. A negative number counts as 0.
struct Duration {
    int days;
    int hours;
    int minutes;
    int seconds;

    explicit Duration(int all) {
        all = std::max(all, 0);
        days = all / 86400;
        hours = all % 86400 / 3600;
        minutes = all % 3600 / 60;
        seconds = all % 60;
    }
};

}  // namespace

_GAME_TIME stringToGAME_TIME(std::string_view text) {
    // A full date has 19 characters, so one part may lack its leading zero: "2016-05-4 13:20:00"
    // is read, "2016-5-4 13:20:00" gives all zeros.
    constexpr size_t shortestDate = 18;
    if (text.size() < shortestDate) return {};
    std::vector<std::string> halves = StringSplit(text, " ");
    if (halves.size() < 2) return {};
    std::vector<std::string> date = StringSplit(halves[0], "-");
    std::vector<std::string> time = StringSplit(halves[1], ":");
    if (date.size() < 3 || time.size() < 3) return {};

    auto number = [](const std::string& piece) { return static_cast<uint8_t>(Value(piece).toInt()); };
    return {.year = static_cast<uint16_t>(Value(date[0]).toInt()),
            .month = number(date[1]),
            .day = number(date[2]),
            .hour = number(time[0]),
            .minute = number(time[1]),
            .second = number(time[2])};
}

_GAME_TIME timeOf(const Value& text) { return stringToGAME_TIME(text.text()); }

std::string GAME_TIMEToString(const _GAME_TIME& time) {
    return formatted("%04d-%02d-%02d %02d:%02d:%02d", time.year, time.month, time.day, time.hour, time.minute,
                     time.second);
}

_GAME_TIME TimeExToGAME_TIME(const CDateTime& time) {
    // The packed year is a single byte counted from 2000: 16 is 2016.
    return {.year = static_cast<uint16_t>(2000 + time.year),
            .month = time.month,
            .day = time.day,
            .hour = time.hour,
            .minute = time.minute,
            .second = time.second};
}

_GAME_TIME readDateTime(ByteReader& reader) {
    CDateTime time;
    // The order of this list is the order of the bytes in the record.
    for (uint8_t* part : {&time.year, &time.month, &time.day, &time.hour, &time.minute, &time.second})
        *part = reader.read<uint8_t>();
    return TimeExToGAME_TIME(time);
}

CalendarTime convertTimeWihGameTime(const _GAME_TIME& time) {
    return {.year = time.year,
            .month = time.month,
            .day = time.day,
            .hour = time.hour,
            .minute = time.minute,
            .second = time.second};
}

int64_t convertTimevalWithTime(const CalendarTime& time) { return Clock::fromUtcTime(time); }

int64_t epochSeconds(const _GAME_TIME& time) { return convertTimevalWithTime(convertTimeWihGameTime(time)); }

// Whole seconds are subtracted as integers and only the small difference becomes a float, since a
// float can't tell neighbouring seconds since 1970 apart. From 8.75 to 10.25 that is 2 - 0.5 =
// 1.5.
float diffTimeWithGameTime(const _GAME_TIME& a, const _GAME_TIME& b) {
    double fraction = (static_cast<double>(a.microseconds) - b.microseconds) / 1'000'000;
    return static_cast<float>(static_cast<double>(epochSeconds(a) - epochSeconds(b)) + fraction);
}

int WeekDay(int year, int month, int day) {
    // The year counts from March, so that the leap day is its last.
    if (month <= 2) {
        month += 12;
        --year;
    }
    // For 4 May 2016 the sum is 4 + 2016 + 504 - 20 + 5 + 14 = 2523, which leaves 3, a Wednesday.
    // 1 January 2017 counts as month 13 of 2016 and gives 2541, which leaves 0, a Sunday.
    return (day + year + year / 4 - year / 100 + year / 400 + (13 * month + 8) / 5) % 7;
}

// A second unit of zero is left out, and nothing smaller takes its place: 1 day and 30 minutes
// reads as 1 day.
std::string getTimeToString(int seconds) {
    Duration time(seconds);
    auto text = [](const char* key, auto... values) { return formatted(localizable(key), values...); };
    if (time.days) return time.hours ? text("CGameUtil_015", time.days, time.hours) : text("CGameUtil_016", time.days);
    if (time.hours)
        return time.minutes ? text("CGameUtil_017", time.hours, time.minutes) : text("CGameUtil_018", time.hours);
    if (time.minutes)
        return time.seconds ? text("CGameUtil_019", time.minutes, time.seconds) : text("CGameUtil_020", time.minutes);
    return time.seconds ? text("CGameUtil_021", time.seconds) : localizable("CGameUtil_022");
}

std::string getTimeToString(int a, int b) { return getTimeToString(a - b); }

// 93,784 seconds give "01:02:03" with days and "02:03:04" without.
std::string getTimeToSecString(int seconds, ClockText form) {
    Duration time(seconds);
    return form == ClockText::DaysHoursMinutes ? formatted("%02d:%02d:%02d", time.days, time.hours, time.minutes)
                                               : formatted("%02d:%02d:%02d", time.hours, time.minutes, time.seconds);
}

std::string getTimeToSecString(int a, int b, ClockText form) { return getTimeToSecString(a - b, form); }

std::string getTimeToImgStr(int a, int b) {
    Duration time(a - b);
    auto units = [](int large, const char* largeUnit, int small, const char* smallUnit) {
        return small ? formatted("%d%s %d%s", large, largeUnit, small, smallUnit) : formatted("%d%s", large, largeUnit);
    };
    if (time.days) return units(time.days, "d", time.hours, "h");
    if (time.hours) return units(time.hours, "h", time.minutes, "m");
    if (time.minutes) return units(time.minutes, "m", time.seconds, "s");
    // The fonts' letter b is the picture for "now".
    return time.seconds ? formatted("%ds", time.seconds) : "b";
}

// Hours are dropped: 3,725 seconds give "2a05".
std::string getSecToMin(int seconds) {
    Duration time(seconds);
    return formatted("%da%02d", time.minutes, time.seconds);
}

std::string getFloatToTime(float seconds) {
    int whole = Value(seconds).toInt();
    Duration time(whole);
    // Cut, not rounded: 75.5 seconds give "01:15:50". The lower limit is for negative times, whose
    // remainder is negative too.
    int hundredths = std::max(0, static_cast<int>((seconds - static_cast<float>(whole)) * 100));
    return time.hours ? formatted("%02d:%02d:%02d:%02d", time.hours, time.minutes, time.seconds, hundredths)
                      : formatted("%02d:%02d:%02d", time.minutes, time.seconds, hundredths);
}
