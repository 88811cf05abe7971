#pragma once

#include "Classes/office/crafting/weapons/WeaponPopup.h"

namespace WeaponLayer {

/// Tells what base item a weapon needs.
class CWeaponDetailLayer : public WeaponPopup {
public:
    static RefPtr<CWeaponDetailLayer> create(const Value& weaponInfo);
    bool initWithWeapon(const Value& weaponInfo);
};

}  // namespace WeaponLayer
