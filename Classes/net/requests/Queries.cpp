/*
 * Queues requests that mostly fetch lists and states: account, village, cards, quests, battles,
 * friends, shops and events. The methods return nothing; each one only hands a command to the
 * senders, and the answer arrives later through the queue. Commands without arguments go through
 * `sendQuery`, which looks up whether they travel as a record or as a document. The others build
 * their own payload, so they must call the sender that matches the command's encoding, or the
 * request is refused.
 */
#include "Classes/data/quests/QuestTypes.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/requests/Sending.h"
#include "engine/base/Log.h"

// ---- Account

void CWebClient::GetUserInfo() { SendDataPacket(Command::GetUserInfo, RequestRecord()); }
void CWebClient::GetUserPoint() { sendQuery(Command::GetUserPointInfo); }
void CWebClient::GetOption() { sendQuery(Command::GetOptionInfo); }

// ---- Village

void CWebClient::GetCastleGate() { sendQuery(Command::GetCastleGate); }
void CWebClient::GetWorkerList() { sendQuery(Command::GetWorkerList); }
void CWebClient::GetAllObject() { sendQuery(Command::GetAllObject); }
void CWebClient::GetBasicObjectList() { sendQuery(Command::GetBasicObjectList); }
void CWebClient::GetProductionList() { sendQuery(Command::GetProductionBuilding); }
void CWebClient::GetStorageList() { sendQuery(Command::GetStorage); }
void CWebClient::GetMisteryList() { sendQuery(Command::GetMistery); }
void CWebClient::GetTile() { sendQuery(Command::GetTile); }

// ---- Cards and items

void CWebClient::GetArmyCard() { sendQuery(Command::GetArmyCard); }
void CWebClient::getDefenseArmySlotIndex() { sendQuery(Command::GetDefenseInfo); }

// Each kind has a command of its own, and the kind also travels as a byte inside the record. Kind
// 2, for example, picks index 1, `GetItemList2`, and sends the byte 2. A further kind would need
// both an entry in the table and a wider guard.
void CWebClient::GetItemList(EItemType kind) {
    // Without this check a kind outside the range would index past the table. Nothing is queued in
    // that case, so no reply will follow.
    if (!expect(kind >= EItemType::Weapon && kind <= EItemType::Accessory, "요청 타입이 잘못되었습니다.")) return;
    constexpr Command lists[] = {Command::GetItemList1, Command::GetItemList2, Command::GetItemList3};
    SendDataPacket(lists[static_cast<int>(kind) - 1], RequestRecord().u8(kind));
}

void CWebClient::GetUserItemList() { sendQuery(Command::GetCrestInfoList); }
void CWebClient::GetMakItemList() { sendQuery(Command::GetMakeItemList); }
void CWebClient::GetArmyCollectionInfo() { sendQuery(Command::ReqArmyCollection); }
void CWebClient::GetItemCollectionInfo() { sendQuery(Command::ReqItemCollection); }

// ---- Quests

void CWebClient::GetQuestList(PERIOD_TYPE period) { SendDataPacket(Command::GetQuest, RequestRecord().u8(period)); }
// The period is fixed here, yet it is still sent, so the record has the same one-byte shape as
// that of `GetQuestList`.
void CWebClient::GetAchievementMission() {
    SendDataPacket(Command::GetAchievementQuest, RequestRecord().u8(PERIOD_TYPE::Permanent));
}
void CWebClient::GetLordMission() { SendDataPacket(Command::GetLordQuest, RequestRecord().u8(PERIOD_TYPE::Lord)); }

void CWebClient::requestLevelUpPackageInfo() {
    // The pair is copied when the method is called, so the request tells what was known then, even
    // if it waits in the queue behind others.
    auto [first, second] = game().levelUpPackageBought;
    SendDataPacket(Command::GetLevelupPackageInfo, RequestRecord().u8(first).u8(second));
}

void CWebClient::requestLevelUpRewardInfoList() { sendQuery(Command::SelectLevelupRewardAr); }

// ---- Battles

void CWebClient::GetAllStageList() { sendQuery(Command::GetAllStageList); }
void CWebClient::GetStageList(StageType type) {
    SendJsonPacket(Command::GetStageList, GetSendDoc({{"stageType", type}}));
}
void CWebClient::OpenStageLuckBox() { sendQuery(Command::OpenStageLuckBox); }
void CWebClient::GetExploreList() { sendQuery(Command::GetExploreList); }
// The record is a 64-bit zero, eight bytes long. `sendQuery` would send a single zero byte, so it
// can't stand in here or in the next method.
void CWebClient::GetBattleLog() { SendDataPacket(Command::GetBattleLog, RequestRecord().i64(0)); }
void CWebClient::GetRevengeRequestList() { SendDataPacket(Command::GetRevengeRequestMessage, RequestRecord().i64(0)); }
void CWebClient::GetBattleRecrod() { sendQuery(Command::GetUserBattleRecord); }
void CWebClient::GetMyRank() { sendQuery(Command::MyRank); }

void CWebClient::GetRankList() {
    // Both bounds go out as INT64_MAX, the placeholder, so the caller has no way to ask for a
    // particular range.
    SendJsonPacket(Command::RankList, GetSendDoc({{"max", Placeholder::int64}, {"min", Placeholder::int64}}));
}

void CWebClient::requestCreviceInfo() { sendQuery(Command::GetCrackOfTimeInfo); }

// ---- Friends, shops and events

void CWebClient::GetFriendList() { sendQuery(Command::GetFriendList); }
void CWebClient::GetPostList() { sendQuery(Command::GetMailList); }
void CWebClient::GetBuyCashItemList() { sendQuery(Command::GetBuyCashItemList); }
void CWebClient::requestLotteryDiscountInfo() { sendQuery(Command::GetUserLotteryDiscountInfo); }
void CWebClient::getSecretShopList(SecretShopRefresh refresh) {
    SendDataPacket(Command::GetSecretShopGoodsList, RequestRecord().u8(refresh));
}
void CWebClient::requestGetBurningTimeEventList() { sendQuery(Command::GetHotTimeEventList); }
void CWebClient::requestTreasureBoxInfo() { sendQuery(Command::GetTreasureBoxInfo); }
