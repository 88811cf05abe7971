/*
 * Defines the collection entry points of the army office: the redraw and both view factories pass
 * straight to notBuiltYet().
 */
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/common/Later.h"
#include "Classes/office/OfficeScreen.h"
#include "Classes/office/OfficeTables.h"

void Office::redrawArmyCollection() { notBuiltYet(); }
RefPtr<OfficeScreen> Office::makeArmyCollectionView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeEquipmentCollectionView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
