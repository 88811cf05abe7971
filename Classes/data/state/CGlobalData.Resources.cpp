/*
 * Keeps the player's stocks: gold, food, cash, resource items, medals, points and the workshop's
 * slots. Gold and food are limited by what the storages hold, which storageMaximum works out from
 * the level, the age and the buildings. Changes stop at zero or at the upper limit instead of
 * failing. Where a method takes a Report, it decides whether the server hears of the change.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/VillageChest.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/buildings/CObjectManager.h"

#include <algorithm>
#include <limits>

// A loss greater than the stock ends at 0: 50 and -80 give 0. With a total of zero or more only a
// gain can overflow, so an overflow gives the largest number.
static int64_t changed(int64_t total, int64_t by) {
    int64_t result = 0;
    if (__builtin_add_overflow(total, by, &result)) return std::numeric_limits<int64_t>::max();
    return std::max<int64_t>(result, 0);
}

// ---- Gold and food

/// What a player can keep without a storage, and with all of his.
static int storageMaximum(const CGlobalData& game, int storageId, int withoutStorage) {
    const Value& storage = tables().GameDataByName(storageId);
    // Below the level that opens the storage, buildings aren't even looked at.
    if (game.GetLevel() < storage["ActiveLevel"].toInt()) return withoutStorage;

    int64_t maximum = withoutStorage;
    for (const auto& building : game.storageBuildings) {
        if (building->objectId() != storageId) continue;
        // The list of capacities counts from 0, so a building of level 1 reads the first entry.
        int capacity = building->staticData["MaxProduceSave"][building->getOBJ_Level() - 1].toInt();
        // Each storage's capacity is scaled by the age and rounded down on its own. With a factor
        // of 1.5, a capacity of 2000 adds 3000.
        maximum += static_cast<int64_t>(static_cast<double>(getAgeValue(game.age)) * capacity);
    }
    return saturated(maximum);
}

int CGlobalData::getMaxGold() const { return storageMaximum(*this, Building::GoldStorage, VillageChest::gold); }
int CGlobalData::getMaxFood() const { return storageMaximum(*this, Building::FoodStorage, VillageChest::food); }

// The storages are unknown until the map has sorted out the buildings. So what lies above their maximum is hidden, but
// not thrown away.
int64_t CGlobalData::GetGold() const { return std::min<int64_t>(gold_, getMaxGold()); }

// Returns what really went in, which may be less than the amount.
int64_t CGlobalData::AddGold(int64_t amount, Report report) {
    int64_t room = getMaxGold() - gold_;
    if (amount == 0 || room <= 0) return 0;
    // With 900 of 1000 in store, a gain of 300 adds 100, and a loss can't take more than there is.
    // The check for room above also keeps the lower bound from exceeding the upper one.
    int64_t added = std::clamp(amount, -gold_, room);
    gold_ += added;
    // Without a report the quests aren't told either.
    if (report == Report::No) return added;
    CWebClient::getInstance()->UpdateResource(Resource::Gold, CWebClient::Change::Gain, added);
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::GoldGained, added);
    return added;
}

void CGlobalData::UseGold(int64_t amount, Report report) {
    if (amount < 1) return;
    int64_t spent = std::min(amount, GetGold());
    // Spending starts from the visible gold, so what lay above the maximum is gone afterwards:
    // 1200 with a maximum of 1000 becomes 700 when 300 are spent.
    gold_ = GetGold() - spent;
    if (report == Report::ToServer)
        CWebClient::getInstance()->UpdateResource(Resource::Gold, CWebClient::Change::Spending, spent);
}

void CGlobalData::AddFood(int64_t amount) {
    int64_t maximum = getMaxFood();
    // Food that already exceeds the maximum is left as it is, not cut down.
    if (food_ < maximum) food_ = std::min(changed(food_, amount), maximum);
}

void CGlobalData::UseFood(int64_t amount) {
    if (amount > 0) food_ = changed(food_, -amount);
}

// ---- Cash

void CGlobalData::AddCash(int64_t amount, Report report) {
    if (amount == 0) return;
    // A negative amount is accepted here and takes cash away, down to 0.
    cash_ = changed(cash_, amount);
    if (report == Report::ToServer)
        CWebClient::getInstance()->UpdateResource(Resource::Cash, CWebClient::Change::Gain, amount);
}

void CGlobalData::UseCash(int64_t amount, Report report) {
    if (amount < 1) return;
    cash_ = changed(cash_, -amount);
    // Counts for the quests whether or not the server is told, unlike in AddGold.
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::CashSpent, amount);
    if (report == Report::ToServer)
        CWebClient::getInstance()->UpdateResource(Resource::Cash, CWebClient::Change::Spending, amount);
}

// ---- Resource items

static constexpr int highestResource = 25;

int CGlobalData::GetResource(int id) const {
    // Ids above the highest resource and items the player doesn't own both count as 0.
    const CResourceItem* item = id > highestResource ? nullptr : resourceItems.find(id);
    return item ? item->resourceCount : 0;
}

void CGlobalData::SetResource(int id, int count) {
    if (id > highestResource) return;
    // An owned item is changed in place, so there is never a second entry for the same id.
    if (CResourceItem* owned = resourceItems.find(id)) {
        owned->resourceCount = count;
        return;
    }
    auto item = make<CResourceItem>();
    item->init(id, count);
    resourceItems.push_back(item);
}

void CGlobalData::AddResource(int id, int count) {
    if (count == 0) return;
    // Added in 64 bits, so a large gain can't wrap around before it is limited to an int. A loss
    // below zero ends at 0.
    int64_t total = static_cast<int64_t>(GetResource(id)) + count;
    SetResource(id, saturated(std::max<int64_t>(total, 0)));
}

void CGlobalData::UseResource(int id, int count) {
    // A negative price would give instead of take.
    if (count > 0 && GetResource(id) > 0) SetResource(id, std::max(GetResource(id) - count, 0));
}

// ---- Medals and points

int64_t CGlobalData::GetMedal(int kind) const {
    return kind >= 0 && kind < static_cast<int>(medals_.size()) ? medals_[kind] : 0;
}

void CGlobalData::SetMedal(int kind, int64_t count) {
    // Unknown kinds and negative counts are ignored, and the old value stays.
    if (kind >= 0 && kind < static_cast<int>(medals_.size()) && count >= 0) medals_[kind] = count;
}

int CGlobalData::GetBattlePoint() const { return userPoint->battlePoint; }
void CGlobalData::SetBattlePoint(int points) { userPoint->battlePoint = points; }
int CGlobalData::GetWeaponPoint() const { return userPoint->weaponPoint; }

// ---- The workshop

CMakeItemData* CGlobalData::getMakeItem(int slot) const {
    // Gives null if no item has this slot, which callers have to check.
    for (const auto& item : makeItems)
        if (item->slot == slot) return item;
    return nullptr;
}

void CGlobalData::setMakeItem(int slot, const _GAME_TIME& start, int count) {
    CMakeItemData* item = getMakeItem(slot);
    if (!item) return;
    item->startTime = start;
    item->count = count;
}

// Returns the slot, from 1 to 3, that is producing right now, or 0. The lowest one wins if several
// are.
int CGlobalData::getResourceProductionAge() const {
    _GAME_TIME now = GetGameTime();
    for (int slot = 1; slot <= 3; ++slot) {
        const CMakeItemData* item = getMakeItem(slot);
        if (!item || item->count < 1) continue;
        // Both ends are excluded: at the exact second of the start or of the end the slot doesn't
        // count as producing.
        if (now > item->startTime && now < AddGameTimeSec(item->startTime, tables().getMakeSeconds(slot))) return slot;
    }
    return 0;
}
