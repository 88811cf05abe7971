/*
 * Picks a hero's attack style by id and walks the step counter through its rounds.
 */
#include "Classes/battle/units/HeroStyles.h"

#include <iterator>

const HeroStyle& styleOfHero(int heroId) {
    constexpr int none = HeroStyle::none, last = HeroStyle::last;
    // By id; the first is for an unknown one.
    static constexpr HeroStyle styles[] = {
        {},
        {4, 6, 6, 3, 3.5f},
        {none, none, last, none, 2.0f},
        {5, 7, 4, 7, 1.4f},
        {4, 6, 6, 3, 8.0f},
        {4, 6, 6, 3, 8.4f},
        {5, 7, 7, 4, 8.0f},
        {3, 5, 5, 2, 2.1f},
        {4, 5, 5, 3, 3.1f},
        {none, none, last, none, 3.2f},
    };
    // Ids 1 to 9 have their own entry; 0, negatives and 10 upwards fall back to the first.
    return styles[heroId > 0 && heroId < std::ssize(styles) ? heroId : 0];
}

// With a near round of 5 to 7, step 4 returns to 0 and 7 to 5; only a single round uses
// `stepCount`.
int HeroStyle::stepAfter(int step, int stepCount) const {
    if (firstNearStep == none) return step + 1 < stepCount ? step + 1 : 0;
    if (step == firstNearStep - 1) return 0;
    if (step == lastNearStep) return firstNearStep;
    return step < lastNearStep ? step + 1 : step;
}

int HeroStyle::stepIn(bool nearRound, int step) const {
    if (firstNearStep == none) return step;
    if (nearRound) return step >= firstNearStep && step <= lastNearStep ? step : firstNearStep;
    return step < firstNearStep ? step : 0;
}
