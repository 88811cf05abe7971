#pragma once

#include "Classes/shop/market/Goods.h"

class CSecretItemInfo;

// What the wandering merchant has, and what he asks. Slots count from 0.

namespace Shop {

/// None when there is no such slot, or nothing in it.
const CSecretItemInfo* bargainAt(int slot);
const Value& rowOf(const CSecretItemInfo& bargain);
std::string nameOf(const CSecretItemInfo& bargain);
bool isSlotLocked(int slot);
/// Some show their goods while they are still locked.
bool isPreviewSlot(int slot);

Price bargainPrice(const CSecretItemInfo& bargain);
/// Both rise with each one that is bought, up to the last of their lists.
Price refreshPrice();
Price slotPrice();

}  // namespace Shop
