#pragma once

#include "Classes/data/tables/TableIds.h"

/// The events that quests count. Most add up; a level replaces the progress.
enum class QUEST_TYPE : int {
    ActionPointsBought = 1,
    ActionPointsSpent = 2,
    RevengeFought = 3,
    CashBought = 4,
    CashSpent = 5,
    ArmyDrawn = 6,
    EquipmentDrawn = 7,
    HeroBought = 8,
    ArmyGained = 9,
    EquipmentGained = 10,
    GoldGained = 11,
    PlayerAttacked = 12,  // sub-kind 0 when the attack starts, 1 when it is won
    ItemsSold = 13,
    NobleArmyGained = 14,  // of grade 6; each grade above has the next number
    ArmyClassedUp = 16,
    ResourceItemsProduced = 17,
    ArmiesDisassembled = 18,
    EquipmentDisassembled = 19,
    CastleGateLevel = 20,
    ResourceItemsComposed = 21,
    EquipmentUpgraded = 22,
    WeaponMade = 23,
    DefenceStageWon = 24,
    MysteryBuilt = 25,
    DecorationBuilt1 = 26,
    DecorationBuilt2 = 27,
    DecorationBuilt3 = 28,
    DecorationBuilt4 = 29,
    TempleLevel = 30,
    HeroOfficeLevel = 31,
    WorkerHouseLevel = 32,
    ArmyOfficeLevel = 33,
    GoldProductionLevel = 34,
    GoldStorageLevel = 35,
    GuildWarStarted = 36,
    HeroUpgraded = 38,
    ArmyLevelledUp = 39,
    ArmyOptionChanged = 40,
    StageCleared = 42,
    Chapter1StageCleared = 43,
    Chapter2StageCleared = 44,
    Chapter3StageCleared = 45,
    GivenStageCleared = 46,
    Chapter4StageCleared = 48,
    Chapter5StageCleared = 49,
    Chapter6StageCleared = 50,
    RitualPerformed = 51,
    GuildJoined = 52,
    Chapter7StageCleared = 53,
    Chapter8StageCleared = 54,
    PlayerLevel = 55,
    ArmyTranscended = 56,
    TimeCreviceEntered = 57,
    VillageAtHour1 = 58,
    VillageAtHour2 = 59,
};

/// What a newly gained army card of a grade counts for.
constexpr QUEST_TYPE questTypeOfNewArmy(int grade) {
    return grade < firstNobleGrade ? QUEST_TYPE::ArmyGained : static_cast<QUEST_TYPE>(grade + 8);
}

/// Their progress is the level itself, and may be ahead of the quest.
constexpr bool isBuildingLevel(QUEST_TYPE type) {
    return type == QUEST_TYPE::CastleGateLevel ||
           (type >= QUEST_TYPE::TempleLevel && type <= QUEST_TYPE::GoldStorageLevel);
}

/// How long a quest runs, and which screen shows it.
enum class PERIOD_TYPE : int {
    Permanent = 0,
    Daily = 1,
    Weekly = 2,
    Monthly = 3,
    Lord = 4,
    ArmyCollection = 5,
    LevelUpPackage1 = 6,
    LevelUpPackage2 = 7,
    LevelUpReward = 8,
};
