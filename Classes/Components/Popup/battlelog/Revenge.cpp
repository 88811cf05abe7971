/*
 * Notes in the shared battle info whom the revenge is for, asks the server about him, and opens
 * the revenge status or shows a notice when the reply comes.
 */
#include "Classes/Components/Popup/battlelog/Revenge.h"

#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"

namespace {

Asking askAboutAttacker(CBattleLogData* log, CRevengeRequestData* request) {
    CBattleInfo& battle = *game().battleInfo;
    battle.isRevenge = true;
    // Both pointers are written each time and one of them is null. That clears what an earlier
    // revenge of the other kind has left and tells the two kinds apart.
    battle.revengeLog = log;
    battle.revengeRequest = request;
    return CWebClient::ask(&game(), [](int result) {
        if (result != 0) return game().NoticeMessage(getAttackRefusalMsg(result));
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
