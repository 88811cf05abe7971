#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

#include <string>
#include <vector>

class ByteReader;
class Value;

/// An army that took part in a logged battle.
struct LoggedArmy {
    int armyId = 0;
    int grade = 0;
    int level = 0;
    bool titleAwarded = false;
};
/// The ten places of a team in a packed record.
std::vector<LoggedArmy> readLoggedTeam(ByteReader& reader);

/// An attack on the player's village.
class CBattleLogData : public Record {
public:
    CBattleLogData() = default;
    /// From the server's JSON. What is missing or of another kind stays empty.
    explicit CBattleLogData(const Value& json);
    /// From its packed record, which knows of no helper.
    explicit CBattleLogData(ByteReader& reader);

    int64_t logKey = 0;
    int state = 0;  // 0 lost, 1 held, 3 answered with a revenge
    int64_t attackerId = 0;
    std::string attackerName;
    int attackerProfileId = 0;
    int attackerHeroLevel = 0;
    std::vector<LoggedArmy> attackerArmies;
    _GAME_TIME battleTime;
    int battlePoint = 0;
    int plunderValue = 0;
    int emoticonId = 0;
    int messageId = 0;

    /// The guild member who answered a call for help, and how often the player called.
    int64_t helperId = 0;
    std::string helperName;
    int helpRequestCount = 0;

    bool withoutReward = false;
    int defenceReward = 0;  // in cash; only the packed form says it
};

/// A guild member's call for help against an attacker.
class CRevengeRequestData : public Record {
public:
    CRevengeRequestData() = default;
    explicit CRevengeRequestData(const Value& json);
    explicit CRevengeRequestData(ByteReader& reader);

    int64_t requestKey = 0;
    int battleLogKey = 0;  // of the requester's own log
    int64_t requesterId = 0;
    std::string requesterName;
    int state = 0;

    /// Who is to be attacked.
    int64_t targetId = 0;
    std::string targetName;
    int targetLevel = 0;
    int targetCivil = 0;
    int targetProfileId = 0;
    int targetHeroLevel = 0;
    std::vector<LoggedArmy> targetArmies;
};
