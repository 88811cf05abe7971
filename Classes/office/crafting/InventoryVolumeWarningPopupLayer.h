#pragma once

#include "Classes/common/popups/BrownAlertPopupLayer.h"

/// Says that an inventory is full, and asks whether to go there.
class InventoryVolumeWarningPopupLayer : public BrownAlertPopupLayer {
public:
    enum class Type : int { Armies = 0, Equipment = 1 };

    static RefPtr<InventoryVolumeWarningPopupLayer> createWithType(Type type, Callback<void(bool goes)> answer);
    bool initWithType(Type type, Callback<void(bool goes)> answer);

    void didTouchCancelButton() override { finish(false); }

private:
    void finish(bool goes);

    Callback<void(bool goes)> answer_;
};
