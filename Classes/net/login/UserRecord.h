#pragma once

#include "Classes/data/records/GameTime.h"

#include <array>
#include <string>

class ByteReader;
class CGlobalData;
class Value;

/// What the packed and the JSON form of a player's record have in common.
struct UserValues {
    int64_t accountId = 0;
    int64_t cash = 0;
    int64_t gold = 0;
    int64_t food = 0;
    int64_t exp = 0;
    int level = 0;
    int age = 0;
    int civil = 0;
    int profileId = 0;
    int shieldPeriod = 0;
    _GAME_TIME shieldStart;
    int tutorialStep = 0;
    int64_t guildId = 0;
    _GAME_TIME shopRefreshTime;  // of the secret shop, like the next three
    int shopRefreshCount = 0;
    _GAME_TIME shopRefreshCountInitTime;
    int shopOpenSlots = 0;
    std::string nickname;
};

/// The reply to "GetUserInfo".
struct CNetRetGetUserInfo : UserValues {
    void read(ByteReader& reader);

    int armySlots = 0;  // with those that every player has
    std::array<int, 3> itemSlots{};
    _GAME_TIME searchCoolDownEnd;
};

void SetUserData(CGlobalData& game, const CNetRetGetUserInfo& user);
/// From the "userInfo" of a friend's village.
void SetUserData(CGlobalData& game, const Value& user);

/// The reply to "GetUserPointInfo": the player's counters.
struct UserPointRecord {
    struct Draws {
        int count = 0;
        _GAME_TIME last;
    };
    void read(ByteReader& reader);

    int sweepTickets = 0;
    int friendshipPoints = 0;
    int battlePoints = 0;
    int stagePoints = 0;
    int buyCount = 0;
    int chargeCount = 0;
    int friendDeletions = 0;
    int guildCoins = 0;
    Draws freeArmyDraws, freeItemDraws, highArmyDraws, highItemDraws;
    int attackPoints = 0;
    _GAME_TIME attackChargeTime;
    int mileage = 0;
    std::array<int, 4> medals{};
    bool rouletteUsed = false;
    int rouletteMileage = 0;
    int rouletteCount = 0;
};

void SetUserPoint(CGlobalData& game, const UserPointRecord& points);
/// The JSON form has no tickets, high draws, medals, mileage or roulette: these stay as they are.
void SetUserPoint(CGlobalData& game, const Value& points);
