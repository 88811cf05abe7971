/*
 * Handles the server's answers about the account itself: leaving the game, moving to another
 * device, and turning a guest into a member, along with the server's time. Apart from the time,
 * the handlers run for failures too and turn the result into an alert or a state of the open
 * popup. The popup is looked up when the answer arrives, since the player may have closed it in
 * the meantime.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/settings/AccountLinkPopup.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CNoneInteractionLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/net/Result.h"
#include "Classes/net/replies/ReplyCase.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "device/ActivityCalls.h"
#include "engine/services/Settings.h"

using Utility::EAlertType;

namespace {

void takeServerTime(ServerReply& reply) { reply.game.SetServerTime(reply.document["ServerTime"].text()); }

void takeLeave(ServerReply& reply) {
    // A refused leave only tells the player; the login stays as it is.
    if (reply.result != 0) {
        showNoticeAlert(localizable("CWebClient_004"));
        return;
    }
    if (CWebClient::getInstance()->getPlatformType() == Channel::Kakao) kakao_unlink();
    // With a login state the way out goes through the logout, without one the game is simply
    // restarted.
    SnsLoginLayer::getLoginState() ? SnsLoginLayer::logout() : SnsLoginLayer::restartGame();
}

// ---- Moving the account to another device

/// None when the player has closed it.
AccountLinkPopup* transferPopup(const CGlobalData& game) {
    return game.popViewLayer ? game.popViewLayer->opened<AccountLinkPopup>() : nullptr;
}

void takeTransferCode(ServerReply& reply) {
    AccountLinkPopup* popup = transferPopup(reply.game);
    // Without the popup there is nowhere to show the code, and a failure is not reported either.
    if (!popup) return;
    if (reply.result == 0)
        popup->showInterLockCode(reply.document["InterlockCode"].text());
    else
        showNoticeAlert(localizable("CWebClient_004"));
}

void takeTransfer(ServerReply& reply) {
    using enum AccountLinkPopup::State;
    constexpr std::pair<int, AccountLinkPopup::State> statesByResult[] = {
        {0, Moved},
        {Result::WrongTransferCode, WrongCode},
        {Result::TransferCodeExpired, Expired},
        {Result::UnknownTransferCode, WrongCode},
    };
    // Two results lead to the same state, as the player is told of a wrong code in both cases.
    for (auto [result, state] : statesByResult) {
        if (result != reply.result) continue;
        if (AccountLinkPopup* popup = transferPopup(reply.game)) popup->showInterLock(state);
        // A listed result ends here even if the popup is closed. The general alert below is only
        // for results outside the table.
        return;
    }
    showNoticeAlert(localizable("CWebClient_009"));
}

// ---- A guest becomes a member

/// The guide that led to the link would wait for it for ever.
void endGuide(CGlobalData& game) {
    game.tutorialInfo->isRunning = false;
    kelMorGameScene* village = game.gameScene;
    // The guide counts as ended even without a village; only the clearing of its nodes needs the
    // scene.
    if (!village) return;
    if (auto* blocker = village->child<CNoneInteractionLayer>(kelMorGameScene::tutorialBlockerTag))
        blocker->setIgnoreInteraction(false);
    village->removeChildByTag(kelMorGameScene::tutorialTag);
}

void takeLink(ServerReply& reply) {
    if (reply.result == 0) {
        Settings::set("isGuestMode", false);
        Settings::set("KM_KA_ID", CWebClient::getInstance()->m_KakaoID);
        // Both values are set first and then written out together.
        Settings::flush();
        // Success leaves before `endGuide`, so the guide is broken off only when the link has
        // failed.
        return;
    }
    if (reply.result == Result::AlreadyMember) {
        // The failed link leaves the player with a login that belongs to another membership, so it
        // is given up before the notice.
        if (SnsLoginLayer::getLoginState()) SnsLoginLayer::logout();
        Popup* notice = showNoticeAlert(localizable("kelMorPopViewLayer_277"));
        // The back key has to know the notice to be able to close it.
        backKey().pushPopup(notice, BackCode::Notice);
        backKey().aborted = false;
    } else {
        if (checkGooglePlaySignIn()) googlePlay_signOut();
        backKey().showNetworkErrorPop(EAlertType::Farewell, localizable("CWebClient_007"));
    }
    endGuide(reply.game);
}

}  // namespace

// `takeLeave` and the handlers below it must be called for failures, since they hold the messages
// for them.
ReplyCases accountCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::onSuccess<takeServerTime>(Command::GetServerTime),
        ReplyCase::always<takeLeave>(Command::Leave),
        ReplyCase::always<takeTransferCode>(Command::RequestAuthInterLock),
        ReplyCase::always<takeTransfer>(Command::AuthInterLockLogin),
        ReplyCase::always<takeLink>(Command::ChangeGuest2RegularMember),
    };
    return cases;
}
