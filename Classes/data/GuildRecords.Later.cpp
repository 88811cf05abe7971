/*
 * Gives the records of guilds, raids, rankings and registered armies their constructors and
 * methods. The constructors that take a Value or a ByteReader call notBuiltYet and take nothing
 * from their argument, so the members keep their initial values. The defaulted constructors and
 * destructors do their normal work.
 */
#include "Classes/data/GuildRecords.h"

#include "Classes/common/Later.h"
#include "Classes/data/CArmyData.h"

CGuildData::CGuildData(const Value&) { notBuiltYet(); }
// The reader isn't moved on, so whatever is read after this record starts at the same place.
CGuildData::CGuildData(ByteReader&) { notBuiltYet(); }
void CGuildData::addGuildSkillData(CGuildSkillData*) { notBuiltYet(); }
CGuildSkillData* CGuildData::getGuildSkillData(int) const { return notBuiltYet<CGuildSkillData*>(); }
CGuildStoreSkillData::CGuildStoreSkillData(const Value&) { notBuiltYet(); }
CGuildRaidData::CGuildRaidData(const Value&) { notBuiltYet(); }
CGuildMemberRaidData::CGuildMemberRaidData(const Value&) { notBuiltYet(); }
CGuildMemberData::CGuildMemberData(const Value&) { notBuiltYet(); }
CGuildFollowerData::CGuildFollowerData(const Value&) { notBuiltYet(); }
CPVPRankingData::CPVPRankingData() = default;
CPVPRankingData::CPVPRankingData(const Value&) { notBuiltYet(); }
CCreviceRankingData::CCreviceRankingData() = default;
CCreviceRankingData::CCreviceRankingData(ByteReader&) { notBuiltYet(); }
CArmyRegisterData::CArmyRegisterData() = default;
CArmyRegisterData::CArmyRegisterData(const Value&) { notBuiltYet(); }
CArmyRegisterData::CArmyRegisterData(ByteReader&, std::vector<STRegisterInfo>) { notBuiltYet(); }
// Defined here, where the include makes CArmyData a complete type.
CArmyRegisterData::~CArmyRegisterData() = default;
CGuildArmyData::CGuildArmyData() = default;
CGuildArmyData::CGuildArmyData(const Value&) { notBuiltYet(); }
CGuildArmyData::CGuildArmyData(ByteReader&) { notBuiltYet(); }
CGuildArmyData::~CGuildArmyData() = default;
int64_t CGuildArmyData::listKey() const { return notBuiltYet<int64_t>(); }
