/*
 * Every number comes from the one hidden state of `lrand48`, so `seed` restarts the sequence that
 * `next`, `below` and `fraction` consume in turn.
 */
#include "engine/base/Random.h"

#include <algorithm>

namespace Random {

int32_t next() { return static_cast<int32_t>(lrand48()); }

int32_t below(int32_t count) { return count < 1 ? 0 : next() % count; }

float fraction() {
    // The highest draws round up to 1.
    constexpr float largestBelowOne = 0x1.fffffep-1f;
    return std::min(static_cast<float>(next()) * 0x1p-31f, largestBelowOne);
}

void seed(int64_t seed) { srand48(seed); }

}  // namespace Random
