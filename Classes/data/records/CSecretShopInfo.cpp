/*
 * Fills the merchant's slots and keeps their price kind, lock and stock. Items are added first;
 * setSecretItemInfo then derives the cost type from the tables and the lock from the slot's
 * position.
 */
#include "Classes/data/records/CSecretShopInfo.h"

#include "Classes/data/tables/GameDataManager.h"
#include "engine/base/Log.h"

void CSecretShopInfo::init() { *this = CSecretShopInfo(); }

void CSecretShopInfo::addSecretItem(int itemId, int stock, int salePercent) {
    auto item = make<CSecretItemInfo>();
    item->itemId = itemId;
    item->stock = stock;
    item->salePercent = salePercent;
    items.push_back(item);
}

void CSecretShopInfo::setSecretItemInfo() {
    constexpr int64_t freeSlots = 3;
    for (size_t slot = 0; slot < items.size(); ++slot) {
        CSecretItemInfo& item = *items[slot];
        logLine("tttt setSecretItemInfo : item->m_ID.get() : %d", item.itemId);
        item.costType = tables().getSecretItemData(item.itemId)["cost_type"].toInt();
        // Slots count from 0 here: with one slot bought, 0 to 3 are open and 4 onwards are locked.
        item.locked = static_cast<int64_t>(slot) >= freeSlots + slotOpenCount;
    }
}

void CSecretShopInfo::updateSecretItem(int slot, int itemId, int stock) {
    if (slot < 1 || slot > static_cast<int>(items.size())) return;
    CSecretItemInfo& item = *items[slot - 1];
    // A stock figure for an item that has left the slot is dropped.
    if (item.itemId == itemId) item.stock = stock;
}
