/*
 * Keeps the rules for guild records, hired mercenaries and raids. The manager holds no data of its
 * own here: its methods read and change the lists in CGlobalData, so a change is seen by whoever
 * reads them. A mercenary is found by his card, and the methods that take him out of the team
 * build on that search. A free function beside it turns a server's result code into an alert.
 */
#include "Classes/Components/Guild/CGuildDataManager.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/CArmyData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"

namespace GuildLayer {

CGuildDataManager* CGuildDataManager::getInstance() { return Singleton<CGuildDataManager>::get(); }

// ---- Known guilds

void CGuildDataManager::addGuildData(CGuildData* guild) {
    auto& guilds = CGlobalData::getInstance()->guilds;
    // A guild id stays unique in the list: a second record with the same id is not added, but
    // gives its values to the first.
    guilds.find(guild->guildId) ? updateGuildData(guild) : guilds.push_back(guild);
}

void CGuildDataManager::updateGuildData(const CGuildData* guild) {
    if (CGuildData* known = CGlobalData::getInstance()->GetGuildData(guild->guildId)) known->update(*guild);
}

void CGuildDataManager::addRankedGuild(CGuildData* row) {
    CGuildData* known = CGlobalData::getInstance()->GetGuildData(row->guildId);
    // Only a guild that is not yet known is stored as the row itself.
    known ? known->updateFromRanking(*row) : addGuildData(row);
}

// ---- Mercenaries

CGuildArmyData* CGuildDataManager::findGuildArmyData(const CArmyData* army) const {
    // Cards are compared by address, so a copy with the same key is not taken for the mercenary's
    // card.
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
    // By reference, since the slot in the shared team itself has to be emptied.
    for (WeakPtr<CArmyData>& slot : CGlobalData::getInstance()->attackArmySlots)
        if (slot.get() == mercenary->army.get()) slot = nullptr;
    // The card carries a slot number of its own, which must agree with the emptied team.
    mercenary->army->attackSlot = 0;
    return mercenary;
}

void CGuildDataManager::removeEquipGuildArmy() {
    // The team is cleared first, because that search needs the mercenary to be still in the list.
    CGlobalData::getInstance()->guildArmyList.remove(unequipGuildArmyFromArmySlot());
}

// ---- Raids

CGuildRaidData* CGuildDataManager::getGuildRaidInfoByStageType(int stageType) const {
    for (CGuildRaidData* raid : CGlobalData::getInstance()->guildRaids)
        if (raid->stageType == stageType) return raid;
    return nullptr;
}

bool CGuildDataManager::isGuildRaidCreateEnable(int stageIndex) const {
    const CGuildData* guild = CGlobalData::getInstance()->GetPlayerGuildData();
    // Without a guild the answer is false, before the table is read.
    return guild && guild->level >= GameDataManager::getInstance()->getGuildRaidStageInfo(stageIndex)["Level"].toInt();
}

// ---- Refusals

static std::string messageOf(int code) {
    constexpr int firstOfGuild = 700, lastOfGuild = 739;
    if (code == 5) return CLocalizable::localizable("CGlobalData_004");
    if (code == 6) return CLocalizable::localizable("KGuildLayerDefine_001");
    if (code == 303) return CLocalizable::localizable("KGuildLayerDefine_002");
    // Code 700 reads text 003 and code 739 text 042, which also stands before the number of an
    // unlisted code below.
    if (code >= firstOfGuild && code <= lastOfGuild)
        return CLocalizable::localizable(formatted("KGuildLayerDefine_%03d", code - firstOfGuild + 3));
    return formatted("%s[ErrorCode : %d]", CLocalizable::localizable("KGuildLayerDefine_042"), code);
}

void showServerErrorCodeMessage(int resultCode, Callback<void()> onClosed) {
    // Keeps the alert in front of what has a lower z order among its siblings.
    constexpr int aboveOffice = 100'000'000;
    Utility::CAlertPopupLayer* alert = showNoticeAlert(messageOf(resultCode));
    alert->setName("ErrorCodeAlertPopupLayer");
    alert->setZOrder(aboveOffice);
    alert->setOKCallback(std::move(onClosed));
}

}  // namespace GuildLayer
