#pragma once

#include "engine/scene/Layer.h"

class CArmyData;

namespace DetailLayer {

/// All about an army card that the player has drawn or is promised.
class CGachaArmyInfoLayer : public Layer {
public:
    static RefPtr<CGachaArmyInfoLayer> create();
    void resetState(CArmyData* army);
};

}  // namespace DetailLayer
