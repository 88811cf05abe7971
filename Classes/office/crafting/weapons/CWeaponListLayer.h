#pragma once

#include "engine/scene/Layer.h"

class CEquipItem;

namespace WeaponLayer {

/// The three weapons that can be made for a hero, over the hero manager's list.
class CWeaponListLayer : public Layer {
public:
    static RefPtr<CWeaponListLayer> create(int heroId);
    bool initWithHero(int heroId);
    /// None while it isn't open.
    static CWeaponListLayer* current();

    void updateState(int heroId);
    void closeWeaponListLayer();
    /// After the effect: the player sees what he has got.
    void didFinishWeaponMake(CEquipItem* made);

private:
    bool onTouchBegan(Touch& touch) override;
    void didTouchWeaponButton(const Value& weapon);

    RefPtr<Node> root_;
    int heroId_ = 0;
};

}  // namespace WeaponLayer
