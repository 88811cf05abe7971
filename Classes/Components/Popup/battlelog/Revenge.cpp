#include "Classes/Components/Popup/battlelog/Revenge.h"

#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"

using namespace PopupParts;

namespace {

std::string_view refusalKey(int result) {
    constexpr std::pair<int, std::string_view> refusals[] = {
        {252, "kelMorPopViewLayer_271"}, {258, "kelMorPopViewLayer_258"}, {259, "kelMorPopViewLayer_275"}};
    for (auto [code, key] : refusals)
        if (code == result) return key;
    return "kelMorOfficeLayer_001";
}

Asking askAboutAttacker(CBattleLogData* log, CRevengeRequestData* request) {
    CBattleInfo& battle = *game().battleInfo;
    battle.isRevenge = true;
    battle.revengeLog = log;
    battle.revengeRequest = request;
    return CWebClient::ask(&game(), [](int result) {
        if (result != 0) return game().NoticeMessage(localizable(refusalKey(result)));
        game().PushStatus(VillageStatus::Revenge);
    });
}

}  // namespace

void goAttackRevenge(CBattleLogData* log) {
    askAboutAttacker(log, nullptr)->RevengeBattleInfo(log->attackerId, log->logKey);
}

void goAttackRevengeRequest(CRevengeRequestData* request) {
    askAboutAttacker(nullptr, request)->HelpRevengeBattleInfo(request->targetId, request->requestKey);
}
