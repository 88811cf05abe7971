#pragma once

#include "engine/scene/Layer.h"

namespace PVPLayer {

/// The four portals to the kinds of battle. Only that of the plunder is open.
class CModeSelectLayer : public Layer {
public:
    static RefPtr<CModeSelectLayer> create();
    bool init();
};

}  // namespace PVPLayer
