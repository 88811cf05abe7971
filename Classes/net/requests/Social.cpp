/*
 * Queues what concerns other players: looking at a friend's village, managing the friend list,
 * exchanging points and collecting mail. The friend requests with arguments travel as documents
 * that name the player by account id, while the mail requests travel as records of mail keys. The
 * `FriendData` pointers are read at once and not kept, but they must not be null.
 */
#include "Classes/data/records/FriendInfo.h"
#include "Classes/net/requests/Sending.h"

// ---- A visit

static void askAbout(int64_t friendId, Command command) {
    // The document is `AccountID`, `LoginKey` and `friendID`, in that order, for each command
    // passed in; only the command differs between the callers.
    SendJsonPacket(command, GetSendDoc({{"friendID", friendId}}));
}

void CWebClient::GetFriendCardInfo(int64_t friendId) { askAbout(friendId, Command::GetFriendCardInfo); }
void CWebClient::GetFriendProductionList(int64_t friendId) { askAbout(friendId, Command::GetFriendProductionList); }
void CWebClient::GetFriendStroageList(int64_t friendId) { askAbout(friendId, Command::GetFriendStorageList); }
void CWebClient::GetFriendMisteryList(int64_t friendId) { askAbout(friendId, Command::GetFriendMisteryList); }
void CWebClient::GetFriendTileList(int64_t friendId) { askAbout(friendId, Command::GetFriendTileList); }
void CWebClient::GetFriendUserInfo(int64_t friendId) { askAbout(friendId, Command::GetFriendUserInfo); }

void CWebClient::GetFriendObjectList(int64_t friendId) {
    // `askAbout` doesn't fit here, because this document leaves out `AccountID`.
    SendJsonPacket(Command::GetFriendObject, RequestDocument({{"LoginKey", loginKey}, {"friendID", friendId}}));
}

// ---- Friends

void CWebClient::SearchUser(std::string_view name) {
    SendJsonPacket(Command::SearchUser, GetSendDoc({{"userName", name}}));
}

void CWebClient::GetRecommandFriend() { sendQuery(Command::GetRecommandFriend); }

void CWebClient::AddFriend(const FriendData* other, FRIEND_LIST_TYPE list) {
    // `friendKakaoID` and `kakaoID` carry INT64_MAX, the placeholder for values the game doesn't
    // have. The friend is identified by `friendID` alone.
    SendJsonPacket(Command::AddFriend, GetSendDoc({{"friendID", other->accountId},
                                                   {"friendKakaoID", Placeholder::int64},
                                                   {"friendType", list},
                                                   {"kakaoID", Placeholder::int64}}));
}

void CWebClient::DeleteFriend(const FriendData* other, FRIEND_LIST_TYPE list) {
    SendJsonPacket(Command::DeleteFriend, GetSendDoc({{"friendID", other->accountId}, {"friendType", list}}));
}

void CWebClient::GiveNTakePoint(const Keys& friendIds, FRIEND_SHIP_POINT_TYPE kind) {
    // The ids become one JSON array, so a single request covers several friends.
    SendJsonPacket(Command::GiveNTakePoint, GetSendDoc({{"friendList", friendIds}, {"type", kind}}));
}

// ---- Mail

void CWebClient::ReadPostBox(int64_t mailKey) { SendDataPacket(Command::ReadMail, RequestRecord().i64(mailKey)); }

void CWebClient::ReceivePostItem(int64_t mailKey) {
    SendDataPacket(Command::ReceiveMailItem, RequestRecord().i64(mailKey));
}

void CWebClient::ReceivePostCashItem(int64_t mailKey) {
    SendDataPacket(Command::ReceiveMailCashItem, RequestRecord().i64(mailKey));
}

void CWebClient::ReceivePostItemCollective(const Keys& mailKeys) {
    // The record has room for five keys. With more, `SendDataPacket` refuses the whole request
    // instead of sending the first five, so a caller with 7 mails has to make two calls.
    SendDataPacket(Command::ReceivePostItemCollective, RequestRecord().keys(mailKeys, 5));
}
