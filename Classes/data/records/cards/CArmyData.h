#pragma once

#include "Classes/data/records/Record.h"
#include "Classes/data/records/cards/CardOptions.h"

#include <array>
#include <vector>

class ByteReader;
class CEquipItem;

/// One army card. Its values in battle and on screens: `CGlobalData::GetArmyInfo`.
class CArmyData : public Record {
public:
    /// Cards that only this device knows have this key.
    static constexpr int64_t placeholderKey = -1;

    /// A new card outside the attack team, with what the tables say of it. Everything else keeps its value.
    void initData(int army, int cardGrade = 0, int cardLevel = 1, int64_t cardExp = 0);
    /// From the server's packed record.
    void read(ByteReader& reader);
    static constexpr size_t packedSize = 86;

    int armyId = 0;
    int grade = 0;  // 6 and above are noble armies
    int level = 0;
    int maxLevel = 0;
    int64_t exp = 0;  // within the present level
    int needExp = 0;  // for the next one
    int64_t armyKey = 0;
    int soldierType = -1;       // 1 warrior, 2 archer, 3 magician
    bool titleAwarded = false;  // shows the second rank picture and name
    bool locked = false;
    bool guildLent = false;
    int attackSlot = 0;   // 1 to 10, 0 for none
    int defenseSlot = 0;  // likewise
    int mercenaryCost = 0;
    std::vector<_stArmyOption> options;

    /// What it wears: by slot, weapon first, and as the server has it. `CGlobalData::SetInitArmyEquipItemSlot` leads
    /// from one to the other.
    std::array<WeakPtr<CEquipItem>, 4> wornItems;
    std::vector<_stEquipmentItemInfo> equipSlotRecords;

    /// The rules of levelling up on this device. `totalExp` counts from the start of the present level.
    void ArmyLevelUp(int64_t totalExp);
    /// False, and nothing happens, while it is not enough for a level.
    bool addArmyExp(int64_t gain);
    void setArmyNeedExp();
    void setAttType(int army);

    /// Tells the server its attack slot.
    void updateArmy();
    /// Takes what it wears out of the player's equipment, before the card itself goes.
    void removeEquipItems();
    /// Whether the summon order has an army at the position that its defence slot names.
    bool isReadySummonSequence() const;

    int64_t listKey() const { return armyKey; }
};
