/*
 * Sends the requests for login, session, account and options. They leave in three forms: a binary
 * record whose fields are known by position only, a JSON document with named fields, or a bare
 * command. The methods only send and change a little local state; the answers are handled
 * elsewhere, by command.
 */
#include "Classes/app/purchases/PurchaseScreens.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/login/LoginRecords.h"
#include "Classes/net/requests/Sending.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "device/ActivityCalls.h"

namespace {

constexpr int marketPlatformType = 54;

int languageCode() { return static_cast<int>(CLocalizable::getInstance()->language()); }

// The beginning shared by member and guest logins. Order and widths are what the server reads by,
// so a change here alters both requests.
RequestRecord loginRecord(std::string_view userId, std::string_view clientVersion) {
    RequestRecord record;
    record.u8(marketPlatformType).text16(userId, 64).u8(deviceType).text16(getUUID(), 512).i16(languageCode());
    // The version goes out as one byte for each part: "1.4.2" adds 1, 4 and 2. The number of parts
    // thus sets the length of the record, and each part must fit in a byte.
    for (const std::string& part : StringSplit(clientVersion, ".")) record.u8(getStringToNumber(part));
    return record;
}

/// The server takes no token with a hyphen.
std::string getModifiedDeviceToken(const std::string& token) { return token.find('-') == token.npos ? token : ""; }

}  // namespace

// ---- Login

void CWebClient::VersionCheck() {
    showBusyUntilAnswered();
    // The server has its own numbers for this client.
    SendDataPacket(Command::VersionCheck, RequestRecord().u8(3).u8(1).u8(0));
}

// The three texts follow directly after the last part of the version, so they must stay behind the
// shared beginning.
void CWebClient::AuthLogin() {
    SendDataPacket(Command::AuthLogin, loginRecord(m_KakaoID, clientVersion)
                                           .text16(dasquin_GetPNCode(), 32)
                                           .text16(dasquin_GetTime(), 32)
                                           .text16(dasquin_GetCK(), 128));
}

// The same beginning as for a member, but without a user id and without the three texts after it.
void CWebClient::GuestLogin() { SendDataPacket(Command::GuestLogin, loginRecord("", clientVersion)); }

void CWebClient::requestLogin() {
    // The spelling of this key is part of the request and returns in the other documents here.
    // Apart from the language, the numbers are sent as text.
    SendJsonPacket(Command::RequestLogin, RequestDocument({{"ApplicateionID", getUUID()},
                                                           {"KakaoID", m_KakaoID},
                                                           {"LanguageType", languageCode()},
                                                           {"SecurityToken", "1"},
                                                           {"StoreType", "1"},
                                                           {"UserType", "1"}}));
}

void CWebClient::DuplicationNickName(std::string_view nickname) {
    showBusyUntilAnswered();
    // Uses the same limit as `CreateCivil`, so the name that is checked is cut no differently from
    // the one that is created.
    SendDataPacket(Command::DuplicationNickName, RequestRecord().text16(nickname, nicknameUnits));
}

void CWebClient::CreateCivil(std::string_view nickname) {
    SendDataPacket(Command::CreateCivil, RequestRecord().text16(nickname, nicknameUnits).i16(languageCode()));
}

// ---- The session

void CWebClient::GetHeroCard() { sendQuery(Command::GetHero); }

void CWebClient::AuthLogOut() {
    // Local state is cleared before the network is looked at, so the player counts as logged out
    // even when no request can be sent.
    isLoggedIn = false;
    endPurchase();  // its receipt, if one comes, waits for the next login
    // After a network error nothing is sent, so no answer would come to take the indicator away;
    // it is hidden here instead.
    if (game().networkErrorFlag) return CPlatform::getInstance()->hideIndicate();
    sendQuery(Command::AuthLogout);
}

void CWebClient::SendKeepAlive() { sendQuery(Command::KeepAlive); }

void CWebClient::GetServerTime() { sendQuery(Command::GetServerTime); }

// ---- The account

void CWebClient::AuthLeave() { SendJsonPacket(Command::Leave, RequestDocument({{"accountID", accountId}})); }

// Sends the same document as leaving does; only the command tells the server which one is meant.
void CWebClient::AuthRetract() { SendJsonPacket(Command::Retract, RequestDocument({{"accountID", accountId}})); }

void CWebClient::Guest2Member() {
    kelMorUILayer* hud = game().uiLayer;
    // Without a HUD or its button the request is still sent; only the change of buttons is left
    // out.
    if (Node* link = hud ? hud->platformLoginButton.get() : nullptr) {
        // The Google button is drawn where the parent of the old button stands, and the old one is
        // hidden but not removed.
        hud->drawGoogleBtn(link->parent()->position());
        link->setVisible(false);
    }
    SendJsonPacket(Command::ChangeGuest2RegularMember,
                   RequestDocument({{"ApplicateionID", getUUID()}, {"KakaoID", m_KakaoID}}));
}

void CWebClient::reqInterLockCode() { SendJsonPacket(Command::RequestAuthInterLock, {}); }

// The code goes out with the ids of this device and user, so that the server knows where the
// account is to be moved.
void CWebClient::interLockLogin(std::string_view code) {
    SendJsonPacket(
        Command::AuthInterLockLogin,
        RequestDocument(
            {{"InterlockCode", code}, {"ApplicateionID", getUUID()}, {"KakaoID", m_KakaoID}, {"deviceType", 1}}));
}

void CWebClient::UpdateOption() {
    const CSettingInfo& settings = *game().settingInfo;
    RequestRecord record;
    record.u8(deviceType);
    // Each option is a pointer to a member, and the order of that list is the order on the wire.
    // The record has no names, so moving an entry would switch another option.
    for (auto option : OptionRecord::switchOrder) record.u8(settings.*option);
    // A token with a hyphen is sent as an empty text, not left out, so the record keeps its
    // layout.
    record.u8(marketPlatformType).text16(getModifiedDeviceToken(getDevicePushID()), OptionRecord::tokenUnits);
    SendDataPacket(Command::UpdateOptionInfo, record);
}
