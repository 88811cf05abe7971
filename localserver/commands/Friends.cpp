/*
 * Keeps the player's friends: listing, finding, accepting and deleting them, and passing points to
 * and fro. The stored Friend holds an id and a few marks, and describe adds the rest from the
 * Stranger of that id. One list, account.friends, has both friends and waiting requests, told
 * apart by `accepted`, so each function must decide which of the two it means.
 */
#include "localserver/commands/Commands.h"

#include "localserver/wire/Documents.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

// The deletion counter is raised before it is compared, so the eleventh deletion of a day still
// passes and the twelfth is refused.
constexpr int mostFriends = 50, mostDeletionsADay = 11;
constexpr int requestList = 1;

// Also used for players who aren't in the list, by way of a Friend with nothing but an id; they
// show as FriendType 1, like a waiting request.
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

// ---- Finding friends

/// Six strangers in a row, from anywhere.
Answer recommend(const Question&, World& world) {
    std::vector<Friend> players;
    // The remainder leads from the last stranger back to the first. Friends and waiting requests
    // are passed over, so at least six strangers must be outside the list for six different ones.
    for (int number = world.dice.below(strangerCount); players.size() < 6; ++number)
        if (int64_t id = firstStranger + number % strangerCount; !findId(world.account.friends, id))
            players.push_back({.id = id});
    Value list = keyedListOf(players, [&](const Friend& entry) { return describe(entry, world); });
    return document({{"recommandFriend", Value::map({{"friendInfo", list}})}});
}

Answer search(const Question& question, World& world) {
    for (int64_t id = firstStranger; id < firstStranger + strangerCount; ++id)
        if (Stranger(id).name == question.text("userName"))
            return document({{"serchUser", describe({.id = id}, world)}});
    return refused(Result::NoSuchPlayer);
}

/// Strangers hear a request, but never answer it.
Answer addFriend(const Question& question, World& world) {
    std::vector<Friend>& friends = world.account.friends;
    Friend* known = findId(friends, question.key("friendID"));
    if (known && known->accepted) return refused(Result::AlreadyFriends);
    // A new request is answered but not stored. Any other type accepts a request, which must
    // already be in the list.
    if (question.number("friendType") == requestList) return document();
    if (!known) return refused(Result::NotFound);
    // Waiting requests take up no room: only accepted friends count towards the limit.
    if (std::ranges::count(friends, true, &Friend::accepted) >= mostFriends) return refused(Result::TooManyFriends);
    known->accepted = true;
    return document();
}

Answer deleteFriend(const Question& question, World& world) {
    Account& account = world.account;
    const int64_t id = question.key("friendID");
    const Friend* known = findId(account.friends, id);
    if (!known) return refused(Result::NotFound);
    // Turning down a waiting request isn't counted, since the counter is raised only for accepted
    // friends.
    if (known->accepted && ++account.today.friendsDeleted > mostDeletionsADay) return refused();
    // known points into this list, so from here on only the copied id may be used.
    std::erase_if(account.friends, [=](const Friend& each) { return each.id == id; });
    return document({{"friendID", id}});
}

/// Each point that is taken is an action point for the current hero.
Answer giveOrTake(const Question& question, World& world) {
    Account& account = world.account;
    const bool takes = question.flag("type");
    for (int64_t id : question.keys("friendList")) {
        Friend* known = findId(account.friends, id);
        if (!known || !known->accepted) return refused(Result::NotFound);
        // exchange tests and changes the mark in one step: taking needs toTake set and clears it,
        // giving needs given unset and sets it. Doing either twice is therefore refused.
        if (takes ? !std::exchange(known->toTake, false) : std::exchange(known->given, true)) return refused();
        if (Hero* hero = account.currentHero(); hero && takes) account.gainActionPoints(*hero, 1);
    }
    return document();
}

}  // namespace

const CommandTable friendCommands = {
    {"GetFriendList", Document, "", listFriends},
    {"GetRecommandFriend", Document, "", recommend},
    {"SearchUser", Document, "userName:text", search},
    {"AddFriend", Document, "friendID friendKakaoID friendType kakaoID", addFriend},
    {"DeleteFriend", Document, "friendID friendType", deleteFriend},
    {"GiveNTakePoint", Document, "friendList[] type", giveOrTake},
};

}  // namespace Server
