#pragma once

#include "engine/scene/Layer.h"

class BuildingPlacement;
class CGlobalData;
class CObjectManager;
class CUnitManager;
class MapGestures;
class Sprite;

/// What lies above the buildings and villagers of the map, whose z goes by their places.
namespace MapZ {
enum : int { HeldVillager = 2000, InHand = 5000, Gate = 5001, Wall = 5002, Menu = 5003, Titles = 5004 };
}

/// The tint of what a finger is on.
inline constexpr Color3 pressedGray{166, 166, 166};

/// The village map: the ground with its wall, the buildings and the villagers. The player drags and zooms it.
class kelMorWorldLayer : public Layer {
public:
    /// Of a village that the player visits, or of his own.
    static RefPtr<kelMorWorldLayer> create(CGlobalData* game = nullptr);
    kelMorWorldLayer();
    ~kelMorWorldLayer() override;
    CGlobalData& game() const { return *game_; }

    // ---- Building it, in this order; again for a new age (kelMorWorldLayer.cpp)

    /// The ground, the wall and the merchant.
    void initGameData();
    /// Tiles and buildings; those that the tables don't know are dropped.
    void loadGetData();
    /// Villagers, and what the buildings mean for the game state.
    void initGetData();

    /// The castle gate, and its plate with the wall's level.
    WeakPtr<Sprite> gate;
    void drawGateTitle();

    // ---- Buildings and villagers

    BuildingPlacement& placement() const { return *placement_; }
    /// Where a building stands when it is on a cell.
    static Vec2 snappedPosition(const CObjectManager& building, Vec2 cell);
    /// Its z where it stands now; for a tile, that of its layer.
    static int depthOf(const CObjectManager& building);
    /// Enters it into the game state's lists of its kind.
    void sortIn(CObjectManager* building);
    void Add_UNIT(CUnitManager* villager);
    /// Opens the places of the attack team that the army office's level allows, and answers the new ones, from 0.
    std::vector<int> openArmySlots();
    /// The first gold mine and the first treasury have a guide, once. True when that begins instead of what was asked.
    bool startGuide(CObjectManager* building);
    /// After a visit: the grid is the same for all villages, and gets this one's buildings again.
    void restoreMapData();

    // ---- Every frame

    void sortWorld(float seconds);
    void updateWorld();

    // ---- Zoom and scrolling (kelMorWorldLayer.Camera.cpp)

    /// Its scale, once a movement of the camera has ended.
    float zoom() const { return zoom_; }
    void setZoom(float zoom);
    static constexpr float usualZoom = 0.85f;
    Vec2 screenToMap(Vec2 point) const;
    Vec2 mapToScreen(Vec2 place) const;

    enum class Zoom { Keep, Wide };
    /// Brings a cell to the middle of the screen.
    void MoveFouces(Vec2 cell, Zoom zoom, float seconds);
    /// Swoops down on the village.
    void doActMoveEndWar();

    /// It may be pulled beyond its upper edge, and comes back when it settles.
    void dragBy(Vec2 step);
    void scrollBy(Vec2 step);
    /// Around the middle of the screen, by how the distance of two fingers has changed.
    void ZoomBackGround(float distance, float previousDistance);
    /// Lets it glide to rest within its limits.
    void RevisionBackGround();

    // ---- Touches

    bool getTouch() const;
    void setTouch(bool enabled);
    /// Forgets the fingers that are on it.
    void initWorldTouch();
    /// The building at a point of the screen, or none.
    CObjectManager* isTouchBuilding(Vec2 finger) const;

    // ---- After a lost defence (kelMorWorldLayer.Fire.cpp)

    /// While the village burns, its timers rest and taps do nothing.
    void SetFireEffect(bool burning);
    bool isBurnt() const { return burnt_; }
    static constexpr int groundTag = 2;
    static constexpr int recoveryButtonTag = 505;

private:
    bool initWorldData(CGlobalData* game);
    void initBackGround();
    void sendBackToWork(CUnitManager* villager);
    void checkAttack();
    void updateStorage();
    void doCheckObject(CObjectManager* building);

    Vec2 middleOfLimits() const;
    Vec2 fling() const;

    void drawBrokenGround();
    void RecoveryMap(Node* button);
    void removeBrokenMap();

    WeakPtr<CGlobalData> game_;
    RefPtr<BuildingPlacement> placement_;
    RefPtr<MapGestures> gestures_;

    float zoom_ = 1;
    Vec2 lastDragStep_;
    float sinceDrag_ = 0;  // seconds
    bool burnt_ = false;
};
