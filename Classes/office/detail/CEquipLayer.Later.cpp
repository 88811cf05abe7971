/*
 * Forwards three closing calls of the layer to `notBuiltYet`, touching no state.
 */
#include "Classes/office/detail/CEquipLayer.h"

#include "Classes/common/Later.h"

void DetailLayer::CEquipLayer::closeItemEnchant() { notBuiltYet(); }
void DetailLayer::CEquipLayer::closeItemCompose() { notBuiltYet(); }
void DetailLayer::CEquipLayer::closeItemEquip() { notBuiltYet(); }
