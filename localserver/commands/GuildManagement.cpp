/*
 * Runs a guild that already exists: leaving or dissolving it, handling applicants and members, and
 * changing its settings and level. The handlers change the guild record in the player's account
 * directly. They rely on from in the table at the end having checked membership, guild id and
 * rank, so they use playerIn without testing it for null; a handler registered without from would
 * break that.
 */
#include "localserver/commands/Commands.h"

#include "localserver/commands/GuildRanks.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

// ---- Leaving

/// The skills that he has bought run on, and today's reward stays taken.
Answer partWithGuild(Account& account) {
    // Shared by leaving and breaking up. The quests are dealt with first, while the guild is still
    // in the account.
    account.keepQuests();
    account.guild = {};
    // Membership is rebuilt from nothing, so each field not named here falls back to its default,
    // among them the requests to other guilds and the war counters. A new field that should
    // outlast the guild has to be added to this list.
    account.membership = {.dailyReward = account.membership.dailyReward, .skills = account.membership.skills};
    for (Army& army : account.armies) army.lent = false;
    return document();
}

// A master must first hand his rank on with changeRank, or dissolve the guild with breakUp once he
// is alone in it.
Answer leave(const Question&, World& world) {
    if (playerIn(world.account)->type == Member::Master) return refused(Result::MasterCannotLeave);
    return partWithGuild(world.account);
}

// Only a guild with nobody else in it can be dissolved, and only while it doesn't take players at
// once, which is what join type 0 means.
Answer breakUp(const Question&, World& world) {
    const Guild& guild = world.account.guild;
    return guild.members.size() > 1 || guild.joinType == 0 ? refused() : partWithGuild(world.account);
}

// ---- Members

Answer listApplicants(const Question&, World& world) {
    // The guild stores nothing but the applicants' ids; name, level and hero are worked out from
    // the id again. The time of the request is counted back from now, so it moves along with the
    // clock.
    auto describe = [&](int64_t id) {
        Stranger applicant(id);
        return Value::map({{"accountID", id},
                           {"name", applicant.name},
                           {"level", applicant.level},
                           {"civil", applicant.civil},
                           {"selectCard", Value::map({{"cID", applicant.heroId}})},
                           {"requestTime", (world.now - applicant.secondsAway).text()}});
    };
    return document({{"followers", listOf(world.account.guild.applicants, describe)}});
}

Answer answerApplicant(const Question& question, World& world) {
    Guild& guild = world.account.guild;
    int64_t id = question.key("followerID");
    // Erasing doubles as the check: when nothing was removed, this id wasn't waiting. A refusal of
    // the applicant then needs no further step, as his request is already gone.
    if (std::erase(guild.applicants, id) == 0) return refused(Result::PlayerIsGone);
    if (!question.flag("answerType")) return document();
    if (std::ssize(guild.members) >= guild.room()) return refused(Result::GuildIsFull);
    guild.members.push_back({.id = id});
    return document();
}

// Also the way to hand over the guild, by giving another member the master's rank.
Answer changeRank(const Question& question, World& world) {
    constexpr int mostSubMasters = 3;
    std::vector<Member>& members = world.account.guild.members;
    Member* member = findId(members, question.key("memberID"));
    int type = question.number("memberType");
    if (!member) return refused(Result::PlayerIsGone);
    // The master's own rank can't be set directly, since that would leave the guild without one.
    // The range check keeps numbers that are no rank out of the member list.
    if (member->type == Member::Master || type < Member::Plain || type > Member::Master) return refused();

    // Only the master gets this far, so playerIn is the master himself. He steps down to a plain
    // member, which keeps the guild at exactly one master.
    if (type == Member::Master) playerIn(world.account)->type = Member::Plain;
    member->type = type;
    // Counted with the new rank already written. With three officers, a fourth makes 4 > 3 and is
    // too many, while naming one of the three again leaves the count at 3.
    bool tooMany = std::ranges::count(members, int{Member::SubMaster}, &Member::type) > mostSubMasters;
    return tooMany ? refused(Result::TooManyOfficers) : document();
}

// Officers may expel each other, but not the master or themselves; for themselves there is leave.
Answer expel(const Question& question, World& world) {
    std::vector<Member>& members = world.account.guild.members;
    const Member* member = findId(members, question.key("memberID"));
    if (!member) return refused(Result::PlayerIsGone);
    if (member->type == Member::Master || member == playerIn(world.account)) return refused();
    // The distance from the start of the vector turns the pointer into an iterator. After the
    // erase the pointer must not be used any more.
    members.erase(members.begin() + (member - members.data()));
    return document();
}

// ---- Settings

Answer setJoinType(const Question& question, World& world) {
    // Read as a flag, so it is stored as 0 or 1. In join, 0 lets players in at once and 1 makes
    // them ask.
    world.account.guild.joinType = question.flag("joinType");
    return document();
}

Answer setNotice(const Question& question, World& world) {
    world.account.guild.notice = question.text("notice");
    return document();
}

// The name is checked before the cash is taken, so a name in use costs nothing.
Answer rename(const Question& question, World& world) {
    const std::string& name = question.text("updateName");
    if (isGuildNameTaken(name, world)) return refused(Result::NotFound);
    int price = world.tables["GUILD_INFO"]["PRICE_DATA"]["GuildNameEditPrice"].toInt();
    if (!world.account.spend(Currency::Cash, price)) return refused(Result::TooPoor);
    world.account.guild.name = name;
    return document();
}

Answer raiseLevel(const Question&, World& world) {
    Guild& guild = world.account.guild;
    // The present level is the index, so the entry is the price of the step to the next one. Where
    // the list ends there is no entry, and that marks the highest level.
    const Value& price = world.tables["GUILD_INFO"]["LEVELUP_DATA"]["NeedPrices"][guild.level];
    if (price.isNone()) return refused(Result::HighestGuildLevel);
    if (guild.score < price.toInt()) return refused(Result::TooLittleGuildScore);
    // Only the price is taken and the rest stays. A guild with a score of 620 and a price of 500
    // goes up one level and keeps 120.
    guild.score -= price.toInt();
    ++guild.level;
    return document();
}

}  // namespace

// The rank in from is the lowest that may give the command. Officers deal with people and the
// level, while ranks, settings and dissolving are left to the master.
const CommandTable guildManagementCommands = {
    {"WithDrawAlliance", Document, "allianceID", from<Member::Plain, leave>},
    {"DeactivateAlliance", Document, "allianceID", from<Member::Master, breakUp>},

    {"GetAllianceFollowerList", Document, "allianceID", from<Member::SubMaster, listApplicants>},
    {"AllianceFollowerAnswer", Document, "allianceID answerType followerID", from<Member::SubMaster, answerApplicant>},
    {"UpdateAllianceMemberType", Document, "allianceID memberID memberType", from<Member::Master, changeRank>},
    {"KickOutAllianceMember", Document, "allianceID memberID:text", from<Member::SubMaster, expel>},

    {"UpdateAllianceJoinType", Document, "allianceID joinType", from<Member::Master, setJoinType>},
    {"UpdateAllianceNotice", Document, "allianceID notice:text", from<Member::Master, setNotice>},
    {"UpdateAllianceName", Document, "allianceID updateName:text", from<Member::Master, rename>},
    {"AllianceLevelUp", Document, "allianceID", from<Member::SubMaster, raiseLevel>},
};

}  // namespace Server
