/*
 * Reads the merchant's slots from the player's record and joins them with the tables that name and
 * price their items. slotAt guards the range for the other functions, and bargainAt adds that the
 * slot must hold an item. The prices are computed anew at each call from the record's counts.
 */
#include "Classes/shop/merchant/Bargains.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/CSecretShopInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"

#include <algorithm>

namespace Shop {

namespace {

const CSecretShopInfo& merchant() { return *game().secretShop; }
const Value& priceList(std::string_view name) { return tables().getSecretItemPriceData()[name]; }

const CSecretItemInfo* slotAt(int slot) {
    return slot >= 0 && slot < std::ssize(merchant().items) ? merchant().items[slot].get() : nullptr;
}

}  // namespace

const CSecretItemInfo* bargainAt(int slot) {
    const CSecretItemInfo* bargain = slotAt(slot);
    // An id below 1 marks an empty slot.
    return bargain && bargain->itemId >= 1 ? bargain : nullptr;
}

const Value& rowOf(const CSecretItemInfo& bargain) { return tables().getSecretItemData(bargain.itemId); }

std::string nameOf(const CSecretItemInfo& bargain) { return localizable(rowOf(bargain)["name"].text()); }

// Asks slotAt, as a locked slot needn't hold an item.
bool isSlotLocked(int slot) { return slotAt(slot) && slotAt(slot)->locked; }
// The table counts slots from 1, so slot 0 is looked up as 1.
bool isPreviewSlot(int slot) { return std::ranges::count(priceList("viewslot").items(), slot + 1, &Value::toInt) > 0; }

Price bargainPrice(const CSecretItemInfo& bargain) {
    // Any cost type but 1 means gold.
    bool costsCash = bargain.costType == 1;
    return {costsCash ? Currency::Cash : Currency::Gold, rowOf(bargain)[costsCash ? "rubycount" : "goldcount"].toInt(),
            bargain.salePercent};
}

Price refreshPrice() {
    return {Currency::Cash, nearestEntry(priceList("refreshPrice"), merchant().refreshCount).toInt()};
}
Price slotPrice() { return {Currency::Gold, nearestEntry(priceList("slotPrice"), merchant().slotOpenCount).toInt()}; }

}  // namespace Shop
