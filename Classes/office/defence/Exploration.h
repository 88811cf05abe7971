#pragma once

class CExploreData;
class CHeroData;

// An exploration takes a hero and a villager away for some hours, one for each civilisation. Only this device knows of
// them, and only until the game ends. Nothing here draws.

namespace Exploration {

inline constexpr int seconds = 12 * 60 * 60;

/// The first three are what a record can be; the others say why none can begin.
enum class Status : int { Ready = 0, Exploring = 1, Complete = 2, NoHero = 3, NoVillager = 4 };

/// None before the first one there.
CExploreData* recordOf(int civil);
Status statusOf(int civil);
int freeHeroCount();
int freeVillagerCount();

/// Nothing happens without a free villager, nor for the current hero or one who is away.
void start(int civil, CHeroData& hero);
void complete(int civil);
/// Hero and villager are free again.
void collect(int civil);

}  // namespace Exploration
