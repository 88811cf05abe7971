#pragma once

#include "engine/ui/Menu.h"

class DrawButton;

// The four kinds of goods in the market's row. Each is drawn at the place of its index from its row of the table, and
// has a button with that index as its tag, unless it can't be bought.

namespace Shop {

inline constexpr int cardStep = 322;

/// A building or a decoration. Its picture comes a moment later.
void ADD_ICON(Node* list, int page, int index, int objectId, MenuItem::Function buy);
std::string objectIconName(int objectId);
/// Cash, gold, food, a shield or action points.
void ADD_CASH_ICON(Node* list, int index, const Value& row, MenuItem::Function buy);
/// A package.
void ADD_EVENT_ICON(Node* list, int index, const Value& row, MenuItem::Function buy);
/// A draw. None when its picture is missing.
DrawButton* ADD_ITEM_ICON(Node* list, int kind, const Value& row, MenuItem::Function buy);

/// What something costs in real money.
void drawStorePrice(MenuItemSprite* button, const Value& row);

}  // namespace Shop
