/*
 * Picks the game server's address and keeps the state of the session and the visit. Construction
 * takes the language, store and server type, turns the type into a settings key, and that key's
 * text into the base address. Ending a session or a visit resets the matching fields and cancels
 * queued requests, chosen by their command.
 */
#include "Classes/net/CWebClient.h"

#include "Classes/app/purchases/PurchaseScreens.h"
#include "Classes/common/Singleton.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/wire/Command.h"
#include "Classes/net/wire/RequestQueue.h"
#include "Classes/social/chat/ChatManager.h"
#include "device/ActivityCalls.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"

namespace {

/// Where the settings keep a server's address.
const char* addressKey(ServerType type) {
    switch (type) {
        case ServerType::Live:
            return "gameServer";
        case ServerType::Review:
            return "reviewServer";
        case ServerType::Test:
            return "testServer";
        case ServerType::LoginTest:
            return "loginTestServer";
    }
    return "";
}

int packageTypeFor(Language language) {
    if (language == Language::English) return 1;
    return language == Language::SimplifiedChinese ? 4 : 12;
}

ServerType serverTypeInSettings() {
    int type = Deployment::number("serverType");
    // The range check comes before the cast, so 3 gives Test, while 0 or 5 falls back to Live.
    return type >= 1 && type <= 4 ? static_cast<ServerType>(type) : ServerType::Live;
}

}  // namespace

CWebClient* CWebClient::getInstance() { return Singleton<CWebClient>::get(); }

CWebClient::CWebClient()
    : appPackageType(packageTypeFor(CLocalizable::getInstance()->language())),
      marketType(getMarketType()),
      serverType(serverTypeInSettings()),
      queue_(make<RequestQueue>()) {
    // Must follow the initialisers, since the settings key depends on `serverType`.
    SetIpAddres(Deployment::text(addressKey(serverType)));
}

CWebClient::~CWebClient() = default;

MarketType CWebClient::getMarketType() { return static_cast<MarketType>(getIapType()); }

void CWebClient::SetIpAddres(std::string_view address) { baseAddress_ = Files::withSlash(address); }

void CWebClient::setServerURL(ServerType type) {
    // Only the address changes here: `serverType` keeps its value, and Live or LoginTest just sets
    // the chat's address again.
    if (type == ServerType::Test) SetIpAddres(Deployment::text("secondTestServer"));
    if (type == ServerType::Review) SetIpAddres(Deployment::text("secondLoginTestServer"));
    ChatManager::getInstance()->setChatIP();
}

bool CWebClient::hasSession() const { return isLoggedIn && !game().networkErrorFlag; }

void CWebClient::forgetSession() {
    queue_->cancel([](const RequestQueue::Request& request) { return request.command != Command::AuthLogout; });
    // The exchange empties the shared list before the first `end()`, so a wait added meanwhile
    // can't disturb this loop.
    for (const ReplyWait& wait : std::exchange(queue_->memberListWaits, {})) wait.end();
    endPurchase();  // a store may sign the player out, too
    accountId = noAccount;
    m_KakaoID.clear();
    isLoggedIn = false;
    isStartingUp = false;
    friendListTime = 0;
}

CGlobalData* CWebClient::visitedState() const { return visited_; }

void CWebClient::beginVisit(CGlobalData* visited) { visited_ = visited; }

void CWebClient::endVisit() {
    // Cleared first, so `visitedState()` already gives null while the visit's requests are
    // cancelled.
    visited_ = nullptr;
    queue_->cancel([](const RequestQueue::Request& request) { return belongsToVisit(request.command); });
}
