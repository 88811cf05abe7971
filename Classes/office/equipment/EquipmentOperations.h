#pragma once

#include "Classes/office/armies/ArmyOperations.h"
#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

class CEquipItem;

// What the equipment views offer to the office's buttons, the server client and other screens. They work on
// `office().items()`. Their rules: ItemRules.h; their panels' looks: ItemPanels.h.

/// The army detail screen shows items and their panels itself while it is open. It is then the child
/// "ArmyDetailLayer" of the office's pop-up.
class ArmyEquipView {
public:
    /// What the player has chosen in an item's detail pop-up comes to it as this event.
    static constexpr std::string_view messageEvent = "CustomEquipMessage";
    enum class Message : int { LevelUp = 0, RankUp = 1, Sale = 2, Equip = 3, Unequip = 4 };

    virtual CArmyData* shownArmy() const = 0;
    /// A level-up, a rank-up or a sale is under way: its panel goes, with its back-key code.
    virtual void closeItemPanel() = 0;
    /// The list, the slots and the army's values.
    virtual void redrawItems() = 0;

protected:
    ~ArmyEquipView() = default;
};

namespace Office {

ArmyEquipView* findArmyDetailLayer();

// ---- The hero manager's list (ItemList.cpp)

/// The node on the content layer with the buttons below the list.
inline constexpr std::string_view itemButtonsName = "ItemButtons";

void initHeroTab();
/// Marks the tab of `heroTab`.
void setHeroTab();
/// Below a panel, which has disabled them.
void enableHeroTabs();
/// What pressing a tab does.
void chooseHeroTab(int tab);
void doItemSort();
/// Nothing happens in another view.
void drawItemList(Selection selection = Selection::Drop);
/// A tap on the screen, by what the list picks for. False beside the list.
bool tapItemList(Vec2 point);
void setItemSelect(CEquipItem* item);
/// The items have changed: the army detail shows them anew, or else the hero manager.
void redrawItems();

// ---- Room, by `ItemKind` (ItemInventory.cpp)

int itemInventorySize(int kind);
void buyItemInventorySlot(int kind);

// ---- What the hero wears (HeroEquipment.cpp)

void drawItemSlotBox();
void drawItemSlot();
enum class SlotLook { Usual, Disabled, Grey };
void dimEquipItemSlot(SlotLook look);

/// For an accessory the player is asked for the slot.
void setEquipItem(CEquipItem* item);
void setUnEquipItemSlot(CEquipItem* item);

// ---- One item (ItemInfo.cpp)

enum class ItemDetail { WithActions, OnlyLook };
/// It becomes the `selectedItem`. With an army, it is shown and handled as that card's equipment.
void openViewItemInfo(CEquipItem* item, ItemDetail detail = ItemDetail::WithActions, CArmyData* army = nullptr);

// ---- Sale (ItemSale.cpp)

void openViewItemSell();
/// Sells the `selectedItem`, also for the army detail.
void setItemSell();
void openViewItemMultiSell();
void drawItemMultiSell();
void setItemMultiSell();

// ---- Enchanting and composing (ItemUpgrade.cpp). The requests serve the army detail too.

void openViewItemLevelUp();
void drawItemLevelUp();
void setItemUpgrade();
void recvItemUpgrade(bool success, int level);
void openViewItemRankUp();
void drawItemRankUp();
void setItemRankUp();
/// When their effects have ended.
void endItemUpgradeEffect();
void itemRankUpEnd();

// ---- The base item of a new weapon, whose rank is `weaponRank` (EquipSelect.cpp)

void openViewEquipSelect();
void closeViewEquipSelect();

}  // namespace Office
