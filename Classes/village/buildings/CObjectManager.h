#pragma once

#include "Classes/data/records/PlainRecords.h"
#include "engine/draw/Sprite.h"

enum class Completion : int;

/// A building, a decoration or a ground tile of the village map. The game state owns it; the map sets it up, gives it
/// its place and lets it look at its timers in every frame.
class CObjectManager : public Sprite {
public:
    explicit CObjectManager(const OBJECT_INFO& record);

    /// What the server knows of it; its state and level here are brought up to date by `currentRecord`.
    OBJECT_INFO record;
    OBJECT_INFO currentRecord() const;
    int objectId() const { return record.objectId; }
    int64_t listKey() const { return record.objectKey; }
    ObjectState objState = ObjectState::Idle;
    int enchantLevel = 0;
    bool isServerData = false;
    bool isTapLocked = false;

    // ---- Data and picture (CObjectManager.cpp)

    /// Takes its row of the object table and shows its picture. False when the table doesn't know it.
    bool SetOBJECT();
    /// Draws what its state asks for.
    void SetOBJECT_STATUS();

    /// Its row of the object table, and what every frame asks of it; all empty until `SetOBJECT`.
    Value staticData;
    int footprint = 0;       // see `CWorldMap`
    int drawLayer = 0;       // the z of a ground tile; 0 for all that stands on the ground
    int product = 0;         // a `Resource`; 0 for none
    bool isMystery = false;  // rituals are held in it

    Vec2 mapCell;
    bool isMirrored() const { return record.direction != 0; }
    void SetFlipX(bool mirrored);
    /// These reach its moving parts too. The first also writes its cell into its record.
    void SetOpacity(uint8_t opacity);
    void SetColor(Color3 color);
    void StopAllActions();
    /// The outline of the cells that it takes, on itself or on another node that stands for it.
    void setAreaZone(Color4 border, Node* on = nullptr);
    void delAreaZone(Node* on = nullptr);

    /// The level that counts: while it is built or upgraded, the one before.
    int getOBJ_Level() const;
    void setOBJ_Level(int level);
    /// What the player's or another's building of a level allows.
    int getOBJ_ArmyCost(int level) const;
    int getOBJ_HeroLeaderShip(int level) const;
    /// The army office's army cost; for a mystery building the price of the ritual that is being started.
    int kindValue = 0;
    int getNeedRes() const;
    /// The player has just reached the level that opens it.
    bool isActiveNow() const;

    int workerIndex = -1;  // in the game state's list of villagers
    void setOBJ_WORKERID(int villagerIndex);
    void SetOBJINFO_DeliveryID(int64_t villagerKey);

    // ---- Construction and upgrade (CObjectManager.Construction.cpp)

    /// It is being built or upgraded.
    bool isRising() const { return objState == ObjectState::Constructing || objState == ObjectState::Upgrading; }
    /// What finishing its timer now costs in cash.
    int getFinishPrice() const;

    /// Pays for it, once the server has accepted its place.
    void StartBuild();
    void doUpgrade(int cost);
    void cancelUpgrade();
    /// In every frame while it rises.
    void doActConstructTimer();
    /// Ends the work on it, through the server where that has to confirm it.
    void EndBuild(Completion how, int cashPrice = 0);
    void CompleteBuild(Completion how);

    // ---- While nothing is built (CObjectManager.Idle.cpp)

    /// In every frame: name plate, badge, lock, and the offer to upgrade.
    void doCheckUpgrade();
    void goCheckUpgrade();

    // ---- Production and storage (CObjectManager.Production.cpp)

    /// Brings its store up to date; in every frame.
    void CompProductItem();
    void StopProduct();
    /// What its start button does.
    void CompleteEND();
    /// Collects, and answers how much.
    int MoveProduct();
    /// How full a storage looks, 0 to 3; in every frame.
    void SetSaveAni(int step);
    void doActionSaveing();

    // ---- Rituals (CObjectManager.Ritual.cpp)

    bool isRitualRunning() const { return workerIndex >= 0 || (record.helpKey != 0 && record.helpStarted == 1); }
    /// The balloon above it waits to be touched.
    bool hasRitualReward() const { return childByTag(rewardBalloonTag); }
    /// In every frame: the first without a ritual, the second with one.
    void doCheckMYS();
    void drawEventTime();
    void setOBJ_EVENT_Ready();
    void setOBJ_EVENT_ANI();
    /// Starts the ritual that a friend has helped with.
    void doMYSHelped();
    void RewardEvent(int cashPrice = 0);
    void EndEventNow();
    void CancelEvent(int refund);

private:
    static constexpr int rewardBalloonTag = 2115;

    int level_ = 0;
};
