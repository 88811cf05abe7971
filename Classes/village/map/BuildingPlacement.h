#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <optional>

class CObjectManager;
class Menu;
class MenuItemSprite;
class Node;
class Sprite;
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

    /// What the three buttons below the building do.
    void Building_FLIP();
    void Building_OK();
    void Building_CANCEL();

    // ---- Selling (BuildingPlacement.Sale.cpp)

    /// Asks whether to sell the building that has been lifted.
    void Building_DELETE();
    void popupNO();

    // ---- For the map's touches. Places are points of the screen.

    /// From the moment it is taken up until it is put down.
    bool isPlacing() const { return placing_; }
    /// A new one stays in hand until the server has given it its key.
    CObjectManager* building() const { return building_; }
    void SetMoveBuilding(Vec2 finger);
    void SetMoveBuildingEnd(Vec2 finger);
    /// Its buttons, which the map keeps at their size whatever the zoom.
    Menu* menu() const { return menu_; }

private:
    /// Where a building that is moved has stood.
    struct Home {
        Vec2 cell;
        bool mirrored;
    };

    void initBuildMenu();
    bool ADD_OBJECT(int objectId);
    void BuildingSTART();
    void BuildingEND();

    bool canBeHandled() const { return placing_ && !waiting_ && building_; }
    bool isFree() const;
    /// Colours the building, its outline and the OK button.
    void showWhetherFree(bool free, Node* outlined);
    void placeMenu(float below);
    void dropOn(Vec2 cell);
    void putDown();

    bool isRowPiece() const;
    void askToBuild();
    void didBuild(int result, int villager);
    void offerNextPiece();
    /// Off the map, its grid and all lists.
    void removeFromVillage(CObjectManager* building);

    int refund() const;
    void drawSalePopup();
    void Building_Remove();

    WeakPtr<kelMorWorldLayer> map_;
    WeakPtr<Menu> menu_;
    WeakPtr<MenuItemSprite> okButton_;
    WeakPtr<Sprite> ghost_;  // on the cell where the building would come down

    WeakPtr<CObjectManager> building_;
    std::optional<Home> home_;       // none for a new one
    std::optional<Vec2> lastPiece_;  // of a row
    bool placing_ = false;
    bool waiting_ = false;  // for the server
};
