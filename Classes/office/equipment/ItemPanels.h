#pragma once

#include "Classes/office/BottomPanel.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/equipment/ItemRules.h"

// How the panels about items look. The hero manager and the army detail put them on frames of their own.

namespace Office {

// ---- Boxes

inline constexpr std::string_view itemBoxPicture = "ui_hero_itembox.png";
/// On a box: the item and its glow.
void drawItemInBox(Node* box, const CEquipItem* item, Color3 glow = {});
/// The same for one of a hero's slots, from 0. An empty one says what it is for.
void drawHeroSlot(Node* box, int slot, const CEquipItem* item);
inline constexpr int firstBoxTag = 163;
/// A strip with a box for each of the first few slots, empty as yet.
Node* drawWornStrip(Node* parent, Vec2 place, int slots);
/// Puts the items into it, each as a button with this name and the slot's number from 1.
void showWornItems(Node* strip, const WornItems& worn, std::string_view name, Callback<void(CEquipItem*)> open);

// ---- Contents, for the office's `selectedItem` and `materialItem`

/// In place of what a bottom panel shows. They answer the button that pays, which is disabled without a material.
MenuItemSprite* drawLevelUpContent(Node* frame, const PanelActions& actions);
MenuItemSprite* drawRankUpContent(Node* frame, const PanelActions& actions);

inline constexpr Size saleFrameSize{770, 524};
/// It confirms when the player has also agreed to lose what his storage can't hold.
void drawSaleContent(Node* frame, const PanelActions& actions);
/// The same for all `selectedItems`, on a bottom panel.
void drawMultiSaleContent(Node* frame, const PanelActions& actions);

// ---- The office's own frames

/// A bottom panel below a list in which the player picks items, which is drawn anew for that.
Node* openItemPicker(ItemSelectState purpose, float height = 188);
/// That of the army detail while that is open, else the office's.
void closeItemPanel();

}  // namespace Office
