/*
 * Adds, looks up, sets up and prices cards and equipment, in each case by a call of notBuiltYet.
 * The lists of CGlobalData are not touched here, and pointers passed in are neither kept nor read,
 * so null makes no difference to these bodies.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"
#include "Classes/data/CardOptions.h"

void CGlobalData::AddHeroCard(CHeroData*) { notBuiltYet(); }
void CGlobalData::AddArmyCard(CArmyData*) { notBuiltYet(); }
CEquipItem* CGlobalData::AddEquipItem(int, Quests, int64_t) { return notBuiltYet<CEquipItem*>(); }
void CGlobalData::SetCardInfo(const CARD_INFO&) { notBuiltYet(); }
void CGlobalData::SetInitArmy(const ARMY_INFO&, const std::vector<_stArmyOption>&) { notBuiltYet(); }
void CGlobalData::SetInitItem(const EQUIPMENT_ITEM&) { notBuiltYet(); }
void CGlobalData::RemoveDumyArmyData() { notBuiltYet(); }
void CGlobalData::RemoveDumyEquipItemData() { notBuiltYet(); }
void CGlobalData::SetSlotToHero() { notBuiltYet(); }
void CGlobalData::SetMakeHeroCard() { notBuiltYet(); }
CHeroData* CGlobalData::getHeroDataWithHeroId(int) const { return notBuiltYet<CHeroData*>(); }
// Takes a 64-bit key where the lookup above takes an int id. A key passed to that one would be
// narrowed.
CHeroData* CGlobalData::getHeroDataWithKey(int64_t) const { return notBuiltYet<CHeroData*>(); }
// The const covers CGlobalData only; the item comes in through a pointer that allows changes.
bool CGlobalData::SetEquipItemInfo(CEquipItem*, Quests) const { return notBuiltYet<bool>(); }
int CGlobalData::GetEquipItemEnchantPrice(const CEquipItem*) const { return notBuiltYet<int>(); }
int CGlobalData::GetEquipItemMergePrice(const CEquipItem*) const { return notBuiltYet<int>(); }
std::string CGlobalData::getItemUniqueArmyContents(int) const { return notBuiltYet<std::string>(); }
int CGlobalData::getItemUniqueArmyValue(int) const { return notBuiltYet<int>(); }
void CGlobalData::SetInitHeroEquipItemSlot() { notBuiltYet(); }
// Works on the one army passed in, while the hero's counterpart above takes no argument.
void CGlobalData::SetInitArmyEquipItemSlot(CArmyData*) { notBuiltYet(); }
