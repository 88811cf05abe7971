#pragma once

#include "Classes/data/records/PlainRecords.h"
#include "engine/draw/Sprite.h"

/// A building, a decoration or a ground tile of the village map. The game state owns it.
class CObjectManager : public Sprite {
public:
    explicit CObjectManager(const OBJECT_INFO& record);

    /// What the server knows of it; its state and level here are brought up to date by `currentRecord`.
    OBJECT_INFO record;
    OBJECT_INFO currentRecord() const;
    /// Its row of the object table; empty until the map has set it up.
    Value staticData;

    int objectId() const { return record.objectId; }
    ObjectState objState = ObjectState::Idle;
    int enchantLevel = 0;
    int workerIndex = -1;  // in the game state's list of villagers
    bool isServerData = false;
    Vec2 mapCell;
    bool isMirrored() const { return record.direction != 0; }
    int footprint = 0;

    /// The level that counts: while it is built or upgraded, the one before.
    int getOBJ_Level() const;
    void setOBJ_Level(int level);
    /// What the player's or another's building of a level allows.
    int getOBJ_ArmyCost(int level) const;
    int getOBJ_HeroLeaderShip(int level) const;

    void setOBJ_WORKERID(int villagerIndex);
    void SetOBJINFO_DeliveryID(int64_t villagerKey);

    /// It is being built or upgraded.
    bool isRising() const;
    /// What finishing its timer now costs in cash.
    int getFinishPrice() const;
    /// Finishes the work on it now: for nothing, or for cash.
    void EndBuild(int cashPrice);
    void EndEventNow();

    int64_t listKey() const { return record.objectKey; }

private:
    int level_ = 0;
};
