/*
 * Answers questions about guilds from the game state and the tables, and makes some changes to the
 * lists of guilds, lent cards and mercenaries. The manager has no fields: its methods read game()
 * and tables() anew, so an answer holds only until that state changes. Many build on one another:
 * skill prices and values start from the current skill level, and taking a mercenary out of the
 * team starts from finding his card. The pointers returned belong to the lists of the game state.
 */
#include "Classes/Components/Guild/rules/CGuildDataManager.h"

#include "Classes/common/Singleton.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Value.h"

#include <algorithm>

namespace GuildLayer {

namespace {

using MemberType = CGuildMemberData::EType;

// Takes a test for one member and runs it over the player's guild; an empty list gives 0.
int countMembers(auto condition) { return static_cast<int>(std::ranges::count_if(game().guildMembers, condition)); }

/// The first record with this value in a field, or none.
template <class T, class Field>
T* findBy(const std::vector<RefPtr<T>>& records, Field T::*field, Field value) {
    auto found = std::ranges::find(records, value, field);
    return found == records.end() ? nullptr : found->get();
}

}  // namespace

CGuildDataManager* CGuildDataManager::getInstance() { return Singleton<CGuildDataManager>::get(); }

// ---- Known guilds

void CGuildDataManager::addGuildData(CGuildData* guild) {
    auto& guilds = game().guilds;
    // A known guild is updated in place, so pointers to its record stay good. Only an unknown one
    // adds the given record itself.
    guilds.find(guild->guildId) ? updateGuildData(guild) : guilds.push_back(guild);
}

void CGuildDataManager::updateGuildData(const CGuildData* guild) {
    if (CGuildData* known = game().GetGuildData(guild->guildId)) known->update(*guild);
}

void CGuildDataManager::addRankedGuild(CGuildData* row) {
    CGuildData* known = game().GetGuildData(row->guildId);
    // There is nothing to merge with yet, so the row of the ranking becomes the guild's record.
    if (!known) return addGuildData(row);
    // The server renews its ranking now and then. What the player has just changed or paid with is newer.
    if (row->guildId == game().m_hGuildID)
        known->rank = row->rank;
    else
        known->updateFromRanking(*row);
}

// ---- Prices

CGuildDataManager::MakePrice CGuildDataManager::getGuildMakeNeedPrice() const {
    const Value& prices = tables().getGuildPriceData()["GuildMakePrices"];
    return {prices["Cash"].toInt(), prices["Gold"].toInt()};
}

int CGuildDataManager::getGuildNameEditNeedPrice() const {
    return tables().getGuildPriceData()["GuildNameEditPrice"].toInt();
}

int CGuildDataManager::getGuildWarNeedPrice() const { return tables().getGuildPriceData()["GuildWarPrice"].toInt(); }

// The last index of the table is the highest level: 11 rows give 10.
int CGuildDataManager::getMaxGuildLevel() const { return tables().getGuildLevelUpData().size() - 1; }

int CGuildDataManager::getGuildLevelNeedPrice(const CGuildData* guild) const {
    return tables().getGuildLevelPrice(guild->level);
}

// ---- Skills

int CGuildDataManager::getGuildSkillLevel(int skillType) const {
    const CGuildData* guild = game().GetPlayerGuildData();
    const CGuildSkillData* skill = guild ? guild->getGuildSkillData(skillType) : nullptr;
    return skill ? skill->level : 0;
}

CGuildDataManager::SkillPrice CGuildDataManager::getGuildSkillNeedPrice(int skillType) const {
    // Prices start with that of level 1 at index 0, so the current level is the index of the next
    // one's price. A skill not yet bought has level 0 and reads index 0; at level 3, index 3 holds
    // the price of level 4.
    const Value& price = tables().getGuildSkillInfo(skillType)["Prices"][getGuildSkillLevel(skillType)];
    return {price["Cash"].toInt(), price["Score"].toInt()};
}

int CGuildDataManager::getGuildSkillValue(int skillType, int index) const {
    return nearestEntry(tables().getGuildSkillInfo(skillType)["Values"], index).toInt();
}

int CGuildDataManager::getGuildSkillCurrentValue(int skillType) const {
    // Values also start with level 1 at index 0, so level 3 reads index 2. A skill that the guild
    // lacks gives -1, which nearestEntry brings to the first row.
    return getGuildSkillValue(skillType, getGuildSkillLevel(skillType) - 1);
}

int CGuildDataManager::getGuildSkillBonus(int skillType) const {
    const CGuildData* guild = game().GetPlayerGuildData();
    // The skill has to be looked up first, because getGuildSkillCurrentValue would give the value
    // of level 1 for one that the guild lacks.
    return guild && guild->getGuildSkillData(skillType) ? getGuildSkillCurrentValue(skillType) : 0;
}

// ---- Members

int CGuildDataManager::getSubMasterCount() const {
    return countMembers([](const CGuildMemberData* member) { return member->memberType == MemberType::SubMaster; });
}

bool CGuildDataManager::isGuildBreakupEnable() const {
    // An empty list also has no one but the master, so without this test a guild whose members are
    // not loaded could be broken up.
    return !game().guildMembers.empty() &&
           countMembers([](const CGuildMemberData* member) { return member->memberType != MemberType::Master; }) == 0;
}

bool CGuildDataManager::isGuildRewardEnable() const {
    const CGuildMemberData* member = game().GetPlayerGuildMemberData();
    if (!member) return false;
    const _GAME_TIME today = game().GetGameTime(), &taken = member->dailyRewardTime;
    // One greater field is enough, as any later date has one: from 31 January to 1 February the
    // month decides, though the day is smaller. This relies on the last reward not lying after the
    // current time.
    return today.year > taken.year || today.month > taken.month || today.day > taken.day;
}

// A member counts as having joined once he has a rank in the siege.
int CGuildDataManager::getJoinWarGuildMemberCount() const {
    return countMembers([](const CGuildMemberData* member) { return member->siegeRank > 0; });
}

// ---- Cards that the player lends

CGuildDataManager::RankCoin CGuildDataManager::getGuildArmyRankCoin(const CArmyRegisterData* lent) const {
    // Without its card there is no grade to look up, and both amounts stay 0.
    if (!lent->army) return {};
    const Value& coins = tables().getGuildPriceData()["ArmyRegisterPrices"][lent->army->grade];
    return {coins["Use"].toInt(), coins["Auto"].toInt()};
}

int CGuildDataManager::getGuildArmySaveCoin(const CArmyRegisterData* lent) const {
    constexpr int halfHour = 30 * 60;
    // Only full half hours count, and a negative time counts as none. After 5399 seconds there are
    // 2, so 500 coins from hires and 100 for each half hour make 700.
    int halfHours = std::max(game().GetCurrentGTime(lent->registerTime), 0) / halfHour;
    return lent->hireCoin + getGuildArmyRankCoin(lent).perHalfHour * halfHours;
}

void CGuildDataManager::resetArmyRegisterInfo() {
    // The flag on the card and the list of registered cards tell the same thing, so they are
    // cleared together.
    for (CArmyData* army : game().armyList) army->guildLent = false;
    game().registeredArmies.clear();
}

// ---- Mercenaries

CGuildArmyData* CGuildDataManager::findGuildArmyData(const CArmyData* army) const {
    for (CGuildArmyData* mercenary : game().guildArmyList)
        if (mercenary->army.get() == army) return mercenary;
    return nullptr;
}

CGuildArmyData* CGuildDataManager::findEquipGuildArmyData() const {
    for (const CArmyData* army : game().attackArmySlots)
        if (CGuildArmyData* mercenary = findGuildArmyData(army)) return mercenary;
    return nullptr;
}

// Empties the slots that hold the card and then sets the card's own slot number to 0, so that team
// and card agree. Only the first mercenary found is taken out, and he stays in guildArmyList.
CGuildArmyData* CGuildDataManager::unequipGuildArmyFromArmySlot() {
    CGuildArmyData* mercenary = findEquipGuildArmyData();
    if (!mercenary) return nullptr;
    for (WeakPtr<CArmyData>& slot : game().attackArmySlots)
        if (slot.get() == mercenary->army.get()) slot = nullptr;
    mercenary->army->attackSlot = 0;
    return mercenary;
}

// The order matters: the mercenary is found through guildArmyList, so he must leave the team
// before he leaves that list.
void CGuildDataManager::removeEquipGuildArmy() { game().guildArmyList.remove(unequipGuildArmyFromArmySlot()); }

void CGuildDataManager::removeGuildArmyData(const CGuildMemberData* member) {
    // Goes by the owner's key, so several cards of one member go at once. The attack slots hold
    // weak pointers and don't keep a removed card alive.
    game().guildArmyList.removeIf([&](const CGuildArmyData* each) { return each->ownerId == member->listKey(); });
}

// ---- The war

int CGuildDataManager::getArmyWarPoint(const CArmyData* army) const {
    // The first level is paid by the base, and each further one adds the plus: base 100 and plus
    // 10 give 140 at level 5. A level below 1 counts as 1.
    const Value& points = tables().getWarPointData(army->grade);
    return points["Base"].toInt() + points["Plus"].toInt() * std::max(army->level - 1, 0);
}

int64_t CGuildDataManager::getGuildWarTotalScore() const {
    int64_t total = 0;
    for (const CGuildMemberData* member : game().guildMembers) total += member->siegeScore;
    return total;
}

CGuildDataManager::WarShare CGuildDataManager::getGuildWarIndividualPercentValue(const CGuildMemberData* member) const {
    int64_t total = getGuildWarTotalScore();
    // Before anyone has scored, both values stay 0, which also avoids dividing by zero. Otherwise
    // 250 points of 1000 give a share of 0.25.
    if (total <= 0) return {};
    return {total, static_cast<double>(member->siegeScore) / static_cast<double>(total)};
}

// ---- Raids

CGuildMemberRaidData* CGuildDataManager::findGuildMemberRaidInfo(const CGuildMemberData* member,
                                                                 int64_t raidKey) const {
    return member ? findGuildMemberRaidInfo(member->raids, raidKey) : nullptr;
}

CGuildMemberRaidData* CGuildDataManager::findGuildMemberRaidInfo(const std::vector<RefPtr<CGuildMemberRaidData>>& raids,
                                                                 int64_t raidKey) const {
    return findBy(raids, &CGuildMemberRaidData::raidSeqId, raidKey);
}

CGuildRaidData* CGuildDataManager::getGuildRaidInfoByStageType(int stageType) const {
    return findBy(game().guildRaids, &CGuildRaidData::stageType, stageType);
}

CGuildRaidData* CGuildDataManager::getGuildRaidInfoByRaidKey(int64_t raidKey) const {
    return findBy(game().guildRaids, &CGuildRaidData::raidSeqId, raidKey);
}

// Tests the level alone. Whether a raid is already open there is for getGuildRaidInfoByStageType
// to tell, with the index plus one.
bool CGuildDataManager::isGuildRaidCreateEnable(int stageIndex) const {
    const CGuildData* guild = game().GetPlayerGuildData();
    return guild && guild->level >= tables().getGuildRaidStageInfo(stageIndex)["Level"].toInt();
}

}  // namespace GuildLayer
