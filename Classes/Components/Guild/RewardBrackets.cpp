/*
 * Finds which reward a rank or a per cent earns in the tables of the rankings. The lists for the
 * guild war are built from two calls of warReward, one for the guild and one for the player, and
 * these end in findRewardBracket, which tries the ranks before the per cents. Standings come
 * either from the server as one number with its type, or as ranks from which the per cent is
 * worked out here. Icons for the rewards are chosen by their type.
 */
#include "Classes/Components/Guild/RewardBrackets.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"

#include <cmath>

namespace GuildLayer {

namespace {

using Category = CGuildWarRewardData::Category;

CGuildWarRewardData warReward(Category category, int64_t rank, double percent) {
    bool isGuilds = category == Category::Guild;
    RankRewardInfo bracket =
        getGuildWarRewardInfo(rewardTable(isGuilds ? "GuildRewards" : "IndividualRewards"), rank, percent);
    // The guild's bounds lose their fraction only after the row is found, so 10.5 reads as 10
    // without changing who falls into it. The player's bounds keep theirs.
    if (isGuilds) {
        bracket.min = std::trunc(bracket.min);
        bracket.max = std::trunc(bracket.max);
    }
    return {category, bracket, bracket.value};
}

CGuildWarRewardData warReward(Category category, EWarRankType type, int64_t standing) {
    // A standing is either a rank or a per cent, and the other one is passed as 0. As a rank, 0
    // means none, so a per cent goes straight to the percent rows.
    return warReward(category, type == EWarRankType::Rank ? standing : 0,
                     type == EWarRankType::Percent ? static_cast<double>(standing) : 0);
}

/// No number when nobody is counted, which no row holds.
double percentOf(int rank, int64_t count) { return count > 0 ? 100.0 * rank / static_cast<double>(count) : NAN; }

}  // namespace

const Value& rewardTable(std::string_view name) { return tables().getGuildWarRewardData()[name]; }

std::string rewardIcon(RewardType type) {
    if (type == RewardType::Cash) return "ui_buy_icon_ruby.png";
    if (type == RewardType::GuildCoins) return "09_a_guildcoin_small.png";
    // Medal types count on from 27, so 29 is kind 2. A type that is no medal gives a kind outside
    // 0 to 3, and so no picture.
    return rewardMedalIcon(static_cast<int>(type) - static_cast<int>(RewardType::FirstMedal));
}

std::string rewardMedalIcon(int kind) {
    constexpr int kinds = 4;
    return kind >= 0 && kind < kinds ? medalPicture(kind) : "";
}

RankRewardInfo findRewardBracket(const Value& table, std::optional<int64_t> rank, double value) {
    for (const Value& row : table["RankRewards"].items()) {
        int min = row["Min"].toInt(), max = row["Max"].toInt();
        // Both ends belong to the row. Where rows overlap, the earlier one wins.
        if (rank && min <= *rank && *rank <= max) return {true, double(min), double(max), row["Value"].toInt()};
    }
    for (const Value& row : table["PercentRewards"].items()) {
        double min = row["Min"].toDouble(), max = row["Max"].toDouble();
        // A value that is NAN fails both comparisons, so it falls into no row.
        if (min <= value && value <= max) return {false, min, max, row["Value"].toInt()};
    }
    return {};
}

RankRewardInfo getGuildWarRewardInfo(const Value& table, int64_t rank, double value) {
    // Ranks start at 1. What is lower becomes no rank at all, so that a row starting at 0 can't
    // catch it.
    return findRewardBracket(table, rank >= 1 ? std::optional(rank) : std::nullopt, value);
}

std::vector<CGuildWarRewardData> getGuildWarRewardDataList(EWarRankType guildType, EWarRankType individualType,
                                                           int64_t guildValue, int64_t individualValue) {
    return {warReward(Category::Guild, guildType, guildValue),
            warReward(Category::Individual, individualType, individualValue)};
}

std::vector<CGuildWarRewardData> getGuildWarRewardDataList(const CGuildMemberData& member, int guildRank,
                                                           int guildCount) {
    // The server's number of players, which must be set before; while it is 0, the player's per
    // cent is NAN.
    int64_t players = GuildDailyDungeon::getGuildWarTotalPlayUserCount();
    // Rank 3 of 40 guilds is 7.5 per cent, which counts only if no rank row holds 3.
    return {warReward(Category::Guild, guildRank, percentOf(guildRank, guildCount)),
            warReward(Category::Individual, member.siegeRank, percentOf(member.siegeRank, players))};
}

}  // namespace GuildLayer
