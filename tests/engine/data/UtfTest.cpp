/*
 * Checks reading, writing, counting and cutting of UTF-8 and its conversion to UTF-16 and back.
 * Broken input does not fail: whatever cannot be read becomes U+FFFD, in UTF-8 one for each stray
 * byte. Cuts by characters or by bytes fall between whole characters.
 */
#include "engine/data/Utf.h"

#include <gtest/gtest.h>

namespace {

std::u32string characters(std::string_view text) {
    // Each call takes what it read off the front of the text, at least one byte, so the loop ends
    // on broken input too.
    std::u32string characters;
    while (!text.empty()) characters += Utf::next(text);
    return characters;
}

TEST(UtfTest, ReadsEveryCharacterAndCountsStrayBytes) {
    const std::pair<std::string_view, std::u32string_view> cases[] = {
        {"a\u00E9\uAC00\U0001F600", U"a\u00E9\uAC00\U0001F600"},
        {"\xF0\x9F\x98", U"\uFFFD\uFFFD\uFFFD"},            // cut inside a character
        {"\xEA\xB0z", U"\uFFFD\uFFFDz"},                    // what follows is not swallowed
        {"\x80\xFF", U"\uFFFD\uFFFD"},                      // never a beginning
        {"\xC0\x80", U"\uFFFD\uFFFD"},                      // longer than needed
        {"\xE0\x80\x80", U"\uFFFD\uFFFD\uFFFD"},            //
        {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},            // half a surrogate pair
        {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"},  // above the last character
    };
    for (auto [text, expected] : cases) {
        EXPECT_EQ(characters(text), expected);
        EXPECT_EQ(Utf::length(text), static_cast<int>(expected.size()));
    }
}

TEST(UtfTest, WritesEveryCharacter) {
    std::string text;
    // The values on both sides of each step in length: up to 0x7F takes one byte, up to 0x7FF two,
    // up to 0xFFFF three and the rest four.
    for (char32_t c : {U'\x7F', U'\x80', U'\u07FF', U'\u0800', U'\uFFFF', U'\U00010000', U'\U0010FFFF'})
        Utf::append(text, c);
    EXPECT_EQ(text, "\x7F\u0080\u07FF\u0800\uFFFF\U00010000\U0010FFFF");
    std::string odd;
    // Halves of surrogate pairs and numbers above 0x10FFFF are no characters.
    for (char32_t c : {0xD800, 0xDFFF, 0x110000, 0x7FFFFFFF}) Utf::append(odd, c);
    EXPECT_EQ(odd, "\uFFFD\uFFFD\uFFFD\uFFFD");
}

TEST(UtfTest, CutsBetweenCharacters) {
    std::string_view text = "a\uAC00\U0001F600b";
    EXPECT_EQ(Utf::firstCharacters(text, 2), "a\uAC00");
    EXPECT_EQ(Utf::firstCharacters(text, 9), text);
    EXPECT_EQ(Utf::firstCharacters(text, -1), "");
    // The characters start at bytes 0, 1, 4 and 8. Seven bytes, for example, would split the third
    // one, so the cut goes back to 4.
    const size_t lengths[] = {0, 1, 1, 1, 4, 4, 4, 4, 8, 9, 9};
    for (size_t bytes = 0; bytes < std::size(lengths); ++bytes)
        EXPECT_EQ(Utf::fitting(text, bytes), text.substr(0, lengths[bytes])) << bytes;
    // With no beginning of a character to go back to, the cut stays where it is instead of giving
    // up the whole text.
    EXPECT_EQ(Utf::fitting("\x80\x80\x80\x80\x80", 4).size(), 4u);
}

TEST(UtfTest, ConvertsToUtf16AndBack) {
    EXPECT_EQ(Utf::toUtf16("a\uAC00\U0001F600\xFF"), u"a\uAC00\U0001F600\uFFFD");
    EXPECT_EQ(Utf::fromUtf16(u"a\uAC00\U0001F600\U0010FFFF"), "a\uAC00\U0001F600\U0010FFFF");
    // A second half without a first, a first half before an ordinary letter and a first half at
    // the very end; the letters around them survive.
    const char16_t halves[] = {0xDE00, 'a', 0xD83D, 'b', 0xD83D};
    EXPECT_EQ(Utf::fromUtf16({halves, 5}), "\uFFFDa\uFFFDb\uFFFD");
}

}  // namespace
