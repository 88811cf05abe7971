#pragma once

#include "Classes/common/drawing/Place.h"
#include "Classes/data/tables/CardValues.h"

// What the pop-ups tell of a hero.

namespace Office {

/// One of the three values that have a gauge.
struct HeroStat {
    std::string_view titleKey;
    int HeroValues::*value;
    int fullGauge;
    int guildSkill;  // that raises it

    /// What the player's guild adds to it; 0 without one.
    int guildBonus(const HeroValues& hero) const;
};
inline constexpr HeroStat heroStats[] = {
    {"CFriendTableView_007", &HeroValues::attack, 6'100, 2},
    {"kelMorCivilScene_002", &HeroValues::hp, 420'000, 1},
    {"CFriendTableView_008", &HeroValues::armor, 4'800, 3},
};

/// The large sign of a civilisation, as it stands behind its heroes.
void drawCivilSign(Node* parent, int civil, Coordinate x, Coordinate y);

}  // namespace Office
