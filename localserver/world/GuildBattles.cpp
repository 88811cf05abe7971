/*
 * Works out the guild war's stage, ranks and times and the state of raids from the account, the
 * tables and the invented strangers. The strangers' part is derived from their ids or from a
 * formula, while the player's own war data lie in his membership. beginGuildBattleDay resets the
 * daily counters and turns yesterday's war score into a waiting reward.
 */
#include "localserver/world/GuildBattles.h"

#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;

// ---- The war

int warStageAt(Time time, const World& world) {
    constexpr Time firstDay{1'467'158'400};  // 2016-06-29
    int stages = world.tables["GUILD_DAILYDUNGEON_INFO"]["StageID"].size();
    // Counts from 1: with 7 stages, the ninth day after the first gives 9 % 7 + 1 = 3. Without
    // stages it is 0, which also avoids dividing by zero.
    return stages > 0 ? static_cast<int>(std::abs(time - firstDay) / day % stages) + 1 : 0;
}

int warRankOf(int64_t score) {
    // The others' scores are spread evenly up to this one.
    constexpr int64_t best = 200'000;
    if (score <= 0) return 0;
    // 200,000 or more is rank 1, and 100,000 has half of the strangers before it.
    return 1 + static_cast<int>(std::max<int64_t>(best - score, 0) * strangerCount / best);
}

Time lastWarOf(const Member& member, const World& world) {
    if (member.id == world.account.session.accountId) return world.account.membership.lastWar;
    // Within the last six hours: one who has been away for seven hours fought one hour ago.
    return world.now - Stranger(member.id).secondsAway % (6 * hour);
}

// ---- Raids

int64_t keyOf(const Raid& raid) { return raid.end.seconds * 100 + raid.stageType; }

int raidPlaysLeft(const Raider& raider, const World& world) {
    return world.tables["GUILD_RAID_INFO"]["STAGE_DATA"]["MaxPlayCount"].toInt() - raider.playsToday;
}

Value raidPartsOf(int64_t memberId, const Guild& guild, const World& world) {
    Value parts = Value::list();
    for (const Raid& raid : guild.raids)
        if (const Raider* raider = findId(raid.raiders, memberId))
            parts.add(Value::map({{"raidSeqId", keyOf(raid)},
                                  {"stageType", raid.stageType},
                                  {"raidPoint", raidPlaysLeft(*raider, world)},
                                  {"raidScore", raider->score},
                                  {"raidBestScore", raider->bestScore},
                                  {"raidLastPlayTime", raider->lastPlay.text()}}));
    return parts;
}

// ---- A new day

void beginGuildBattleDay(World& world) {
    Account& account = world.account;
    Membership& own = account.membership;
    // The default of a fresh membership is the daily allowance.
    own.warStarts = Membership().warStarts;
    own.warPlays = 0;
    // Without a new score, an earlier reward that still waits is left as it is; a new score
    // replaces it.
    if (Member* player = findId(account.guild.members, account.session.accountId); player && player->warScore > 0) {
        own.rewardedWarScore = std::exchange(player->warScore, 0);
        own.warRewardWaits = true;
    }
    for (Raid& raid : account.guild.raids)
        for (Raider& raider : raid.raiders) raider.playsToday = 0;
}

}  // namespace Server
