#include "Classes/office/detail/DetailOperations.h"
#include "Classes/common/Later.h"

void Office::openViewArmyInfo(CArmyData*, DetailMode) { notBuiltYet(); }
DetailLayer::CEquipLayer* Office::detailEquipLayer() { return notBuiltYet<DetailLayer::CEquipLayer*>(); }
bool Office::lookAtArmy(CArmyData*, DetailMode, Callback<void()>) { return notBuiltYet<bool>(); }
void Office::endLookAtArmy() { notBuiltYet(); }
