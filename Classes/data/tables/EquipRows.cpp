/*
 * Turns the two equipment tables into typed rows once, in the constructor, so that later lookups
 * go by number and need no text keys. Both maps are filled there and not changed afterwards, so
 * the pointers handed out by the two lookups hold for as long as the EquipRows object itself does.
 */
#include "Classes/data/tables/EquipRows.h"

#include "Classes/data/tables/RecordKey.h"
#include "engine/data/Value.h"

static EquipRow readItem(const Value& item) {
    return {.location = item["Location"].toInt(),
            .type = item["Type"].toInt(),
            .uniqueEquipArmyId = item["UniqueEquipArmyId"].toInt(),
            .uniqueEquipValue = item["UniqueEquipValue"].toInt(),
            .levelup = item["Levelup"].toInt(),
            .name = item["Name"].toText(),
            .contents = item["Contents"].toText(),
            .contents2 = item["Contents2"].toText(),
            .imageNum = item["ImageNum"].toText()};
}

static EquipEnchantRow readEnchant(const Value& enchant) {
    EquipEnchantRow row{.maxLevel = enchant["MaxLevel"].toInt(),
                        .sellCost = enchant["SellCost"].toInt(),
                        .mergeCost = enchant["MergeCost"].toInt(),
                        .expCost = {}};
    // Keeps the table's order, so the first cost is the one at enchant level 0.
    for (const Value& cost : enchant["ExpCost"].items()) row.expCost.push_back(cost.toInt());
    return row;
}

EquipRows::EquipRows(const Value& items, const Value& enchants) {
    // If two keys give the same number, emplace keeps the first row and drops the later one.
    for (const auto& [key, item] : items.entries()) items_.emplace(RecordKey::numberOf(key), readItem(item));
    for (const auto& [key, enchant] : enchants.entries())
        enchants_.emplace(RecordKey::numberOf(key), readEnchant(enchant));
}

const EquipRow* EquipRows::item(int id) const {
    auto found = items_.find(id);
    return found == items_.end() ? nullptr : &found->second;
}

const EquipEnchantRow* EquipRows::enchant(int grade) const {
    auto found = enchants_.find(grade);
    return found == enchants_.end() ? nullptr : &found->second;
}
