#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"

#include "Classes/common/Singleton.h"

namespace GuildDailyDungeon {

namespace {

struct War {
    int stageNumber = 0;
    int64_t playerCount = 0;
};

War& war() { return *Singleton<War>::get(); }

}  // namespace

int getCurrentStageNumber() { return war().stageNumber; }
void setCurrentStageNumber(int stage) { war().stageNumber = stage; }
int64_t getGuildWarTotalPlayUserCount() { return war().playerCount; }
void setGuildWarTotalPlayUserCount(int64_t players) { war().playerCount = players; }

}  // namespace GuildDailyDungeon
