#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

class CObjectManager;
class CUnitManager;
class Sprite;
class kelMorWorldLayer;

/// The villager whom the player carries over the map, and the UFO that brings him back when he is thrown out of the
/// village. Places are points of the screen.
class VillagerCarrier : public Ref {
public:
    explicit VillagerCarrier(kelMorWorldLayer* map);

    /// The finger is on him; he walks on until he is picked up.
    void take(CUnitManager* villager);
    void pickUp();
    /// Near the edges of the screen the map scrolls on.
    void carryTo(Vec2 finger);
    /// On a mystery building that has nothing to do, he asks for a ritual.
    void SetMoveEndUNIT(Vec2 finger);
    /// Puts him down where he is, if anybody is held.
    void letGo();

    CUnitManager* held() const { return held_; }
    CUnitManager* flying() const { return flying_; }

private:
    void SetMoveUNIT();
    void isUnitMove();
    void doMoveUnit();
    void highlight(CObjectManager* building);
    CUnitManager* endHolding();

    void SetDropUNIT(CUnitManager* villager);
    void FlyFinished();
    void UFOReachEnd();
    void dropCoin(Vec2 place);
    void UFOFinished();

    WeakPtr<kelMorWorldLayer> map_;
    WeakPtr<CUnitManager> held_;
    bool isPickedUp_ = false;
    Vec2 finger_;
    Vec2 scrollStep_;
    WeakPtr<CObjectManager> dropTarget_;

    WeakPtr<Sprite> ufo_;
    WeakPtr<CUnitManager> flying_;
};
