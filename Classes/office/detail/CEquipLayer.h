#pragma once

#include "engine/scene/Layer.h"

namespace DetailLayer {

/// The equipment of the army whose details are shown.
class CEquipLayer : public Layer {
public:
    void closeItemEnchant();
    void closeItemCompose();
    void closeItemEquip();
};

}  // namespace DetailLayer
