#pragma once

#include "engine/scene/Layer.h"

class CHeroFormationInfo;

namespace FormationLayer {

/// How the defending hero behaves: the plunder time, the wall, and where he stands.
class CHeroFormationLayer : public Layer {
public:
    static RefPtr<CHeroFormationLayer> create(CHeroFormationInfo* formation);
};

}  // namespace FormationLayer
