#pragma once

#include "Classes/common/popups/SPopupLayer.h"

/// Says that an inventory is full, and asks whether to go there.
class InventoryVolumeWarningPopupLayer : public SPopupLayer {
public:
    enum class Type : int { Armies = 0, Equipment = 1 };

    static RefPtr<InventoryVolumeWarningPopupLayer> createWithType(Type type, Callback<void(bool goes)> answer);
};
