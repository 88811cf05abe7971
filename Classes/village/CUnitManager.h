#pragma once

#include "Classes/data/records/PlainRecords.h"
#include "engine/draw/Sprite.h"

/// A villager on the village map. The game state owns him.
class CUnitManager : public Sprite {
public:
    explicit CUnitManager(const POPULATION_INFO& record);

    POPULATION_INFO record;
    Vec2 cell;  // of the village's grid, where he is now

    bool isWorking() const { return working_; }
    /// By position in the game state's list; -1 for none.
    int buildingIndex() const { return buildingIndex_; }
    /// Sends him to a building, by its position in the game state's list.
    void SetWork(int buildingIndex);
    void releaseFromWork();

    /// The worker event's box that he carries about.
    bool hasRandomBox = false;
    void setRandomBox();
    void removeRandomBox();

    int64_t listKey() const { return record.villagerKey; }

private:
    void StartMove();
    void drawRandomBox();

    int buildingIndex_ = -1;
    bool working_ = false;
};
