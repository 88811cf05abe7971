#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"

namespace GuildLayer {

// ---- Loading the guild anew

using RefreshStep = void (*)(Asking& client, int64_t guildId);
static constexpr RefreshStep refreshSteps[] = {
    [](Asking& client, int64_t guildId) { client->requestGuildMemberList(guildId); },
    [](Asking& client, int64_t guildId) { client->requestGuildInfo(guildId); },
    [](Asking& client, int64_t) { client->requestGetGuildMemberArmyList(); },
    [](Asking& client, int64_t) { client->requestGetGuildRanking(); },
    [](Asking& client, int64_t) { client->requestGuildStoreSkillList(); },
};

static void refreshFrom(size_t step, const Callback<void(int)>& done) {
    auto goOn = [=](int result) {
        if (step + 1 == std::size(refreshSteps)) return done(result);
        if (result == 0) refreshFrom(step + 1, done);
    };
    Asking asking = CWebClient::ask(&game(), [=](int result) { Director::runLater(&game(), [=] { goOn(result); }); });
    refreshSteps[step](asking, game().m_hGuildID);
}

void requestGuildInfoFromServer(Callback<void(int)> done) {
    Director::runLater(&game(), [done = std::move(done)] { refreshFrom(0, done); });
}

// ---- Refusals

static std::string messageOf(int code) {
    constexpr int firstOfGuild = 700, lastOfGuild = 739;
    if (code == 5) return localizable("CGlobalData_004");
    if (code == 6) return localizable("KGuildLayerDefine_001");
    if (code == 303) return localizable("KGuildLayerDefine_002");
    if (code >= firstOfGuild && code <= lastOfGuild)
        return localizable(formatted("KGuildLayerDefine_%03d", code - firstOfGuild + 3));
    return formatted("%s[ErrorCode : %d]", localizable("KGuildLayerDefine_042"), code);
}

void showServerErrorCodeMessage(int resultCode, Callback<void()> onClosed) {
    Utility::CAlertPopupLayer* alert = showNoticeAlert(messageOf(resultCode));
    alert->setName("ErrorCodeAlertPopupLayer");
    alert->setZOrder(refusalZ);
    alert->setOKCallback(std::move(onClosed));
}

}  // namespace GuildLayer
