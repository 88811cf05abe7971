#pragma once

#include "Classes/data/tables/CardValues.h"

class CHeroData;

namespace Office {

/// What a hero's next level costs, and what the player lacks for it.
struct HeroStep : _HERO_ENCHANT_INFO {
    explicit HeroStep(const CHeroData& hero);

    int crestId;
    bool exists;  // not at the highest level
    bool lacksCrests;
    bool lacksGold;
};

}  // namespace Office
