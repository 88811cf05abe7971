#pragma once

#include "Classes/data/tables/ArmyRows.h"
#include "engine/data/Value.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What a card's identity (id, grade, level) is worth on screens. In a battle: WarCards.h.

/// An army card. Copying it copies no texts: they and the skills are the table's own, kept alive by `rows`.
struct _AMRY_DATA_INFO : ArmyTraits {
    std::string_view armyName;
    std::string_view secondName;
    std::string_view contents;
    std::string_view secondContents;
    std::span<const ArmySkillRow> skills;

    int attack = 0;
    int hp = 0;
    int armor = 0;
    float attTime = 0;
    float coolTime = 0;
    int summonCost = 0;
    int eventType = 0;  // 1 and above: a card for selling or levelling others
    int getType = 0;
    int needCrest = 0;

    /// What it adds to others in its team.
    int combineCivil = 0;
    int combineType = 0;
    int combineValue = 0;
    std::string_view combineContents;

    /// Beyond the highest ordinary level, for grades that go there.
    int maxLevel = 0;
    int limitLevel = 0;
    int transcendenceCrests = 0;
    int transcendenceGold = 0;

    /// What taking it apart gives.
    int disassemblyItem = 0;
    int disassemblyCount = 0;

    std::shared_ptr<const ArmyRows> rows;
};

/// What an army card of a grade costs and gives at a level.
struct _ARMY_ENCHANT_INFO {
    int exp = 0;         // to the next level
    int expPoint = 0;    // what it gives to the card that takes it in
    int expCost = 0;     // in gold, for each card taken in
    int advenCrest = 0;  // crests for the next grade
    int advenCost = 0;   // and gold
    int sellCost = 0;
    int maxLevel = 0;
    int advenCrestRank = 0;  // which crests
    int againAdvenCost = 0;  // for another try
};

/// How a skill of an army works.
struct _ARMY_SKILL_INFO {
    int applyType = 0;
    int condition = 0;
    float durationTime = 0;
    float desireTime = 0;
    int precede = 0;
    int rangeType = 0;
    int rangeValue = 0;
    int bObject = 0;
    int trigger = 0;
    int target = 0;
};

struct HeroSkill {
    int id = 0;
    int slot = 0;
    float coolTime = 0;
    int upgrade = 0;
    std::string name;
    std::string contents;
};

/// What a hero is worth, on screens and in a battle alike.
struct HeroValues {
    int heroId = 0;  // 0 for none
    int level = 0;
    int attack = 0;
    int hp = 0;
    int armor = 0;
    int critical = 0;
    int moveSpeed = 0;
    int attRange = 0;
    float attSpeed = 0;
    int feverPoint = 0;
    Value attackInfo;
    std::vector<HeroSkill> skills;

    int activeCivil = 0;
    int heroType = 0;
    int unitWidth = 0;
    int unitHeight = 0;
};

/// A hero card.
struct _CARD_DATA_INFO : HeroValues {
    std::string name;
    std::string contents;
    int weaponType = 0;
    int armorType = 0;
    int buyPrice = 0;      // in cash
    int buyCashPrice = 0;  // the table's other price, which no screen asks
    int buyLevel = 0;      // the player's level from which he is for sale
};

/// What a hero's next level costs.
struct _HERO_ENCHANT_INFO {
    int maxLevel = 0;
    int expCost = 0;    // in gold
    int crestRank = 0;  // which crests
    int crestCount = 0;
};
