#pragma once

#include "Classes/office/crafting/weapons/WeaponPopup.h"

namespace WeaponLayer {

/// All options that equipment can have, in two columns.
class CCustomizeListLayer : public WeaponPopup {
public:
    static RefPtr<CCustomizeListLayer> create();
    bool initWithOptions();
};

}  // namespace WeaponLayer
