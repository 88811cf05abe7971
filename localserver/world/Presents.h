#pragma once

namespace Server {

struct World;

// What each day brings by mail: at its first login, or when the game asks at the day's beginning. The answers are
// false when there was nothing to send, or it has been sent.

/// The calendar's next present. After its last day it begins anew.
bool giveAttendancePresent(World& world);
/// The products that pay every day, the first time with the purchase.
inline constexpr int dailyPackages[] = {11, 12, 23};
inline constexpr int daysOfPackage = 30;
/// A day passes for each that the player has. False when all had ended before.
bool payDailyPackages(World& world);
/// The same for this product, if it is such a package.
bool payDailyPackage(int product, World& world);

/// The guilds' tables have numbers of their own for what a mail may bring.
int giftOfGuildReward(int type);

}  // namespace Server
