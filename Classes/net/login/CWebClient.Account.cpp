#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/requests/Sending.h"

void CWebClient::AuthLogOut() {
    isLoggedIn = false;
    if (CGlobalData::getInstance()->networkErrorFlag) return CPlatform::getInstance()->hideIndicate();
    SendJsonPacket(Command::AuthLogout, GetSendDoc());
}

void CWebClient::SendKeepAlive() { SendDataPacket(Command::KeepAlive, RequestRecord().u8(0)); }

void CWebClient::GetServerTime() { SendJsonPacket(Command::GetServerTime, GetSendDoc()); }
