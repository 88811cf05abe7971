#pragma once

class CEquipItem;
class CHeroData;
class Node;

// What the workshop offers to the office's buttons, the server client and other screens.

namespace Office {

// ---- Weapons

void drawWeaponListLayer(CHeroData* hero);
void closeWeaponListLayer();
/// After a pop-up: the open list takes touches again, and shows the current hero's weapons anew.
void returnToWeaponList();
/// Hands the item that the player has picked to the weapon making.
void setWeaponBaseItem(CEquipItem* item);

/// On the office's pop-up: the item's options, and the list of all that there are.
void openCustomize(Node* popup, CEquipItem* item);
void openCustomizeList(Node* popup);

// ---- Resource items

void openViewResourceItemCompose();
/// Adds the game state's received resource items to the player's own, and shows them.
void openViewResourceItemRewardConfirm();

}  // namespace Office
