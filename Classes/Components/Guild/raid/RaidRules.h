#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class CGuildMemberRaidData;
class CGuildRaidData;

namespace GuildLayer {

/// What the player has done in it; none before his first fight.
const CGuildMemberRaidData* playersPartIn(const CGuildRaidData& raid);
int raidPlaysLeft(const CGuildRaidData& raid);
/// Until the boss leaves; 0 once he has.
int raidSecondsLeft(const CGuildRaidData& raid);

/// By the first text, of days, hours and minutes; below a day by the second, of hours, minutes and seconds.
std::string raidDurationText(int64_t seconds, std::string_view daysKey, std::string_view hoursKey);

}  // namespace GuildLayer
