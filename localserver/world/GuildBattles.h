#pragma once

#include "localserver/world/World.h"

namespace Server {

// What several commands know of the guild's war and raids.

/// The stages follow each other at midnight.
int warStageAt(Time time, const World& world);
/// Among all players; 0 without a score.
int warRankOf(int64_t score);
Time lastWarOf(const Stored::Member& member, const World& world);

int64_t keyOf(const Stored::Raid& raid);
int raidPlaysLeft(const Stored::Raider& raider, const World& world);
/// What a member has done in the guild's raids, as the game reads it.
Value raidPartsOf(int64_t memberId, const Stored::Guild& guild, const World& world);

/// Gives back starts and plays. The player's war score becomes a reward; the others score the same every day.
void beginGuildBattleDay(World& world);

}  // namespace Server
