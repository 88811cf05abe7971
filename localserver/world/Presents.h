#pragma once

namespace Server {

struct World;

// What each day brings by mail: at its first login, or when the game asks at the day's beginning. The answers are
// false when there was nothing to send, or it has been sent.

/// The calendar's next present. After its last day it begins anew.
bool giveAttendancePresent(World& world);
/// The products that pay for thirty days.
inline constexpr int dailyPackages[] = {11, 12, 23};
/// One day of each that the player has.
bool payDailyPackages(World& world);
/// One day of this product, if it is such a package: its first comes with the purchase.
bool payDailyPackage(int product, World& world);

/// The guilds' tables have numbers of their own for what a mail may bring.
int giftOfGuildReward(int type);

}  // namespace Server
