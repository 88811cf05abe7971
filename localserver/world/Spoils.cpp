/*
 * Keeps the account's side of battles: medals, bonuses, guild score, reward rows and the key of
 * the battle under way. A battle runs from beginBattle, which stores the key, to endBattle, which
 * takes it away.
 */
#include "localserver/world/Spoils.h"

#include "engine/data/Format.h"
#include "localserver/world/World.h"

#include <utility>

namespace Server {

int gainMedals(World& world, Medal kind, int count) { return world.account.medals[static_cast<int>(kind)] += count; }

int bonusPercent(const World& world, Bonus kind) {
    for (const Stored::BurningTime& each : world.account.burningTimes)
        if (Bonus{each.kind} == kind && each.period.start <= world.now && world.now < each.period.end)
            return each.percent;
    return 0;
}

int withBonus(const World& world, Bonus kind, int amount) {
    // Multiplied in 64 bits against overflow, and rounded down: 150 with 25% gives 187.
    return amount + static_cast<int>(int64_t{amount} * bonusPercent(world, kind) / 100);
}

void addGuildScore(World& world, int score) {
    Stored::Guild& guild = world.account.guild;
    if (guild.id == 0) return;
    guild.score += score;
    if (Stored::Member* player = findId(guild.members, world.account.session.accountId)) player->score += score;
}

Value rewardRowOf(const World& world, std::string_view table, int rank, double percent) {
    const Value& rewards = world.tables["GUILD_INFO"]["GUILD_WAR_REWARD_DATA"][table];
    // All rank rows are tried before the per cents, so a rank that has a row of its own wins. Both
    // ends of a row count.
    for (auto [rows, place] : {std::pair{"RankRewards", double(rank)}, std::pair{"PercentRewards", percent}})
        for (const Value& row : rewards[rows].items())
            if (row["Min"].toDouble() <= place && place <= row["Max"].toDouble()) return row;
    return {};
}

const std::string& beginBattle(World& world, std::string_view name) {
    // Replaces the key of a battle that was never ended. The answer refers to the account's own
    // text and changes with it.
    return world.account.stages.key = formatted("%s:%d", name, world.dice.below(1'000'000));
}

bool endBattle(World& world, std::string_view name) {
    // The key is cleared even if the name doesn't match. The colon keeps a name from matching a
    // longer one that begins with it.
    return std::exchange(world.account.stages.key, "").starts_with(formatted("%s:", name));
}

}  // namespace Server
