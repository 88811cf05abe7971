#pragma once

#include "Classes/data/records/Record.h"
#include "Classes/data/records/cards/CardOptions.h"

#include <cstdint>
#include <string>
#include <vector>

class ByteReader;
class CEquipItem;
class CGateSkill;

/// An army card of the opponent.
struct _stArmyDat {
    int armyId = 0;
    int grade = 0;
    int level = 0;
    int slot = 0;  // 1 to 10
    bool titleAwarded = false;
    std::vector<_stArmyOption> options{};
    std::vector<_stEquipmentItemInfo> equips{};
};

/// What his cards wear.
struct _stItemDat {
    int64_t itemKey = 0;
    int itemId = 0;
    int grade = 0;
    int level = 0;
    int baseValue = 0;
    std::vector<_stItem_option> options{};

    static _stItemDat of(const CEquipItem& item);
    /// From the packed record of a piece of equipment.
    void read(ByteReader& reader);
};

/// The opponent of the next battle: another player, or one that the game makes up.
class CMatchData : public Record {
public:
    CMatchData();
    ~CMatchData() override;
    void init();

    int64_t accountId = 0;
    std::string name;
    int64_t battleKey = 0;  // goes back to the server with the result
    int age = 1;
    int civil = 1;
    int level = 1;
    int battlePoint = 300;
    int amount = 0;  // what a victory can take
    int wallLevel = 1;
    int armyOfficeLevel = 1;
    int heroOfficeLevel = 1;

    bool isLocal = false;  // made up on this device
    bool isTrial = false;  // the player's own defence, for practice

    int heroId = 0;
    int heroLevel = 0;
    int64_t heroKey = 0;
    std::vector<_stEquipmentItemInfo> heroEquips;

    bool showUnit = false;  // an army stands in for the hero
    int unitId = 0;
    int unitGrade = 0;
    int unitLevel = 0;
    std::vector<_stArmyOption> unitOptions;

    std::vector<_stArmyDat> armies;
    std::vector<_stItemDat> items;
    /// One of these as a whole piece of equipment; none when he has none with this key.
    RefPtr<CEquipItem> makeItem(int64_t itemKey) const;
    std::vector<RefPtr<CGateSkill>> gateSkills;

    std::vector<int> summonOrder;  // by position in `armies`
    int defenseMode = 0;
    int plunderTime = 0;
    int wallHP = 0;
};
