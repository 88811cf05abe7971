#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class CGuildMemberData;
class Value;

// What rankings pay: those of the guild war, the plunder and the time crevice. Each has a table with rows for the best
// ranks, "RankRewards", and rows for the per cents of all others, "PercentRewards".

/// The row of such a table that a player falls into; all 0 when there is none.
struct RankRewardInfo {
    bool isRankBracket = false;
    double min = 0;
    double max = 0;
    int value = 0;

    bool operator==(const RankRewardInfo&) const = default;
};

/// One reward, as the alert shows it.
struct CGuildWarRewardData {
    enum class Category : int { Guild = 0, Individual = 1, PvpRanking = 2, Crevice = 3, PvpParticipation = 4 };
    Category category;
    RankRewardInfo bracket;
    int64_t rewardValue = 0;
    int rewardKind = 0;  // which medal, for the crevice and for taking part
    int rank = 0;        // these two for the ranking of the plunder
    double rankPercent = 0;
    int count = 0;  // of battles taken part in
};

namespace GuildLayer {

/// Up to here a player is told his rank, from then on his per cent.
inline constexpr int lastPlainRank = 100;

/// "GuildRewards", "IndividualRewards", "PVPRewards", "PVPJoinRewards" or "TimeCreviceRewards".
const Value& rewardTable(std::string_view name);

/// A table's "Type". The four medals follow each other.
enum class RewardType : int { Cash = 3, GuildCoins = 22, FirstMedal = 27 };
/// Both are empty for what has no picture. Medals count from 0.
std::string rewardIcon(RewardType type);
std::string rewardMedalIcon(int kind);

/// The first rank row that holds the rank, else the first percent row that holds the value.
RankRewardInfo findRewardBracket(const Value& table, std::optional<int64_t> rank, double value);
/// The same, where 0 and below is no rank.
RankRewardInfo getGuildWarRewardInfo(const Value& table, int64_t rank, double value);

/// How the server gives a standing.
enum class EWarRankType : int { Rank = 0, Percent = 1 };
/// The guild's reward of a war, then the player's.
std::vector<CGuildWarRewardData> getGuildWarRewardDataList(EWarRankType guildType, EWarRankType individualType,
                                                           int64_t guildValue, int64_t individualValue);
/// The same by the war's present ranks.
std::vector<CGuildWarRewardData> getGuildWarRewardDataList(const CGuildMemberData& member, int guildRank,
                                                           int guildCount);

}  // namespace GuildLayer
