#pragma once

#include <cstdint>

/// The guild war of the day.
namespace GuildDailyDungeon {

/// As the server says them: today's stage, 0 while the war is closed, and how many players have fought in it.
int getCurrentStageNumber();
void setCurrentStageNumber(int stage);
int64_t getGuildWarTotalPlayUserCount();
void setGuildWarTotalPlayUserCount(int64_t players);

int getCurrentStageBossID();

}  // namespace GuildDailyDungeon
