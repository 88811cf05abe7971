#pragma once

#include "Classes/net/Asking.h"
#include "Classes/net/requests/Choices.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class CArmyData;
class CBattleLogData;
class CEquipItem;
class CExploreData;
class CGateSkill;
class CGlobalData;
class CHeroData;
class CMatchData;
class CMissionData;
class CObjectManager;
class CResourceItem;
class CUserPointData;
class FriendData;
class RequestQueue;
enum class PERIOD_TYPE : int;
struct HttpResponse;

enum class EAttendanceType : int { Login = 0, Attendance = 1 };

/// The game server that the game talks to.
enum class ServerType : int { Live = 1, Review = 2, Test = 3, LoginTest = 4 };
/// Which lists the content server's addresses lead to, and which regions have one of their own.
enum class ContentServerType : int { QaLists = 1, Live = 2, OneForMost = 3 };
/// The store that this game came from.
enum class MarketType : int { GooglePlay = 0, Apple = 1, OneStore = 2, CcStore = 3 };

/// The one way to the game server. Every command is a request method. The server's reply changes the game state first,
/// then the waiting screen's handler is called:
///
///     CWebClient::ask(this, &CGuildRankingLayer::didFindGuild)->requestGetGuildInfo(name);
class CWebClient : public Ref {
public:
    static CWebClient* getInstance();

    /// Makes a request with the busy indicator on the screen until it is answered, which keeps off touches and the back
    /// key. See `ReplyHandler` for the handler, which is dropped with its owner.
    static Asking ask(const auto& owner, auto handler) { return {{&*owner, std::move(handler)}, true}; }
    static Asking ask() { return {{}, true}; }
    static Asking ask(auto handler) = delete;  // name the handler's owner: ask(this, handler)
    /// The same without the indicator.
    static Asking askQuietly(const auto& owner, auto handler) { return {{&*owner, std::move(handler)}, false}; }
    static Asking askQuietly() { return {{}, false}; }
    /// Gives the next request its wait, and answers the one that was there. Screens use `ask`.
    ReplyWait setSelector(ReplyWait wait) { return std::exchange(nextWait_, std::move(wait)); }
    RequestQueue& queue() const { return *queue_; }
    /// For a restart of the game: nothing of this session reaches the next one. Only its logout still leaves.
    void forgetSession();

    // ---- The session
    static constexpr int64_t noAccount = -1;
    int64_t accountId = noAccount;
    int loginKey = 0;
    std::string cryptoKey;  // like the login key, it comes with the login
    int headerByte = 0;     // so does this, which ends the header of every packed request
    std::string m_KakaoID;  // the player's id in his channel, from the beginning of his login on; a guest has none
    int lastResult = 0;     // of a request
    bool isGuest = false;   // the next login is that of a guest
    int platformType = 8;   // the channel of the login: 8 is the publisher's
    int getPlatformType() const { return platformType; }
    /// Since the player's data was first asked for in this login.
    bool isLoggedIn = false;
    /// He is logged in, and the connection isn't lost.
    bool hasSession() const;
    bool isStartingUp = false;       // the player's data is being loaded
    bool isNewRegistration = false;  // the account was made in this login
    int64_t friendListTime = 0;      // when it last came, in seconds of the game's clock

    // ---- The program
    static inline const std::string clientVersion = "1.0.3";
    static inline const std::string resourceVersion = "1.0.0";       // of the resources that came with the game
    static inline const std::string firstResourceVersion = "0.0.1";  // before all downloads
    int appPackageType;                                              // by language: 1 English, 4 Chinese, 12 all others
    MarketType marketType;
    /// As the device reports it now.
    static MarketType getMarketType();

    // ---- The server: the settings say which one, and the content server may name another
    ServerType serverType;
    ContentServerType contentServerType = ContentServerType::Live;
    /// Ends with a slash.
    const std::string& baseAddress() const { return baseAddress_; }
    void SetIpAddres(std::string_view address);
    /// Changes to a test server. The chat follows.
    void setServerURL(ServerType type);

    /// The state of the village that the player visits, or none.
    CGlobalData* visitedState() const;
    void beginVisit(CGlobalData* visited);
    /// Drops what is still due for the visit.
    void endVisit();

    bool getLoginRewardEnable() const { return loginReward_; }
    void setLoginRewardEnable(bool enabled) { loginReward_ = enabled; }
    bool getAttendanceRewardEnable() const { return attendanceReward_; }
    void setAttendanceRewardEnable(bool enabled) { attendanceReward_ = enabled; }
    /// The second calendar that is due: 1 for a new player, 2 for one who comes back, 0 for none.
    int getAttendanceType() const { return attendanceType_; }
    void setAttendanceType(int type) { attendanceType_ = type; }
    int getLoginCount(EAttendanceType type) const { return loginCounts_[static_cast<int>(type)]; }
    void setLoginCount(int count, EAttendanceType type) { loginCounts_[static_cast<int>(type)] = count; }

    // ---- Login and account (login/CWebClient.Account.cpp, login/StartUp.cpp)
    /// Its reply goes on with the login.
    void VersionCheck();
    void AuthLogin();
    void GuestLogin();
    /// The login as a document.
    void requestLogin();
    /// Its reply goes on with `CreateCivil`, when the name is free.
    void DuplicationNickName(std::string_view nickname);
    void CreateCivil(std::string_view nickname);
    /// Loads the player's whole state, and ends in the village's phase.
    void GetStartingData();
    void GetHeroCard();
    void AuthLogOut();
    void SendKeepAlive();
    /// Sets the game's clock right.
    void GetServerTime();
    /// Gives the account up, and takes that back.
    void AuthLeave();
    void AuthRetract();
    /// Links a guest's account to the channel that he has signed in with.
    void Guest2Member();
    /// A code that moves the account to another device, and its use there.
    void reqInterLockCode();
    void interLockLogin(std::string_view code);
    /// The switches for pushes and vibration.
    void UpdateOption();

    // ---- The account's state, as the start-up asks for it (requests/Queries.cpp)
    void GetUserInfo();
    void GetUserPoint();
    void GetOption();
    void GetCastleGate();
    void GetWorkerList();
    void GetAllObject();
    void GetBasicObjectList();
    void GetProductionList();
    void GetStorageList();
    void GetMisteryList();
    void GetTile();
    void GetArmyCard();
    void getDefenseArmySlotIndex();
    void GetItemList(EItemType kind);
    /// Crests and essences.
    void GetUserItemList();
    void GetMakItemList();
    void GetArmyCollectionInfo();
    void GetItemCollectionInfo();
    /// Daily, weekly or monthly.
    void GetQuestList(PERIOD_TYPE period);
    void GetAchievementMission();
    void GetLordMission();
    void requestLevelUpPackageInfo();
    void requestLevelUpRewardInfoList();
    void GetAllStageList();
    void GetStageList(StageType type);
    void OpenStageLuckBox();
    void GetExploreList();
    void GetBattleLog();
    void GetRevengeRequestList();
    void GetBattleRecrod();
    void GetMyRank();
    void GetRankList();
    void requestCreviceInfo();
    void GetFriendList();
    void GetPostList();
    void GetBuyCashItemList();
    void requestLotteryDiscountInfo();
    void getSecretShopList(SecretShopRefresh refresh);
    void requestGetBurningTimeEventList();
    void requestTreasureBoxInfo();

    // ---- The player (requests/Player.cpp)
    void SelectCivil(int civil, int heroId);
    void UpdateUserInfo();
    void UpdateUserLevelExp();
    void UpdateUserPoint(const CUserPointData* points);
    enum class Change : int { Gain = 0, Spending = 1 };
    /// Gold, food or cash that the game has booked itself. The limit is that of the gold storages unless one is given.
    void UpdateResource(int resource, Change change, int64_t amount, int64_t maxValue = 0);
    void ExchangeGold(int cashPrice, int gold);
    void UpdateUserItem(const CResourceItem* item);
    /// `chargeCount` counts today's purchases with this one.
    void ChargeCardAP(int cost, ECostType costType, int chargeCount, int64_t heroKey);
    void UpdateTutorialStep(int step, int stageId = 0);
    void UpdateTutuorialEquipmentItem(const CEquipItem* item, int step, int stageId);

    // ---- Quests and rewards (requests/Rewards.cpp). Steps count from 1.
    /// Only quests about the hour of a visit to the village are sent: the server counts all others itself.
    void UpdateMission(CMissionData* mission);
    void GetMissionReward(int questId);
    void GetArmyCollectionReward(int collectionId);
    void requestLevelUpPackageReward(ELevelupPackageType package, int step);
    void requestLevelUpReward(int step);
    void requestPackageReward();
    void requestAttendanceReward();
    void requestUseMileagePoint(int reward);
    void requestRoulette();
    void requestUseRouletteMileagePoint(int reward);
    void OpenTreasureBox();

    // ---- The village (requests/Village.cpp). Buildings are sent as `CObjectManager::currentRecord` has them.
    /// With the selected villager.
    void BuildObject(const CObjectManager* building);
    void ReqBuildObject(const CObjectManager* building);
    /// After the building has got its villager, its new level and its timer.
    void EnchantObject(const CObjectManager* building);
    void CompleteEnchantObject(const CObjectManager* building, Completion completion, int64_t workerKey);
    void SellObject(int recordType, int sellValue, int64_t buildingKey);
    /// For cash, or from a mail.
    void BuyWorkerHouse(int costCash, int64_t mailKey = 0);
    void ReqProductionStart(int64_t buildingKey, int productionType, int runTime);
    void ReqProductionComplete(int64_t buildingKey);
    /// With the selected villager.
    void MisteryRitual(const CObjectManager* building);
    void CompleteMisteryRitual(int64_t buildingKey, Completion completion);
    /// After a move: the one of the next five that suits the building.
    void UpdateObject(const CObjectManager* building);
    void UpdateBasicObject(const CObjectManager* building);
    void UpdateProductBuild(const CObjectManager* building);
    void UpdateStorage(const CObjectManager* building);
    void UpdateMistery(const CObjectManager* building);
    void UpdateTile(const CObjectManager* building);

    void EnchantGateLevel(int level);
    void BuyGateSkill(int skillId);
    void UseGateSkill(int inSkillId, int outSkillId);
    void EnchantGateSkill(const CGateSkill* skill);
    void UpdateGateSkill(const CGateSkill* skill);
    void UpdateCastleGate();

    // ---- Armies, heroes and the inventory (requests/Cards.cpp). With too many keys nothing is sent.
    /// Its place in the attack team. Nothing is sent for a card that only this device knows, and after a refused list
    /// of cards neither this nor the next two.
    void UpdateArmyCard(const CArmyData* army);
    void ExchangeArmySlot(const CArmyData* first, const CArmyData* second);
    /// The whole attack team, without the guild's mercenaries.
    void updateArmyTeamInfo();
    /// Ten materials at most. Quests count them once the server has agreed.
    void ArmyLevelUp(const CArmyData* target, const Keys& materials);
    void ArmyTranscendence(int64_t armyKey, const Keys& materials);
    void NoblessTranscendence(const CArmyData* army);
    /// The player may choose the new card's civilisation and type, both from 1.
    void ArmyGradeUp(int64_t targetKey, int64_t materialKey, int civil = 0, int type = 0);
    void ArmyReGradeUp();
    void requestArmyGradeUpRetry();
    void requestGetArmyGradeUpRetryInfo();
    void requestChooseArmyGradeUpRetryInfo(KeptResult kept);
    /// Of cards, or of nothing but a mail.
    void MakeNoblesseArmy(int armyId, int grade, const Keys& armies, std::optional<int64_t> mailKey = {});
    /// Five materials at most.
    void ArmyAwardTiele(int64_t armyKey, const Keys& materials);
    /// A new attribute for a slot, from 0: for so many resource items, or as the free first one.
    void LootArmyOption(int cost, int resourceItem, int64_t armyKey, int slot, bool isFree);
    /// All that the card wears now.
    void requestEquipArmyItem(const CArmyData* army);
    void requestUnequipArmyItem(const CArmyData* army, const CEquipItem* item);

    void UpdateHeroCard(const CHeroData* hero);
    void BuyHeroCard(int heroId, ECostType costType);
    void ReqCardLevelUP(int64_t heroKey, int crestId);
    /// Slots count from 0 here.
    void EquipItemToHero(int64_t heroKey, int64_t itemKey, int slot, Wearing wearing);

    void SellArmy(const std::vector<Sale>& sales);
    void requestUpdateArmyLockState(const CArmyData* army, bool locked);
    void requestExpanseArmyInventSlot();
    /// Quests count these two once the server has agreed. 255 things can be disassembled at once.
    void SellItem(const std::vector<Sale>& sales);
    void Disassemble(Disassembly kind, const Keys& keys);
    void requestUpdateEquipItemLockState(const CEquipItem* item, bool locked);
    void requestExpanseItemInventSlot(int kind);

    // ---- Equipment and resource items (requests/Items.cpp)
    void EnchantItem(int64_t targetKey, int64_t materialKey);
    void TranscendenceItem(int64_t targetKey, int64_t materialKey);
    void ComposeItem(int64_t firstKey, int64_t secondKey);
    void ChangeItemOption(int64_t itemKey, int optionSlot);
    void MakeEquipmentItem(int makeItemId, int64_t baseItemKey);

    void MakeUserItem(int makeType);
    void CompleteMakeUserItem(int makeType);
    void ComposeCrest(int crestId, int count, int recipe);
    void requestExchangeCrest(int crestId, int count, int civil);
    void requestDisassembleCrest(int crestId, int count);
    void requestDisassembleEssence(int essenceId, int count, EssenceRecipe recipe);

    // ---- Battles and rankings (requests/Battles.cpp)
    void GetMatch(MatchSearch search, Cooldown cooldown);
    void BattleStart(int64_t opponentId, AttackFee fee);
    void BattleResult(BattleEnd end, const CMatchData* match);
    void RevengeBattleInfo(int64_t opponentId, int64_t logKey);
    void RevengeBattleStart(int64_t opponentId, int64_t logKey, AttackFee fee);
    void RevengeBattleResult(BattleEnd end, const CMatchData* match, int64_t logKey);
    void HelpRevengeBattleInfo(int64_t opponentId, int64_t requestKey);
    void HelpRevengeBattleStart(int64_t opponentId, int64_t requestKey, AttackFee fee);
    void HelpRevengeBattleResult(BattleEnd end, const CMatchData* match, int64_t requestKey);
    void SendHelpRevenge(int64_t friendId, const CBattleLogData* log);
    void GetBattleDefenceReward(int64_t logKey);
    /// An emotion, from 1, for the opponent of `CMatchData::battleKey`.
    void UpdateBattleMessage(int64_t battleKey, int message);
    /// After a battle against an opponent that the game has made up. His civilisation stands for him.
    void GetBattleReward(int battleUserId, BattleEnd end, int battlePoint);
    void BuyBattleSkill(int resourceItem, int count);

    void requestStageStart(StageAddress stage, StagePlay play);
    void requestDefenseBattleStart(StageAddress stage);
    /// These two name the attempt by the key that its start has brought.
    void StageSocreUpdate(BattleEnd end, StageAddress stage);
    void DefenseStageSocreUpdate(BattleEnd end, StageAddress stage);
    void requestBuyStagePoint(int count);
    /// Ten armies at most, and twenty places of the team, from 1, in the order of their summons.
    void updateDefenseArmyInfo(const Keys& armies, const std::vector<uint8_t>& summonOrder, int64_t heroKey,
                               int defenseMode, int plunderTime, int wallHP);
    void GoExplore(const CExploreData* explore);
    void RewardExplore(int civil, int rewardCostType, int cashValue);

    void RegistRank();
    void requestPVPRankingList();
    void requestUserPVPRanking();
    void requestPVPRankingReward();
    void requestCreviceStart();
    void requestCreviceEnd(int score, int sector);
    /// The screens show the ranking that the server knows as "true".
    void requestCreviceMyRank(bool ranking);
    void requestCreviceRankingList(bool ranking, int start);
    void requestCreviceArmyInfo(bool ranking, int64_t playerId);
    void requestCreviceRankingReward();

    // ---- Friends and mail (requests/Social.cpp)
    /// A visit: see `CUserGlobalData`.
    void GetFriendCardInfo(int64_t friendId);
    void GetFriendObjectList(int64_t friendId);
    void GetFriendProductionList(int64_t friendId);
    void GetFriendStroageList(int64_t friendId);
    void GetFriendMisteryList(int64_t friendId);
    void GetFriendTileList(int64_t friendId);
    void GetFriendUserInfo(int64_t friendId);

    void SearchUser(std::string_view name);
    void GetRecommandFriend();
    void AddFriend(const FriendData* other, FRIEND_LIST_TYPE list);
    void DeleteFriend(const FriendData* other, FRIEND_LIST_TYPE list);
    void GiveNTakePoint(const Keys& friendIds, FRIEND_SHIP_POINT_TYPE kind);

    void ReadPostBox(int64_t mailKey);
    void ReceivePostItem(int64_t mailKey);
    void ReceivePostCashItem(int64_t mailKey);
    /// Five at most.
    void ReceivePostItemCollective(const Keys& mailKeys);

    // ---- Shops (requests/Shops.cpp)
    void reqBuyRubyShop(int product);
    void buyShield(ECostType costType, int cost, int shieldTime);
    void LootArmy(ECostType costType, EArmyLotteryType kind);
    void LootItem(ECostType costType, EItemLotteryType kind);
    void dailyLoottery(EDailyFreeLotteryType kind);
    /// Slots count from 1.
    void buySecretShopItem(int slot, int goodsId, int count);
    void buySecretShopSlot(int slots);
    void BuyMedalItem(int goodsId);
    void sendCouponNumber(std::string_view coupon);

    // ---- Purchases for real money (requests/Purchases.cpp, cases/PurchaseCases.cpp)
    /// Begins one. It takes several requests and the store, so the caller doesn't `ask`: he shows the busy indicator,
    /// and the purchase's end hides it.
    void requestOTP(int primaryKey);
    /// These are for `ReceiptQueue`, which also has the store close what was delivered.
    void requestReceiptConfirm_onestore(std::string_view product, std::string_view appId, std::string_view signData,
                                        std::string_view transaction);
    void requestReceiptConfirm_google(std::string_view key, std::string_view message, std::string_view signature,
                                      std::string_view product, std::string_view order);
    void requestReceiptConfirm_apple(std::string_view product, std::string_view receipt, std::string_view order);
    void requestReceiptConfirm_cc(std::string_view product, std::string_view transaction);
    /// Once more, for the purchase whose key is still stored.
    void ReqOneStorePurchaseVerifyRemainTran();
    /// What the store's own receipt service answers.
    void ResponseReceiptConfirm(const HttpResponse& response);
    void requestDasQuinPurchaseList();
    void requestVerifyDasQuinPurchase(int64_t purchaseKey);

    /// The one under way.
    struct Purchase {
        int primaryKey = 0;      // of what the player has chosen
        bool isAwaited = false;  // by him, behind the busy indicator: `endPurchase` ends that
        /// Whether a receipt for this product answers him. Stores have several names for one, and may have new ones.
        bool isAwaitedAs(std::string_view product) const;

        // Receipts are sent one at a time, so the server's answer is about this one.
        std::string productId;
        std::string receipt;
    } purchase;
    /// Ends a purchase that the server has verified: marketing hears of it, and its key is forgotten.
    void payProduct(std::string_view product, std::string_view order = "");
    /// Forgets the stored key, with the next frame.
    void initOTP();
    void consumeProduct(std::string_view product);
    enum class StoreError { Passing, Fatal };
    void iap_errorPopup(StoreError error);
    void iap_connectFailPopup();

    // ---- Guild (requests/Guild.cpp)
    void requestSetupGuild(std::string_view name, EmblemParts emblem, GuildJoinType joinType, ECostType costType);
    void requestGetRecommendGuildList();
    void requestGetGuildRanking();
    /// A search by name.
    void requestGetGuildInfo(std::string_view name);
    void requestJoinToGuild(int64_t guildId);
    void requestWithdrawGuild(int64_t guildId);
    void requestDeactivateGuild(int64_t guildId);
    void requestGuildInfo(int64_t guildId);
    void requestGuildMemberList(int64_t guildId);
    void requestOtherGuildMemberList(int64_t guildId);
    void requestGetGuildUserInfo(int64_t guildId);
    void requestGetGuildUserStatus();
    void requestGetGuildSelectedArmyList(int64_t ownerId);

    void requestGuildFollowerList(int64_t guildId);
    void requestGuildFollowerAnswer(int64_t guildId, int64_t applicantId, ApplicantAnswer answer);
    /// The type is a `CGuildMemberData::EType`.
    void requestUpdateGuildMemberType(int64_t guildId, int64_t memberId, int memberType);
    void requestThrowOutGuildMember(int64_t guildId, int64_t memberId);
    void requestUpdateGuildEmblem(int64_t guildId, EmblemParts emblem);
    void requestUpdateGuildJoinType(int64_t guildId, GuildJoinType joinType);
    void requestUpdateGuildName(int64_t guildId, std::string_view name);
    void requestUpdateGuildNotice(int64_t guildId, std::string_view notice);

    void requestGuildDailyReward(int64_t guildId);
    void requestGuildLevelUp(int64_t guildId);
    void requestGuildSkillLevelUp(int64_t guildId, ECostType priceType, int skillType);
    void requestGuildStoreSkillList();
    void requestBuyGuildShopItem(int64_t shopId);

    /// Mercenaries. Slots count from 1.
    void requestGetGuildRegisterArmyList();
    void requestRegisterArmy(int64_t armyKey, int slot);
    void requestUnregisterArmy(int slot);
    void requestGetGuildMemberArmyList();
    void requestGetUseGuildArmyInfo(int64_t ownerId, int ownerSlot, int64_t armyKey);

    void requestGetGuildSiegeInfo(int64_t guildId);
    void requestStartGuildSiege(int stageType);
    void requestGuildSiegeResult(int64_t guildId, int stageType, int score);
    void requestGetGuildSiegeRanking(int start, int end);
    void requestGetGuildSiegeReward();

    void requestGetGuildRaidInfo(int64_t guildId);
    void requestCreateGuildRaid(int64_t guildId, int stageType);
    void requestStartGuildRaid(int stageType);
    void requestGuildRaidResult(int stageType, int score);
    void requestGetGuildRaidHallOfHame(int stageType);

private:
    template <class>
    friend class Singleton;
    CWebClient();
    ~CWebClient() override;

    std::string baseAddress_;
    ReplyWait nextWait_;
    RefPtr<RequestQueue> queue_;
    WeakPtr<CGlobalData> visited_;
    bool loginReward_ = false;
    bool attendanceReward_ = false;
    int attendanceType_ = 0;
    int loginCounts_[2] = {};
};
