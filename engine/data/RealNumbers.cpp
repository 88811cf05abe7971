#include "engine/data/RealNumbers.h"

#include <cctype>
#include <cerrno>
#include <cmath>
#include <cstdlib>
#include <string>

namespace {

template <class Real>
std::from_chars_result readBy(Real (*function)(const char*, char**), std::string_view text, Real& number) {
    // An x would make it hexadecimal.
    const std::string copy(text.substr(0, text.find_first_of("xX")));
    char* end = nullptr;
    errno = 0;
    const Real result = function(copy.c_str(), &end);
    if (end == copy.c_str() || copy[0] == '+' || std::isspace(static_cast<unsigned char>(copy[0])))
        return {text.data(), std::errc::invalid_argument};

    const char* behind = text.data() + (end - copy.c_str());
    // The C library also warns of a number that is so small that it has lost digits.
    if (errno == ERANGE && (result == 0 || std::isinf(result))) return {behind, std::errc::result_out_of_range};
    number = result;
    return {behind, std::errc()};
}

}  // namespace

std::from_chars_result readRealByCLibrary(std::string_view text, float& number) {
    return readBy(std::strtof, text, number);
}

std::from_chars_result readRealByCLibrary(std::string_view text, double& number) {
    return readBy(std::strtod, text, number);
}
