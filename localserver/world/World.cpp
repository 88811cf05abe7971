/*
 * Brings an account up to date while a command's World is made. On a new day, what belongs to past
 * periods is reset first; endUnreportedWork follows in either case.
 */
#include "localserver/world/World.h"

#include "engine/base/Clock.h"
#include "localserver/world/Construction.h"
#include "localserver/world/GuildBattles.h"

namespace Server {

namespace {

/// Numbers that change with each of the quests' periods: day, week from Monday, and month.
std::array<int64_t, 3> periodsAt(Time time) {
    Time shifted = time - resetHour * hour;
    // 1970 began on a Thursday, so day 4 was its first Monday: (4 + 3) / 7 begins week 1.
    constexpr int daysFromMondayTo1970 = 3;
    int64_t days = shifted.seconds / day;
    return {days, (days + daysFromMondayTo1970) / 7, shifted.calendar().year * 12 + shifted.calendar().month};
}

void beginNewDay(World& world) {
    Account& account = world.account;
    const auto before = periodsAt(account.lastSeen), after = periodsAt(world.now);
    std::erase_if(account.quests, [&](const Stored::Quest& quest) {
        // PeriodType 1, 2 and 3 pick day, week and month; a quest with any other number stays.
        int period = world.tables.quest(quest.id)["PeriodType"].toInt() - 1;
        return period >= 0 && period < std::ssize(after) && before[period] != after[period];
    });
    account.today = {.presentDue = true, .packagesDue = true};
    for (Stored::Friend& each : account.friends) each.given = false;
    if (account.crevice.best > 0) account.crevice.rewardTaken = false;
    beginGuildBattleDay(world);
    account.lastSeen = world.now;
}

}  // namespace

World::World(AccountData data, const Tables& packTables, Time time)
    : tables(packTables), now(time), account(std::move(data), packTables, time) {
    // The arrays compare by day first, so a clock that was set back begins no new day.
    if (!account.nickname.empty() && periodsAt(now) > periodsAt(account.lastSeen)) beginNewDay(*this);
    endUnreportedWork(*this);
}

}  // namespace Server
