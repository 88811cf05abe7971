/*
 * Takes the replies that lead from the version check to a running session, each handler choosing
 * the next request. An accepted version leads to logIn(), whose reply fills the client and game
 * data in startSession() and goes on to GetStartingData(). A new player waits instead for a
 * nickname check, which leads to CreateCivil() and only then to GetStartingData(). An account that
 * is leaving gets a question, and a successful retraction comes back to logIn(). The session
 * values live in the CWebClient singleton and in CGlobalData.
 */
#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/app/intro/VersionChecker.h"
#include "Classes/app/title/kelMorMenuScene.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/net/Result.h"
#include "Classes/net/login/LoginRecords.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/net/replies/ReplyCase.h"
#include "device/ActivityCalls.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

using Utility::CAlertPopupLayer;
using Utility::EAlertType;

namespace {

void logIn() {
    if (CWebClient::getInstance()->isGuest)
        CWebClient::ask()->GuestLogin();
    else
        CWebClient::ask()->AuthLogin();
}

void takeVersionCheck(ServerReply& reply) {
    if (reply.result != 0) return VersionChecker::showUpdateAlert();
    Settings::save("isFirstLoginCheck", true);
    logIn();
}

// ---- The login

std::string analyticsLanguage(MarketType market) {
    constexpr std::string_view languages[] = {"en", "en", "ko", "ja", "zh", "es", "pt", "in", "de", "fr"};
    constexpr std::string_view markets[] = {"_google", "_apple", "_onestore"};
    // A negative setting turns into a huge size_t here, so the one range check below catches it
    // too and falls back to the first code. With languageType 2 and a market of value 1 the result
    // is "ko_apple"; with languageType 3 it is plain "ja", because only Korean takes a market
    // suffix.
    auto language = static_cast<size_t>(Settings::getInt("languageType"));
    std::string code(languages[language < std::size(languages) ? language : 0]);
    if (auto store = static_cast<size_t>(market); code == "ko" && store < std::size(markets)) code += markets[store];
    return code;
}

// Shared by the login and the new account, so both start with the attendance reward switched off,
// whatever count the server sends.
void startLoginCounts(int loginCount) {
    constexpr int attendanceOver = 8;  // a week of rewards that this edition doesn't give
    CWebClient& client = *CWebClient::getInstance();
    client.setLoginCount(loginCount, EAttendanceType::Login);
    client.setLoginCount(attendanceOver, EAttendanceType::Attendance);
    client.setAttendanceRewardEnable(false);
}

void startSession(CGlobalData& game, const CNetRetAuthLogin& login) {
    CWebClient& client = *CWebClient::getInstance();
    client.loginKey = login.loginKey;
    client.headerByte = login.headerByte;
    client.cryptoKey = login.cryptoKey;
    client.setLoginRewardEnable(login.hasLoginReward);
    startLoginCounts(login.loginCount);

    game.dailyPackages = login.dailyPackages;
    // These package flags must be stored before the start-up asks for its lists:
    // askForOffersAndMail() reads levelUpPackageBought to decide on one of its requests.
    game.firstPackageBought = login.firstPackageBought;
    game.levelUpPackageBought = login.levelUpPackageBought;
    game.rankingResetStartHour = login.rankingResetStartHour;
    game.rankingResetEndHour = login.rankingResetEndHour;
    game.resetHour = login.resetHour;
    // The reply carries the closing span with its end first; here the start goes first.
    GuildDailyDungeon::setClosedHours({login.warClosedStartHour, login.warClosedEndHour});
    game.friendInfo->loadRequestFriends();
}

void showSuspension() {
    CPopupManager::getInstance()->showForceExitPopup(
        CLocalizable::getInstance()->language() == Language::Korean
            ? "이용이 정지된 계정입니다.\n자세한 내용은 고객센터로 문의해 주세요.\n" + Deployment::text("supportMail")
            : "Your Account has been blocked.\nFor more information,\nplease contact to operator.");
}

void offerLoginAgain() {
    // The title may be gone by the time a popup is answered; without its node nothing happens.
    if (auto* title = Director::runningScene()->child<kelMorMenuScene>(kelMorMenuScene::nodeName))
        title->offerLoginAgain();
}

void offerToStay() {
    CAlertPopupLayer* alert = CAlertPopupLayer::show(EAlertType::Question, localizable("CWebClient_011"));
    // The answer to this request arrives in takeRetraction(), which logs in again or returns to
    // the title.
    alert->setOKCallback([] { CWebClient::ask()->AuthRetract(); });
    alert->setCancelCallback(&offerLoginAgain);
}

void takeLogin(ServerReply& reply) {
    using namespace Result;
    CWebClient& client = *CWebClient::getInstance();
    // Refusals reach this handler too and may come without a record, so a missing one is an error
    // only for the three accepted results.
    std::optional<CNetRetAuthLogin> login = reply.read<CNetRetAuthLogin>();
    bool isAccepted = reply.result == 0 || reply.result == NewPlayer || reply.result == NewPlayerWithId;
    if (isAccepted && !login) return drawFailRecvPopup();

    if (reply.result == 0 || reply.result == NewPlayerWithId)
        adbrix_setUserID(std::to_string(client.accountId), analyticsLanguage(client.marketType));
    if (login) client.accountId = login->accountId;
    // For an account that is leaving only the id is taken. Its keys, counts and packages wait for
    // the login that follows a successful retraction.
    if (login && reply.result != Leaving) startSession(reply.game, *login);

    switch (reply.result) {
        case 0:
            return client.GetStartingData();
        case NewPlayer:
        case NewPlayerWithId:
            // No request goes out here. The start-up resumes in takeNewAccount(), once a nickname
            // has been accepted and the account created.
            GameStatus = G_STATUS_NEW_USER;
            return;
        case Suspended:
            return showSuspension();
        case Leaving:
            return offerToStay();
        case Closed:
            return backKey().showNetworkErrorPop(EAlertType::Farewell, localizable("kelMorPopViewLayer_260"));
        default:
            return showSessionEnd(reply.result);
    }
}

// The document form of a login brings just the account id and the two keys. It sets no counts or
// packages and asks for nothing further.
void takeDocumentLogin(ServerReply& reply) {
    CWebClient& client = *CWebClient::getInstance();
    client.accountId = reply.document["AccountID"].toInt64();
    client.loginKey = reply.document["LoginKey"].toInt();
    client.cryptoKey = reply.document["cryptoKey"].text();
}

void takeRetraction(ServerReply& reply) {
    bool stays = reply.result == 0;
    // The next step waits for the player to close the notice: a new login if the retraction
    // worked, otherwise the title's login offer.
    showNoticeAlert(localizable(stays ? "CWebClient_005" : "CWebClient_006"))
        ->setOKCallback(stays ? &logIn : &offerLoginAgain);
}

// ---- A new account

void takeNicknameCheck(ServerReply& reply) {
    GameStatus = reply.result == 0 ? G_STATUS_NICKNAME_ACCEPTED : G_STATUS_NICKNAME_REFUSED;
    // The name comes from the game data and not from the reply, so it must already be stored there
    // when the check is answered.
    if (reply.result == 0) CWebClient::getInstance()->CreateCivil(reply.game.nickname);
}

void takeNewAccount(ServerReply& reply, const NewAccountRecord& account) {
    if (reply.result != 0) return showSessionEnd(reply.result);
    CWebClient& client = *CWebClient::getInstance();
    // resumeEarlyTutorial() reads these keys. Zeros make the new account begin without a step, a
    // civil or a hero left under the same id; a hero id below 1 restores nobody.
    for (const char* key : {"tutorial_step", "tutorial_civil", "tutorial_hero"})
        Settings::set(key + std::to_string(client.accountId), 0);
    CTutorialInfo::setAllDue(true);
    startLoginCounts(account.loginCount);
    // Must be set before the start-up, because takeUser() looks at it to report the new
    // registration.
    client.isNewRegistration = true;
    client.GetStartingData();
}

}  // namespace

ReplyCases loginCases() {
    // Handlers listed with "always" test reply.result themselves, since a refusal has its own
    // popup or status. takeDocumentLogin() makes no such test and is therefore listed for success
    // only.
    static constexpr ReplyCase cases[] = {
        ReplyCase::always<takeVersionCheck>(Command::VersionCheck),
        ReplyCase::always<takeLogin>(Command::AuthLogin),
        ReplyCase::always<takeLogin>(Command::GuestLogin),
        ReplyCase::onSuccess<takeDocumentLogin>(Command::RequestLogin),
        ReplyCase::always<takeRetraction>(Command::Retract),
        ReplyCase::always<takeNicknameCheck>(Command::DuplicationNickName),
        ReplyCase::always<takeNewAccount>(Command::CreateCivil),
    };
    return cases;
}
