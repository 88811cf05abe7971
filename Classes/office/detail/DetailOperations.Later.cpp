/*
 * Stores the card given to `openViewArmyInfo` as the selected one, null included; beyond that, the
 * calls for the detail screen just go to `notBuiltYet`.
 */
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/common/Later.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/kelMorOfficeLayer.h"

void Office::openViewArmyInfo(CArmyData* army, DetailMode) {
    office().armies().selectedArmy = army;
    notBuiltYet();
}
DetailLayer::CEquipLayer* Office::detailEquipLayer() { return notBuiltYet<DetailLayer::CEquipLayer*>(); }
bool Office::lookAtArmy(CArmyData*, DetailMode, Callback<void()>) { return notBuiltYet<bool>(); }
void Office::endLookAtArmy() { notBuiltYet(); }
