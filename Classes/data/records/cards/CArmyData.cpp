/*
 * Fills an army card from plain values or the server's packed record, and levels it up on this
 * device. needExp depends on id, grade and level, so a change to one of them calls for
 * setArmyNeedExp afterwards, as in initData and ArmyLevelUp. addArmyExp is the checked way into
 * ArmyLevelUp.
 */
#include "Classes/data/records/cards/CArmyData.h"

#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Bytes.h"

void CArmyData::initData(int army, int cardGrade, int cardLevel, int64_t cardExp) {
    armyId = army;
    grade = cardGrade;
    level = cardLevel;
    exp = cardExp;
    setArmyNeedExp();
    attackSlot = 0;
    setAttType(army);
}

void CArmyData::read(ByteReader& reader) {
    armyKey = reader.read<int64_t>();
    auto id = reader.read<int32_t>();
    auto cardExp = reader.read<int32_t>();
    auto cardLevel = reader.read<uint8_t>();
    auto cardGrade = reader.read<uint8_t>();
    // Has to run before the record's attack slot is read, because it sets attackSlot to 0.
    initData(id, cardGrade, cardLevel, cardExp);
    reader.skip(1);
    attackSlot = reader.read<uint8_t>();
    defenseSlot = reader.read<uint8_t>();
    titleAwarded = reader.read<bool>();
    guildLent = reader.read<bool>();
    locked = reader.read<bool>();

    // 24 bytes are consumed by now. Six options of 5 bytes and four keys of 8 bring that to
    // packedSize, 86.
    options.resize(6);
    for (int i = 0; i < 6; ++i) {
        int type = reader.read<uint8_t>();
        options[i] = {.optionType = type, .slotIndex = i, .optionValue = reader.read<int32_t>()};
    }
    equipSlotRecords.resize(4);
    for (int i = 0; i < 4; ++i) equipSlotRecords[i] = {.slot = i + 1, .itemKey = reader.read<int64_t>()};
}

void CArmyData::setArmyNeedExp() { needExp = game().GetArmyEnchantInfo(armyId, grade, level).exp; }

void CArmyData::setAttType(int army) {
    // An army that the table doesn't know leaves soldierType unchanged.
    if (const ArmyRow* row = tables().armyRows()->army(army)) soldierType = row->soldierType;
}

void CArmyData::ArmyLevelUp(int64_t totalExp) {
    if (level >= maxLevel) {
        exp = needExp;  // the bar stays full
        return;
    }
    exp = totalExp;
    // The first level is given unchecked, so totalExp must cover needExp. With 270 points and
    // levels costing 100 and then 150, two levels are gained and 20 points remain.
    do {
        exp -= needExp;
        ++level;
        setArmyNeedExp();
    } while (exp >= needExp && level < maxLevel);
}

bool CArmyData::addArmyExp(int64_t gain) {
    // At maxLevel this ends before ArmyLevelUp, so exp stays as it is.
    if (exp + gain <= needExp || level >= maxLevel) return false;
    ArmyLevelUp(exp + gain);
    return true;
}

void CArmyData::updateArmy() { CWebClient::getInstance()->UpdateArmyCard(this); }

void CArmyData::removeEquipItems() {
    // Goes by wornItems, so equipment listed only in equipSlotRecords is not removed.
    for (const auto& item : wornItems)
        if (item) game().equipItems.remove(item);
}

bool CArmyData::isReadySummonSequence() const {
    const auto& sequence = game().summonFormation->summonSequence;
    // Slots count from 1 and entries from 0, so slot 3 looks at entry 2. Slot 0, for none, is
    // turned away before it is used as an index.
    return defenseSlot >= 1 && defenseSlot <= static_cast<int>(sequence.size()) && sequence[defenseSlot - 1] >= 0;
}
