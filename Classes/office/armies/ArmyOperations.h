#pragma once

#include "engine/base/Callback.h"

#include <initializer_list>
#include <string_view>

class CArmyData;
class CEquipItem;
class Node;
enum class ArmySelectMode : int;

// What the army views offer to the office's buttons, the server client and other screens. The panels work on the
// office's `selectedArmy` and `selectedArmies`; they open in place of the detail screen.

namespace Office {

// ---- The list and the slots. Outside the army manager they draw nothing.

enum class Selection { Drop, Keep };
void drawArmyList(ArmySelectMode mode, Selection selection = Selection::Drop);
/// Picks a card for the open panel, or puts it back.
void setArmySelect(CArmyData* card);
/// Picks the listed cards of a grade, as many as the open panel takes.
void selectAllArmyClass(int grade);
void drawArmySlot();
void openViewArmyChoiceSlot();
/// Slots count from 0.
void ButtonArmyChoiceSlot(int slot);
void buyArmyInventorySlot();

// ---- Asking before something of a high grade is used up

enum class Material : int {
    ArmyLevelUp = 0,
    ArmyMultiSale = 1,
    ItemMultiSale = 2,
    ItemLevelUp = 3,
    ArmySale = 4,
    ItemSale = 5
};
bool checkHighGradeMaterial(Material kind);
/// The message says what its OK goes on with; a sale with gold is one of several things. The sender is enabled again.
void showHighGradeMaterialAlert(std::string_view messageKey, Node* sender, int gold = 0);
/// Where other items are meant to be valuable. Goes on at once, or asks first when one was made for a hero.
void askAboutHeroWeapon(std::initializer_list<const CEquipItem*> usedUp, Callback<void()> goOn);

// ---- Sale and disassembly

void openViewArmySell();
void setArmyCardSell();
void openViewArmyMultiSell();
void setArmyCardMultiSell();
void openViewArmyMultiBack();
void setArmyMultiBack();

// ---- Level-up and rank-up

void openViewArmyLevelUp();
void drawArmyLevelUpEffect();
/// When its effect has ended.
void setArmyCardLvUp();
void openViewArmyRankUp();
void drawArmyCompound();
enum class Compound { First, Retry };
/// Presents the results of a rank-up.
void setArmyCompound(Compound compound);
/// The same for one that has waited since the last login.
void goArmyCompoundScene(int mode);
/// When its effect has ended.
void setArmyCardRankUp(CArmyData* newCard);

// ---- Nobles

void openViewArmyClassUp();
void ActionOpenNoble();
/// Without a class chosen yet.
void openViewArmyClassChoice();
void openNoblePopup();
void NoblePopupOK();
void NoblePopupNO();
void recvNoblessPacket(int result);

// ---- Collections

/// Makes the army collection's list anew, if it is shown, and keeps it where the player has scrolled it to.
void redrawArmyCollection();

}  // namespace Office
