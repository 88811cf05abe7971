#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

class Value;

/// One item of the equipment table. Texts are as the table holds them.
struct EquipRow {
    int32_t location = 0;  // the equipment slot it fits, 0 to 2
    int32_t type = 0;
    int32_t uniqueEquipArmyId = 0;
    int32_t uniqueEquipValue = 0;
    int32_t levelup = 0;
    std::string name;
    std::string contents;
    std::string contents2;
    std::string imageNum;
};

/// What equipment of a grade costs.
struct EquipEnchantRow {
    int32_t maxLevel = 0;
    int32_t sellCost = 0;
    int32_t mergeCost = 0;
    /// By the present enchant level.
    std::vector<int32_t> expCost;
};

/// The equipment tables, read once like `ArmyRows`. Rows stay good until the tables are loaded or localised again.
class EquipRows {
public:
    EquipRows(const Value& items, const Value& enchants);

    /// None when there is no such item.
    const EquipRow* item(int id) const;
    /// None when the grade has no data.
    const EquipEnchantRow* enchant(int grade) const;

private:
    std::unordered_map<int, EquipRow> items_;
    std::unordered_map<int, EquipEnchantRow> enchants_;
};
