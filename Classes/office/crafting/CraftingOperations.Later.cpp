/*
 * Defines crafting operations that ignore their arguments and only call notBuiltYet(), which also
 * supplies the result where one is due. A program can hold one definition of each function, so
 * this file can't share a build with ItemDisassembly.cpp or CCustomizeLayer.cpp, which define some
 * of the same ones.
 */
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/common/Later.h"
#include "Classes/office/OfficeScreen.h"
#include "Classes/office/OfficeTables.h"

void Office::drawWeaponListLayer(CHeroData*) { notBuiltYet(); }
void Office::closeWeaponListLayer() { notBuiltYet(); }
void Office::returnToWeaponList() { notBuiltYet(); }
void Office::setWeaponBaseItem(CEquipItem*) { notBuiltYet(); }
void Office::openViewItemMultiDisassemble() { notBuiltYet(); }
void Office::setItemMultiDisassemble() { notBuiltYet(); }
void Office::drawItemMultiDisassemble() { notBuiltYet(); }
void Office::openCustomize(Node*, CEquipItem*, CArmyData*, Callback<void(int)>) { notBuiltYet(); }
void Office::openCustomizeList(Node*) { notBuiltYet(); }
void Office::openViewResourceItemCompose() { notBuiltYet(); }
void Office::openViewResourceItemRewardConfirm() { notBuiltYet(); }
RefPtr<OfficeScreen> Office::makeWorkshopView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeProductionView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
