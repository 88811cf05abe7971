#pragma once

#include <cstdint>
#include <string>

class CGlobalData;

/// What the village's overlay works out.
namespace HudRules {

/// What a counter shows in the next frame: the further away, the larger the step. It never passes the real value.
int countTowards(int shown, int64_t real);

/// What is left of the ranking's week, in days and begun hours.
std::string getBattleClearTime(const CGlobalData& game);

/// A line for each burning time that is running.
std::string burningTimeText(CGlobalData& game);

}  // namespace HudRules
