/*
 * Routes `create` and `resetState` to `notBuiltYet`, whose result `create` returns.
 */
#include "Classes/office/detail/CGachaArmyInfoLayer.h"

#include "Classes/common/Later.h"

using DetailLayer::CGachaArmyInfoLayer;

RefPtr<CGachaArmyInfoLayer> CGachaArmyInfoLayer::create() { return notBuiltYet<RefPtr<CGachaArmyInfoLayer>>(); }
void CGachaArmyInfoLayer::resetState(CArmyData*) { notBuiltYet(); }
