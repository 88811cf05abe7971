#pragma once

#include "Classes/common/texts/GameNumbers.h"
#include "engine/base/Random.h"

// The arithmetic of a fight, in percent.

inline bool rolls(int chance) { return Random::below(100) < chance; }

/// Nothing changes for 0 percent or less.
inline int64_t raisedBy(int64_t value, int percent) {
    return percent > 0 ? value + _sectioni64(value, percent) : value;
}
inline int64_t loweredBy(int64_t value, int percent) {
    return percent > 0 ? value - _sectioni64(value, percent) : value;
}
