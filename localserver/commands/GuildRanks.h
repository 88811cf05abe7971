#pragma once

#include "localserver/commands/Commands.h"

namespace Server {

/// None without a guild.
inline Stored::Member* playerIn(Account& account) {
    return findId(account.guild.members, account.session.accountId);
}

/// A command for the player's own guild, which he may give from this rank on.
template <Stored::Member::Type LowestRank, auto Rules>
Answer from(const Question& question, World& world) {
    const Stored::Member* player = playerIn(world.account);
    if (!player || question.key("allianceID") != world.account.guild.id) return refused(Result::NotInAGuild);
    if (player->type < LowestRank)
        return refused(LowestRank == Stored::Member::Master ? Result::OnlyForTheMaster : Result::OnlyForOfficers);
    return Rules(question, world);
}

}  // namespace Server
