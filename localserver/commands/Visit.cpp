/*
 * Lets a player look at the account of a friend. Each command in the table at the end runs its own
 * instance of visit, which checks the ID against the asking player's friends, gets the friend's
 * account and passes it with the world's tables to one tell function. That function only reads the
 * account and returns a document, and it doesn't learn who is asking.
 */
#include "localserver/commands/Commands.h"

#include "localserver/wire/Documents.h"
#include "localserver/wire/VillageLists.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

/// Only friends are visited.
template <Answer (*tell)(const AccountData& host, const Tables& tables)>
Answer visit(const Question& question, World& world) {
    int64_t id = question.key("friendID");
    // Refused before accountOf is called, so a tell function gets the account of an ID from the
    // player's own list and needs no check of its own.
    if (!findId(world.account.friends, id)) return refused(Result::NoSuchPlayer);
    return tell(accountOf(Stranger(id), world), world.tables);
}

// All armies go out, but of the heroes just the first in stored order, whether or not it is the
// current one. The account must have at least one hero, as front() doesn't check.
Answer tellCards(const AccountData& host, const Tables&) {
    // The lambda picks the overload for an army; the bare name documentOf is ambiguous as a
    // template argument.
    Value armies = keyedListOf(host.armies, [](const Army& army) { return documentOf(army); });
    return document({{"armys", Value::map({{"armyCardList", armies}})}, {"card", documentOf(host.heroes.front())}});
}

Answer tellBasicBuildings(const AccountData& host, const Tables& tables) {
    Value buildings = Value::map({{"dicList", documentOf(VillageList::Basic, host, tables)}});
    return document({{"friendObject", Value::map({{"gate", documentOf(host.gate)}, {"objectList", buildings}})}});
}

Answer tellProducers(const AccountData& host, const Tables& tables) {
    return document(
        {{"friendObject", Value::map({{"productionList", documentOf(VillageList::Production, host, tables)}})}});
}

Answer tellStorages(const AccountData& host, const Tables& tables) {
    return document({{"friendObject", Value::map({{"storageList", documentOf(VillageList::Storage, host, tables)}})}});
}

Answer tellMysteries(const AccountData& host, const Tables& tables) {
    return document({{"friendObject", Value::map({{"misteryList", documentOf(VillageList::Mystery, host, tables)}})}});
}

// What documentOf makes of the tiles is itself the "friendObject" here, without a key of its own
// inside as the other village lists have.
Answer tellTiles(const AccountData& host, const Tables& tables) {
    return document({{"friendObject", documentOf(VillageList::Tiles, host, tables)}});
}

Answer tellUser(const AccountData& host, const Tables&) {
    // The default Time fills all three times, and the alliance and shield are sent as 0, whatever
    // the host's account holds.
    const std::string never = Time().text();
    return document({{"userInfo", Value::map({{"AccountID", host.session.accountId},
                                              {"NickName", host.nickname},
                                              {"Level", host.level},
                                              {"Exp", host.experience},
                                              {"Age", host.age},
                                              {"Civil", host.civil},
                                              {"Gold", host.gold},
                                              {"Food", host.food},
                                              {"Cash", host.cash},
                                              {"ProfileID", host.profile},
                                              {"tutorialStep", host.tutorialStep},
                                              {"allianceID", 0},
                                              {"ShieldPeriod", 0},
                                              {"StartTime", never},
                                              {"ssRefreshTime", never},
                                              {"ssRefreshCountInitTime", never}})}});
}

}  // namespace

// The shape of a BareDocument has to name every key of its JSON, which is why "LoginKey" stands in
// that one row.
const CommandTable visitCommands = {
    {"GetFriendCardInfo", Document, "friendID", visit<tellCards>},
    {"GetFriendObject", BareDocument, "LoginKey friendID", visit<tellBasicBuildings>},
    {"GetFriendProductionList", Document, "friendID", visit<tellProducers>},
    {"GetFriendStorageList", Document, "friendID", visit<tellStorages>},
    {"GetFriendMisteryList", Document, "friendID", visit<tellMysteries>},
    {"GetFriendTileList", Document, "friendID", visit<tellTiles>},
    {"GetFriendUserInfo", Document, "friendID", visit<tellUser>},
};

}  // namespace Server
