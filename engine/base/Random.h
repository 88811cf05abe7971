#pragma once

#include <cstdint>

/// The one random generator of the process: the C library's 48-bit one. Rules of the game depend on the order
/// of draws, so draw exactly where the rule says.
namespace Random {

/// 0 to 2^31 - 1.
int32_t next();
/// 0 to count - 1; 0, and no draw, when count is below 1.
int32_t below(int32_t count);
/// 0 up to but not including 1.
float fraction();
void seed(int64_t seed);

/// One element of a list, each as likely as the others. The list must not be empty.
template <class List>
auto& pick(List& list) {
    return list[below(static_cast<int32_t>(list.size()))];
}

}  // namespace Random
