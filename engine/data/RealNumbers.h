#pragma once

#include <charconv>
#include <string_view>

/// Reads the number that a text begins with as `std::strtof` and `std::strtod` do, but takes only what
/// `std::from_chars` takes, and answers as it does.
std::from_chars_result readRealByCLibrary(std::string_view text, float& number);
std::from_chars_result readRealByCLibrary(std::string_view text, double& number);

/// `std::from_chars` for numbers with a fraction, which the C++ library of phones has only for whole ones.
template <class Real>
std::from_chars_result readReal(std::string_view text, Real& number) {
#ifdef __cpp_lib_to_chars
    return std::from_chars(text.data(), text.data() + text.size(), number);
#else
    return readRealByCLibrary(text, number);
#endif
}
