/*
 * Turns UTF-8 text into characters with widths and fills lines with them, one line after the
 * other. append() can be called for several runs with different fonts, and callers may put items
 * of their own in between. set() then looks at characters and widths alone, so a line can span
 * runs. Its lines are index ranges into the caller's items, so they mean something only as long as
 * those items stay as they are.
 */
#include "engine/text/Lines.h"

#include <algorithm>

#include "engine/data/Utf.h"
#include "engine/text/FontFace.h"

namespace Lines {

namespace {

struct Range {
    char32_t first, last;
};

bool isIn(std::span<const Range> ranges, char32_t character) {
    return std::ranges::any_of(ranges, [=](Range r) { return character >= r.first && character <= r.last; });
}

/// Chinese and Japanese are written without spaces and may be broken between any two characters.
bool standsAlone(char32_t character) {
    constexpr Range ranges[] = {{0x2E80, 0x30FF}, {0x3100, 0x312F}, {0x31A0, 0x9FFF},  {0xF900, 0xFAFF},
                                {0xFF01, 0xFF9F}, {0xFFFC, 0xFFFC}, {0x20000, 0x3FFFF}};
    return character >= 0x2E80 && isIn(ranges, character);
}

bool mayBreak(char32_t before, char32_t after) {
    // Of several spaces the last is the one behind which a line may break, so a new line does not
    // begin with a space left over from the wrap.
    if (after == ' ') return false;
    if (before == ' ') return true;
    if (!standsAlone(before) && !standsAlone(after)) return false;
    constexpr std::u32string_view neverFirst = U"、。，．・：；？！ー”’）］｝〉》」』】〕…,.:;?!)]}%";
    constexpr std::u32string_view neverLast = U"“‘（［｛〈《「『【〔([{";
    return neverFirst.find(after) == neverFirst.npos && neverLast.find(before) == neverLast.npos;
}

/// Controls, directions and variants.
bool isInvisible(char32_t c) {
    if (c >= ' ' && c < 0x7F) return false;
    constexpr Range ranges[] = {{0, 31},          {0x7F, 0x9F},     {0xAD, 0xAD},
                                {0x200B, 0x200F}, {0x2028, 0x202E}, {0x2060, 0x206F},
                                {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xE0000, 0xE0FFF}};
    return isIn(ranges, c);
}

// The width is summed after the trailing spaces are gone, so they do not shift a centred or
// right-aligned line. Lines that end at a line feed or at the end keep theirs.
Line lineOf(std::span<const Item> items, size_t first, size_t end, bool wrapped) {
    while (wrapped && end > first && items[end - 1].character == ' ') --end;
    float width = 0;
    for (const Item& item : items.subspan(first, end - first)) width += item.width;
    return {first, end - first, width};
}

}  // namespace

bool canShow(char32_t character, FontFace& face) {
    return character != Utf::unreadable && !isInvisible(character) && face.has(character);
}

void append(std::vector<Item>& items, std::string_view text, FontFace& face, float fontSize, float letterSpacing) {
    items.reserve(items.size() + text.size());
    while (!text.empty()) {
        char32_t character = Utf::next(text);
        if (character == '\t') character = ' ';
        if (character == '\n')
            items.push_back({character, 0});
        else if (!isInvisible(character))
            items.push_back({character, face.advance(character, fontSize) + letterSpacing});
    }
}

std::vector<Line> set(std::span<const Item> items, float width, Break breaks) {
    std::vector<Line> lines;
    size_t first = 0;
    for (;;) {
        float used = 0;
        size_t wordStart = first;
        bool full = false;
        size_t i = first;
        for (; i < items.size() && items[i].character != '\n'; ++i) {
            if (i > first && (breaks == Break::Anywhere || mayBreak(items[i - 1].character, items[i].character)))
                wordStart = i;
            used += items[i].width;
            full = width > 0 && used > width && items[i].character != ' ';
            if (!full) continue;
            // The word began the line, so it is cut before the character that is too much: with
            // width 25 and characters of 10 the third makes 30, and the line keeps two. i > first
            // leaves at least one character on a line, however narrow, or the loop would never
            // move on.
            if (wordStart == first && breaks == Break::LongWords && i > first) wordStart = i;
            if (wordStart > first) break;
        }
        if (full && wordStart > first) {
            lines.push_back(lineOf(items, first, wordStart, true));
            first = wordStart;
            continue;
        }
        // "a" with a line feed behind it gives two lines, the second empty with first = 2, one
        // past the items. No items at all give one empty line.
        lines.push_back(lineOf(items, first, i, false));
        if (i == items.size()) return lines;
        first = i + 1;
    }
}

}  // namespace Lines
