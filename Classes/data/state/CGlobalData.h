#pragma once

#include "Classes/common/sound/SoundUse.h"
#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/KeyedList.h"
#include "Classes/data/records/MarkBits.h"
#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

class ActingButtonItem;
class CActiveObject;
class CActiveWarOffice;
class CArmyData;
class CArmyFormationInfo;
class CArmyRegisterData;
class CBattleInfo;
class CBattleLogData;
class CBattleRecordInfo;
class CEquipItem;
class CExploreData;
class CGateData;
class CGateSkill;
class CGuildArmyData;
class CGuildData;
class CGuildFollowerData;
class CGuildMemberData;
class CGuildRaidData;
class CGuildStoreSkillData;
class CHeroData;
class CHeroFormationInfo;
class CMakeItemData;
class CMatchData;
class CMedalShopLayer;
class CMissionData;
class CNewsInfo;
class CObjectManager;
class CPopViewLayer;
class CPostData;
class CProductReward;
class CResourceItem;
class CRevengeRequestData;
class CSecretShopInfo;
class CSecretUnit;
class CSettingInfo;
class CShieldData;
class CShopLayer;
class CStageInfo;
class CStageRewardInfo;
class CTutorialInfo;
class CUnitManager;
class CUserPointData;
class FriendInfo;
class MenuItem;
class Node;
class Skeleton;
class kelMorBattleScene;
class kelMorEffectLayer;
class kelMorGameScene;
class kelMorInfoLayer;
class kelMorOfficeLayer;
class kelMorUILayer;
class kelMorWorldLayer;
enum class BattleMode : int;
enum class Music : int;
enum class VillageStatus : int;
struct ARMY_INFO;
struct CARD_INFO;
struct CBuyCashItemInfo;
struct EQUIPMENT_ITEM;
struct IAP_PRODUCT_INFO;
struct OBJECT_INFO;
struct POPULATION_INFO;
struct _AMRY_DATA_INFO;
struct _ARMY_ENCHANT_INFO;
struct _ARMY_SKILL_INFO;
struct _CARD_DATA_INFO;
struct _HERO_ENCHANT_INFO;
struct _WAR_HERO_INFO;
struct _WAR_UNIT_INFO;
struct _stArmyOption;
struct _stBATTLE_LOG;

/// Whether the server hears of a change. It need not when it made the change itself.
enum class Report { No, ToServer };

/// What storages hold.
enum class RESOURCE_TYPE : int { Gold = 0, Food = 1 };

/// What a player can lack, and what `CGlobalData::drawNeedBuyPopup` helps with.
enum class Lack : int {
    Gold = 0,
    Food = 1,
    Villager = 2,
    Cash = 3,
    GoldStorage = 5,
    FoodStorage = 6,
    Crests = 10,
};

/// Rewards and prices that the server changes for a while.
enum class EBurningTimeType : int { BattleGold = 0, StageGold = 1, Experience = 2, ActionPointDiscount = 3 };

struct BurningTime {
    bool isActive = false;
    int percent = 0;
    _GAME_TIME start;
    _GAME_TIME end;
};

/// A package that gives something every day.
struct DailyPackage {
    bool isOwned = false;
    int days = 0;
    int daysReceived = 0;
};

/// A purchase that was paid earlier and has only now been delivered.
struct RemainNotice {
    enum class Kind : int { ProductName = 0, FixedText = 1 };

    bool isPurchasing = false;  // the server is being asked
    bool isDue = false;         // the village shows it next
    Kind kind = Kind::ProductName;
    int productNumber = 0;
};

/// The game as the player has it: his account, village, cards, items, guild and quests, and the game's clock.
///
/// The player's own is `game()`; a village that he visits has one more. The server client fills it, screens draw from
/// it and keep no copy. Records are owned by their lists; teams and the like only look at them, and find nothing when a
/// record has gone.
class CGlobalData : public Ref {
public:
    static CGlobalData* getInstance();

    // ---- Start (CGlobalData.cpp)

    /// Once, when the program starts.
    void initFirstData();
    enum class Load { Everything, SheetsOnly };
    /// Loads the main sprite sheets, then the tables, and makes the account new. Again at each restart.
    void loadImageList(Load what);
    void loadBaseImageList();
    void initGlobalData();

    // ---- The player

    std::string nickname;
    int profileId = 0;
    int civil = 0;  // see `Civil`
    int age = 1;    // 1 to 4
    const RefPtr<CUserPointData> userPoint;
    const RefPtr<CSettingInfo> settingInfo;
    const RefPtr<CShieldData> shield;
    const RefPtr<CNewsInfo> newsInfo;
    const RefPtr<FriendInfo> friendInfo;
    std::vector<RefPtr<CPostData>> postList;
    RefPtr<CPostData> claimingPost;  // its noble army is chosen in the war office

    // ---- Clock (CGlobalData.Clock.cpp): the device's clock, set right by the server's

    _GAME_TIME GetGameTime() const;
    /// What the device says, in UTC.
    _GAME_TIME GetIsTime() const;
    /// How many seconds the server's clock is ahead of that.
    int64_t clockOffset() const { return clockOffset_; }
    void SetStartServerTime(const _GAME_TIME& serverTime);
    /// From the server's text. One that can't be read changes nothing. The day's reset is planned anew.
    void SetServerTime(std::string_view serverTime);

    /// Seconds since a time, negative while it lies ahead; 9,999,999 for a time that doesn't exist.
    int GetCurrentGTime(const _GAME_TIME& time) const;
    /// The same in hours, minutes and seconds, each with the sign.
    TimeSpan GetDeltaGameTime(const _GAME_TIME& time) const;
    /// The same in milliseconds; -1 for a time that doesn't exist.
    int64_t GetGTimeToI64(const _GAME_TIME& time) const;
    /// Microseconds since the start of 1970.
    int64_t GetGameTimeToInt64(const _GAME_TIME& time) const;
    _GAME_TIME AddGameTimeSec(const _GAME_TIME& time, double seconds) const;
    _GAME_TIME AddGameTime(const _GAME_TIME& time, double milliseconds) const;
    /// Seconds until the season of battles between players ends.
    int64_t getPvPSeaonTime() const;
    int resetHour = 0;  // when the day starts anew

    // ---- Level (CGlobalData.Level.cpp)

    /// From this level on players fight each other.
    static constexpr int firstBattleLevel = 10;
    int GetLevel() const { return level_; }
    int GetExp() const { return exp_; }
    int GetNextExp() const { return nextExp_; }
    /// Of the present level alone.
    int GetNextInternalExp() const { return levelExp_; }
    float getExpPercent() const;
    /// As the server says them; nothing else happens.
    void SetLevel(int level) { level_ = level; }
    void SetExp(int64_t exp) { exp_ = static_cast<int>(exp); }
    void SetNextExp(int level);

    /// Levels up when it is enough.
    void AddExpPoint(int amount);
    void SetLevelUp(int level);
    RefPtr<CActiveObject> GetActiveData(int level) const;
    RefPtr<CActiveObject> activeObject;  // of the present level

    // ---- Gold, food, cash and items (CGlobalData.Resources.cpp)

    /// Never more than the storages hold.
    int64_t GetGold() const;
    int64_t GetFood() const { return food_; }
    int64_t GetCash() const { return cash_; }
    int getMaxGold() const;
    int getMaxFood() const;
    /// Totals, as the server says them.
    void SetGold(int64_t total) { gold_ = total < 0 ? 0 : total; }
    void SetFood(int64_t total) { food_ = total < 0 ? 0 : total; }
    void SetCash(int64_t total) { cash_ = total < 0 ? 0 : total; }

    /// Quests count gold that is reported and cash that is spent. Nothing falls below 0 or rises above its storage.
    /// Answers how much gold the storage has taken.
    int64_t AddGold(int64_t amount, Report report = Report::No);
    void AddFood(int64_t amount);
    void AddCash(int64_t amount, Report report = Report::No);
    void UseGold(int64_t amount, Report report = Report::No);
    void UseFood(int64_t amount);
    void UseCash(int64_t amount, Report report = Report::No);

    /// Crests, essences and the like, by their id. Ids above 25 are never owned.
    int GetResource(int id) const;
    void SetResource(int id, int count);
    void AddResource(int id, int count);
    void UseResource(int id, int count);
    KeyedList<CResourceItem> resourceItems;
    std::vector<RefPtr<CResourceItem>> receivedResourceItems;  // just now, to be shown

    /// Of four kinds, from 0.
    int64_t GetMedal(int kind) const;
    void SetMedal(int kind, int64_t count);
    int GetBattlePoint() const;
    void SetBattlePoint(int points);
    int GetWeaponPoint() const;
    int mileage = 0;
    int rouletteMileage = 0;
    /// Gold that has come, or gone, without the player seeing it yet. The next gold gauge shows it and clears it.
    int64_t pendingGoldGain = 0;

    /// The workshop's slots.
    std::vector<RefPtr<CMakeItemData>> makeItems;
    CMakeItemData* getMakeItem(int slot) const;
    void setMakeItem(int slot, const _GAME_TIME& start, int count);
    /// The slot that is making something now, 1 to 3, or 0.
    int getResourceProductionAge() const;
    const RefPtr<CProductReward> productReward;

    // ---- Shortages (CGlobalData.Shortages.cpp)

    /// Goes on if the player agrees to lose what his storage can't hold; at once when all fits and there is a sender.
    void checkAddOverResource(RESOURCE_TYPE type, int64_t amount, Callback<void(Node* sender)> goOn, Node* sender);

    /// Says what the player lacks for something. He can pay cash for it or go where he gets it: `bought` runs when the
    /// gold that he has paid for is there, `other` when he goes. Nothing below can be touched meanwhile.
    void drawNeedBuyPopup(Callback<void()> bought, Callback<void()> other, Lack lack, int64_t amount);
    /// False, after saying so, when the player has less gold, food or cash than that.
    bool canPay(Lack lack, int64_t price, Callback<void()> other, Callback<void()> bought = {});
    /// Closes it, if it is open.
    void NeedPopupClose();

    // ---- Village (CGlobalData.Village.cpp)

    KeyedList<CObjectManager> buildings;  // with the ground's tiles
    KeyedList<CObjectManager> decorations;
    std::vector<int64_t> removedBuildingKeys;  // never given out again
    /// Some of the buildings, sorted out by the map.
    std::vector<RefPtr<CObjectManager>> productionBuildings;
    std::vector<RefPtr<CObjectManager>> storageBuildings;
    std::vector<RefPtr<CObjectManager>> eventBuildings;
    WeakPtr<CObjectManager> temple;
    WeakPtr<CObjectManager> heroOffice;
    WeakPtr<CObjectManager> workerHouse;
    WeakPtr<CObjectManager> explorersCamp;
    WeakPtr<CObjectManager> armyOffice;
    WeakPtr<CObjectManager> workshop;
    WeakPtr<CObjectManager> guildHall;
    int selectedObject = -1;  // by position in `buildings`

    KeyedList<CUnitManager> villagers;
    int selectedUnit = -1;  // by position in `villagers`
    int idleVillagers = 0;  // as the map has counted them in this frame
    WeakPtr<CSecretUnit> merchant;

    /// From the server or a file. One that is there already is only marked as known to the server.
    void SetObjectInfo(const OBJECT_INFO& record, bool isServerData);
    void SetUnitInfo(const POPULATION_INFO& record);
    /// Makes all buildings and villagers anew, before the map is built again.
    void resetGameArray();

    /// The first with this key, or none. A producer and a storage may share a key: their `recordType` differs.
    CObjectManager* GetFindObjectToKey(int64_t key) const;
    CObjectManager* GetSelectedObject(int position) const;
    CUnitManager* GetSelectedUnit() const;
    int GetObjectCount(int objectId) const;
    int64_t GetMakeObjectKey() const;
    /// The number of the picture that a decoration has when it is turned round.
    enum class MirroredLook : int { None = 0 };
    /// The picture's file name.
    std::string GetObjectName(int objectId, int level, MirroredLook mirrored = MirroredLook::None) const;
    void SetObjectButtonsVisble(bool enabled);
    /// The level that counts for army costs.
    int getObjArmyLevel() const;
    /// A building whose work can be finished for cash, to get its villager back; or none.
    CObjectManager* GetFindObjectWorker() const;

    /// The nearest idle villager, by position in `villagers`, or -1.
    int GetFindWorker(Vec2 place) const;
    enum class Work : int { Release = 0, Assign = 1, NothingToDo = 2 };
    /// The villager to assign must be the selected one.
    void SetObjToWorker(CObjectManager* building, CUnitManager* villager, Work work);

    int GetWallLevel() const;
    void SetWallLevel(int level) { wallLevel_ = level == 255 ? 1 : level; }
    /// Draws the gate too.
    void SetObjectWall(int level);
    int GetWallLevelToImage(int level) const;
    const RefPtr<CGateData> gateData;

    RefPtr<CActiveWarOffice> GetActiveWarOfficeData(int level) const;
    int GetNeedActiveWarOfficeLevel(int kind, int value) const;

    std::vector<RefPtr<CExploreData>> exploreData;

    // ---- Cards and equipment (CGlobalData.Cards.cpp)

    std::vector<RefPtr<CHeroData>> heroList;
    WeakPtr<CHeroData> currentHero;
    KeyedList<CArmyData> armyList;
    /// This login's list of them. The player's teams are unknown then, so none may reach the server.
    bool armiesRefused = false;
    KeyedList<CEquipItem> equipItems;

    /// A hero whom the player has already is not added again.
    void AddHeroCard(CHeroData* hero);
    void AddArmyCard(CArmyData* army);
    enum class Quests { Ignore, Count };
    /// A new item of this id; none when there is no such item.
    CEquipItem* AddEquipItem(int itemId, Quests quests, int64_t itemKey = 0);
    void SetCardInfo(const CARD_INFO& record);
    void SetInitArmy(const ARMY_INFO& record, const std::vector<_stArmyOption>& options);
    void SetInitItem(const EQUIPMENT_ITEM& record);
    void RemoveDumyArmyData();
    void RemoveDumyEquipItemData();

    /// Makes the marked hero the current one, or the first, or a new one.
    void SetSlotToHero();
    void SetMakeHeroCard();
    static constexpr int64_t ofCurrentHero = -1;
    CHeroData* getHeroDataWithHeroId(int heroId) const;
    CHeroData* getHeroDataWithKey(int64_t heroKey) const;

    /// Fills in what the tables say of an item; false when they don't know it.
    bool SetEquipItemInfo(CEquipItem* item, Quests quests = Quests::Ignore) const;
    int GetEquipItemEnchantPrice(const CEquipItem* item) const;
    int GetEquipItemMergePrice(const CEquipItem* item) const;
    std::string getItemUniqueArmyContents(int itemId) const;
    int getItemUniqueArmyValue(int itemId) const;
    /// Cards carry the keys of what they wear; these lead from there to the items, and back. Call them after cards or
    /// items have changed.
    void SetInitHeroEquipItemSlot();
    void SetInitArmyEquipItemSlot(CArmyData* army);

    std::vector<RefPtr<CArmyData>> gradeUpResults;  // the last ones
    int pendingArmyCompound = 0;                    // one that waits to be shown again
    RefPtr<CArmyData> lastNobleArmy;
    bool specialArmySlotted = false;  // a noble has been put into the team

    // ---- What cards are worth (CGlobalData.CardValues.cpp)

    _AMRY_DATA_INFO GetArmyInfo(int armyId, int grade, int level, bool titleAwarded = false) const;
    _ARMY_ENCHANT_INFO GetArmyEnchantInfo(int armyId, int grade, int level) const;
    _ARMY_SKILL_INFO GetArmySkillInfo(int skillId) const;
    _CARD_DATA_INFO GetHeroInfo(int heroId, int level) const;
    /// Steps count from 0, the one from level 1 to 2.
    _HERO_ENCHANT_INFO GetHeroEnchantInfo(int step) const;

    /// For a battle: id, level and grade must be set. The item is the one made for this army alone.
    void SetArmyBattleInfo(_WAR_UNIT_INFO& unit, bool titleAwarded = false,
                           const CEquipItem* uniqueItem = nullptr) const;
    _WAR_HERO_INFO GetBattleHeroInfo(int heroId, int level) const;
    void SetGateBattleInfo(CGateSkill* skill) const;

    // ---- Teams: ten places, the first is place 1

    using Team = std::array<WeakPtr<CArmyData>, 10>;
    using OpenSlots = std::array<bool, 10>;
    Team attackArmySlots;
    OpenSlots attackSlotOpen{};
    Team defenseArmySlots;
    OpenSlots defenseSlotOpen{};
    RefPtr<CHeroFormationInfo> heroFormation;
    RefPtr<CArmyFormationInfo> summonFormation;
    /// This login's question for these two. They are unknown then, so the formation stays closed until they are told.
    bool defenceRefused = false;
    /// Copies, to see what has changed and to go back.
    Team savedAttackArmySlots;
    OpenSlots savedAttackSlotOpen{};
    Team savedDefenseArmySlots;
    OpenSlots savedDefenseSlotOpen{};
    RefPtr<CHeroFormationInfo> savedHeroFormation;
    RefPtr<CArmyFormationInfo> savedSummonFormation;

    // ---- Room for cards and equipment (CGlobalData.Inventory.cpp)

    enum class SlotKind : int { None = 0, Weapon = 1, Armour = 2, Accessory = 3 };
    int GetMaxArmySlot() const { return inventoryArmyBase_ + extraArmySlots_; }
    int GetMaxItemSlot(SlotKind kind) const;
    void SetMaxArmySlot(int slots) { inventoryArmyBase_ = slots; }
    void SetMaxItemSlot(int slots) { inventorySlotBase_ = slots; }

    /// What the player has bought on top.
    int GetExtraArmySlotCount() const { return extraArmySlots_; }
    int GetExtraWeaponItemSlotCount() const { return extraWeaponSlots_; }
    int GetExtraArmorItemSlotCount() const { return extraArmourSlots_; }
    int GetExtraAccessoriesItemSlotCount() const { return extraAccessorySlots_; }
    void SetExtraArmySlotCount(int slots) { extraArmySlots_ = slots; }
    void SetExtraWeaponItemSlotCount(int slots) { extraWeaponSlots_ = slots; }
    void SetExtraArmorItemSlotCount(int slots) { extraArmourSlots_ = slots; }
    void SetExtraAccessoriesItemSlotCount(int slots) { extraAccessorySlots_ = slots; }
    int GetArmySlotBuyTimes() const;
    int GetWeaponItemSlotBuyTimes() const;
    int GetArmorItemSlotBuyTimes() const;
    int GetAccessoriesItemSlotBuyTimes() const;

    int getUseArmyInventoryCount() const;
    int getUseEquipItemInventoryCount(int location);
    bool isValidArmyInventoryCount(int more) const;
    bool isValidEquipItemInventoryCount(int more);

    enum class Inventory : int { Armies = 0, Equipment = 1, Both = 2 };
    /// Goes on when there is room. Otherwise the player is asked whether he goes to the inventory, and the answer is
    /// true.
    bool checkInventoryVolume(Callback<void(bool goes)> answer, Callback<void()> room, int more, Inventory inventory,
                              Node* parent = nullptr, int z = 0);
    enum class OpenInventory { No, Yes };
    void showInventoryVolumeWarningPopupLayer(Inventory full, Callback<void(bool goes)> answer, OpenInventory open,
                                              Node* parent = nullptr, int z = 0);

    // ---- Action points (CGlobalData.ActionPoints.cpp). Hero -1 is the current one; without the hero the answer is -1.

    /// With what has come back since their last use.
    int getValidActingCount(int heroId = ofCurrentHero) const;
    int getActingProgressCount(int heroId = ofCurrentHero) const;
    int getActingProgressMaxCount(int heroId = ofCurrentHero) const;
    double getUseActingElapsedTime(int heroId = ofCurrentHero) const;

    /// False, with a notice, when there are too few.
    bool useCurrentHeroActingCount(int points);
    void addCurrentHeroActingCount(int points);
    /// What the server says; the next point keeps its progress.
    void setCurrentHeroActingCountWrapper(int points);
    void setCurrentHeroActingCount(int points);

    /// Attacks on other players.
    int getValidAttackActCount() const;
    int getAttackActProgressCount() const;
    int getAttackActProgressMaxCount() const;
    double getUseAttackActElapsedTime() const;

    /// Every gauge of points on the screen.
    std::vector<WeakPtr<ActingButtonItem>> actingButtons;
    void updateActing();
    void updateCurrentHero(int heroId);
    void stopAction();

    // ---- Battles (CGlobalData.Battle.cpp, opponents in CGlobalData.Opponents.cpp)

    const RefPtr<CStageInfo> stageInfo;
    const RefPtr<CMatchData> matchData;
    const RefPtr<CBattleInfo> battleInfo;
    const RefPtr<CStageRewardInfo> stageRewardInfo;
    const RefPtr<CBattleRecordInfo> battleRecord;

    /// Gets everything ready for the battle scene. The stage or the opponent must be known.
    void goAttack(BattleMode mode);
    void goExploreStage(int chapter, int stage);
    /// Opponents that no server sends.
    void tutMatch();
    void randomMatch();
    void setTrialDat();
    int opponentVariant1 = 0;
    int opponentVariant2 = 0;

    std::vector<RefPtr<CBattleLogData>> battleLogs;  // the newest first
    std::vector<RefPtr<CRevengeRequestData>> revengeRequests;
    void SetInitBattleLog(const _stBATTLE_LOG& record);

    /// Mercenaries for the next attack, three at most. They are remembered on this device.
    std::vector<RefPtr<CArmyData>> hiredMercenaries;
    std::vector<RefPtr<CArmyData>> savedHiredMercenaries;
    void setMercSaveCache() const;
    void setMercLoadCache();

    int timeCrevicePlayCount = 0;  // today
    int timeCreviceScore = 0;
    bool timeCreviceRewardReceived = false;
    int rankingResetStartHour = 0;
    int rankingResetEndHour = 0;

    // ---- Guild (CGlobalData.Guild.cpp)

    int64_t m_hGuildID = 0;  // 0 for none
    std::string guildName;
    int guildGrade = 0;  // a `CGuildMemberData::EType`
    KeyedList<CGuildData> guilds;
    std::vector<RefPtr<CGuildData>> recommendedGuilds;
    KeyedList<CGuildMemberData> guildMembers;
    std::vector<RefPtr<CGuildMemberData>> otherGuildMembers;
    std::vector<RefPtr<CGuildFollowerData>> guildFollowers;
    std::vector<RefPtr<CGuildRaidData>> guildRaids;
    std::vector<RefPtr<CArmyRegisterData>> registeredArmies;
    std::vector<RefPtr<CGuildStoreSkillData>> guildStoreSkills;
    KeyedList<CGuildArmyData> guildArmyList;  // the best first

    CGuildData* GetGuildData(int64_t guildId) const;
    CGuildData* GetGuildData(std::string_view name) const;
    CGuildData* GetPlayerGuildData() const;
    CGuildData* GetPlayerGuildDataByGuildID() const;
    void SortGuildDataArray();
    bool IsGuildMaster(std::string_view name, int64_t accountId) const;
    CGuildMemberData* GetGuildMemberData(int64_t accountId) const;
    CGuildMemberData* GetPlayerGuildMemberData() const;
    CGuildStoreSkillData* GetGuildStoreSkillData(int type) const;

    /// What is in a list already is not added again.
    void AddArmyRegisterData(CArmyRegisterData* army);
    void RemoveArmyRegisterData(CArmyRegisterData* army);
    void AddGuildArmyData(CGuildArmyData* mercenary);
    void RemoveGuildArmyData(CGuildArmyData* mercenary);
    void AddGuildStoreSkillData(CGuildStoreSkillData* skill);
    void RemoveGuildStoreSkillData(CGuildStoreSkillData* skill);

    // ---- Quests and collections (CGlobalData.Collections.cpp). Progress: QuestDataManager.h

    KeyedList<CMissionData> missions;
    /// Claimed rewards, by a mission's index + 1.
    std::array<MarkBits<64>, 2> levelUpPackageClaims;
    MarkBits<64> levelUpRewardClaims;
    std::array<bool, 2> levelUpPackageBought{};
    /// Turn these claims into missions.
    void convertLevelUpPackageInfoToMissionData();
    void convertLevelUpRewardInfoToMissionData();

    /// Whatever the player has ever owned.
    MarkBits<808> armyCollectionBits;
    MarkBits<608> equipCollectionBits;
    MarkBits<168> collectionRewardBits;
    void checkAddArmyCollection();
    void checkAddEquipCollection();
    bool checkArmyCollectionReward(int civil) const;
    /// In any civilisation. Looking through the collection takes long, so the answer is kept until it may have changed.
    bool isCollectionRewardReady();
    bool collectionRewardChecked = false;
    bool collectionRewardReady = false;

    // ---- Purchases (CGlobalData.Products.cpp)

    std::vector<IAP_PRODUCT_INFO> products;
    void setIapInfoList();
    void addIapInfoList(int primaryKey, int packageNumber, std::string_view itemId, std::string_view productId,
                        std::string_view storeNumber);
    /// A product is found by any of its three names.
    void setIapPriceList(std::string_view product, std::string_view price);
    IAP_PRODUCT_INFO getIapInfo(std::string_view product) const;
    IAP_PRODUCT_INFO getIapInfo(int primaryKey) const;
    int getIapInfo_primaryKey(std::string_view product) const;
    std::string getIapInfo_price(std::string_view product) const;
    std::string getIapInfo_price(int packageNumber) const;
    std::string getIapInfo_price_primaryKey(int primaryKey) const;
    /// What to buy it as in this store.
    std::string getIapInfo_productID(int primaryKey) const;

    std::vector<CBuyCashItemInfo> boughtCashItems;
    bool checkCashItemListBuyPosible(int primaryKey, int limit) const;
    int getCashItemCount(int primaryKey) const;
    void setCashItemBuyCount(int primaryKey, int count);
    /// Counts a purchase, and gives what goes with a package.
    void addCashItemList(int primaryKey);
    bool firstPackageBought = false;
    std::array<DailyPackage, 3> dailyPackages;
    RemainNotice remainNotice;

    // What is paid and not delivered (Classes/app/purchases/PurchaseRecovery.cpp)
    /// Asks the server for up to five seconds, behind the busy indicator, and has everything delivered that it names.
    void handleVerifyDasQuinPurchaseList(Callback<void(int result, bool delivered)> done);
    /// The same at the end of a login, which goes on afterwards. False, and nothing happens, when the store needs none.
    bool checkRemain();
    void showRemainPopup();

    const RefPtr<CSecretShopInfo> secretShop;

    // ---- Events (CGlobalData.Events.cpp)

    std::array<BurningTime, 4> burningTimes;
    bool isBurningTime(EBurningTimeType type);
    bool isBurningTime();
    /// As a fraction; 0 when it isn't running.
    float getBurningTimeValue(EBurningTimeType type);

    /// While it lasts, a villager carries a box for the player.
    _GAME_TIME workerEventStart;
    _GAME_TIME workerEventEnd;
    bool isWorkerEventTime();

    // ---- Requests to the village, notices and badges (CGlobalData.Status.cpp)

    enum class InQueue { Last, First };
    /// Most wait for the village; a few change at once what it does.
    void PushStatus(VillageStatus status, InQueue place = InQueue::Last);
    /// `Nothing` when none waits.
    VillageStatus popStatus();
    bool hasStatus() const { return !statusQueue_.empty(); }
    VillageStatus currentStatus;
    /// `BackToVillage` was the current one when another took its place, and is still to be done.
    bool returnPending = false;

    enum class NoticePlace : int { Middle = 0, Higher = 1 };
    /// A short text that fades away.
    void NoticeMessage(std::string_view text, NoticePlace place = NoticePlace::Middle);
    void removeParentToNode(Node* node);

    void setNewPost(bool isNew);
    void setNewChat(bool isNew);
    bool getNewPost() const { return newPost_; }
    bool getNewChat() const { return newChat_; }

    /// The device's own advertising, and what it asks the game to open.
    void showNoticePopup();
    void noticePopupAction(std::string_view action);
    bool noticeAllowed = false;
    bool noticeDeferred = true;  // until the village is there
    bool shopNoticePending = false;
    /// The settings offer a place to enter coupons.
    bool couponAllowed = false;

    void ga_send_view(std::string_view screen) const;
    void ga_send_event(std::string_view category, std::string_view action, std::string_view label) const;

    // ---- What the program is doing

    void setAutoHunting(bool hunting) { autoHunting_ = hunting; }
    bool getAutoHunting() const { return autoHunting_; }
    void setEnterBackground(bool inBackground) { inBackground_ = inBackground; }
    bool getEnterBackground() const { return inBackground_; }
    void setForceLogout(bool blocked) { forceLogout_ = blocked; }
    bool getForceLogout() const { return forceLogout_; }
    void setChattingServerError(bool failed) { chatServerError_ = failed; }
    bool getChattingServerError() const { return chatServerError_; }

    /// The connection is lost: replies that still come are dropped until the player starts anew.
    bool networkErrorFlag = false;
    /// The intro looks in its next frame at what the player allows the game on his device.
    bool permissionIsDue = false;
    bool isVisiting = false;  // another player's village is on the screen
    bool isQuiet = false;     // nothing is written to files, and no level-up shown
    float keepAliveTime = 0;  // seconds since the server last heard of us
    int backgroundTime = 0;   // when the program went there
    int loadingTip = 0;       // that the village shows before a battle, which goes on with it
    std::string contentVersion;

    // ---- Screens, while they exist

    WeakPtr<kelMorGameScene> gameScene;
    WeakPtr<kelMorWorldLayer> worldLayer;
    WeakPtr<kelMorUILayer> uiLayer;
    WeakPtr<CShopLayer> shopLayer;
    WeakPtr<CMedalShopLayer> medalShopLayer;
    WeakPtr<CPopViewLayer> popViewLayer;
    WeakPtr<kelMorInfoLayer> infoLayer;
    WeakPtr<kelMorOfficeLayer> officeLayer;
    WeakPtr<kelMorEffectLayer> effectLayer;
    WeakPtr<kelMorBattleScene> battleScene;
    /// Disabled while something lies over them: see `_getEnableButtons`.
    std::vector<RefPtr<MenuItem>> savedEnabledButtons;

    // ---- Pictures and sounds (CGlobalData.Media.cpp)

    /// Remembered, so that the next scene can unload them together.
    void addSpriteCache(std::string_view picture);
    void removeAllSpriteCache();
    void addSkeletonCache(std::string_view name);
    void removeAllSkeletonCache();
    /// A new figure of shared data; none when there is no such file.
    RefPtr<Skeleton> getSkeleton(std::string_view name);
    /// Once. Nothing happens when the node is no figure.
    void drawNextSkeletonAction(Node* node, std::string_view animation);
    std::vector<WeakPtr<Node>> effectNodes;  // figures that tell when they are done

    void PlayBGM(Music music) const;
    void StopBGM() const;
    void PlayEffect(int effect, SoundUse use = SoundUse::Play) const;
    void PlayEffectGain(int effect, float gain) const;
    void PlayEffectEvent(int buildingId) const;
    void PlayVocTalk(int voice, float gain = 1, SoundUse use = SoundUse::Play) const;
    void StopAllEffect() const;
    void SetEffectVolume(float volume) const;
    void PauseEffect() const;
    void ResumEffect() const;
    void removeAllEffectCache() const;

    // ---- Tutorial (CGlobalData.Tutorial.cpp)

    const RefPtr<CTutorialInfo> tutorialInfo;
    int tutorialStep = 0;  // as the server has it
    int guidePage = 0;
    /// The first tutorial rests until the hero is chosen, but its village is not the player's yet.
    bool isInLesson() const;

    /// A new account, after the prologue.
    void initStartData();
    void initStartTutData();
    /// Gives the player what he must have at his step.
    void checkTutorialStep();
    /// Place 0 is the first of the attack team; -1 for none.
    void SetTutorialArmy(int armyId, int grade, int place);
    void SetTutorialAction();
    /// Samples for the guide: an attack that was lost, or held.
    void debug_AddBattleLog(int state);

    // ---- Files of the account on this device (CGlobalData.Files.cpp)

    void SaveCache() const;
    void loadTutorialDat();
    void saveDecoObject() const;
    int loadDecoObject();

protected:
    template <class>
    friend class Singleton;
    CGlobalData();
    ~CGlobalData() override;

private:
    void forgetProgram();
    void forgetPlayer();
    void forgetVillage();
    void forgetCards();
    void forgetBattles();

    int64_t clockOffset_ = 0;

    int level_ = 1;
    int exp_ = 0;
    int nextExp_ = 0;
    int levelExp_ = 0;
    int wallLevel_ = 1;
    int64_t gold_ = 0;
    int64_t food_ = 0;
    int64_t cash_ = 0;
    std::array<int64_t, 4> medals_{};

    int inventoryArmyBase_ = 100;
    int inventorySlotBase_ = 100;
    int extraArmySlots_ = 0;
    int extraWeaponSlots_ = 0;
    int extraArmourSlots_ = 0;
    int extraAccessorySlots_ = 0;

    std::vector<VillageStatus> statusQueue_;
    bool newPost_ = false;
    bool newChat_ = false;
    bool eventBoxGiven_ = false;
    bool autoHunting_ = false;
    bool inBackground_ = false;
    bool forceLogout_ = false;
    bool chatServerError_ = false;

    std::vector<std::string> spriteCache_;
    std::vector<std::string> skeletonCache_;
    std::array<uint8_t, 52> accountFileBlock_{};  // only the local files carry it
};

inline CGlobalData& game() { return *CGlobalData::getInstance(); }
/// `NoticeMessage` with the text of a key.
void notice(std::string_view textKey);
