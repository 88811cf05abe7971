/*
 * Chooses picture names for a village's surroundings. The constructor reduces age and civilisation
 * to a region and a ground number, and the other methods only format these into names.
 */
#include "Classes/village/map/Landscape.h"

#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/TableIds.h"
#include "engine/data/Format.h"

static int regionOf(int civil) { return civil == Civil::America ? 1 : civil == Civil::Asia ? 3 : 2; }

// The members depend on their order of declaration: region_ reads age_ and civil_, ground_ reads
// region_. For Asia in age 3 the ground is 3 + 9 - 6 = 6.
Landscape::Landscape(const CGlobalData& village)
    : age_(village.age),
      civil_(village.civil),
      gate_(village.GetWallLevelToImage(village.GetWallLevel())),
      region_(age_ <= 1 ? 0 : regionOf(civil_)),
      ground_(age_ < 3 ? region_ : region_ + 3 * age_ - 6) {}

std::string Landscape::ground() const { return formatted("map%02d_ground.png", ground_); }
std::string Landscape::brokenGround() const { return formatted("map%02d_ground_broken.png", ground_); }
std::string Landscape::wall() const { return formatted("map%02d_wall.png", ground_); }
std::string Landscape::gate() const { return formatted("UI_Wall_%02d.png", gate_); }
std::string Landscape::life() const { return formatted("map%02d_ani", age_ < 3 ? 0 : ground_); }

std::string Landscape::sky() const {
    // Goes by civilisation alone, so unlike the hills it is the same in the first age.
    return formatted("map%02d_sky.png", regionOf(civil_) == 2 ? 0 : regionOf(civil_));
}
std::string Landscape::hills() const { return formatted("map%02d_03.png", region_); }
std::string Landscape::clouds() const { return formatted("map%02d_04.png", region_); }
std::string Landscape::groundBack() const {
    return formatted("map%02d_ground_back.png", civil_ == Civil::America && age_ >= 4 ? 7 : region_);
}
