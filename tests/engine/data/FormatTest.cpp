/*
 * Fills printf-like patterns from arguments whose types are known, and compares the results with
 * snprintf where both should agree. Beyond C, it takes numbers of differing widths, enums and
 * several kinds of text, groups thousands and cuts texts between characters. A pattern that does
 * not match its arguments is returned unchanged and logged once, while surplus arguments are
 * ignored without a word.
 */
#include "engine/data/Format.h"
#include "tests/support/CaughtLog.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdio>
#include <limits>

namespace {

/// What the C library makes of it.
template <class... Args>
std::string printed(const char* pattern, Args... args) {
    // Wide enough for %f with 1e300, which has 301 digits before the point; snprintf would cut
    // anything longer.
    char text[2000];
    std::snprintf(text, sizeof(text), pattern, args...);
    return text;
}

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wformat"
#pragma GCC diagnostic ignored "-Wformat-security"
#pragma GCC diagnostic ignored "-Wformat-nonliteral"
#pragma GCC diagnostic ignored "-Wformat-extra-args"

TEST(FormatTest, FillsNumbersAsTheCLibraryDoes) {
    for (const char* pattern : {"%d", "%02d", "%5i|", "%-5d|", "%+d", "%05d", "%.3d", "%6.3d|", "%-05d|", "%+04d",
                                "id_%03d.png", "%d%%", "%.0d", "%x"}) {
        // The smallest int has no positive counterpart in 32 bits, so negating it to get its
        // digits would overflow. Zero matters for %.0d, which prints nothing.
        for (int number : {0, 7, -7, 42, 123456, std::numeric_limits<int>::max(), std::numeric_limits<int>::min()})
            EXPECT_EQ(formatted(pattern, number), printed(pattern, number)) << pattern;
    }
    // Infinity is padded with spaces even where the pattern asks for zeros, and 2.5 under %.0f is
    // a tie that goes to the even 2.
    for (const char* pattern :
         {"%f", "%.1lf%%", "%.0f", "%8.2f|", "%-8.2f|", "%08.2f", "%0.02f", "%+.3f", "%g", "%.3g"})
        for (double number : {0.0, -0.5, 0.05, 2.5, 68.45, -1234.5678, 1e300, 1e-300, HUGE_VAL, -HUGE_VAL})
            EXPECT_EQ(formatted(pattern, number), printed(pattern, number)) << pattern;
}

TEST(FormatTest, TakesWholeNumbersOfAnyWidth) {
    // The type of the argument decides its width and sign, not the length letters in the pattern.
    EXPECT_EQ(formatted("%d %ld %lld %llu", int64_t{-5'000'000'000}, 1, uint8_t{255}, int16_t{-3}),
              "-5000000000 1 255 -3");
    EXPECT_EQ(formatted("%d", std::numeric_limits<uint64_t>::max()), "18446744073709551615");
    // Hexadecimal keeps the argument's own width: one byte of -1 gives FF, not FFFFFFFF.
    EXPECT_EQ(formatted("%02X%02x", static_cast<signed char>(-1), uint8_t{10}), "FF0a");
    enum class Tag { Close = 12 };
    EXPECT_EQ(formatted("%d%c%c", Tag::Close, 'a', 0xAC00), "12a\uAC00");
    EXPECT_EQ(formatted("%.1f", 3), "3.0");
    // The signed 12345 is seven characters long with its comma and gets one space to fill eight.
    EXPECT_EQ(formatted("%'d %'s %'d %'+8d %'s", 1234567, 1000, -999, 12345, "rubies"),
              "1,234,567 1,000 -999  +12,345 rubies");
}

TEST(FormatTest, TakesTextsAndNumbersAsText) {
    EXPECT_EQ(formatted("%s|%5s|%-5s|%s", "a", std::string("b"), std::string_view("c"), nullptr), "a|    b|c    |");
    EXPECT_EQ(formatted("%s %s %s %s", 5, 0.1f, 0.1, 100000.0), "5 0.1 0.1 100000");
    // Each character takes three bytes, so four bytes hold only one of them.
    EXPECT_EQ(formatted("%.4s", "\uAC00\uAC00"), "\uAC00") << "cut between characters";
    EXPECT_EQ(formatted("%s", std::string(100'000, 'x')).size(), 100'000u);
}

TEST(FormatTest, ShowsAPatternThatDoesNotMatchAsItStands) {
    CaughtLog log;
    for (const char* pattern :
         {"%d of %d", "50% off", "%", "%5", "%.", "%ll", "%n", "%*d", "%1000d", "%.99999999999d", "%d %", "100%!"})
        EXPECT_EQ(formatted(pattern, 1), pattern);
    // One line for each of the twelve patterns; the four new mismatches below make it 16.
    EXPECT_EQ(log.lines.size(), 12u);
    EXPECT_EQ(formatted("%d coins", "many"), "%d coins");
    EXPECT_EQ(formatted("%f", "many"), "%f");
    EXPECT_EQ(formatted("%d", 1.5), "%d");
    EXPECT_EQ(formatted("%s"), "%s");
    EXPECT_EQ(log.lines.size(), 16u);
    EXPECT_EQ(formatted("%s"), "%s");
    EXPECT_EQ(log.lines.size(), 16u) << "each is reported once";
}

TEST(FormatTest, LeavesOutArgumentsWithoutAPlaceholder) {
    CaughtLog log;
    EXPECT_EQ(formatted("Level up! 100%%", 12, "Arthur"), "Level up! 100%");
    EXPECT_TRUE(log.lines.empty());
}

#pragma GCC diagnostic pop

}  // namespace
