/*
 * Runs the guild war from the start of a battle to the reward. A start is paid for, the result is
 * added to the player's war score in the guild's member list, and a guild's score is the sum over
 * its members. Rankings aren't stored: they are built anew from the numbered guilds and the
 * player's own whenever one is needed. A waiting reward has to be collected before the next battle
 * can start.
 */
#include "localserver/commands/Commands.h"

#include "localserver/commands/GuildRanks.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/GuildBattles.h"
#include "localserver/world/Presents.h"
#include "localserver/world/Spoils.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

// Adds up in 64 bits, like the members' scores themselves.
int64_t warScoreOf(const Guild& guild) {
    int64_t score = 0;
    for (const Member& member : guild.members) score += member.warScore;
    return score;
}

/// Those that have scored, the best first. The player's guild stands in for the one that has its rank otherwise.
std::vector<Guild> guildsByWarScore(const Guild& own, const World& world) {
    // A guild joined from the numbered ones is skipped under its own number, so that it isn't
    // listed twice. A founded guild starts with rank guildCount + 1, which is outside this loop,
    // so it pushes nobody out.
    std::vector<Guild> guilds;
    for (int rank = 1; rank <= guildCount; ++rank)
        if (rank != own.id && (own.id == 0 || rank != own.rank)) guilds.push_back(*findGuild(rank, world));
    // Without a score the player's guild is left out, and placeOf then answers 0 for it.
    if (warScoreOf(own) > 0) guilds.push_back(own);
    // The sort is stable and the player's guild was added last, so it comes behind others with the
    // same score.
    std::ranges::stable_sort(guilds, std::greater(), warScoreOf);
    return guilds;
}

/// From 1; 0 when it isn't there.
int placeOf(const Guild& guild, const std::vector<Guild>& ranking) {
    // The list is sorted, so the distance from its start is the place, counted from 0.
    const Guild* found = findId(ranking, guild.id);
    return found ? static_cast<int>(found - ranking.data()) + 1 : 0;
}

Value documentAt(int place, const Guild& guild) {
    Value described = documentOf(guild);
    described.set("siegeRank", place);
    return described;
}

/// Also to a player without a guild.
Answer tellWar(const Question&, World& world) {
    // The place is 0 until the guild has scored, and the total then doesn't count it either.
    const Guild& own = world.account.guild;
    std::vector<Guild> ranking = guildsByWarScore(own, world);
    return document({{"currentStage", warStageAt(world.now, world)},
                     {"startHour", resetHour},
                     {"startMin", 0},
                     {"endHour", countingHour},
                     {"endMin", 0},
                     {"info", documentAt(placeOf(own, ranking), own)},
                     {"siageTotalAllianceCnt", static_cast<int>(ranking.size())}});
}

Answer listWarRanking(const Question& question, World& world) {
    // Both start and end are included and count from 1, so 1 to 10 gives the first ten guilds.
    Value rows = Value::list();
    for (int place = 0; const Guild& guild : guildsByWarScore(world.account.guild, world))
        if (++place >= question.number("start") && place <= question.number("end")) rows.add(documentAt(place, guild));
    return document({{"ranking", rows}});
}

Answer startWar(const Question& question, World& world) {
    Account& account = world.account;
    Membership& own = account.membership;
    if (!playerIn(world.account)) return refused(Result::NotInAGuild);
    // The stage that the game names must be the one running now, so a battle can't be started for
    // a stage that has passed. While scores are being counted, none can be started at all.
    if (world.countsScores() || question.number("stage") != warStageAt(world.now, world))
        return refused(Result::WarIsOver);
    if (own.warRewardWaits) return refused(Result::WarRewardWaits);

    // Charged only when no free starts are left. The price grows with the battles played: after 3
    // it is the table's price once, after 5 it is three times that.
    int price = std::abs(own.warPlays - 2) * world.tables["GUILD_INFO"]["PRICE_DATA"]["GuildWarPrice"].toInt();
    if (own.warStarts > 0)
        --own.warStarts;
    else if (!account.spend(Currency::Cash, price))
        return refused(Result::TooPoor);
    // Counts free and paid battles alike, so free ones also raise the later price.
    ++own.warPlays;
    account.count(Deed::GuildWarStarted);
    // A record has no field names, so the order and width of these values are the format itself.
    return Packed().skip(1).i64(account.cash).u8(own.warStarts).u8(own.warPlays);
}

Answer endWar(const Question& question, World& world) {
    Account& account = world.account;
    Member* player = playerIn(world.account);
    int64_t score = question.amount("score");
    // Checks the guild itself, as it isn't registered through from, and also turns away negative
    // scores, which would lower the sum.
    if (!player || question.key("allianceID") != account.guild.id || score < 0) return refused();
    // Scores add up for the ranking, while the best score keeps only the highest single battle.
    player->warScore += score;
    account.membership.bestWarScore = std::max(account.membership.bestWarScore, score);
    // payWarReward takes the stage to report from this time.
    account.membership.lastWar = world.now;
    addGuildScore(world);
    return document({{"updatedMedalOfHarmonyCount", gainMedals(world, Medal::GuildWar, 5)}});
}

/// Mails what a table pays. Answers the standing: a rank where the table has a row for it, otherwise whole per cents.
Packed payStanding(World& world, std::string_view table, int rank, int rankedCount, std::string_view title) {
    constexpr int noPercent = -1;
    // Per cents are rounded up: rank 7 of 40 is 17.5 and becomes 18. The count of those ranked
    // must not be 0, as it is the divisor.
    int percent = std::clamp((100 * rank + rankedCount - 1) / rankedCount, 1, 100);
    // Asking with a per cent of -1 leaves only the rank to match. If that finds nothing, the
    // reward goes by per cent, and the second lookup is given both.
    bool isPercent = rewardRowOf(world, table, rank, noPercent).empty();
    Value row = rewardRowOf(world, table, rank, percent);
    world.account.send({.gift = giftOfGuildReward(row["Type"].toInt()),
                        .amount = row["Value"].toInt(),
                        .title = std::string(title),
                        .message = "Well fought!"});
    return Packed().u8(isPercent).i64(isPercent ? percent : rank);
}

Answer payWarReward(const Question&, World& world) {
    Membership& own = world.account.membership;
    if (!playerIn(world.account)) return refused(Result::NotInAGuild);
    // Reads and clears the flag in one step, so a second request finds nothing to collect.
    if (!std::exchange(own.warRewardWaits, false)) return refused(Result::NothingToCollect);

    // At least 1, because guildsByWarScore leaves out a guild with no score. This way the guild
    // has a place, and the ranking has at least one entry to divide by.
    int64_t score = std::max<int64_t>(own.rewardedWarScore, 1);
    // Works on a copy, so putting the rewarded score back in place for the ranking doesn't touch
    // the score of the running war.
    Guild thatDay = world.account.guild;
    findId(thatDay.members, world.account.session.accountId)->warScore = score;
    std::vector<Guild> ranking = guildsByWarScore(thatDay, world);
    Packed record;
    // The order is fixed: the stage, then the player's standing, then the guild's. Each standing
    // also sends its mail while it is being written.
    record.u8(warStageAt(own.lastWar, world));
    record.put(payStanding(world, "IndividualRewards", warRankOf(score), strangerCount, "Your war reward"));
    return record.put(payStanding(world, "GuildRewards", placeOf(thatDay, ranking), static_cast<int>(ranking.size()),
                                  "Your guild's war reward"));
}

}  // namespace

const CommandTable guildWarCommands = {
    {"GetAllianceSiegeInfo", Document, "allianceID", tellWar},
    {"GetAllianceSiegeRanking", Document, "start end", listWarRanking},
    {"StartAllianceSiege", Record, "stage:u8", startWar},
    {"AllianceSiegeResult", Document, "allianceID stageType score", endWar},
    {"GetAllianceSiegeReward", Record, "0", payWarReward},
};

}  // namespace Server
