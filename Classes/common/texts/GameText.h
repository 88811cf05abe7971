#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Small helpers for texts.

/// The pieces between separators, any of the given characters. Empty pieces are left out.
std::vector<std::string> StringSplit(std::string_view text, std::string_view separators);
std::string StringReplace(std::string_view text, std::string_view search, std::string_view replacement);

/// The digits of a text alone.
std::string str_isDigit(std::string_view text);
/// The number that all digits of a text form: 123 for "1.2.3 beta". A sign counts as little as a letter.
int64_t getStringToNumber(std::string_view text);

/// How wide a text is, with two columns for every letter outside ASCII.
int UTF8Len(std::string_view text);

bool isHangulSyllables(char16_t unit);
/// Letters that are only parts of a syllable.
bool isHangulJamo(char16_t unit);
bool isHangulCompatibilityJamo(char16_t unit);
bool isHangul(char16_t unit);
/// Symbols that a name must not hold.
bool checkExtString(char16_t unit);
/// Whether a name may be used: without symbols and unfinished syllables.
bool checkUseHangle(std::string_view name);
