#include "localserver/commands/Commands.h"

#include "localserver/wire/Documents.h"
#include "localserver/world/Spoils.h"

namespace Server {

using enum Wrapping;

namespace {

Value describe(const Stored::Raid& raid, const Stored::Guild& guild) {
    return Value::map({{"raidSeqId", raid.end.seconds * 100 + raid.stageType},
                       {"allianceID", guild.id},
                       {"allianceName", guild.name},
                       {"raidPlayUserId", 0},
                       {"stageType", raid.stageType},
                       {"raidBossHp", raid.bossHp},
                       {"raidExpiredTime", raid.end.text()}});
}

Answer listRaids(const Question& question, World& world) {
    const Stored::Guild& guild = world.account.guild;
    if (guild.id == 0 || question.key("allianceID") != guild.id) return refused();
    return document({{"raidList", listOf(guild.raids, [&](const auto& raid) { return describe(raid, guild); })}});
}

Answer openRaid(const Question& question, World& world) {
    Stored::Guild& guild = world.account.guild;
    const Stored::Member* player = findId(guild.members, world.account.session.accountId);
    int type = question.number("stageType");
    const Value& stage = world.tables["GUILD_RAID_INFO"]["STAGE_DATA"]["StageInfos"][type - 1];
    std::erase_if(guild.raids, [&](const Stored::Raid& raid) { return raid.end <= world.now; });
    if (!player || player->type == Stored::Member::Plain || question.key("allianceID") != guild.id) return refused();
    if (stage.empty() || guild.level < stage["Level"].toInt()) return refused();
    if (std::ranges::count(guild.raids, type, &Stored::Raid::stageType)) return refused();
    if ((guild.coins -= stage["Price"].toInt()) < 0) return refused(Result::TooPoor);
    guild.raids.push_back({type, stage["BossHP"].toInt(), world.now + stage["KeepingTime"].toInt() * hour});
    return document({{"raidInfo", describe(guild.raids.back(), guild)}});
}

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

    {"GetAllianceRaidInfo", Document, "allianceID", listRaids},
    {"CreateAllianceRaid", Document, "allianceID stageType", openRaid},
    {"StartAllianceRaid", Document, "stageType"},
    {"AllianceRaidResult", Document, "stageType score", endRaid},
    {"GetAllianceRaidHallOfHame", Document, "stageType"},
};

}  // namespace Server
