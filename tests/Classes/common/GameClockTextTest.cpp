/*
 * Checks how the game reads, compares and writes times: dates from the server, durations in words
 * and clocks in digits. Durations are looked up in the text table by key, so that test installs
 * its own texts first. Times that are already over are covered in both the words and the clocks.
 */
#include "Classes/common/texts/GameClockText.h"

#include "tests/support/game/GameFiles.h"

#include <gtest/gtest.h>

TEST(GameClockTextTest, ReadsAndWritesDatesOfTheServer) {
    _GAME_TIME time{.year = 2016, .month = 5, .day = 4, .hour = 13, .minute = 20};
    EXPECT_EQ(stringToGAME_TIME("2016-05-04 13:20:00"), time);
    EXPECT_EQ(GAME_TIMEToString(time), "2016-05-04 13:20:00");
    // The short form has a year of two digits, counted from 2000.
    EXPECT_EQ(TimeExToGAME_TIME({16, 5, 4, 13, 20, 0}), time);

    // Anything that doesn't fit the pattern gives an empty time and not a half filled one. The
    // last of these has the right length and just one wrong separator.
    for (const char* broken : {"", "2016-05-04 13:20:", "2016/05/04 13:20:00", "2016-05 13:20:00 and more",
                               "2016-05-04 13:20 and more", "2016-05-04-13:20:00"})
        EXPECT_EQ(stringToGAME_TIME(broken), _GAME_TIME{}) << broken;
}

TEST(GameClockTextTest, MeasuresBetweenDates) {
    _GAME_TIME early = stringToGAME_TIME("2016-02-28 23:59:59");
    _GAME_TIME late = stringToGAME_TIME("2016-03-01 00:00:00");
    late.microseconds = 500'000;
    // 2016 is a leap year: one second is left of 28 February, then come the 86,400 of the 29th,
    // and the microseconds add a half.
    EXPECT_EQ(diffTimeWithGameTime(late, early), 86401.5f);
    EXPECT_EQ(diffTimeWithGameTime(early, late), -86401.5f);
    EXPECT_LT(early, late);

    // Sunday is 0 and Saturday is 6. The last date lies behind a leap day.
    EXPECT_EQ(WeekDay(2000, 1, 1), 6);
    EXPECT_EQ(WeekDay(2024, 1, 1), 1);
    EXPECT_EQ(WeekDay(2024, 3, 3), 0);
}

TEST(GameClockTextTest, SaysDurationsInTheirTwoLargestUnits) {
    GameFiles files;
    files.setTexts(R"("CGameUtil_015" = "%d days %d hours";
"CGameUtil_016" = "%d days";
"CGameUtil_017" = "%d hours %d minutes";
"CGameUtil_018" = "%d hours";
"CGameUtil_019" = "%d minutes %d seconds";
"CGameUtil_020" = "%s %s %n minutes";
"CGameUtil_021" = "%d seconds";
"CGameUtil_022" = "100% done";)");
    struct Case {
        // The smaller unit is left out when it is zero, even if something smaller remains: 86,459
        // is a day and 59 seconds, which shows as the day alone.
        int seconds;
        const char* text;
        const char* short_;
    } cases[] = {{90'000, "1 days 1 hours", "1d 1h"},
                 {86'459, "1 days", "1d"},
                 {3'660, "1 hours 1 minutes", "1h 1m"},
                 {7'200, "2 hours", "2h"},
                 {65, "1 minutes 5 seconds", "1m 5s"},
                 {120, "%s %s %n minutes", "2m"},  // a text that doesn't match shows as it is
                 {59, "59 seconds", "59s"},
                 {0, "100% done", "b"},
                 {-3'600, "100% done", "b"}};
    for (const Case& each : cases) {
        // The functions take an end and a present time and use the difference, so adding 7 to both
        // must change nothing.
        EXPECT_EQ(getTimeToString(each.seconds + 7, 7), each.text);
        EXPECT_EQ(getTimeToImgStr(each.seconds + 7, 7), each.short_);
    }
}

TEST(GameClockTextTest, WritesClocks) {
    constexpr int time = 93'784;  // 1 day, 2 hours, 3 minutes and 4 seconds
    // The day is dropped here and not turned into 24 more hours.
    EXPECT_EQ(getTimeToSecString(time, ClockText::HoursMinutesSeconds), "02:03:04");
    EXPECT_EQ(getTimeToSecString(time, 0, ClockText::DaysHoursMinutes), "01:02:03");
    EXPECT_EQ(getTimeToSecString(-60, ClockText::HoursMinutesSeconds), "00:00:00");

    // The letter a stands where a clock has its colon. Full hours are dropped, so 3,600 seconds
    // show as zero.
    EXPECT_EQ(getSecToMin(65), "1a05");
    EXPECT_EQ(getSecToMin(59), "0a59");
    EXPECT_EQ(getSecToMin(3'600), "0a00");

    // The last pair is hundredths of a second, and the hours appear in front when there are any.
    EXPECT_EQ(getFloatToTime(65.25f), "01:05:25");
    EXPECT_EQ(getFloatToTime(3'725.5f), "01:02:05:50");
    EXPECT_EQ(getFloatToTime(-0.5f), "00:00:00");
}
