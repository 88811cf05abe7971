#include "Classes/data/state/CUserGlobalData.h"

#include "Classes/common/Singleton.h"
#include "Classes/net/CWebClient.h"

CUserGlobalData* CUserGlobalData::getInstance() { return Singleton<CUserGlobalData>::get(); }

CUserGlobalData::CUserGlobalData()
    : myAccountId_(CWebClient::getInstance()->accountId), myLoginKey_(CWebClient::getInstance()->loginKey) {
    CWebClient::getInstance()->beginVisit(this);
}

CUserGlobalData::~CUserGlobalData() = default;

void CUserGlobalData::destroyInstance() {
    CUserGlobalData* visited = Singleton<CUserGlobalData>::existing();
    if (!visited) return;
    // The client must have the player's own state back before this one goes.
    CWebClient::getInstance()->endVisit();
    visited->setWebClientAccountIDWithMy(Account::Mine);
    Singleton<CUserGlobalData>::destroy();
}

void CUserGlobalData::getVisitFriendDatas(int64_t friendId) {
    friendId_ = friendId;
    CWebClient& client = *CWebClient::getInstance();
    client.GetFriendCardInfo(friendId);
    client.GetFriendObjectList(friendId);
    client.GetFriendProductionList(friendId);
    client.GetFriendStroageList(friendId);
    client.GetFriendMisteryList(friendId);
    client.GetFriendTileList(friendId);
    client.GetFriendUserInfo(friendId);
}

void CUserGlobalData::setWebClientAccountIDWithMy(Account account) {
    CWebClient& client = *CWebClient::getInstance();
    if (account == Account::Friend) {
        client.accountId = friendId_;
        return;
    }
    client.accountId = myAccountId_;
    client.loginKey = myLoginKey_;
}
