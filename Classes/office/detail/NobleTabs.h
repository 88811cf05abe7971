#pragma once

#include "Classes/office/detail/LayoutLayer.h"

class CArmyData;

// The two tabs that only nobles have.

namespace DetailLayer {

/// Its first four skills. The last two may have to be earned.
class CSkillLayer : public LayoutLayer {
public:
    CSkillLayer();
    void resetState(const CArmyData* army);
};

class CStoryLayer : public LayoutLayer {
public:
    CStoryLayer();
    void resetState(const CArmyData* army);
};

}  // namespace DetailLayer
