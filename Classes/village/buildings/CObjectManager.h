#pragma once

#include "Classes/data/records/PlainRecords.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Menu.h"

class CGlobalData;
class CUnitManager;
enum class Completion : int;
enum class VillageStatus : int;
struct BuildingType;
struct CompletionReply;
struct RitualReply;

/// A building, a decoration or a ground tile of the village map. The game state owns it; the map sets it up, gives it
/// its place and lets it look at its timers in every frame.
class CObjectManager : public Sprite {
public:
    explicit CObjectManager(const OBJECT_INFO& record);

    /// What the server knows of it; its state and level here are brought up to date by `currentRecord`.
    OBJECT_INFO record;
    OBJECT_INFO currentRecord() const;
    int objectId() const { return record.objectId; }
    const BuildingType& type() const;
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
    int product = 0;         // a `Product`; 0 for none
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
    /// It waits for a higher level of the player.
    bool isLocked() const;
    /// This is the player's level that opens it.
    bool isActiveNow(int playerLevel) const;

    int workerIndex = -1;  // in the game state's list of villagers
    void setOBJ_WORKERID(int villagerIndex);
    void SetOBJINFO_DeliveryID(int64_t villagerKey);
    /// None without one.
    CUnitManager* worker() const;
    void releaseWorker();

    // ---- Construction and upgrade (CObjectManager.Construction.cpp)

    /// It is being built or upgraded.
    bool isRising() const { return objState == ObjectState::Constructing || objState == ObjectState::Upgrading; }
    /// Of the step from the level that counts to the next, in the currency of "upgradeResID".
    int upgradePrice() const;
    /// What finishing its timer now costs in cash.
    int getFinishPrice() const;

    /// Pays for it, once the server has accepted its place, and sends the selected villager there.
    void StartBuild();
    /// The cost is taken when the server has agreed.
    void doUpgrade(int cost);
    void cancelUpgrade();
    /// In every frame while it rises.
    void doActConstructTimer();
    /// Ends the work on it, through the server where that has to confirm it. The price of finishing early is the
    /// server's to take.
    void EndBuild(Completion how);
    void CompleteBuild(Completion how);

    // ---- While nothing is built (CObjectManager.Idle.cpp)

    /// In every frame: name plate, badge, lock, and the offer to upgrade.
    void doCheckUpgrade();
    void goCheckUpgrade();

    // ---- Production and storage (CObjectManager.Production.cpp)

    /// What it makes in a minute, and how much it holds.
    int productionSpeed() const;
    int storeCapacity() const;
    /// How much more of it the player can keep.
    int64_t roomForProduct() const;
    /// Brings its store up to date; in every frame.
    void CompProductItem();
    void StopProduct();
    /// What its start button does.
    void CompleteEND();
    /// Goes on at once when the player's storages have room for all that it holds, or else when he agrees to lose the
    /// rest. Whatever empties its store asks first.
    void askToEmpty(Callback<void(Node*)> goOn);
    /// Collects, and answers how much.
    int MoveProduct();
    /// For work that leaves its store empty: asks and collects before, and begins it when the server has agreed. Until
    /// then nothing can be touched.
    void collectBefore(Callback<void()> work);
    /// How full a storage looks, 0 to 3; in every frame.
    void SetSaveAni(int step);
    void doActionSaveing();

    // ---- Rituals (CObjectManager.Ritual.cpp)

    bool isRitualRunning() const { return workerIndex >= 0 || (record.helpKey != 0 && record.helpStarted == 1); }
    /// The balloon above it waits to be touched.
    bool hasRitualReward() const { return shown_.top == Top::RewardBalloon; }
    /// In every frame: the first without a ritual, the second with one.
    void doCheckMYS();
    void drawEventTime();
    void setOBJ_EVENT_Ready();
    void setOBJ_EVENT_ANI();
    /// Starts the ritual that a friend has helped with.
    void doMYSHelped();
    /// These three change nothing until the server has agreed. Its reply has the price or the refund in its totals.
    void RewardEvent(int cashPrice = 0);
    void EndEventNow();
    void CancelEvent();

private:
    /// The one button above it.
    enum class Top { StartButton, UpgradeOffer, FullBalloon, RitualBalloon, RewardBalloon, None };

    /// What hangs on the picture. Every frame compares the state with this, and touches only what differs.
    struct Shown {
        WeakPtr<Sprite> addOn, farm, ritual;
        Top top = Top::None;
        WeakPtr<MenuItemSprite> topButton;
        WeakPtr<Sprite> gauge, gaugeBar;
        int gaugeSeconds = -1;  // that were left when it was drawn
        std::string gaugeText;
        WeakPtr<Sprite> title;
        bool hasBadge = false;
        WeakPtr<Sprite> lock;
        WeakPtr<Node> workshopFigure;
        int fillStep = 0;
    };

    /// Of one of its lists by level; 0 outside the list.
    int atShownLevel(std::string_view list) const;
    /// Since the start of its timer.
    int secondsPassed() const;
    /// Selects it, and has the village open one of its pop-ups.
    void openPopup(VillageStatus popup);

    int pictureIndex(std::string_view list = "ImageUpgade") const;
    /// False, and it keeps the old one, when the picture is missing.
    bool showPicture(bool mirrored);
    /// The plain building with its moving parts. Only the outline of its cells stays.
    void clearLook();
    const Value& framesOf(std::string_view animations) const;
    void SetANI();
    Sprite* addMovingPart(const Value& frames, int z);
    void restartMovingParts();
    /// Changes the building too.
    void withMovingParts(const std::function<void(Sprite&)>& change);
    void drawLock();
    MenuItemSprite* showTop(Top top, MenuItem::Function action);
    void removeTop();
    void drawGauge(float y);
    void updateGauge(int total, int passed);

    void drawBuildReady();
    void drawConstructing();
    void drawConstructing(float remaining, int percent);
    static bool areTimersResting();
    bool isHeldByTutorial() const;
    void ActBuildEND();
    bool needsConfirmation() const;
    void didComplete(Completion how, int result, const CompletionReply& totals);
    void didRaiseWonder(Completion how);
    void didRaiseArmyOffice();
    void askForUpgrade(int cost, const OBJECT_INFO& before);
    void askForVillager(const OBJECT_INFO& before);
    void takeBackUpgrade(const OBJECT_INFO& before);
    void showLevel(int level, ObjectState state);

    void drawNamePlate();
    void updateBadge();
    bool doCheckMakeResourceItem();
    bool isAllowedByWonder() const;
    bool canOfferUpgrade() const;
    void drawUpgradeOffer();

    void checkProduct();
    void produce(int passed);
    void drawProductsing();
    void drawBuildComplete();
    void drawFullButton();
    void FullIconButton();
    void didCollect(int result, const OBJECT_INFO& before);

    int ritualSeconds() const;
    void doPopupMYS();
    void SetPlayANI();
    void EndEvent();
    void didClaimRitual(const RitualReply& reply);
    void leaveRitual();
    void releaseEVENT_ANI();

    int level_ = 0;
    Shown shown_;
    Callback<void(int result)> afterCollection_;  // while work waits for it
    bool checkPending_ = false;                   // the server is being asked for the time
    bool isEnding_ = false;                       // or to end its work or ritual
};
