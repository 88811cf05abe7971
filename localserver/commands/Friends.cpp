#include "localserver/commands/Commands.h"

#include "localserver/wire/Documents.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Value describe(const Friend& entry, const World& world) {
    Stranger player(entry.id);
    return Value::map({{"AccountID", player.id},
                       {"NickName", player.name},
                       {"FriendType", entry.accepted ? 2 : 1},
                       {"lastConnectionTime", (world.now - player.secondsAway).text()},
                       {"DBindex", 0},
                       {"giveFlag", int{entry.given}},
                       {"takeFlag", int{entry.toTake}},
                       {"userLevel", player.level},
                       {"civil", player.civil},
                       {"ProfileID", player.heroId},
                       {"cardLevel", player.heroLevel},
                       {"AttackPower", 120 * player.level},
                       {"DefencePower", 100 * player.level}});
}

Answer listFriends(const Question&, World& world) {
    Value friends = keyedListOf(world.account.friends, [&](const Friend& entry) { return describe(entry, world); });
    return document({{"friendList", Value::map({{"friendInfo", friends}})}});
}

}  // namespace

const CommandTable friendCommands = {
    {"GetFriendList", Document, "", listFriends},
    {"GetRecommandFriend", Document, ""},
    {"SearchUser", Document, "userName:text"},
    {"AddFriend", Document, "friendID friendKakaoID friendType kakaoID"},
    {"DeleteFriend", Document, "friendID friendType"},
    {"GiveNTakePoint", Document, "friendList[] type"},
};

}  // namespace Server
