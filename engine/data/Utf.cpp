/*
 * Converts between UTF-8, single characters and UTF-16. next() decodes one character from the
 * front of a view and moves the view on; counting, cutting and toUtf16() rest on it, so they agree
 * on what a character is in broken text. append() is its counterpart and does the encoding for
 * fromUtf16().
 */
#include "engine/data/Utf.h"

namespace Utf {

namespace {

bool isHighSurrogate(char32_t c) { return c >= 0xD800 && c <= 0xDBFF; }
bool isLowSurrogate(char32_t c) { return c >= 0xDC00 && c <= 0xDFFF; }
bool isCharacter(char32_t c) { return c <= 0x10FFFF && !isHighSurrogate(c) && !isLowSurrogate(c); }

}  // namespace

char32_t next(std::string_view& text) {
    auto byte = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
    uint8_t first = byte(0);
    // Bytes 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could only begin a form longer
    // than needed, and from 0xF5 on the result would pass 0x10FFFF. They get size 0.
    size_t size = first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF5 ? 4 : 0;
    if (size == 1) {
        text.remove_prefix(1);
        return first;
    }

    // The euro sign is E2 82 AC: the first byte leaves 2, the second makes it 0x82, the third
    // 0x20AC.
    char32_t character = size ? first & (0x7F >> size) : unreadable;
    for (size_t i = 1; i < size; ++i) {
        if (i >= text.size() || (byte(i) & 0xC0) != 0x80) {
            size = 0;
            break;
        }
        character = character << 6 | (byte(i) & 0x3F);
    }
    // Longer forms than needed are not characters either.
    constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    if (size == 0 || character < smallest[size] || !isCharacter(character)) {
        // Only one byte goes, so a good character right behind a broken start is still found.
        text.remove_prefix(1);
        return unreadable;
    }
    text.remove_prefix(size);
    return character;
}

void append(std::string& text, char32_t character) {
    if (!isCharacter(character)) character = unreadable;
    auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) return add(character);
    if (character < 0x800) {
        add(0xC0 | character >> 6);
    } else {
        if (character < 0x10000) {
            add(0xE0 | character >> 12);
        } else {
            add(0xF0 | character >> 18);
            add(0x80 | (character >> 12 & 0x3F));
        }
        add(0x80 | (character >> 6 & 0x3F));
    }
    add(0x80 | (character & 0x3F));
}

int length(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) next(text);
    return count;
}

std::string_view firstCharacters(std::string_view text, int count) {
    std::string_view rest = text;
    for (; count > 0 && !rest.empty(); --count) next(rest);
    return text.substr(0, text.size() - rest.size());
}

std::string_view fitting(std::string_view text, size_t bytes) {
    if (text.size() <= bytes) return text;
    // A character has at most four bytes, so one that the cut would split begins at most three before it.
    for (size_t start = bytes; start > 0 && bytes - start < 3;) {
        --start;
        std::string_view rest = text.substr(start);
        if (static_cast<uint8_t>(rest[0]) < 0xC0) continue;
        next(rest);
        // Take "a" and a euro sign cut to 3 bytes: the sign begins at 1 and ends at 4, so the cut
        // moves back to 1. A broken start takes one byte and leaves the cut where it was.
        return text.substr(0, text.size() - rest.size() > bytes ? start : bytes);
    }
    return text.substr(0, bytes);
}

std::u16string toUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        char32_t character = next(text);
        if (character >= 0x10000) {
            // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 >> 10 contributes. 0x1F600 gives D83D
            // and then DE00.
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            character = 0xDC00 | (character & 0x3FF);
        }
        units += static_cast<char16_t>(character);
    }
    return units;
}

std::string fromUtf16(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t character = units[i];
        if (isHighSurrogate(character) && i + 1 < units.size() && isLowSurrogate(units[i + 1]))
            character = 0x10000 + ((character & 0x3FF) << 10) + (units[++i] & 0x3FF);
        // A lone half arrives here unchanged, and append() writes `unreadable` for it.
        append(text, character);
    }
    return text;
}

}  // namespace Utf
