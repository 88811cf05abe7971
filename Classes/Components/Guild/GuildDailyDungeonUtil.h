#pragma once

/// The guild war of the day.
namespace GuildDailyDungeon {

int getCurrentStageBossID();

}
