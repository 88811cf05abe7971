#pragma once

#include "localserver/account/AccountData.h"

namespace Server {

struct World;

// Draws, of whichever shop or mail. What is drawn is not yet the player's: `Account::add` gives it to him.

/// Grades count from 0, and the higher ones are rarer. Nothing below the lowest comes, and nothing noble.
Stored::Army drawArmy(World& world, int lowestGrade);
Stored::Item drawItem(World& world, int lowestGrade);

}  // namespace Server
