#pragma once

#include "localserver/account/AccountData.h"

namespace Server {

struct World;

/// What ending a timer at once costs in cash. The last three seconds are free.
int finishPrice(int64_t secondsLeft);

/// Of its construction, upgrade or ritual.
int64_t secondsLeft(const Stored::Building& building, Time now);

/// The building stands at its level: the villager is free, and the player gets its experience.
void endWork(Stored::Building& building, World& world);

/// The game never says when the construction of such a building is over.
bool risesUnreported(const Stored::Building& building);
/// Ends those whose time is up.
void endUnreportedWork(World& world);

}  // namespace Server
