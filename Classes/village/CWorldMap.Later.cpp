/*
 * Shares one grid through `Singleton`; both position queries return what `notBuiltYet` gives for a
 * `Vec2`.
 */
#include "Classes/village/CWorldMap.h"

#include "Classes/common/Later.h"
#include "Classes/common/Singleton.h"

CWorldMap* CWorldMap::getInstance() { return Singleton<CWorldMap>::get(); }
Vec2 CWorldMap::GetBuildingPos(Vec2, bool, int) const { return notBuiltYet<Vec2>(); }
Vec2 CWorldMap::GetMapToPOS(Vec2) const { return notBuiltYet<Vec2>(); }
