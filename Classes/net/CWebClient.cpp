#include "Classes/net/CWebClient.h"

#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/social/ChatManager.h"
#include "device/ActivityCalls.h"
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
    return type >= 1 && type <= 4 ? static_cast<ServerType>(type) : ServerType::Live;
}

}  // namespace

static RefPtr<CWebClient> instance;

CWebClient* CWebClient::getInstance() {
    if (!instance) instance = new CWebClient();
    return instance;
}

void CWebClient::destroyInstance() { instance = nullptr; }

CWebClient::CWebClient()
    : appPackageType(packageTypeFor(CLocalizable::getInstance()->language())),
      marketType(getMarketType()),
      serverType(serverTypeInSettings()),
      baseAddress_(Deployment::text(addressKey(serverType))) {}

MarketType CWebClient::getMarketType() { return static_cast<MarketType>(getIapType()); }

void CWebClient::setServerURL(ServerType type) {
    if (type == ServerType::Test) baseAddress_ = Deployment::text("secondTestServer");
    if (type == ServerType::Review) baseAddress_ = Deployment::text("secondLoginTestServer");
    ChatManager::getInstance()->setChatIP();
}

CWebClient& CWebClient::ask(ReplyHandler handler, std::string_view busyText) {
    CPlatform::getInstance()->viewIndicate(busyText);
    CWebClient* client = getInstance();
    client->setSelector(std::move(handler), [] { CPlatform::getInstance()->hideIndicate(); });
    return *client;
}

void CWebClient::setSelector(ReplyHandler handler, Callback<void()> whenAnswered) {
    // One that no request has taken gets no answer any more.
    std::exchange(waiting_, {std::move(handler), std::move(whenAnswered)}).whenAnswered();
}

void CWebClient::answer(int result, const ServerReply& reply) {
    Waiting answered = std::exchange(waiting_, {});  // the handler may wait for another reply already
    answered.whenAnswered();
    answered.handler(result, reply);
}

CGlobalData* CWebClient::gameState() const { return visited_ ? visited_.get() : CGlobalData::getInstance(); }

void CWebClient::beginVisit(CGlobalData* visited) { visited_ = visited; }

void CWebClient::endVisit() {
    visited_ = nullptr;
    std::exchange(waiting_, {}).whenAnswered();
}
