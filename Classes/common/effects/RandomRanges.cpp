/*
 * Picks random values for effects, evenly between two bounds or in steps around a centre.
 */
#include "Classes/common/effects/RandomRanges.h"

#include "engine/base/Random.h"

float fgRangeRand(float min, float max) { return min + (max - min) * Random::fraction(); }

float randf(float centre, float spread) {
    constexpr int stepsInOne = 10'000;
    int steps = static_cast<int>((spread + spread) * stepsInOne);
    // A spread below 0.00005 leaves no whole step, and the remainder by zero below would be
    // undefined.
    if (steps == 0) return centre;
    return static_cast<float>(static_cast<double>(Random::next() % steps) / stepsInOne - spread) + centre;
}
