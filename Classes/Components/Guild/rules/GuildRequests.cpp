/*
 * Sends the requests of a fixed list one after another, each once the one before it has succeeded.
 * requestGuildInfoFromServer starts at the first step, and refreshFrom calls itself for the next.
 */
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/scene/Director.h"

namespace GuildLayer {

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
        // The last step reports its result even when it failed; a failure before it just ends the
        // chain.
        if (step + 1 == std::size(refreshSteps)) return done(result);
        if (result == 0) refreshFrom(step + 1, done);
    };
    // Going on through runLater lets the handling of this answer return before the next request
    // starts.
    Asking asking = CWebClient::ask(&game(), [=](int result) { Director::runLater(&game(), [=] { goOn(result); }); });
    refreshSteps[step](asking, game().m_hGuildID);
}

void requestGuildInfoFromServer(Callback<void(int)> done) {
    Director::runLater(&game(), [done = std::move(done)] { refreshFrom(0, done); });
}

}  // namespace GuildLayer
