/*
 * Leads from the attack button to the battle. The steps run in a chain, and each starts the next
 * only when it succeeds: season, shield, attack points or cash, mercenary report, server. Until
 * the report the button stays enabled, so a dismissed question needs no clean-up; from then on it
 * is disabled, and a refusal has to give it back. A start that goes through ends in
 * ActionGoAttack, which blocks the office and switches to the battle a second later.
 */
#include "Classes/office/plunder/BattleStart.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/war/CGuildWarAlertLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/ErrorMessages.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/plunder/AttackReadyView.h"
#include "Classes/office/plunder/VersusSign.h"
#include "Classes/office/teams/TeamFrame.h"

using namespace Office;

namespace {

constexpr int priceWithoutPoints = 100;

bool hasShield() { return game().shield->shieldPeriod >= 1; }

void endShield() {
    if (hasShield()) game().shield->shieldPeriod = 0;
}

/// What the server has done with the start, and no reply says.
void bookStart() {
    // The count is read before the point is used. With one point left no cash is taken; read
    // afterwards, the count could be 0 and the player would pay twice.
    if (game().getValidAttackActCount() == 0) game().UseCash(priceWithoutPoints);
    game().userPoint->useAttackActPointCount();
    endShield();
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::PlayerAttacked, 1);
}

void askToGiveUpShield(Callback<void()> goOn) {
    auto popup =
        AlertPopupLayer::create({772, 524}, "", localizable("ShieldCancelConfirmPopupLayer_000"), CloseButton::No);
    _putStrRect(popup->frameNode(), center, center, localizable("ShieldCancelConfirmPopupLayer_001"),
                {.size = 35, .color = {70, 39, 16}}, {708, 262});
    Node* panel = popup->panel();
    // Holds the popup by a bare pointer: the handler is kept by the popup's own button, and a
    // counted reference there would keep the popup alive through itself.
    auto agree = [popup = popup.get(), goOn] {
        popup->close();
        goOn();
    };
    SetButton(panel, {"ui_btn_common_pop_bg04.png", "popup-txt-yes.png"}, {popup, agree},
              {.name = "OKButton", .x = panel->width() / 2 + 110, .y = 72, .z = OfficeZ::Panel});
    // Cancel only closes the popup. goOn is never called, so the start ends here.
    SetButton(panel, {"ui_btn_common_pop_bg03.png", "popup-txt-cancel.png"}, {popup, &Popup::close},
              {.name = "CancelButton", .x = panel->width() / 2 - 110, .y = 72, .z = OfficeZ::Panel});
    popup->setName("shieldCancelPopup");
    popup->show(BackCode::ShieldCancel);
}

void GoAttack() {
    // Any view other than UnreportedAttack leads to the ordinary battle mode.
    bool isReported = office().viewId != OfficeView::UnreportedAttack;
    game().goAttack(isReported ? BattleMode::Player : BattleMode::PlayerWithoutReport);
    office().battlePending = true;
    office().ReleaseBG();
}

}  // namespace

void Office::ActionGoAttack() {
    OfficeScreen* view = office().screen();
    if (!view) return;
    // Keeps the player from opening something else in the second before GoAttack runs.
    _enableButtons(&office(), false);
    office().showBusy();
    if (auto* sign = office().getListLayer()->findBelow<VersusSign>(VersusSign::nodeName)) sign->burst();
    view->scheduleOnce("GoAttack", 1, GoAttack);
}

void AttackReadyView::checkBattleStart(MenuItem* attackButton) {
    attackButton_ = attackButton;
    // Also clears isStarting_ if an earlier attempt has left it set.
    enableAttackButton();
    if (isSeasonEnding()) return notice("kelMorPopViewLayer_275");
    hasShield() ? askToGiveUpShield({this, &AttackReadyView::checkAttackPoints}) : checkAttackPoints();
}

void AttackReadyView::checkAttackPoints() {
    // A single point is enough and goes before cash. Without one the alert names the price of 100,
    // and its callback goes on with the cash fee.
    if (game().getValidAttackActCount() >= 1) return reportMercenary(AttackFee::Point);
    GuildLayer::CGuildWarAlertLayer::show(priceWithoutPoints, {this, [this] { reportMercenary(AttackFee::Cash); }});
}

void AttackReadyView::reportMercenary(AttackFee fee) {
    enableAttackButton(false);
    auto reported = [this, fee](int result) {
        // An accepted report isn't enough: without a current hero the start stops just as after a
        // refusal.
        if (result == 0 && game().currentHero) return requestStart(fee);
        enableAttackButton();
        // A mercenary who was refused has left the team.
        if (TeamFrame* team = teamFrame()) team->drawAttackSlot();
    };
    GuildDailyDungeon::useGuildArmy({this, reported});
}

void AttackReadyView::requestStart(AttackFee fee) {
    game().setCurrentHeroActingCountWrapper(game().getValidActingCount());
    // A local match is started without the server, so bookStart doesn't run and neither a point
    // nor cash is taken here. The shield still ends.
    if (game().matchData->isLocal) {
        endShield();
        return ActionGoAttack();
    }

    // Bound to the game and not to the view: if the view is closed before the answer comes, a
    // start that the server has accepted must still be booked. Only the view's own part depends on
    // the weak pointer.
    auto answered = [view = WeakPtr<AttackReadyView>(this)](int result) {
        if (result == 0) bookStart();
        if (view) view->didAnswerStart(result);
    };
    const CBattleInfo& battle = *game().battleInfo;
    int64_t opponent = game().matchData->accountId;
    // The player's own log goes before a request for help. A revenge with neither of them is sent
    // as an ordinary start.
    if (battle.isRevenge && battle.revengeLog)
        CWebClient::ask(&game(), answered)->RevengeBattleStart(opponent, battle.revengeLog->logKey, fee);
    else if (battle.isRevenge && battle.revengeRequest)
        CWebClient::ask(&game(), answered)->HelpRevengeBattleStart(opponent, battle.revengeRequest->requestKey, fee);
    else
        CWebClient::ask(&game(), answered)->BattleStart(opponent, fee);
}

void AttackReadyView::didAnswerStart(int result) {
    if (result == 0) return ActionGoAttack();
    game().NoticeMessage(getAttackRefusalMsg(result));
    enableAttackButton();
    // After these two results the present opponent stays on show; any other refusal brings a new
    // search.
    if (result != Result::SeasonEnds && result != Result::PlayerUnderAttack) ackRecon(MatchSearch::Again);
}

void AttackReadyView::enableAttackButton(bool enabled) {
    // Set even if the button is gone, since isStartingBattle reads the flag and not the button.
    isStarting_ = !enabled;
    if (attackButton_) attackButton_->setEnabled(enabled);
}
