#pragma once

#include "Classes/data/records/GameTime.h"
#include "engine/base/Clock.h"

#include <string>
#include <string_view>

class ByteReader;
class Value;

// Dates, durations and the texts that stand for them.

// ---- Dates
/// "2016-05-04 13:20:00", as the server writes dates. All zero when a part of it is missing.
_GAME_TIME stringToGAME_TIME(std::string_view text);
_GAME_TIME timeOf(const Value& text);
std::string GAME_TIMEToString(const _GAME_TIME& time);
_GAME_TIME TimeExToGAME_TIME(const CDateTime& time);
/// The next six bytes of a packed record, a `CDateTime`.
_GAME_TIME readDateTime(ByteReader& reader);

CalendarTime convertTimeWihGameTime(const _GAME_TIME& time);
/// Seconds since the start of 1970. The server's dates name no time zone, and all are read as UTC: the player's own
/// clock may be set forward or back in between.
int64_t convertTimevalWithTime(const CalendarTime& time);
int64_t epochSeconds(const _GAME_TIME& time);
/// Seconds from b to a, with their fraction.
float diffTimeWithGameTime(const _GAME_TIME& a, const _GAME_TIME& b);
/// 0 is Sunday.
int WeekDay(int year, int month, int day);

// ---- Durations, in seconds. Negative ones show as none.
/// The two largest units in the player's language: "1 day 2 hours".
std::string getTimeToString(int seconds);
std::string getTimeToString(int a, int b);

enum class ClockText : int {
    DaysHoursMinutes = 0,
    HoursMinutesSeconds = 1,  // of the last day; whole days are left out
};
std::string getTimeToSecString(int seconds, ClockText form);
std::string getTimeToSecString(int a, int b, ClockText form);

/// For labels in picture fonts, which know only digits and a few letters: the two largest units of a - b, "1d 2h".
std::string getTimeToImgStr(int a, int b);
/// Minutes and seconds of the last hour for the same fonts, whose colon is the letter a.
std::string getSecToMin(int seconds);
/// The clock of a battle, with hundredths.
std::string getFloatToTime(float seconds);
