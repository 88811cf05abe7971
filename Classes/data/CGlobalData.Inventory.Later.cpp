/*
 * Counts slots and purchases and checks for room in the inventory, each through a call of
 * notBuiltYet. The counts are separate for armies, weapons, armor and accessories.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

int CGlobalData::GetMaxItemSlot(SlotKind) const { return notBuiltYet<int>(); }
int CGlobalData::GetArmySlotBuyTimes() const { return notBuiltYet<int>(); }
int CGlobalData::GetWeaponItemSlotBuyTimes() const { return notBuiltYet<int>(); }
int CGlobalData::GetArmorItemSlotBuyTimes() const { return notBuiltYet<int>(); }
int CGlobalData::GetAccessoriesItemSlotBuyTimes() const { return notBuiltYet<int>(); }
int CGlobalData::getUseArmyInventoryCount() const { return notBuiltYet<int>(); }
// Not const, unlike the army count above, so it needs a changeable CGlobalData. The same goes for
// isValidEquipItemInventoryCount.
int CGlobalData::getUseEquipItemInventoryCount(int) { return notBuiltYet<int>(); }
bool CGlobalData::isValidArmyInventoryCount(int) const { return notBuiltYet<bool>(); }
bool CGlobalData::isValidEquipItemInventoryCount(int) { return notBuiltYet<bool>(); }
// Neither callback is called from this body; the caller gets its answer from the returned bool
// alone.
bool CGlobalData::checkInventoryVolume(Callback<void(bool goes)>, Callback<void()>, int, Inventory, Node*, int) {
    return notBuiltYet<bool>();
}
// Here too the callback is left uncalled, and with no result the caller learns nothing back.
void CGlobalData::showInventoryVolumeWarningPopupLayer(Inventory, Callback<void(bool goes)>, OpenInventory, Node*,
                                                       int) {
    notBuiltYet();
}
