#pragma once

#include "engine/scene/Layer.h"

/// The wandering merchant's goods. It closes itself.
class CSecretShopLayer : public Layer {
public:
    static RefPtr<CSecretShopLayer> create();
};
