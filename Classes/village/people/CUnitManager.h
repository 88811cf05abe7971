#pragma once

#include "Classes/data/records/PlainRecords.h"
#include "Classes/village/people/Walker.h"

class CObjectManager;

/// A villager on the village map. The game state owns him. Idle, he strolls about; with work, he runs to his building
/// and is hidden inside it.
class CUnitManager : public Walker {
public:
    explicit CUnitManager(const POPULATION_INFO& record);

    POPULATION_INFO record;
    int64_t listKey() const { return record.villagerKey; }

    /// Gives him the look of the village's age, and lets him walk.
    void SetUNIT();

    /// For `CGlobalData::SetObjToWorker`, which tells the building too. Work without a building is done outside the
    /// village.
    void SetWork(CObjectManager* building);
    /// He is at work, and not to be seen, until he is released.
    void leaveVillage();
    void releaseFromWork();
    bool isWorking() const { return working_; }
    CObjectManager* workplace() const { return workplace_; }
    /// The bubble that tells of his work; only while he has some.
    void SetTailVisible(bool visible);

    enum class Ani : int { Walk = 0, WalkStruggling = 3, Struggle = 4 };
    void changeAni(Ani ani);

    /// The worker event's box that he carries about (CUnitManager.Box.cpp).
    bool hasRandomBox = false;
    void setRandomBox();
    void removeRandomBox();

private:
    Vec2 GetMoveTarget() override;
    bool arrive() override;
    bool isRunningThere() const override { return working_; }
    Vec2 workSpot() const;
    void goInside();
    void SetAnimation();

    void drawRandomBox();
    void getRandomBox();

    WeakPtr<CObjectManager> workplace_;
    WeakPtr<Sprite> tail_;
    bool working_ = false;
};
