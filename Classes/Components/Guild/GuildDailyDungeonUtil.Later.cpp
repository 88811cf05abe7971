/*
 * The current boss id comes from notBuiltYet as an int.
 */
#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"

#include "Classes/common/Later.h"

int GuildDailyDungeon::getCurrentStageBossID() { return notBuiltYet<int>(); }
