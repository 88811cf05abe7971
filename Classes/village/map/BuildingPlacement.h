#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

class CObjectManager;
class Menu;
class kelMorWorldLayer;

/// The building that the player holds in his hand: a new one to place, or one to move or to sell. It belongs to the
/// map, and is made anew whenever that is built.
class BuildingPlacement : public Ref {
public:
    explicit BuildingPlacement(kelMorWorldLayer* map);

    /// A new building, in the middle of the screen.
    void SetReadyBuilding(int objectId);
    /// Lifts the selected building. False when it can't be lifted now.
    bool SetMoveBuild();
    /// Asks whether to sell the building that has been lifted.
    void Building_DELETE();
    void popupNO();

    /// What the three buttons below the building do.
    void Building_FLIP();
    void Building_OK();
    void Building_CANCEL();

    // ---- For the map's touches. Places are points of the screen.

    /// From the moment it is taken up until it is put down.
    bool isPlacing() const { return placing_; }
    CObjectManager* building() const { return building_; }
    void SetMoveBuilding(Vec2 finger);
    void SetMoveBuildingEnd(Vec2 finger);
    /// Its buttons, which the map keeps at their size whatever the zoom.
    Menu* menu() const { return menu_; }

private:
    WeakPtr<kelMorWorldLayer> map_;
    WeakPtr<CObjectManager> building_;
    WeakPtr<Menu> menu_;
    bool placing_ = false;
};
