#pragma once

#include "Classes/shop/market/Goods.h"

// The six draws of the market, numbered as its page lists them.

namespace Shop {

namespace Draw {
enum : int { Army, ElevenArmies, Item, ElevenItems, FreeArmy, FreeItem, Count };
}

constexpr bool drawsArmies(int kind) { return kind <= Draw::ElevenArmies || kind == Draw::FreeArmy; }
constexpr int cardsOf(int kind) { return kind == Draw::ElevenArmies || kind == Draw::ElevenItems ? 11 : 1; }
/// The last two cost nothing but a wait, five times a day.
constexpr bool isAlwaysFree(int kind) { return kind >= Draw::FreeArmy; }
inline constexpr int freeDrawsADay = 5;

/// Whether it can be had for nothing now: the day's first single draw, or a free kind whose wait is over.
bool isDrawFree(int kind);
/// When it isn't. A paid draw is cheaper for a while after another of its kind.
Price drawPrice(int kind);
/// Both are 0 outside a sale.
int drawSaleSeconds(int kind);
int drawSalePercent(int kind);

// Of the kinds that are always free.
int freeDrawsLeft(int kind);
int secondsToFreeDraw(int kind);

/// The time that a sale has left, in the corner of its button, in place of the one that stands there.
void drawLotterySailTime(MenuItemSprite* button, int seconds);

}  // namespace Shop
