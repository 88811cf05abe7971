#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <vector>

class AllTouchesListener;
class CObjectManager;
class CUnitManager;
class Touch;
class Value;
class VillagerCarrier;
class kelMorWorldLayer;

/// What fingers on the village map mean: a drag scrolls it, two fingers or the mouse wheel zoom it, a tap selects a
/// building, and a long press lifts a building or a villager. While a tutorial runs they mean nothing.
class MapGestures : public Ref {
public:
    explicit MapGestures(kelMorWorldLayer* map);
    ~MapGestures() override;
    /// For a map that has been built anew.
    void restart();

    bool isEnabled() const;
    void setEnabled(bool enabled);
    /// Forgets the fingers, and lets go of what they hold.
    void cancel();
    CUnitManager* heldVillager() const;

private:
    using Touches = std::vector<Touch*>;
    struct Finger {
        int id;
        Vec2 place;
    };

    bool isHeard();
    Finger* fingerOf(const Touch& touch);
    void began(const Touches& touches);
    void moved(const Touches& touches);
    void ended(const Touches& touches);

    void press(Vec2 finger);
    void unpress();
    void drag(Vec2 finger);
    void pinch();
    void turnWheel(const Value& notches);
    void doTouchPressed();
    void release(Vec2 finger);

    void checkTouch(Vec2 finger);
    void tapBuilding(CObjectManager* building, Vec2 finger);
    void tapRisingBuilding(const CObjectManager& building);
    void tapOrnament(CObjectManager* building);
    bool togglePanel();
    void tapGate(Vec2 finger);

    CObjectManager* selectBuildingAt(Vec2 finger);
    CUnitManager* isTouchUnit(Vec2 finger);
    bool isTouchWall(Vec2 finger);

    WeakPtr<kelMorWorldLayer> map_;
    WeakPtr<AllTouchesListener> listener_;
    RefPtr<VillagerCarrier> carrier_;

    std::vector<Finger> fingers_;
    Vec2 lastPoint_;  // of the one finger, or between the two
    Vec2 firstCell_;  // a finger that stays within a cell's size has not moved
    float pinchDistance_ = 0;
    WeakPtr<CObjectManager> pressed_;
    bool moved_ = false;
    bool dragsBuilding_ = false;
};
