#pragma once

#include "Classes/office/armies/ArmyOperations.h"

class CEquipItem;

// What the equipment views offer to the office's buttons, the server client and other screens.

namespace Office {

// ---- The list and the hero's slots

void setEquipItemData();
void doItemSort();
void drawItemSlot();
void dimEquipItemSlot(bool dim, bool grey);
void drawItemList(Selection selection = Selection::Drop);
/// The list that has left out what is worn shows it again.
void showEquippedItems();
/// A tap on the item list, by what it picks for. False when there is no list.
bool tapItemList(float x, float y);
void buyItemInventorySlot(int kind);

// ---- One item

void openViewItemInfo(CEquipItem* item, bool isEquipped = false, bool isArmyEquip = false, CArmyData* army = nullptr);
void setEquipItem(CEquipItem* item);
void setUnEquipItemSlot(CEquipItem* item);

// ---- Sale and disassembly

void openViewItemSell();
void setItemSell();
void openViewItemMultiSell();
void setItemMultiSell();
void openViewItemMultiDisassemble();

// ---- Enchanting and composing

void openViewItemLevelUp();
void setItemUpgrade();
void recvItemUpgrade(bool success, int level);
void openViewItemRankUp();
void setItemRankUp();
/// When their effects have ended.
void endItemUpgradeEffect();
void itemRankUpEnd();

// ---- The base item of a new weapon

void openViewEquipSelect();
void closeViewEquipSelect();

}  // namespace Office
