#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

class FontFace;

/// Setting characters into lines, for labels and rich texts alike.
namespace Lines {

/// Stands for a picture or another node between characters.
inline constexpr char32_t object = 0xFFFC;

/// False for what no font has, for what only joins or varies other characters, and for what is left of a broken text.
bool canShow(char32_t character, FontFace& face);

struct Item {
    char32_t character;
    float width;
};

/// The characters of a text with their widths. Those that no font shows, like controls, are left out.
void append(std::vector<Item>& items, std::string_view text, FontFace& face, float fontSize, float letterSpacing = 0);

struct Line {
    size_t first = 0;
    size_t count = 0;  // without the spaces at which it was wrapped
    float width = 0;
};

enum class Break : uint8_t {
    Words,      // a word longer than the line sticks out
    LongWords,  // such a word goes on in the next line
    Anywhere,
};

/// A new line after each line feed, and where the width is used up; 0 is no limit.
std::vector<Line> set(std::span<const Item> items, float width, Break breaks);

}  // namespace Lines
