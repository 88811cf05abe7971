/*
 * Splits, replaces, filters and measures texts, and checks names. Splitting, replacing and picking
 * digits work on single bytes, while UTF8Len decodes characters and checkUseHangle converts the
 * name to UTF-16, because the range tests take one unit each. Those tests build on each other:
 * isHangul joins three ranges, and checkUseHangle uses it to choose which rule a unit must meet.
 */
#include "Classes/common/texts/GameText.h"

#include "engine/data/Utf.h"
#include "engine/data/Value.h"

#include <algorithm>

std::vector<std::string> StringSplit(std::string_view text, std::string_view separators) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        // Without a further separator the search gives npos, which the minimum turns into the
        // length of the rest.
        size_t end = std::min(text.find_first_of(separators), text.size());
        if (end > 0) pieces.emplace_back(text.substr(0, end));
        // Takes off the piece and its separator. The limit matters for a last piece that has no
        // separator behind it. "a,,b" split at "," gives "a" and "b".
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

std::string StringReplace(std::string_view text, std::string_view search, std::string_view replacement) {
    std::string result(text);
    // An empty search text is found at every position, so the loop below would never end.
    if (search.empty()) return result;
    // Goes on behind the inserted text, so a replacement that contains the search text isn't
    // replaced again: "a" to "aa" in "aba" gives "aabaa".
    for (size_t at = 0; (at = result.find(search, at)) != result.npos; at += replacement.size())
        result.replace(at, search.size(), replacement);
    return result;
}

std::string str_isDigit(std::string_view text) {
    std::string digits;
    std::ranges::copy_if(text, std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    return digits;
}

int64_t getStringToNumber(std::string_view text) { return Value(str_isDigit(text)).toInt64(); }

int UTF8Len(std::string_view text) {
    // A character below 0x80 adds one column and any other adds two, so "a가" gives 3.
    int columns = 0;
    // What follows a character that is broken off is not counted.
    while (!text.empty() && (text[0] & 0xC0) != 0x80) columns += Utf::next(text) < 0x80 ? 1 : 2;
    return columns;
}

bool isHangulSyllables(char16_t unit) { return unit >= 0xAC00 && unit <= 0xD7AF; }

bool isHangulJamo(char16_t unit) {
    // Leading consonants, vowels and trailing consonants. The gaps leave out the fillers, such as
    // 0x1160.
    return (unit >= 0x1100 && unit <= 0x1159) || (unit >= 0x1161 && unit <= 0x11A2) ||
           (unit >= 0x11A8 && unit <= 0x11F9);
}

bool isHangulCompatibilityJamo(char16_t unit) { return unit >= 0x3130 && unit <= 0x318F; }

bool isHangul(char16_t unit) {
    return isHangulSyllables(unit) || isHangulJamo(unit) || isHangulCompatibilityJamo(unit);
}

bool checkExtString(char16_t unit) {
    // Between the ranges of ASCII lie digits and letters; the last one begins with the combining marks for symbols.
    return (unit >= '!' && unit <= '/') || (unit >= ':' && unit <= '@') || (unit >= '[' && unit <= '`') ||
           (unit >= '{' && unit <= '~') || (unit >= 0x20D0 && unit <= 0x2BFF);
}

bool checkUseHangle(std::string_view name) {
    // Hangul passes only as whole syllables, so "가" is accepted and a lone "ㄱ" is not. Other units
    // pass unless checkExtString knows them as symbols; a space passes, and so does an empty name.
    return std::ranges::all_of(Utf::toUtf16(name), [](char16_t unit) {
        return isHangul(unit) ? isHangulSyllables(unit) : !checkExtString(unit);
    });
}
