/*
 * Answers what the player has left to do in a raid and how long it lasts, from the game's state
 * and tables, without changing either.
 */
#include "Classes/Components/Guild/raid/RaidRules.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"

namespace GuildLayer {

// Null as well when the player has no member record, so callers must check.
const CGuildMemberRaidData* playersPartIn(const CGuildRaidData& raid) {
    const CGuildMemberData* player = game().GetPlayerGuildMemberData();
    return player ? CGuildDataManager::getInstance()->findGuildMemberRaidInfo(player, raid.raidSeqId) : nullptr;
}

// The record's points are the plays that remain. Without a record nothing has been used up, so the
// table's full count holds.
int raidPlaysLeft(const CGuildRaidData& raid) {
    const CGuildMemberRaidData* part = playersPartIn(raid);
    return part ? part->point : tables().getGuildRaidMaxPlayCount();
}

// The game's clock counts up past the expiry, hence the sign: -90 gives 90 seconds left, and 30
// after the end gives 0.
int raidSecondsLeft(const CGuildRaidData& raid) { return std::max(-game().GetCurrentGTime(raid.expiredTime), 0); }

// 93784 seconds are 26 hours, so the first text gets 1, 2 and 3; 3725 seconds give the second 1, 2
// and 5.
std::string raidDurationText(int64_t seconds, std::string_view daysKey, std::string_view hoursKey) {
    int64_t hours = seconds / 3600, minutes = seconds / 60 % 60;
    return hours >= 24 ? formatted(localizable(daysKey), hours / 24, hours % 24, minutes)
                       : formatted(localizable(hoursKey), hours, minutes, seconds % 60);
}

}  // namespace GuildLayer
