#pragma once

#include "Classes/data/records/Record.h"
#include "Classes/data/records/battles/WarCards.h"

#include <vector>

class CBattleLogData;
class CRevengeRequestData;

/// Decides over a battle's data, its screen, who wins, and what the server hears of it.
enum class BattleMode : int {
    Player = 0,
    Player1 = 1,  // another kind of attack; no screen starts it
    Stage = 2,
    DefenceStage = 3,
    GuildWar = 4,
    GuildRaid = 5,
    TimeCrevice = 6,
    NoReport = 7,
    PlayerWithoutReport = 8,
    TutorialPreview = 9,
};

constexpr bool isAgainstPlayer(BattleMode mode) {
    return mode == BattleMode::Player || mode == BattleMode::Player1 || mode == BattleMode::PlayerWithoutReport;
}
constexpr bool isStage(BattleMode mode) { return mode == BattleMode::Stage || mode == BattleMode::DefenceStage; }
constexpr bool isGuildBattle(BattleMode mode) { return mode == BattleMode::GuildWar || mode == BattleMode::GuildRaid; }

/// The battle that is about to start, or running. `CGlobalData::goAttack` fills it.
class CBattleInfo : public Record {
public:
    CBattleInfo();
    ~CBattleInfo() override;
    void init();

    BattleMode battleMode = BattleMode::Player;
    int timeLimit = 0;  // in seconds
    int mapSize = 0;
    int wallLevel = 1;
    int guildScore = 0;  // what a victory brings the guild

    int armyCost = 50;
    int enemyArmyCost = 50;
    int leadership = 10;
    int enemyLeadership = 10;

    _WAR_HERO_INFO hero;
    _WAR_HERO_INFO enemyHero;
    _WAR_UNIT_INFO enemyUnit;  // in place of a hero
    std::vector<_WAR_UNIT_INFO> armies;
    std::vector<_WAR_UNIT_INFO> enemyArmies;
    std::vector<int> mercenaries;  // army ids

    /// Carried along for opponents that the game makes up.
    int opponentVariant1 = 0;
    int opponentVariant2 = 0;
    int extraValue = 0;

    /// Set before a revenge, with what it answers: a battle of the player's own, or a call for help.
    bool isRevenge = false;
    RefPtr<CBattleLogData> revengeLog;
    RefPtr<CRevengeRequestData> revengeRequest;

    bool goldGained = false;  // the village then shows it being stored
};
