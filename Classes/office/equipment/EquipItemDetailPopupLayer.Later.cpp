/*
 * A placeholder for the pop-up's factory, which ignores its arguments and returns notBuiltYet's
 * result.
 */
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"

#include "Classes/common/Later.h"

RefPtr<EquipItemDetailPopupLayer> EquipItemDetailPopupLayer::create(CEquipItem*, ViewType, bool, CArmyData*) {
    return notBuiltYet<RefPtr<EquipItemDetailPopupLayer>>();
}
