/*
 * Handles replies about friends: the lists of players and the visit to a friend's village. Players
 * are read by playerOf and kept in friendInfo, in separate lists for friends, recommended and
 * found players. A visit arrives as several replies, whose cards, buildings and tiles go through
 * the common loaders into the same CGlobalData that holds the player's own village. takeOwner ends
 * the visit by changing GameStatus, so it has to come after the others.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "Classes/app/GameStatus.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/net/Result.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/login/UserRecord.h"
#include "engine/scene/Events.h"

#include <algorithm>

namespace {

// ---- Lists of players

RefPtr<FriendData> playerOf(const Value& json) {
    auto player = make<FriendData>();
    player->accountId = json["AccountID"].toInt64();
    player->nickName = json["NickName"].text();
    player->friendType = json["FriendType"].toInt();
    player->lastConnectionTime = timeOf(json["lastConnectionTime"]);
    player->dbIndex = json["DBindex"].toInt();
    player->giveFlag = json["giveFlag"].toInt();
    player->takeFlag = json["takeFlag"].toInt();
    player->userLevel = json["userLevel"].toInt();
    player->civil = json["civil"].toInt();
    player->profileId = json["ProfileID"].toInt();
    player->cardLevel = json["cardLevel"].toInt();
    player->attackPower = json["AttackPower"].toInt();
    player->defencePower = json["DefencePower"].toInt();
    return player;
}

/// One who is named twice keeps his first place and his last values.
void SetFriendList(ServerReply& reply) {
    // Stamps the list with the game clock, not the device's clock. As this runs on success only, a
    // refused request keeps the old list and the old time.
    CWebClient::getInstance()->friendListTime = epochSeconds(reply.game.GetGameTime());
    auto& friends = reply.game.friendInfo->friends;
    friends.clear();
    for (const Value& json : keyedRecords(reply.document["friendList"]["friendInfo"])) {
        RefPtr<FriendData> player = playerOf(json);
        // Compares account ids. For the accounts 7, 9, 7 the third finds the first entry and
        // replaces it, so two friends remain with 7 in front.
        auto known = std::ranges::find(friends, player->accountId, &FriendData::accountId);
        (known == friends.end() ? friends.emplace_back() : *known) = player;
    }
    // Sent when the list is complete, so that listeners do not see it half filled.
    Events::send("NotificationCenter_UpdateLordFriendNoticeIcon");
}

void takeRecommended(ServerReply& reply) {
    const Value& list = reply.document["recommandFriend"];  // the server's spelling
    // A reply without the list keeps the earlier recommendations, whereas an empty list clears
    // them.
    if (list.isNone()) return;
    auto& recommended = reply.game.friendInfo->recommended;
    recommended.clear();
    for (const Value& json : keyedRecords(list["friendInfo"])) recommended.push_back(playerOf(json));
}

void takeFoundPlayer(ServerReply& reply) {
    auto& found = reply.game.friendInfo->found;
    // Emptied for every reply, so a failed search does not leave the player found before on show.
    found.clear();
    // Only this result gets a notice here. Other refusals just leave the list empty.
    if (reply.result == Result::NoSuchPlayer) notice("CWebClient_014");
    const Value& player = reply.document["serchUser"];  // likewise
    if (reply.result == 0 && !player.isNone()) found.push_back(playerOf(player));
}

void SetDeleteFriend(ServerReply& reply) {
    // The account to remove is taken from the reply itself. An id that is not in the list removes
    // nothing.
    int64_t accountId = reply.document["friendID"].toInt64();
    std::erase_if(reply.game.friendInfo->friends, [&](const FriendData* each) { return each->accountId == accountId; });
}

// ---- A friend's village

void takeCards(ServerReply& reply) {
    for (const Value& army : keyedRecords(reply.document["armys"]["armyCardList"]))
        SetArmyData(reply.game, army, IsNew::No);
    SetHeroData(reply.game, reply.document["card"]);
}

// Returns a reference into the reply's document, so it must not be kept longer than the reply.
const Value& village(const ServerReply& reply) { return reply.document["friendObject"]; }

// kind tells SetObjectData which sort of list the building comes from. It is the command for a
// village's ordinary list and not the one for the friend's: the reply to GetFriendStorageList is
// passed on as GetStorage.
void takeBuildings(ServerReply& reply, const Value& list, Command kind) {
    for (const Value& building : keyedRecords(list)) SetObjectData(reply.game, building, kind);
}
void takeBasicBuildings(ServerReply& reply) {
    SetGateData(reply.game, village(reply)["gate"]);
    takeBuildings(reply, village(reply)["objectList"]["dicList"], Command::GetBasicObjectList);
}
void takeProducers(ServerReply& reply) {
    takeBuildings(reply, village(reply)["productionList"], Command::GetProductionBuilding);
}
void takeStorages(ServerReply& reply) { takeBuildings(reply, village(reply)["storageList"], Command::GetStorage); }
void takeMysteries(ServerReply& reply) { takeBuildings(reply, village(reply)["misteryList"], Command::GetMistery); }

void takeTiles(ServerReply& reply) {
    // Here friendObject is itself the list and its elements are the tiles, without a "Value"
    // around them, so keyedRecords is not used.
    for (const Value& tile : village(reply).items()) SetObjectData(reply.game, tile, Command::GetTile);
}

/// The last reply of a visit.
void takeOwner(ServerReply& reply) {
    // Missing owner data skips only this step. The waiting sign is still taken away and the status
    // still changes, so the visit does not hang on an incomplete reply.
    if (const Value& owner = reply.document["userInfo"]; owner.isMap()) SetUserData(reply.game, owner);
    CPlatform::getInstance()->hideIndicate();
    GameStatus = G_STATUS_LOADING;
}

}  // namespace

// Most replies of a visit are entered with always and their handlers do not ask for the result;
// they work with whatever the document holds. takeFoundPlayer needs always as well, because it
// reports the failed search.
ReplyCases friendCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::onSuccess<SetFriendList>(Command::GetFriendList),
        ReplyCase::always<takeRecommended>(Command::GetRecommandFriend),
        ReplyCase::always<takeFoundPlayer>(Command::SearchUser),
        ReplyCase::onSuccess<SetDeleteFriend>(Command::DeleteFriend),
        ReplyCase::onSuccess<takeCards>(Command::GetFriendCardInfo),
        ReplyCase::always<takeBasicBuildings>(Command::GetFriendObject),
        ReplyCase::always<takeProducers>(Command::GetFriendProductionList),
        ReplyCase::always<takeStorages>(Command::GetFriendStorageList),
        ReplyCase::always<takeMysteries>(Command::GetFriendMisteryList),
        ReplyCase::always<takeTiles>(Command::GetFriendTileList),
        ReplyCase::always<takeOwner>(Command::GetFriendUserInfo),
    };
    return cases;
}
