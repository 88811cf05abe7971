#include "Classes/village/map/BuildingPlacement.h"

#include "Classes/village/map/kelMorWorldLayer.h"

BuildingPlacement::BuildingPlacement(kelMorWorldLayer* map) : map_(map) {}
