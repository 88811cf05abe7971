#pragma once

#include "engine/base/Callback.h"

#include <vector>

class CArmyData;
class CEquipItem;
class CHeroData;
class CResourceItem;
class Node;

// What the workshop offers to the office's buttons, the server client and other screens.

namespace Office {

// ---- Weapons

void drawWeaponListLayer(CHeroData* hero);
void closeWeaponListLayer();
/// After a pop-up: the open list shows the current hero's weapons anew.
void returnToWeaponList();
/// Hands the item that the player has picked to the weapon making.
void setWeaponBaseItem(CEquipItem* item);

/// On a pop-up: the item's options, as an army card gets them if there is one, and the list of all that there are.
void openCustomize(Node* popup, CEquipItem* item, CArmyData* army = nullptr,
                   Callback<void(int index)> optionChanged = {});
void openCustomizeList(Node* popup);

// ---- Taking items apart

void openViewItemMultiDisassemble();
/// Its panel, after the picked items have changed.
void drawItemMultiDisassemble();
void setItemMultiDisassemble();

// ---- Resource items

void openViewResourceItemCompose();
void openViewResourceItemExchange();
/// In a pop-up over the office.
void showReceivedItems(const std::vector<RefPtr<CResourceItem>>& items);
/// Adds the game state's received resource items to the player's own, and shows them.
void openViewResourceItemRewardConfirm();

}  // namespace Office
