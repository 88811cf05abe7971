/*
 * Builds the player's lists of heroes, armies and items from account records, fills in what the
 * tables know, and works out who wears what. Items must be in equipItems before the two passes
 * over worn equipment run, as these look up keys there and skip what they cannot find.
 * SetSlotToHero chooses currentHero, which the lookups return when asked for ofCurrentHero.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/app/LocalNotifications.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/EquipRows.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "engine/base/Log.h"

#include <algorithm>

// ---- Adding cards and items

void CGlobalData::AddHeroCard(CHeroData* hero) {
    // A hero can be in the list once; a second card with the same id is dropped and the first
    // stays.
    if (!std::ranges::count(heroList, hero->heroId, &CHeroData::heroId)) heroList.push_back(hero);
}

void CGlobalData::AddArmyCard(CArmyData* army) {
    logLine("AddArmyCard %d %d", army->armyId, army->grade);
    // The highest level depends on the grade and comes from the table, whatever the card said
    // before.
    army->maxLevel = GetArmyEnchantInfo(army->armyId, army->grade, army->level).maxLevel;
    armyList.push_back(army);
}

// Returns null for an item that the tables do not know; nothing is added or counted for a quest
// then.
CEquipItem* CGlobalData::AddEquipItem(int itemId, Quests quests, int64_t itemKey) {
    auto item = make<CEquipItem>();
    item->itemId = itemId;
    item->itemKey = itemKey;
    if (!SetEquipItemInfo(item, quests)) return nullptr;
    equipItems.push_back(item);
    return item;
}

void CGlobalData::SetCardInfo(const CARD_INFO& record) {
    constexpr int highestLevel = 99;
    constexpr int highestHeroId = 6, standInHeroId = 3;
    // A level above 99 falls back to 1, not to 99.
    int level = record.level > highestLevel ? 1 : record.level;
    // Id 9 becomes 3 and id 0 becomes 1. Two records that end up with the same id leave just the
    // first in the list.
    int heroId = record.heroId > highestHeroId ? standInHeroId : std::max(record.heroId, 1);

    auto hero = make<CHeroData>();
    hero->initData(heroId, level);
    hero->isCurrent = hero->isDefenseHero = record.flag == 1;
    AddHeroCard(hero);
}

void CGlobalData::SetInitArmy(const ARMY_INFO& record, const std::vector<_stArmyOption>& options) {
    if (record.armyId == 0) return;
    auto army = make<CArmyData>();
    army->initData(record.armyId, record.grade, record.level, record.exp);
    army->options = options;
    AddArmyCard(army);
    // The army is in the list by now; a slot outside the range merely keeps it out of the attack
    // team. Slots count from 1, so slot 1 is entry 0, and a later record for the same slot takes
    // it over.
    if (record.attackSlot < 1 || record.attackSlot > attackArmySlots.size()) return;
    army->attackSlot = record.attackSlot;
    attackArmySlots[record.attackSlot - 1] = army;
}

void CGlobalData::SetInitItem(const EQUIPMENT_ITEM& record) {
    if (record.itemId <= 0) return;
    auto item = make<CEquipItem>();
    item->initData(record.itemId, record.grade, record.level);
    item->baseValue = record.baseValue;
    // Needs the grade from initData, which picks the row for price and highest level. An unknown
    // item is dropped.
    if (!SetEquipItemInfo(item)) return;
    item->wearerSlot = record.wearerSlot;
    item->wearerHeroId = record.wearerHeroId;
    equipItems.push_back(item);
}

// Both places must let go of a placeholder: one left in a slot would still be sent into battle by
// goAttack.
void CGlobalData::RemoveDumyArmyData() {
    auto isPlaceholder = [](const CArmyData* army) { return army && army->armyKey == CArmyData::placeholderKey; };
    for (auto& slot : attackArmySlots)
        if (isPlaceholder(slot)) slot = nullptr;
    armyList.removeIf(isPlaceholder);
}

void CGlobalData::RemoveDumyEquipItemData() {
    equipItems.removeIf([](const CEquipItem* item) { return item->itemKey == CEquipItem::placeholderKey; });
}

// ---- Heroes

void CGlobalData::SetSlotToHero() {
    // Makes sure that the list has a first entry for the fallback below.
    if (heroList.empty()) SetMakeHeroCard();
    // The first marked hero wins. Without a mark, the first in the list becomes current and is
    // marked.
    auto marked = std::ranges::find(heroList, true, &CHeroData::isCurrent);
    currentHero = marked != heroList.end() ? *marked : heroList.front();
    currentHero->isCurrent = true;
    handleActingNotificationEvent(settingInfo->actionPointPush);
}

// The first hero depends on the civilisation, which must be known by now; with another value, the
// card keeps its defaults.
void CGlobalData::SetMakeHeroCard() {
    auto hero = make<CHeroData>();
    if (civil == Civil::Asia) hero->initData(2, 1);
    if (civil == Civil::Europe) hero->initData(1, 1);
    if (civil == Civil::America) hero->initData(3, 1);
    hero->isCurrent = true;
    AddHeroCard(hero);
}

// May return null, also for ofCurrentHero as long as no hero has been chosen, so callers must
// check.
CHeroData* CGlobalData::getHeroDataWithHeroId(int heroId) const {
    if (heroId == ofCurrentHero) return currentHero;
    auto found = std::ranges::find(heroList, heroId, &CHeroData::heroId);
    return found == heroList.end() ? nullptr : found->get();
}

CHeroData* CGlobalData::getHeroDataWithKey(int64_t heroKey) const {
    if (heroKey == ofCurrentHero) return currentHero;
    auto found = std::ranges::find(heroList, heroKey, &CHeroData::heroKey);
    return found == heroList.end() ? nullptr : found->get();
}

// ---- What the tables say of equipment

bool CGlobalData::SetEquipItemInfo(CEquipItem* item, Quests quests) const {
    const EquipRows& rows = tables().equipRows();
    // An empty pointer is accepted and answered with false, like an unknown item, which stays
    // unchanged.
    const EquipRow* row = item ? rows.item(item->itemId) : nullptr;
    if (!row) return false;
    item->location = row->location;
    item->itemType = row->type;
    item->uniqueArmyId = row->uniqueEquipArmyId;
    item->levelUpValue = row->levelup;
    item->itemName = row->name;
    item->contents = row->contents;
    item->imageNumber = row->imageNum;
    if (const EquipEnchantRow* enchant = rows.enchant(item->grade)) {
        item->sellCost = enchant->sellCost;
        // Item levels count from 0, so a table maximum of 11 makes 10 the highest. skillValue
        // measures the extra levels from here.
        item->maxLevel = enchant->maxLevel - 1;
    }
    // Comes after the row was found, so an unknown item never counts as gained.
    if (quests == Quests::Count) QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::EquipmentGained, 1);
    return true;
}

int CGlobalData::GetEquipItemEnchantPrice(const CEquipItem* item) const {
    const EquipEnchantRow* enchant = tables().equipRows().enchant(item->grade);
    // 0 here means that the list has no price for this level, not that the step is free.
    if (!enchant || item->level < 0 || item->level >= static_cast<int>(enchant->expCost.size())) return 0;
    return enchant->expCost[item->level];
}

int CGlobalData::GetEquipItemMergePrice(const CEquipItem* item) const {
    const EquipEnchantRow* enchant = tables().equipRows().enchant(item->grade);
    return enchant ? enchant->mergeCost : 0;
}

std::string CGlobalData::getItemUniqueArmyContents(int itemId) const {
    const EquipRow* row = tables().equipRows().item(itemId);
    return row ? row->contents2 : "";
}

int CGlobalData::getItemUniqueArmyValue(int itemId) const {
    const EquipRow* row = tables().equipRows().item(itemId);
    return row ? row->uniqueEquipValue : 0;
}

// ---- Who wears what

static bool isWorn(const _stEquipmentItemInfo& entry) {
    // The limits on the slot also keep slot - 1 a valid index for wornItems.
    return entry.itemKey > 0 && entry.slot >= 1 && entry.slot <= 4;
}

void CGlobalData::SetInitHeroEquipItemSlot() {
    // Items from the local files have no key that a hero could list. They know their wearer themselves.
    for (const auto& item : equipItems)
        if (item->itemKey > 0 && item->wearerHeroId > 0) item->wearerHeroId = item->wearerSlot = 0;

    // The wearers were cleared first, because an item that was taken off no longer appears in any
    // hero's records. If two heroes list the same key, the later one gets it.
    for (const auto& hero : heroList)
        for (const auto& entry : hero->equipSlotRecords)
            if (CEquipItem* item = isWorn(entry) ? equipItems.find(entry.itemKey) : nullptr) {
                item->wearerHeroId = hero->heroId;
                item->wearerSlot = entry.slot;
            }
}

void CGlobalData::SetInitArmyEquipItemSlot(CArmyData* army) {
    for (const auto& entry : army->equipSlotRecords) {
        CEquipItem* item = isWorn(entry) ? equipItems.find(entry.itemKey) : nullptr;
        // An unknown key leaves the slot as it was, and so does a slot that the records do not
        // mention.
        if (!item) continue;
        auto& worn = army->wornItems[entry.slot - 1];
        // The item that is replaced loses its wearer only if it still names this army; another
        // army may have put it on in the meantime, and that entry must stay.
        if (worn && worn != item && worn->wearerArmyKey == army->armyKey) worn->wearerArmyKey = worn->wearerSlot = 0;
        worn = item;
        item->wearerArmyKey = army->armyKey;
        item->wearerSlot = entry.slot;
    }
}
