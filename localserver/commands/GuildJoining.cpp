/*
 * Helps a player find a guild, enter it, and collect its daily present. The guilds on offer are
 * looked up by number through findGuild, and joining copies one of them into the account, where
 * the other guild commands then work on it. A guild that takes requests is only noted as asked.
 * The daily present needs membership and goes out by mail.
 */
#include "localserver/commands/Commands.h"

#include "localserver/commands/GuildRanks.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/Presents.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

/// Every fourth: among them are free ones, full ones, and some that want a request.
Answer recommend(const Question&, World& world) {
    // The numbers are 2, 6, 10 and so on up to guildCount. The result of findGuild is used
    // unchecked here and in search, so each number from 1 to guildCount must have a guild.
    Value guilds = Value::list();
    for (int id = 2; id <= guildCount; id += 4) guilds.add(documentOf(*findGuild(id, world)));
    return document({{"allianceList", guilds}});
}

// Goes through the numbered guilds one by one and answers the first whose name is exactly the one
// asked for. A guild that a player founded isn't among these numbers.
Answer search(const Question& question, World& world) {
    for (int id = 1; id <= guildCount; ++id)
        if (Guild guild = *findGuild(id, world); guild.name == question.text("allianceName"))
            return document({{"info", documentOf(guild)}});
    return refused(Result::NoSuchGuild);
}

// Ends in one of two ways: the player is a member at once, or his request is noted and his account
// stays without a guild.
Answer join(const Question& question, World& world) {
    Account& account = world.account;
    if (account.guild.id != 0) return refused(Result::InAGuildAlready);
    std::optional<Guild> guild = findGuild(question.key("allianceID"), world);
    if (!guild) return refused(Result::NoSuchGuild);
    if (std::ssize(guild->members) >= guild->room()) return refused(Result::GuildIsFull);

    // Join type 0 is open to anybody. With any other type the guild's id is remembered, so that a
    // second request to the same guild can be told from a first one.
    std::vector<int64_t>& asked = account.membership.askedGuilds;
    if (guild->joinType != 0) {
        if (std::ranges::count(asked, guild->id) > 0) return refused(Result::AskedAlready);
        asked.push_back(guild->id);
        return document();
    }
    // Requests to other guilds lose their point once the player is in one.
    asked.clear();
    // The account gets its own copy, and the player is added to that copy. From then on playerIn
    // finds him, which is what the commands behind from depend on.
    account.guild = *guild;
    account.guild.members.push_back({.id = account.session.accountId});
    return document();
}

/// Once for each day of the calendar, which is how the game tells whether it is due.
Answer giveDailyReward(const Question&, World& world) {
    Account& account = world.account;
    Time& last = account.membership.dailyReward;
    // Day numbers are compared, not the time gone by: a present taken just before the number turns
    // can be followed by another just after. The comparison also refuses when the stored day lies
    // ahead of the clock.
    if (last.seconds / day >= world.now.seconds / day) return refused(Result::CollectedToday);
    last = world.now;
    const Value& rewards = world.tables["GUILD_INFO"]["ATTENDANCE_REWARD_DATA"]["Rewards"];
    // The guild's level picks the list, and each entry in it becomes a mail of its own.
    for (const Value& reward : rewards[account.guild.level].items())
        account.send({.gift = giftOfGuildReward(reward["Type"].toInt()),
                      .amount = reward["Value"].toInt(),
                      .title = "Your guild's present",
                      .message = "Thank you for dropping by."});
    return document();
}

}  // namespace

// JoinAlliance can't go through from: its allianceID names a guild that the player isn't in yet,
// while from demands that it be his own.
const CommandTable guildJoiningCommands = {
    {"GetRecommendAllianceList", Document, "", recommend},
    {"GetAllianceInfoName", Document, "allianceName:text", search},
    {"JoinAlliance", Document, "allianceID", join},
    {"AllianceDailyReward", Document, "allianceID", from<Member::Plain, giveDailyReward>},
};

}  // namespace Server
