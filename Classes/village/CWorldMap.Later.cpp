#include "Classes/village/CWorldMap.h"

#include "Classes/common/Later.h"

CWorldMap* CWorldMap::getInstance() {
    static CWorldMap instance;
    return &instance;
}
Vec2 CWorldMap::GetBuildingPos(Vec2, bool, int) const { return notBuiltYet<Vec2>(); }
Vec2 CWorldMap::GetMapToPOS(Vec2) const { return notBuiltYet<Vec2>(); }
