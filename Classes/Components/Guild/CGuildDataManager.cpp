#include "Classes/Components/Guild/CGuildDataManager.h"

#include "Classes/common/Singleton.h"
#include "Classes/data/records/CArmyData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"

namespace GuildLayer {

CGuildDataManager* CGuildDataManager::getInstance() { return Singleton<CGuildDataManager>::get(); }

// ---- Known guilds

void CGuildDataManager::addGuildData(CGuildData* guild) {
    auto& guilds = CGlobalData::getInstance()->guilds;
    guilds.find(guild->guildId) ? updateGuildData(guild) : guilds.push_back(guild);
}

void CGuildDataManager::updateGuildData(const CGuildData* guild) {
    if (CGuildData* known = CGlobalData::getInstance()->GetGuildData(guild->guildId)) known->update(*guild);
}

void CGuildDataManager::addRankedGuild(CGuildData* row) {
    CGuildData* known = CGlobalData::getInstance()->GetGuildData(row->guildId);
    known ? known->updateFromRanking(*row) : addGuildData(row);
}

// ---- Mercenaries

CGuildArmyData* CGuildDataManager::findGuildArmyData(const CArmyData* army) const {
    for (CGuildArmyData* mercenary : CGlobalData::getInstance()->guildArmyList)
        if (mercenary->army.get() == army) return mercenary;
    return nullptr;
}

CGuildArmyData* CGuildDataManager::findEquipGuildArmyData() const {
    for (const CArmyData* army : CGlobalData::getInstance()->attackArmySlots)
        if (CGuildArmyData* mercenary = findGuildArmyData(army)) return mercenary;
    return nullptr;
}

CGuildArmyData* CGuildDataManager::unequipGuildArmyFromArmySlot() {
    CGuildArmyData* mercenary = findEquipGuildArmyData();
    if (!mercenary) return nullptr;
    for (WeakPtr<CArmyData>& slot : CGlobalData::getInstance()->attackArmySlots)
        if (slot.get() == mercenary->army.get()) slot = nullptr;
    return mercenary;
}

}  // namespace GuildLayer
