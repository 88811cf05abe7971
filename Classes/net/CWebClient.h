#pragma once

#include "Classes/net/Asking.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <string>
#include <string_view>

class CArmyData;
class CBattleLogData;
class CGlobalData;
class CHeroData;
class CMissionData;
class CResourceItem;
class CUserPointData;
class RequestQueue;
struct HttpResponse;

enum class EAttendanceType : int { Login = 0, Attendance = 1 };
enum class ELevelupPackageType : int { First = 0, Second = 1 };

/// The game server that the game talks to.
enum class ServerType : int { Live = 1, Review = 2, Test = 3, LoginTest = 4 };
/// Which lists the content server's addresses lead to, and which regions have one of their own.
enum class ContentServerType : int { QaLists = 1, Live = 2, OneForMost = 3 };
/// The store that this game came from.
enum class MarketType : int { GooglePlay = 0, Apple = 1, OneStore = 2, CcStore = 3 };

/// The one way to the game server. Every command is a request method. The server's reply changes the game state first,
/// then the waiting screen's handler is called:
///
///     CWebClient::ask(this, &CShopLayer::didBuyGold)->ExchangeGold(price, amount);
class CWebClient : public Ref {
public:
    static CWebClient* getInstance();

    /// Makes a request with the busy indicator on the screen until it is answered. See `ReplyHandler` for the handler,
    /// which is dropped with its owner.
    static Asking ask(const auto& owner, auto handler) { return {{&*owner, std::move(handler)}, true}; }
    static Asking ask() { return {{}, true}; }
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
    std::string m_KakaoID;  // the player's id in the channel that he signs in with
    int lastResult = 0;     // of a request
    bool isGuest = false;   // the next login is that of a guest
    int platformType = 8;   // the channel of the login: 8 is the publisher's
    int getPlatformType() const { return platformType; }
    /// Since the player's data was first asked for in this login.
    bool isLoggedIn = false;
    bool isStartingUp = false;       // the player's data is being loaded
    bool isNewRegistration = false;  // the account was made in this login
    int64_t friendListTime = 0;      // when it last came, in seconds of the game's clock

    // ---- The program
    const std::string clientVersion = "1.0.3";
    const std::string resourceVersion = "1.0.0";       // of the resources that came with the game
    const std::string firstResourceVersion = "0.0.1";  // before all downloads
    int appPackageType;                                // by language: 1 English, 4 Chinese, 12 all others
    MarketType marketType;
    /// As the device reports it now.
    static MarketType getMarketType();

    // ---- The server: the settings say which one, and the content server may name another
    ServerType serverType;
    ContentServerType contentServerType = ContentServerType::Live;
    /// Ends with a slash.
    const std::string& baseAddress() const { return baseAddress_; }
    void SetIpAddres(std::string_view address) { baseAddress_ = address; }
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
    int getLoginCount(EAttendanceType type) const { return loginCounts_[static_cast<int>(type)]; }
    void setLoginCount(int count, EAttendanceType type) { loginCounts_[static_cast<int>(type)] = count; }

    // ---- Login and account (login/CWebClient.Account.cpp)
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

    /// What the store's own receipt service answers.
    void ResponseReceiptConfirm(const HttpResponse& response);

    // ---- Values of the account
    enum class Change : int { Gain = 0, Spending = 1 };
    void UpdateResource(int resource, Change change, int64_t amount);
    void ExchangeGold(int cashPrice, int gold);
    void BuyBattleSkill(int resourceItem, int count);
    void UpdateArmyCard(CArmyData* army);
    void UpdateHeroCard(CHeroData* hero);
    void UpdateUserItem(CResourceItem* item);
    void UpdateUserPoint(CUserPointData* points);

    // ---- Quests and rewards
    void UpdateMission(CMissionData* mission);
    void GetMissionReward(int mission, int nextMission);
    void GetArmyCollectionReward(int rewardRow);
    void requestLevelUpPackageInfo();
    void requestLevelUpPackageReward(ELevelupPackageType package, int level);
    void requestLevelUpReward(int level);
    void requestPackageReward();
    void requestAttendanceReward();
    void requestTreasureBoxInfo();
    void GetPostList();

    // ---- Other players
    void SendHelpRevenge(int64_t friendId, CBattleLogData* log);
    void GetFriendUserInfo(int64_t friendId);
    void GetFriendCardInfo(int64_t friendId);
    void GetFriendObjectList(int64_t friendId);
    void GetFriendProductionList(int64_t friendId);
    void GetFriendStroageList(int64_t friendId);
    void GetFriendMisteryList(int64_t friendId);
    void GetFriendTileList(int64_t friendId);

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
    int loginCounts_[2] = {};
};
