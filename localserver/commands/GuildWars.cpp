#include "localserver/commands/Commands.h"

#include "localserver/world/Spoils.h"

namespace Server {

using enum Wrapping;

namespace {

Answer endWar(const Question& question, World& world) {
    Account& account = world.account;
    Stored::Member* player = findId(account.guild.members, account.session.accountId);
    int64_t score = question.amount("score");
    if (!player || question.key("allianceID") != account.guild.id || score < 0) return refused();
    player->warScore += score;
    account.membership.bestWarScore = std::max(account.membership.bestWarScore, score);
    account.membership.lastWar = world.now;
    addGuildScore(world);
    return document({{"updatedMedalOfHarmonyCount", gainMedals(world, Medal::GuildWar, 5)}});
}

Answer endRaid(const Question& question, World& world) {
    if (world.account.guild.id == 0 || question.amount("score") < 0) return refused();
    addGuildScore(world);
    return document();
}

}  // namespace

const CommandTable guildWarCommands = {
    {"GetAllianceSiegeInfo", Document, "allianceID"},
    {"StartAllianceSiege", Record, "stage:u8"},
    {"AllianceSiegeResult", Document, "allianceID stageType score", endWar},
    {"GetAllianceSiegeRanking", Document, "start end"},
    {"GetAllianceSiegeReward", Record, "0"},

    {"GetAllianceRaidInfo", Document, "allianceID"},
    {"CreateAllianceRaid", Document, "allianceID stageType"},
    {"StartAllianceRaid", Document, "stageType"},
    {"AllianceRaidResult", Document, "stageType score", endRaid},
    {"GetAllianceRaidHallOfHame", Document, "stageType"},
};

}  // namespace Server
