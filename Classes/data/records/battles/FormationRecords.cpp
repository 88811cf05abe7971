/*
 * Resets and compares the village's defence settings, and keeps the order in which its armies
 * appear. A negative entry in that order is free. Releasing a slot leaves a gap, and closing gaps
 * is a separate step: summonMissingArmies alone fills them, while applyRandomSummonSequence closes
 * them first and so appends.
 */
#include "Classes/data/records/battles/FormationRecords.h"

#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <algorithm>

bool CHeroFormationInfo::operator==(const CHeroFormationInfo& other) const {
    return heroId == other.heroId && plunderTime == other.plunderTime && wallHP == other.wallHP &&
           defenseMode == other.defenseMode;
}

void CHeroFormationInfo::resetFormationInfo() {
    // Without the office layer heroId stays as it is. defenseMode stays in either case.
    if (const kelMorOfficeLayer* office = game().officeLayer) heroId = office->heroId;
    const Value& defense = tables().getHeroDefenseInfoData();
    plunderTime = defense["PlunderTime"]["Min"].toInt();
    wallHP = defense["WallHP"]["Min"].toInt();
}

void CArmyFormationInfo::releaseSummonSequence(int slot) { std::ranges::replace(summonSequence, slot, none); }

void CArmyFormationInfo::resortSummonSequence() {
    auto free = std::ranges::remove_if(summonSequence, [](int slot) { return slot < 0; });
    // remove_if moves the used entries forward in their order but leaves old values behind them,
    // which could name an army twice. With the fill, 3, -1, 7, -1 becomes 3, 7, -1, -1.
    std::ranges::fill(free, none);
}

void CArmyFormationInfo::applyRandomSummonSequence() {
    resortSummonSequence();
    summonMissingArmies();
}

void CArmyFormationInfo::summonMissingArmies() {
    // Slots 5 to 9 get the earlier places. The free place is looked up anew each time, as the slot
    // before may have taken it.
    for (int slot : {5, 6, 7, 8, 9, 0, 1, 2, 3, 4}) {
        int place = findSummonSequenceIndex();
        bool isUsable = game().defenseSlotOpen[slot] && game().defenseArmySlots[slot];
        if (place >= 0 && isUsable && !isReadySummonSequence(slot)) summonSequence[place] = slot;
    }
}

int CArmyFormationInfo::findSummonSequenceIndex() const {
    auto free = std::ranges::find_if(summonSequence, [](int slot) { return slot < 0; });
    return free == summonSequence.end() ? -1 : static_cast<int>(free - summonSequence.begin());
}

bool CArmyFormationInfo::isReadySummonSequence(int slot) const {
    return std::ranges::find(summonSequence, slot) != summonSequence.end();
}
