#pragma once

#include "Classes/data/records/Record.h"
#include "Classes/data/records/cards/CardOptions.h"

#include <string>
#include <vector>

class ByteReader;

/// One piece of equipment.
class CEquipItem : public Record {
public:
    /// Tutorial items have this key until the server gives the real ones.
    static constexpr int64_t placeholderKey = -1;

    void initData(int item, int itemGrade, int itemLevel);
    /// From the server's packed record. `CGlobalData::SetEquipItemInfo` adds what the tables say.
    void read(ByteReader& reader);
    static constexpr size_t packedSize = 36;

    int itemId = 0;
    int grade = 0;
    int level = 0;  // how often it was enchanted
    int baseValue = 0;
    int64_t itemKey = 0;
    bool locked = false;
    int effectValue = 0;
    std::vector<_stItem_option> options;

    /// From the tables: `CGlobalData::SetEquipItemInfo` fills them. Texts are keys.
    std::string itemName;
    std::string contents;
    std::string imageNumber;
    int location = 0;  // 0 weapon, 1 armour, 2 accessory
    int itemType = 0;
    int uniqueArmyId = 0;  // the only army that can wear it; 0 for items of heroes
    int levelUpValue = 0;
    int maxLevel = 0;
    int sellCost = 0;
    /// What its value may turn out to be, for an item that is only promised as a reward.
    std::string valueRange;

    /// Who wears it: a hero, an army card, or nobody.
    int wearerHeroId = 0;
    int64_t wearerArmyKey = 0;
    int wearerSlot = 0;  // 1 to 4
    bool isWorn() const { return wearerHeroId > 0 || wearerArmyKey > 0; }

    /// What it is worth to its wearer.
    int value() const { return baseValue + level * levelUpValue; }

    int64_t listKey() const { return itemKey; }
};
