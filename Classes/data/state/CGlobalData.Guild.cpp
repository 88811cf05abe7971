/*
 * Looks up and maintains the lists around guilds: the guilds and their members, the armies lent
 * between members, and the skills sold for guild coins. Lookups return null when nothing fits, so
 * callers have to check. The Add methods ignore an entry that is already listed, which lets them
 * be called again with the same one, and the Remove methods take out that same entry.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/net/CWebClient.h"

#include <algorithm>
#include <tuple>

// ---- Guilds and members

CGuildData* CGlobalData::GetGuildData(int64_t guildId) const { return guilds.find(guildId); }

// Names are compared exactly, and the first match in the list's present order wins.
CGuildData* CGlobalData::GetGuildData(std::string_view name) const {
    auto found = std::ranges::find(guilds, name, &CGuildData::name);
    return found == guilds.end() ? nullptr : found->get();
}

/// The id comes first: a guild that is still known may have had this name before.
CGuildData* CGlobalData::GetPlayerGuildData() const {
    // An empty name means no guild here, even if an id is still set.
    if (guildName.empty()) return nullptr;
    CGuildData* guild = GetPlayerGuildDataByGuildID();
    return guild ? guild : GetGuildData(guildName);
}

CGuildData* CGlobalData::GetPlayerGuildDataByGuildID() const {
    // Ids of 0 or below stand for no guild and aren't looked up.
    return m_hGuildID > 0 ? GetGuildData(m_hGuildID) : nullptr;
}

void CGlobalData::SortGuildDataArray() {
    // The smallest rank number comes first.
    guilds.sort([](const CGuildData& a, const CGuildData& b) { return a.rank < b.rank; });
}

bool CGlobalData::IsGuildMaster(std::string_view name, int64_t accountId) const {
    const CGuildData* guild = GetGuildData(name);
    // An unknown guild has no master, so the answer is false.
    return guild && guild->masterId == accountId;
}

CGuildMemberData* CGlobalData::GetGuildMemberData(int64_t accountId) const { return guildMembers.find(accountId); }

CGuildMemberData* CGlobalData::GetPlayerGuildMemberData() const {
    return GetGuildMemberData(CWebClient::getInstance()->accountId);
}

// ---- Armies that members lend each other

void CGlobalData::AddArmyRegisterData(CArmyRegisterData* army) {
    if (!holds(registeredArmies, army)) registeredArmies.push_back(army);
}

void CGlobalData::RemoveArmyRegisterData(CArmyRegisterData* army) { std::erase(registeredArmies, army); }

void CGlobalData::AddGuildArmyData(CGuildArmyData* mercenary) {
    if (holds(guildArmyList, mercenary)) return;
    guildArmyList.push_back(mercenary);
    guildArmyList.sort([](const CGuildArmyData& a, const CGuildArmyData& b) {
        // The larger grade comes first, then the larger level: grade 5 at level 3 stands before
        // grade 4 at level 30. Both entries need an army. The list is sorted on adding, so a level
        // changed later doesn't move its entry until the next one is added.
        return std::tie(a.army->grade, a.army->level) > std::tie(b.army->grade, b.army->level);
    });
}

void CGlobalData::RemoveGuildArmyData(CGuildArmyData* mercenary) { guildArmyList.remove(mercenary); }

// ---- Skills bought with guild coins

CGuildStoreSkillData* CGlobalData::GetGuildStoreSkillData(int type) const {
    auto found = std::ranges::find(guildStoreSkills, type, &CGuildStoreSkillData::skillType);
    return found == guildStoreSkills.end() ? nullptr : found->get();
}

void CGlobalData::AddGuildStoreSkillData(CGuildStoreSkillData* skill) {
    if (!holds(guildStoreSkills, skill)) guildStoreSkills.push_back(skill);
}

void CGlobalData::RemoveGuildStoreSkillData(CGuildStoreSkillData* skill) { std::erase(guildStoreSkills, skill); }
