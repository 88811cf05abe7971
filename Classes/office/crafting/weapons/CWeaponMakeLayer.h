#pragma once

#include "Classes/office/crafting/weapons/WeaponPopup.h"

class CEquipItem;

namespace WeaponLayer {

/// One of a hero's own weapons and what it takes to make it: gold, two resource items and a base item.
class CWeaponMakeLayer : public WeaponPopup {
public:
    /// With a row of the weapon table.
    static RefPtr<CWeaponMakeLayer> create(const Value& weaponInfo, int heroId);
    CWeaponMakeLayer();
    ~CWeaponMakeLayer() override;
    bool initWithWeapon(const Value& weaponInfo, int heroId);

    void setEquipInfo(CEquipItem* baseItem);

private:
    void drawFacts(int heroId);
    void updateState();

    void didTouchWeaponButton();
    void didTouchListButton();
    void didTouchSelectButton();
    void didTouchMakeButton();
    void make();
    void showMaking();

    Value weaponInfo_;
    RefPtr<CEquipItem> baseItem_;
};

}  // namespace WeaponLayer
