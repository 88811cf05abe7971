/*
 * Writes a record's key into a fixed buffer, as printf would for a single %d, and reads the number
 * back out of a key.
 */
#include "Classes/data/tables/RecordKey.h"

#include <cassert>
#include <charconv>
#include <cstring>

RecordKey::RecordKey(std::string_view pattern, int number) {
    size_t mark = pattern.find('%');
    assert(mark < 16 && pattern.back() == 'd');
    std::memcpy(text_, pattern.data(), mark);
    char* at = text_ + mark;
    if (number < 0) *at++ = '-';

    char digits[12];
    // Negating as unsigned also works for the lowest int, which has no positive counterpart.
    char* end = std::to_chars(digits, digits + sizeof digits, number < 0 ? 0u - number : 0u + number).ptr;
    auto length = static_cast<int>(end - digits);
    bool hasWidth = pattern.size() > mark + 2;  // "%03d", not "%d"
    // The sign uses up one place of the width: -5 with "%03d" gives "-05".
    int width = hasWidth ? pattern[mark + 2] - '0' - (number < 0) : 0;
    for (; width > length; --width) *at++ = '0';
    std::memcpy(at, digits, length);
    length_ = static_cast<unsigned>(at + length - text_);
}

int RecordKey::numberOf(std::string_view key) {
    int number = 0;
    for (char c : key)
        if (c >= '0' && c <= '9' && number < 100'000'000) number = number * 10 + (c - '0');
    return number;
}
