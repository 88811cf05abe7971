#pragma once

namespace Server {

struct World;

// What each day brings by mail: at its first login, or when the game asks at the day's beginning. The answers are
// false when there was nothing to send, or it has been sent.

/// The calendar's next present. After its last day it begins anew.
bool giveAttendancePresent(World& world);
/// Of the packages that pay for thirty days.
bool payDailyPackages(World& world);

/// The guilds' tables have numbers of their own for what a mail may bring.
int giftOfGuildReward(int type);

}  // namespace Server
