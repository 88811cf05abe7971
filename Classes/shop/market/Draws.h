#pragma once

class MenuItemSprite;

// The six draws of the market, numbered as its page lists them.

namespace Shop {

/// Both are 0 outside a sale.
int drawSaleSeconds(int kind);
int drawSalePercent(int kind);

/// The time that a sale has left, in the corner of its button, in place of the one that stands there.
void drawLotterySailTime(MenuItemSprite* button, int seconds);

}  // namespace Shop
