/*
 * Looks up values of armies, skills and heroes through notBuiltYet. Most results are whole structs
 * returned by value, so their full definitions must be visible here and not just their names.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"
#include "Classes/data/CardValues.h"
#include "Classes/data/WarCards.h"

// getArmyNameString takes the armyName out of this result.
_AMRY_DATA_INFO CGlobalData::GetArmyInfo(int, int, int, bool) const { return notBuiltYet<_AMRY_DATA_INFO>(); }
// CArmyData::setArmyNeedExp takes exp out of this result, so the levelling of army cards depends
// on it.
_ARMY_ENCHANT_INFO CGlobalData::GetArmyEnchantInfo(int, int, int) const { return notBuiltYet<_ARMY_ENCHANT_INFO>(); }
_ARMY_SKILL_INFO CGlobalData::GetArmySkillInfo(int) const { return notBuiltYet<_ARMY_SKILL_INFO>(); }
_CARD_DATA_INFO CGlobalData::GetHeroInfo(int, int) const { return notBuiltYet<_CARD_DATA_INFO>(); }
_HERO_ENCHANT_INFO CGlobalData::GetHeroEnchantInfo(int) const { return notBuiltYet<_HERO_ENCHANT_INFO>(); }
// The reference is not written to, so the caller's _WAR_UNIT_INFO stays as it was.
void CGlobalData::SetArmyBattleInfo(_WAR_UNIT_INFO&, bool, const CEquipItem*) const { notBuiltYet(); }
_WAR_HERO_INFO CGlobalData::GetBattleHeroInfo(int, int) const { return notBuiltYet<_WAR_HERO_INFO>(); }
void CGlobalData::SetGateBattleInfo(CGateSkill*) const { notBuiltYet(); }
