#include "Classes/net/CWebClient.h"

#include "Classes/common/Later.h"

void CWebClient::ResponseReceiptConfirm(const HttpResponse&) { notBuiltYet(); }
void CWebClient::UpdateResource(int, Change, int64_t) { notBuiltYet(); }
void CWebClient::ExchangeGold(int, int) { notBuiltYet(); }
void CWebClient::BuyBattleSkill(int, int) { notBuiltYet(); }
void CWebClient::UpdateArmyCard(CArmyData*) { notBuiltYet(); }
void CWebClient::UpdateHeroCard(CHeroData*) { notBuiltYet(); }
void CWebClient::UpdateUserItem(CResourceItem*) { notBuiltYet(); }
void CWebClient::UpdateUserPoint(CUserPointData*) { notBuiltYet(); }
void CWebClient::UpdateMission(CMissionData*) { notBuiltYet(); }
void CWebClient::GetMissionReward(int, int) { notBuiltYet(); }
void CWebClient::GetArmyCollectionReward(int) { notBuiltYet(); }
void CWebClient::requestLevelUpPackageInfo() { notBuiltYet(); }
void CWebClient::requestLevelUpPackageReward(ELevelupPackageType, int) { notBuiltYet(); }
void CWebClient::requestLevelUpReward(int) { notBuiltYet(); }
void CWebClient::requestPackageReward() { notBuiltYet(); }
void CWebClient::requestAttendanceReward() { notBuiltYet(); }
void CWebClient::requestTreasureBoxInfo() { notBuiltYet(); }
void CWebClient::GetPostList() { notBuiltYet(); }
void CWebClient::SendHelpRevenge(int64_t, CBattleLogData*) { notBuiltYet(); }
void CWebClient::GetFriendUserInfo(int64_t) { notBuiltYet(); }
void CWebClient::GetFriendCardInfo(int64_t) { notBuiltYet(); }
void CWebClient::GetFriendObjectList(int64_t) { notBuiltYet(); }
void CWebClient::GetFriendProductionList(int64_t) { notBuiltYet(); }
void CWebClient::GetFriendStroageList(int64_t) { notBuiltYet(); }
void CWebClient::GetFriendMisteryList(int64_t) { notBuiltYet(); }
void CWebClient::GetFriendTileList(int64_t) { notBuiltYet(); }
