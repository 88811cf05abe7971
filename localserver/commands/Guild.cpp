/*
 * Tells the game about guilds: one guild, its members, the player's own membership, the ranking,
 * and the team of a single player. Guilds come from findGuild by id, members are filled in by
 * describe, and the player's own data comes from his account. Nothing here changes the world;
 * these functions only read it.
 */
#include "localserver/commands/Commands.h"

#include "localserver/commands/GuildRanks.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/GuildBattles.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

// Members are taken for strangers at first. For the player himself the made-up values are replaced
// by those of his account, and with 0 seconds away he shows as connected right now.
Value describe(const Member& member, const Guild& guild, const World& world) {
    const Account& account = world.account;
    Stranger player(member.id);
    if (member.id == account.session.accountId) {
        player.name = account.nickname;
        player.level = account.level;
        player.civil = account.civil;
        player.heroId = account.profile;
        player.secondsAway = 0;
    }
    return Value::map({{"accountID", member.id},
                       {"allianceID", guild.id},
                       {"name", player.name},
                       {"level", player.level},
                       {"civil", player.civil},
                       {"selectCard", Value::map({{"cID", player.heroId}})},
                       {"lastConnectedTime", (world.now - player.secondsAway).text()},
                       {"memberType", member.type},
                       {"score", member.score},
                       {"siegeScore", member.warScore},
                       {"siegeLastPlayTime", lastWarOf(member, world).text()},
                       {"raidList", raidPartsOf(member.id, guild, world)}});
}

Answer tellGuild(const Question& question, World& world) {
    // findGuild returns an optional, which is empty for an unknown id and has to be tested before
    // use.
    std::optional<Guild> guild = findGuild(question.key("allianceID"), world);
    return guild ? document({{"info", documentOf(*guild)}}) : refused(Result::NotFound);
}

Answer listMembers(const Question& question, World& world) {
    std::optional<Guild> guild = findGuild(question.key("allianceID"), world);
    if (!guild) return refused(Result::NotFound);
    return document(
        {{"member", listOf(guild->members, [&](const Member& each) { return describe(each, *guild, world); })}});
}

Answer tellMembership(const Question& question, World& world) {
    const Account& account = world.account;
    const Member* member = playerIn(world.account);
    // Answers only for the guild that the player is in; asking about another one is refused, even
    // if it exists.
    if (!member || question.key("allianceID") != account.guild.id) return refused(Result::NotFound);

    const Membership& own = account.membership;
    // Starts from the same description as in the member list and adds what only the player's own
    // membership knows.
    Value user = describe(*member, account.guild, world);
    user.set("dailyRewardTime", own.dailyReward.text());
    user.set("siegInfo", Value::map({{"siegeRank", warRankOf(member->warScore)},
                                     {"siegeScore", member->warScore},
                                     {"siegeBestScore", own.bestWarScore},
                                     {"siegeLastPlayTime", own.lastWar.text()},
                                     {"siegeReward", int{own.warRewardWaits}},
                                     {"siegePoint", own.warStarts},
                                     {"siegePlayCnt", own.warPlays}}));
    return document({{"user", user}, {"siegeTotalUserCnt", strangerCount}});
}

/// The player's guild stands in the place of the one that has its rank.
Answer listRanking(const Question&, World& world) {
    const Guild& own = world.account.guild;
    std::vector<Packed> ranking;
    for (int rank = 1; rank <= guildCount; ++rank) {
        // The other guilds have their rank as their id. If the player's guild has rank 5, place 5
        // is looked up by its own id and place 6 by id 6. The result is used untested, so
        // findGuild must know all these ids.
        Guild guild = *findGuild(own.id != 0 && own.rank == rank ? own.id : rank, world);
        Packed& entry = ranking.emplace_back();
        entry.i32(rank)
            .at(8)
            .i64(guild.id)
            .text(guild.name, 16)
            .u8(guild.level)
            .i32(guild.score)
            .at(57)
            .u8(guild.joinType);
        entry.text(guild.notice, 400).u8(guild.room()).u8(std::ssize(guild.members));
        entry.u8(guild.emblem.frame).u8(guild.emblem.background).u8(guild.emblem.mark);
    }
    return Packed().counted(ranking);
}

/// Of any player, in a guild or not.
Answer showTeam(const Question& question, World& world) {
    const Account& account = world.account;
    Stranger owner(question.key("ownerID"));
    bool isPlayer = owner.id == account.session.accountId;
    // A copy of the armies, so that removing and sorting below leaves the account as it is.
    std::vector<Army> team = isPlayer ? account.armies : teamOf(owner, world);
    // An attackSlot of 0 means that the army isn't in the team; the others are then shown in the
    // order of their slots.
    std::erase_if(team, [](const Army& army) { return army.attackSlot == 0; });
    std::ranges::sort(team, {}, &Army::attackSlot);
    auto card = [](const Army& army) {
        Value described = documentOf(army);
        described.set("nf", int{army.titled});
        return described;
    };
    // The player's score is the current one of his season, a stranger's the one that he was made
    // with.
    return document({{"battleScore", isPlayer ? account.season.points : owner.battlePoints},
                     {"Armys", Value::map({{"armyCardList", listOf(team, card)}})}});
}

}  // namespace

// Only the ranking is a Record and returns Packed; the other functions return documents, and the
// wrapping in each row must fit that.
const CommandTable guildCommands = {
    {"GetAllianceInfo", Document, "allianceID", tellGuild},
    {"GetAllianceMemberList", Document, "allianceID", listMembers},
    {"GetAllianceUserInfo", Document, "allianceID", tellMembership},
    {"GetAllianceRanking", Record, "0*8", listRanking},
    {"GetAllianceSelectedArmyList", Document, "ownerID", showTeam},
};

}  // namespace Server
