#pragma once

#include "Classes/data/records/cards/CardOptions.h"
#include "Classes/data/tables/CardValues.h"
#include "engine/base/Ref.h"
#include "engine/data/Value.h"

#include <array>
#include <cstdint>
#include <vector>

class CArmyData;

// Cards as a battle uses them, filled by the game state from the tables. The battle keeps them by value.

struct WarSkill {
    int id = 0;
    int passive = 0;
    int activeChance = 0;
    int coolTime = 0;
    int value = 0;
};

/// An army card, a boss or a gate. Say who it is, then let `CGlobalData::SetArmyBattleInfo` fill in the rest.
struct _WAR_UNIT_INFO : ArmyTraits {
    int armyId = 0;
    int level = 0;
    int grade = 0;

    int hp = 0;
    int attack = 0;
    int armor = 0;
    int multiRange = 0;
    int objectType = 0;
    Value attackInfo;
    std::vector<WarSkill> skills;
    std::vector<_stArmyOption> options;  // the caller copies them in

    /// What it adds to others of its side.
    static constexpr int combinesWithNobody = 99;
    int combineCivil = 0;
    int combineType = 0;
    int combineValue = 0;

    int summonCost = 0;
    float coolTime = 0;

    /// The battle's own.
    float coolClock = 0;
    bool used = false;
    bool ready = false;
    bool titleAwarded = false;

    /// The player's card that it was made from, and what a borrowed one wears.
    WeakPtr<CArmyData> card;
    std::array<int64_t, 4> itemKeys{};
};

/// A hero.
struct _WAR_HERO_INFO : HeroValues {
    int dodge = 0;
};
