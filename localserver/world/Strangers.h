#pragma once

#include "localserver/account/AccountData.h"

namespace Server {

class Packed;
struct World;

/// The other players and their guilds. Nothing of them is kept: all follows from their ids, the same every time.

/// What lists show of another player.
struct Stranger {
    explicit Stranger(int64_t accountId);

    int64_t id;
    std::string name;
    int level;
    int civil;
    int heroId;
    int heroLevel;
    int battlePoints;
    int creviceScore;
    int64_t secondsAway;
};

/// Ids from here on are free for them; so many have names of their own.
constexpr int64_t firstStranger = 2000;
constexpr int strangerCount = 400;

/// From 1, by one of their scores; the player comes before those who have the same.
int rankAmongStrangers(int score, int Stranger::*theirs);

/// The ten cards of his teams, in their slots.
std::vector<Stored::Army> teamOf(const Stranger& stranger, const World& world);
/// The same as logs and rankings show them.
Packed portraitsOf(const Stranger& stranger, const World& world);
/// All that he has, as strong as his level: village, gate with its skills, hero, team and defence.
AccountData accountOf(const Stranger& stranger, const World& world);

/// Other guilds have their rank as their id.
constexpr int guildCount = 50;
/// The player's own or another; none when there is no such guild.
std::optional<Stored::Guild> findGuild(int64_t id, const World& world);
/// By one of the other guilds. The game server also keeps "Taken" for trying it out.
bool isGuildNameTaken(std::string_view name, const World& world);

}  // namespace Server
