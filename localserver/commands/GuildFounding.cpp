/*
 * Creates a guild for a player who has none and lets its master change the emblem afterwards. Both
 * commands pass the requested emblem through one check against the emblem table, which needs the
 * guild's level: a new guild is judged at level 1, an existing one at the level it has reached.
 * The guild lives inside the player's account, so founding it means filling that one record, with
 * the player as its only member.
 */
#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/commands/GuildRanks.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

/// None when a part doesn't exist, or wants a guild of a higher level.
std::optional<Emblem> emblemOf(const Question& parts, int guildLevel, const World& world) {
    // The ids are only copied here; the lookups below decide whether they exist.
    Emblem emblem{parts.number("bg"), parts.number("frameID"), parts.number("markID")};
    auto isOpen = [&](std::string_view kind, int id) {
        // Row names carry at least two digits, so id 7 is looked up as "id_07" and id 12 as
        // "id_12". An unknown id gives an empty row, which counts as closed.
        const Value& row = world.tables["GUILD_EMBLEM_INFO"][kind][formatted("id_%02d", id)];
        return !row.empty() && row["NeedLevel"].toInt() <= guildLevel;
    };
    bool isAllowed = isOpen("EmblemBGId", emblem.background) && isOpen("EmblemFrameId", emblem.frame) &&
                     isOpen("EmblemMarkId", emblem.mark);
    return isAllowed ? std::optional(emblem) : std::nullopt;
}

// The checks that can refuse come before the payment, and the guild is written only after it, so a
// player who can't pay ends up without a guild.
Answer foundGuild(const Question& question, World& world) {
    Account& account = world.account;
    const std::string& name = question.text("allianceName");
    std::optional<Emblem> emblem = emblemOf(question.part("emblem"), 1, world);
    if (account.guild.id != 0) return refused(Result::InAGuildAlready);
    if (isGuildNameTaken(name, world)) return refused(Result::NotFound);
    if (name.empty() || !emblem) return refused();

    const Value& prices = world.tables["GUILD_INFO"]["PRICE_DATA"]["GuildMakePrices"];
    // Cost type 0 pays in gold, and any other number pays in cash. The price comes from the table,
    // not from the question.
    bool isPaid = question.number("costType") == 0 ? account.spend(Currency::Gold, prices["Gold"].toInt())
                                                   : account.spend(Currency::Cash, prices["Cash"].toInt());
    if (!isPaid) return refused(Result::TooPoor);
    // The ready-made guilds use the numbers 1 to guildCount, so this rank puts the new guild
    // behind them. The player must be entered as a member under his account id, because playerIn
    // finds him by it.
    account.guild = {.id = account.newKey(),
                     .name = name,
                     .notice = question.text("notice"),
                     .emblem = *emblem,
                     .joinType = question.number("joinType"),
                     .rank = guildCount + 1,
                     .founded = world.now,
                     .members = {{.id = account.session.accountId, .type = Member::Master}}};
    return document({{"alliance", documentOf(account.guild)}});
}

// Runs behind the master check of from, so the guild is known to exist here.
Answer changeEmblem(const Question& question, World& world) {
    Guild& guild = world.account.guild;
    std::optional<Emblem> emblem = emblemOf(question.part("emblemInfo"), guild.level, world);
    if (!emblem) return refused();
    guild.emblem = *emblem;
    return document();
}

}  // namespace

// MakeAlliance is the one without from, which would refuse a player who isn't in a guild yet.
const CommandTable guildFoundingCommands = {
    {"MakeAlliance", Document, "allianceName:text costType emblem{bg frameID markID} joinType notice:text", foundGuild},
    {"UpdateAllianceEmblem", Document, "allianceID emblemInfo{bg frameID markID}", from<Member::Master, changeEmblem>},
};

}  // namespace Server
