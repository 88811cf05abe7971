/*
 * Ties the visit of another player's village to the lifetime of one singleton: creating it begins
 * the visit at the client, and destroyInstance ends it.
 */
#include "Classes/data/state/CUserGlobalData.h"

#include "Classes/common/Singleton.h"
#include "Classes/net/CWebClient.h"

CUserGlobalData* CUserGlobalData::getInstance() { return Singleton<CUserGlobalData>::get(); }

CUserGlobalData::CUserGlobalData() { CWebClient::getInstance()->beginVisit(this); }

CUserGlobalData::~CUserGlobalData() = default;

void CUserGlobalData::destroyInstance() {
    if (!Singleton<CUserGlobalData>::existing()) return;
    // The client must have the player's own state back before this one goes.
    CWebClient::getInstance()->endVisit();
    Singleton<CUserGlobalData>::destroy();
}

// Sends seven separate requests for one friend. The instance must exist by then, so the client
// already knows where a visit's replies belong.
void CUserGlobalData::getVisitFriendDatas(int64_t friendId) {
    CWebClient& client = *CWebClient::getInstance();
    client.GetFriendCardInfo(friendId);
    client.GetFriendObjectList(friendId);
    client.GetFriendProductionList(friendId);
    client.GetFriendStroageList(friendId);
    client.GetFriendMisteryList(friendId);
    client.GetFriendTileList(friendId);
    client.GetFriendUserInfo(friendId);
}
