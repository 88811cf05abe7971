#pragma once

#include "engine/data/Value.h"

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

/// Attack, armour and life of a card, or what a level adds to them.
struct ArmyStrength {
    int32_t attack = 0;
    int32_t armour = 0;
    int32_t hp = 0;
};

struct ArmyStatus : ArmyStrength {
    ArmyStrength perLevel;
    float coolTime = 0;
    int32_t summonCost = 0;
};

struct ArmySkillRow {
    int position = 0;  // in the army's list of skills, which may have gaps
    int32_t id = 0;
    int32_t activeChance = 0;
    int32_t value = 0;
    int32_t coolTime = 0;
    int32_t passive = 0;
    std::string name;
    std::string contents;
};

/// What all cards of an army have in common, whatever their grade and level.
struct ArmyTraits {
    int32_t activeCivil = 0;
    int32_t soldierType = 0;
    int32_t soldierType2 = 0;
    int32_t pvpType = 0;
    int32_t critical = 0;
    int32_t moveSpeed = 0;
    int32_t attRange = 0;
    float attSpeed = 0;
    int32_t summonType = 0;
    int32_t summonPosition = 0;
    int32_t aiType = 0;
    int32_t actionType = 0;
    int32_t unitWidth = 0;
    int32_t unitHeight = 0;
};

/// One army of the army table, its texts in the current language.
struct ArmyRow : ArmyTraits {
    int32_t objectType = 0;
    int32_t multiRange = 0;
    int32_t getType = 0;
    int32_t needCrest = 0;
    float attTime = 0;
    Value attackInfo;

    /// By grade. Grades that a list does not reach have its first entry.
    const std::string& nameOf(int grade) const;
    const ArmyStatus& statusOf(int grade) const;
    std::vector<std::string> names;
    std::vector<ArmyStatus> status;

    std::vector<std::string> secondNames;
    std::string contents;
    std::string secondContents;
    std::vector<ArmySkillRow> skills;

    struct Combine {
        int32_t civil = 0;
        int32_t type = 0;
        int32_t value = 0;
        std::string contents;
    };
    bool hasCombine = false;
    Combine combine;

    /// Beyond the highest ordinary level.
    struct Transcendence : ArmyStrength {
        int32_t limitLevel = 0;
        int32_t crest = 0;
        int32_t gold = 0;
    };
    Transcendence transcendence;

    struct Disassembly {
        int32_t grade = 0;
        int32_t item = 0;
        int32_t count = 0;
    };
    /// What taking a card of a grade apart gives; item 0 is nothing.
    Disassembly disassemblyOf(int grade) const;
    std::vector<Disassembly> disassembly;

    int32_t eventType = 0;
    std::vector<int32_t> eventInfo;  // by grade
};

/// What an army card of a grade costs and gives at each level.
struct ArmyEnchantRow {
    int32_t maxLevel = 0;
    int32_t expCost = 0;
    int32_t advenCrest = 0;
    int32_t advenCost = 0;
    int32_t advenCrestRank = 0;
    int32_t againAdvenCost = 0;
    /// By level - 1.
    std::vector<int32_t> exp;
    std::vector<int32_t> expPoint;
    std::vector<int32_t> sellCost;
};

/// The army tables, read once so that the values of a thousand cards can be worked out in a frame. They are made anew
/// when the tables are loaded or localised; whoever keeps a row longer than that owns these rows too.
class ArmyRows {
public:
    ArmyRows(const Value& armies, const Value& enchants);

    /// None when there is no such army.
    const ArmyRow* army(int id) const;
    /// None when the grade has no data.
    const ArmyEnchantRow* enchant(int grade) const;

private:
    std::unordered_map<int, ArmyRow> armies_;
    std::unordered_map<int, ArmyEnchantRow> enchants_;
};
