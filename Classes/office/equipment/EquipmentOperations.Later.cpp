/*
 * Placeholders for the office's equipment operations: the list and its slots, wearing, sale,
 * enchanting, composing and the choice of a base item. Each body ignores its arguments and hands
 * over to notBuiltYet, so nothing here touches an item, a panel or the server.
 */
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/common/Later.h"

void Office::setEquipItemData() { notBuiltYet(); }
void Office::doItemSort() { notBuiltYet(); }
void Office::drawItemSlot() { notBuiltYet(); }
void Office::dimEquipItemSlot(bool, bool) { notBuiltYet(); }
void Office::drawItemList(Selection) { notBuiltYet(); }
void Office::showEquippedItems() { notBuiltYet(); }
// The one operation here with a result, so notBuiltYet is given the type it has to return.
bool Office::tapItemList(float, float) { return notBuiltYet<bool>(); }
void Office::buyItemInventorySlot(int) { notBuiltYet(); }
void Office::openViewItemInfo(CEquipItem*, bool, bool, CArmyData*) { notBuiltYet(); }
void Office::setEquipItem(CEquipItem*) { notBuiltYet(); }
void Office::setUnEquipItemSlot(CEquipItem*) { notBuiltYet(); }
void Office::openViewItemSell() { notBuiltYet(); }
void Office::setItemSell() { notBuiltYet(); }
void Office::openViewItemMultiSell() { notBuiltYet(); }
void Office::setItemMultiSell() { notBuiltYet(); }
void Office::openViewItemMultiDisassemble() { notBuiltYet(); }
void Office::openViewItemLevelUp() { notBuiltYet(); }
void Office::setItemUpgrade() { notBuiltYet(); }
void Office::recvItemUpgrade(bool, int) { notBuiltYet(); }
void Office::openViewItemRankUp() { notBuiltYet(); }
void Office::setItemRankUp() { notBuiltYet(); }
void Office::endItemUpgradeEffect() { notBuiltYet(); }
void Office::itemRankUpEnd() { notBuiltYet(); }
void Office::openViewEquipSelect() { notBuiltYet(); }
void Office::closeViewEquipSelect() { notBuiltYet(); }
