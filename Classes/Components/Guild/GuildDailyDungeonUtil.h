#pragma once

#include "Classes/data/records/GameTime.h"
#include "engine/base/Callback.h"

#include <cstdint>

class CGuildRaidData;
class Value;

/// The guild war of the day, and the raid that is chosen.
namespace GuildDailyDungeon {

/// The day of stage 1. Since then the stages have followed each other at midnight, round and round.
constexpr _GAME_TIME getStartTime() { return {.year = 2016, .month = 6, .day = 29}; }
/// Today's stage by that rotation; 0 when there are no stages.
int calculateOpenStageID();
/// Seconds until midnight.
int calculateRemainTime();

/// While the server counts the scores, no stage is open and no reward is paid. The login tells when that is.
struct ClosedHours {
    int start = 0;
    int end = 0;
};
ClosedHours getClosedHours();
void setClosedHours(ClosedHours hours);
bool isClosedHour();

/// As the server says them: today's stage, 0 while the war is closed, and how many players have fought in it.
int getCurrentStageNumber();
void setCurrentStageNumber(int stage);
int64_t getGuildWarTotalPlayUserCount();
void setGuildWarTotalPlayUserCount(int64_t players);

/// Its row of the table.
const Value& getStageData(int stage);
/// An army id; 0 for a stage that doesn't exist.
int getStageBossID(int stage);
int getCurrentStageBossID();

/// The raid that is chosen for the battle; its stage type is one more.
int getSelectedGuildRaidIndex();
void setSelectedGuildRaidIndex(int index);
/// None until one is set. The first record stays, and takes the values of later ones.
CGuildRaidData* getCurrentGuildRaidData();
void setCurrentGuildRaidData(CGuildRaidData* raid);

/// Before a battle: tells the server of the guild's mercenary in the attack team, and answers 0 when it may start.
/// Without one that is at once. One that is refused leaves the team, with a message.
void useGuildArmy(Callback<void(int result)> done);

}  // namespace GuildDailyDungeon
