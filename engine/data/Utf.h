#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

/// UTF-8 texts, which come from players, servers and language files and may be broken anywhere: a byte that
/// belongs to no character counts as one, and is read as `unreadable`.
namespace Utf {

inline constexpr char32_t unreadable = 0xFFFD;

/// Takes the first character off the text. The text must not be empty.
char32_t next(std::string_view& text);
void append(std::string& text, char32_t character);

/// Length in characters.
int length(std::string_view text);
/// At most so many characters from the start.
std::string_view firstCharacters(std::string_view text, int count);
/// As many whole characters as fit into so many bytes.
std::string_view fitting(std::string_view text, size_t bytes);

/// To and from UTF-16. Half a surrogate pair, left by a cut, becomes `unreadable`.
std::u16string toUtf16(std::string_view text);
std::string fromUtf16(std::u16string_view text);

}  // namespace Utf
