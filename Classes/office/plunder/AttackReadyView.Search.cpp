/*
 * Finds an opponent for the plunder view and draws him in the list layer. ackRecon starts a round
 * and either asks the server or, where no request is needed, goes on with the match the game state
 * holds. Both ways lead to recvRecon, which reveals the panel unless another screen covers it. The
 * panel calls back into checkMatchTime, which starts the next round or first offers to skip the
 * wait. matchReceived_ and matchLocked_ carry the outcome between these steps.
 */
#include "Classes/office/plunder/AttackReadyView.h"

#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/office/BrownQuestion.h"
#include "Classes/office/armies/ArmyPanel.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/plunder/OpponentPanel.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"

using namespace Office;

namespace {

constexpr int firstLevelOfPlunder = 2;
constexpr float searchTimeout = 30;
constexpr std::string_view searchTimer = "search", timeoutTimer = "ackFail";

/// The attack manager and the hire of mercenaries use the list layer themselves.
bool isCovered() { return office().getBGLayer()->childByTag(OfficeTag::TeamScreen); }

}  // namespace

// At exactly 300 the season still counts as running.
bool AttackReadyView::isSeasonEnding() { return game().getPvPSeaonTime() < 300; }

void AttackReadyView::ackRecon(MatchSearch search, Cooldown cooldown) {
    bool wasLocal = game().matchData->isLocal, isRevenge = game().battleInfo->isRevenge;
    bool isGuided = game().tutorialInfo->isRunning && !isRevenge;
    if (isGuided) game().tutMatch();
    matchLocked_ = isSeasonEnding();
    // The opponent who leaves can no longer be attacked.
    _enableButtons(office().getListLayer(), false);
    // These cases send no request, and neither slide the old panel out nor show the busy sign.
    if (matchLocked_ || isGuided || game().GetLevel() < firstLevelOfPlunder) return recvReconSoon();

    if (searchRepeat_ && !wasLocal) game().PlayEffect(Effect::Button);
    // Until the answer comes drawEnemy does nothing, so closing the team screen during a search
    // can't bring the old opponent back.
    matchReceived_ = false;
    office().getListLayer()->run(slideTo(Width));
    office().showBusy(localizable("kelMorOfficeLayer_000"));
    if (isRevenge) return recvReconSoon();
    // The request waits for the old panel to slide out; a quick answer would otherwise slide the
    // new one in during that movement.
    scheduleOnce(searchTimer, slideSeconds, [=, this] { requestMatch(search, cooldown); });
    // Only lifts the busy sign. The request isn't cancelled here, and matchReceived_ stays false.
    scheduleOnce(timeoutTimer, searchTimeout, [] { office().hideBusy(); });
}

void AttackReadyView::requestMatch(MatchSearch search, Cooldown cooldown) {
    CWebClient::askQuietly(this,
                           [this](int result) {
                               // Replaces what ackRecon took from the clock: any result other than
                               // SeasonEnds leaves the match unlocked.
                               matchLocked_ = result == Result::SeasonEnds;
                               recvRecon();
                           })
        .whenAnswered({this, [] { office().hideBusy(); }})
        ->GetMatch(search, cooldown);
}

void AttackReadyView::recvReconSoon() {
    scheduleOnce(searchTimer, slideSeconds, [this] { recvRecon(); });
}

void AttackReadyView::recvRecon() {
    matchReceived_ = true;
    unschedule(timeoutTimer);
    office().hideBusy();
    // matchReceived_ is already set, so didCloseTeamScreen can draw the opponent later, without
    // the reveal.
    if (isCovered()) return;
    drawEnemy(Reveal::Yes);
    office().showLayers();
    slideFrom(office().getListLayer(), Width);
    office().setTouch(true);
}

void AttackReadyView::drawEnemy(Reveal reveal) {
    if (!matchReceived_) return;
    searchRepeat_ = true;
    auto* panel = OpponentPanel::open(matchLocked_, {this, &AttackReadyView::checkMatchTime});
    reveal == Reveal::Yes ? panel->revealSoon() : panel->drawEnemyInfo();
}

void AttackReadyView::checkMatchTime() {
    secondsToNextSearch() > 0 ? askToSkipCooldown() : ackRecon(MatchSearch::Again);
}

void AttackReadyView::askToSkipCooldown() {
    constexpr int skipPrice = 10;
    auto skip = [this] {
        // The question may stay open until the wait has run out, so the time is read again when
        // the player agrees.
        if (secondsToNextSearch() <= 0) return ackRecon(MatchSearch::Again);  // the wait is over by itself
        // A search that the server refuses would lose the present opponent.
        if (office().canPay(Lack::Cash, skipPrice)) ackRecon(MatchSearch::First, Cooldown::Skipped);
    };
    showBrownQuestion(localizable("kelMorPopViewLayer_281"),
                      formatted(localizable("kelMorPopViewLayer_282"), skipPrice), {this, skip},
                      localizable("kelMorPopViewLayer_289"));
}
