#pragma once

#include "Classes/common/popups/BrownAlertPopupLayer.h"

class CArmyData;
class CEquipItem;

/// All about one piece of equipment, and what can be done with it.
class EquipItemDetailPopupLayer : public BrownAlertPopupLayer {
public:
    enum class ViewType : int { Everything = 0, WithoutLock = 1, Received = 2, OnlyLook = 3 };

    static RefPtr<EquipItemDetailPopupLayer> create(CEquipItem* item, ViewType type, bool isArmyEquip = false,
                                                    CArmyData* army = nullptr);
};
