#pragma once

#include "engine/base/Callback.h"

#include <cstdint>

/// The guild war of the day.
namespace GuildDailyDungeon {

/// As the server says them: today's stage, 0 while the war is closed, and how many players have fought in it.
int getCurrentStageNumber();
void setCurrentStageNumber(int stage);
int64_t getGuildWarTotalPlayUserCount();
void setGuildWarTotalPlayUserCount(int64_t players);

/// An army id; 0 for a stage that doesn't exist.
int getStageBossID(int stage);
int getCurrentStageBossID();

/// The raid that is chosen for the battle; its stage type is one more.
int getSelectedGuildRaidIndex();
void setSelectedGuildRaidIndex(int index);

/// Before a battle: tells the server of the guild's mercenary in the attack team, and answers 0 when it may start.
/// Without one that is at once. One that is refused leaves the team, with a message.
void useGuildArmy(Callback<void(int result)> done);

}  // namespace GuildDailyDungeon
