/*
 * Leads from a chosen stage into its battle. GoStageAttack is the common last step: it checks the
 * stage, loads it into the shared stage record, spends the action points and closes the office. A
 * defence battle has a longer way there: enterDefenseWar settles the guild's mercenary, buys a
 * hunting point if there is none, and has the server start the battle before GoStageAttack runs.
 * Each of these steps gets the next as a callback, so a refusal anywhere ends the chain.
 */
#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/stages/StageRules.h"
#include "Classes/office/stages/hunting/CDefenseWarAlertLayer.h"
#include "Classes/village/scene/kelMorGameScene.h"

namespace Office {

namespace {

constexpr int creviceStage = 1;

// Destruction is looked up by chapter and stage number, Defence by defenceStageId alone, and the
// crevice by its fixed stage, whatever the record holds.
const Value& chosenStage(StageKind kind) {
    const CStageInfo& chosen = *game().stageInfo;
    if (kind == StageKind::Destruction) return tables().getStageDestory(chosen.chapter, chosen.stageNumber);
    if (kind == StageKind::Defence) return tables().getStageDefence(chosen.defenceStageId);
    return tables().getTimeAttackStage(creviceStage);
}

BattleMode modeOf(StageKind kind) {
    if (kind == StageKind::Destruction) return BattleMode::Stage;
    return kind == StageKind::Defence ? BattleMode::DefenceStage : BattleMode::TimeCrevice;
}

/// Goes on unless the server refuses the guild's mercenary in the team.
void reportMercenary(Callback<void()> goOn) {
    GuildDailyDungeon::useGuildArmy({office().screen(), [goOn](int result) {
                                         if (result == 0) goOn();
                                     }});
}

void startDefenseWar(StageKind kind) {
    constexpr int battleSound = 48;
    // Writes the valid count back to the hero before the server is asked; canStartStage measures
    // by the same count.
    if (game().currentHero) game().setCurrentHeroActingCountWrapper(game().getValidActingCount());
    CWebClient::ask(office().screen(), [kind](int result) {
        if (result != 0) return;
        game().PlayEffect(battleSound);
        GoStageAttack(kind);
    })->requestDefenseBattleStart({game().stageInfo->chapter, StageType::Defence, game().stageInfo->stageNumber});
}

/// The reply says nothing of cash or points, so they are booked here, even when the view has gone.
void buyHuntPoint(Callback<void()> bought) {
    if (game().userPoint->stagePoint >= 1) return bought();  // a new day has brought some meanwhile
    // Taken before the request and carried into the reply, so the cash booked is the price worked
    // out here even if buyCount has changed by then.
    int price = huntPointPrice(game().userPoint->buyCount);
    CWebClient::ask(&game(), [price, bought](int result) {
        if (result != 0) return GuildLayer::showServerErrorCodeMessage(result);
        game().UseCash(price);
        // Raises the next price as well, since huntPointPrice doubles with each purchase: from 10
        // to 20, then 40.
        ++game().userPoint->buyCount;
        ++game().userPoint->stagePoint;
        bought();
    })->requestBuyStagePoint(1);
}

}  // namespace

// A missing entry, or one without enemies, is refused silently; a notice appears when action
// points are short. The crevice is excused from the enemy check because GoStageAttack clears its
// enemies anyway. Having exactly the cost is enough.
bool canStartStage(StageKind kind) {
    const Value& stage = chosenStage(kind);
    if (stage.empty() || (kind != StageKind::TimeAttack && stage["Enemy"].empty())) return false;
    if (game().getValidActingCount() >= CStageInfo::actionPointCost(stage)) return true;
    notice("CGlobalData_038");
    return false;
}

void GoStageAttack(StageKind kind) {
    game().matchData->isTrial = false;
    // The check is repeated here, since a defence battle arrives after a server reply and time has
    // passed since enterDefenseWar made it. On refusal the office stays open, so its buttons must
    // work again.
    if (!canStartStage(kind)) return _enableButtons(&office(), true);

    CStageInfo& stage = *game().stageInfo;
    // Must come before the points are spent, as needActivePoint is then read from this record.
    stage.setStage(chosenStage(kind));
    if (kind == StageKind::TimeAttack) {
        // The crevice draws its enemies wave by wave.
        stage.timeAttackStageId = creviceStage;
        stage.enemyUnits.clear();
    }
    game().useCurrentHeroActingCount(stage.needActivePoint);
    game().goAttack(modeOf(kind));
    // Set before closeAction, so it already holds while the office closes.
    office().battlePending = true;
    using enum kelMorOfficeLayer::GuildArmy;
    office().closeAction(kind == StageKind::Destruction ? Leaves : Stays);
}

void showStageRefusal(int result) { CPopupManager::getInstance()->showRestartPopup(getErrorCodeMsg(result)); }

// With a point in hand the order is mercenary, then start. Without one it is alert, mercenary,
// purchase, start: the mercenary is settled before any cash is spent, so a refusal there costs the
// player nothing.
void enterDefenseWar(StageKind kind) {
    if (!canStartStage(kind)) return;
    OfficeScreen* view = office().screen();
    Callback<void()> start{view, [kind] { startDefenseWar(kind); }};
    if (game().userPoint->stagePoint >= 1) return reportMercenary(start);

    Callback<void()> buy{view, [start] { buyHuntPoint(start); }};
    auto alert = WarLayer::CDefenseWarAlertLayer::create(huntPointPrice(game().userPoint->buyCount));
    alert->setOKCallback({view, [buy] { reportMercenary(buy); }});
    alert->setName("S_POP_DEFENSE_ALERT_POPUP");
    alert->show(game().gameScene, OfficeZ::Popup, BackCode::DefenceAlert);
}

}  // namespace Office
