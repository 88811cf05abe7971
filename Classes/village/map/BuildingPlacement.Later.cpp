/*
 * Defines steps of BuildingPlacement, each as a bare call to notBuiltYet that leaves its arguments
 * unused. SetMoveBuild has to return a bool and so passes on the result of notBuiltYet<bool>.
 */
#include "Classes/village/map/BuildingPlacement.h"

#include "Classes/common/Later.h"

void BuildingPlacement::SetReadyBuilding(int) { notBuiltYet(); }
bool BuildingPlacement::SetMoveBuild() { return notBuiltYet<bool>(); }
void BuildingPlacement::Building_DELETE() { notBuiltYet(); }
void BuildingPlacement::popupNO() { notBuiltYet(); }
void BuildingPlacement::Building_FLIP() { notBuiltYet(); }
void BuildingPlacement::Building_OK() { notBuiltYet(); }
void BuildingPlacement::Building_CANCEL() { notBuiltYet(); }
void BuildingPlacement::SetMoveBuilding(Vec2) { notBuiltYet(); }
void BuildingPlacement::SetMoveBuildingEnd(Vec2) { notBuiltYet(); }
