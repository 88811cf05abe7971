/*
 * Answers a request for the full-inventory warning with notBuiltYet(), using neither the type nor
 * the callback it is given.
 */
#include "Classes/office/crafting/InventoryVolumeWarningPopupLayer.h"

#include "Classes/common/Later.h"

RefPtr<InventoryVolumeWarningPopupLayer> InventoryVolumeWarningPopupLayer::createWithType(Type,
                                                                                          Callback<void(bool goes)>) {
    return notBuiltYet<RefPtr<InventoryVolumeWarningPopupLayer>>();
}
