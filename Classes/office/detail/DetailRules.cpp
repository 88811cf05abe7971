/*
 * Works out a card's bonuses, experience and roll prices from the game's tables, and keeps card
 * and item in step when equipment changes. Apart from `wear`, the functions only read. `wear`
 * changes both sides of the link, which `fullBonusOf` later follows from the item's side.
 */
#include "Classes/office/detail/DetailRules.h"

#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/armies/ArmyRules.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <algorithm>

using namespace Office;

namespace DetailLayer {

bool isSpecialUnit(int armyId) { return std::ranges::count(std::array{400, 405, 406, 410, 411, 412, 413}, armyId); }

ArmyStrength levelBonusOf(const CArmyData& card, bool titleAwarded) {
    _AMRY_DATA_INFO now = game().GetArmyInfo(card.armyId, card.grade, card.level, titleAwarded);
    // The base is the same grade at level 1, with no title passed, so a title counts towards the
    // bonus. An attack of 150 now against 100 at the base gives 50.
    _AMRY_DATA_INFO base = game().GetArmyInfo(card.armyId, card.grade, 1);
    return {.attack = now.attack - base.attack, .armour = now.armor - base.armor, .hp = now.hp - base.hp};
}

ArmyStrength fullBonusOf(const CArmyData& card) {
    ArmyStrength bonus = levelBonusOf(card, card.titleAwarded);
    // Free items carry the wearer key 0, so a card without a key would otherwise count them as its
    // own.
    if (card.armyKey <= 0) return bonus;
    for (const CEquipItem* item : game().equipItems) {
        if (item->wearerArmyKey != card.armyKey) continue;
        if (item->location == ItemKind::Weapon) bonus.attack += valueFor(&card, *item);
        if (item->location == ItemKind::Armour) bonus.armour += valueFor(&card, *item);
        if (item->location == ItemKind::Accessory) bonus.hp += valueFor(&card, *item);
    }
    return bonus;
}

double experiencePercent(const CArmyData& card) {
    // Also keeps the division below from meeting a zero.
    if (card.level >= card.maxLevel || card.needExp <= 0) return 100;
    // Cast first, or whole-number division would give 0: 30 of 120 is 25. Surplus experience stops
    // at 100.
    return std::min(static_cast<double>(card.exp) / card.needExp * 100, 100.0);
}

std::string_view slotNumeral(int slot) {
    constexpr std::string_view numerals[attributeSlots] = {"I", "II", "III", "IV", "V", "VI"};
    // The slot must be 0 to 5; it isn't checked here.
    return numerals[slot];
}

// A grade 0 card has slot 0 open, a grade 2 card slots 0 to 2.
bool isSlotOpen(const CArmyData& card, int slot) { return slot <= card.grade; }

RollPrice rollPriceOf(const CArmyData& card, int slot) {
    // From `firstNobleGrade` on, prices come from the tiers of civil 0, whatever the card's own
    // civil is.
    int civil = card.grade >= firstNobleGrade ? 0 : game().GetArmyInfo(card.armyId, card.grade, card.level).activeCivil;
    const Value& tier = tables().getArmyOptionTierData(civil)[slot];
    return {tier["type"].toInt(), tier["value"].toInt()};
}

void wear(CArmyData& card, int slot, CEquipItem* item) {
    // The old item is released before the new one is linked, so putting the same item in again
    // still leaves it worn.
    if (CEquipItem* old = card.wornItems[slot]) {
        old->wearerArmyKey = 0;
        old->wearerSlot = 0;
    }
    card.wornItems[slot] = item;
    // Records count slots from 1. The old record is removed before the new one is added, which
    // leaves one per slot; an emptied slot keeps a record with key 0.
    std::erase_if(card.equipSlotRecords, [slot](const auto& record) { return record.slot == slot + 1; });
    card.equipSlotRecords.push_back({slot + 1, item ? item->itemKey : 0});
    std::ranges::sort(card.equipSlotRecords, {}, &_stEquipmentItemInfo::slot);
    if (!item) return;
    item->wearerArmyKey = card.armyKey;
    item->wearerSlot = slot + 1;
}

}  // namespace DetailLayer
