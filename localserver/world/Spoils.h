#pragma once

#include "engine/data/Value.h"
#include "localserver/account/AccountData.h"

#include <string_view>

namespace Server {

struct World;

// What all kinds of battles have in common.

/// Numbered as the account's `medals`.
enum class Medal { Stage, Hunt, Plunder, GuildWar };
/// Answers how many he has then.
int gainMedals(World& world, Medal kind, int count);

/// Numbered as a burning time's `kind`.
enum class Bonus { PlunderGold, StageGold, Experience, ActionPointDiscount };
/// 0 while none of that kind runs.
int bonusPercent(const World& world, Bonus kind);
int withBonus(const World& world, Bonus kind, int amount);

/// For each battle that was fought. The game adds the same by itself.
void addGuildScore(World& world, int score = 10);

/// The row of a ranking's reward table that pays: one of its ranks, or else one of its per cents. Empty for neither.
Value rewardRowOf(const World& world, std::string_view table, int rank, double percent);

/// One battle is under way at a time, and its result counts once. Answers the key of this attempt.
const std::string& beginBattle(World& world, std::string_view name);
/// False when that battle is not the one under way.
[[nodiscard]] bool endBattle(World& world, std::string_view name);

}  // namespace Server
