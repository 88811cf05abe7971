/*
 * Finds, sorts and registers guild records through calls of notBuiltYet. The lookups return plain
 * pointers, and the lists of the class are not touched here.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

CGuildData* CGlobalData::GetGuildData(int64_t) const { return notBuiltYet<CGuildData*>(); }
// A text picks this lookup, a number the one above.
CGuildData* CGlobalData::GetGuildData(std::string_view) const { return notBuiltYet<CGuildData*>(); }
CGuildData* CGlobalData::GetPlayerGuildData() const { return notBuiltYet<CGuildData*>(); }
CGuildData* CGlobalData::GetPlayerGuildDataByGuildID() const { return notBuiltYet<CGuildData*>(); }
void CGlobalData::SortGuildDataArray() { notBuiltYet(); }
bool CGlobalData::IsGuildMaster(std::string_view, int64_t) const { return notBuiltYet<bool>(); }
CGuildMemberData* CGlobalData::GetGuildMemberData(int64_t) const { return notBuiltYet<CGuildMemberData*>(); }
CGuildMemberData* CGlobalData::GetPlayerGuildMemberData() const { return notBuiltYet<CGuildMemberData*>(); }
CGuildStoreSkillData* CGlobalData::GetGuildStoreSkillData(int) const { return notBuiltYet<CGuildStoreSkillData*>(); }
// From here on adding and removing come in pairs, for three kinds of records. The pointers are
// ignored, so these bodies neither keep nor free what they are given.
void CGlobalData::AddArmyRegisterData(CArmyRegisterData*) { notBuiltYet(); }
void CGlobalData::RemoveArmyRegisterData(CArmyRegisterData*) { notBuiltYet(); }
void CGlobalData::AddGuildArmyData(CGuildArmyData*) { notBuiltYet(); }
void CGlobalData::RemoveGuildArmyData(CGuildArmyData*) { notBuiltYet(); }
void CGlobalData::AddGuildStoreSkillData(CGuildStoreSkillData*) { notBuiltYet(); }
void CGlobalData::RemoveGuildStoreSkillData(CGuildStoreSkillData*) { notBuiltYet(); }
