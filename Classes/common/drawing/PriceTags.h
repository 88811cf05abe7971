#pragma once

#include "engine/base/Ref.h"

#include <cstdint>
#include <string>

class MenuItemSprite;
class Node;
class Sprite;

// What things cost, written on the buttons that buy them.
//
//     MenuItemSprite* button = SetButton(panel, "ui_buy_btn.png", buy, {.name = "BuyButton", .y = 60, .z = frontZ});
//     drawBuyBtnIMG(button, Currency::Gold, price);
//
// The colour tells whether the player has enough. A sale is in percent, 0 for none; the price is the one without it.

/// What the player pays with. Other numbers are gold.
enum class Currency : int {
    Gold = 1,
    Food = 2,
    Cash = 3,
    WeaponPoints = 16,
    Medal1 = 27,
    Medal2 = 28,
    Medal3 = 29,
    Medal4 = 30,
};
/// None when its sheet isn't loaded.
RefPtr<Sprite> GetBuyIcon(Currency currency);
/// Of the kinds 0 to 3.
std::string medalPicture(int kind);

/// What is left to pay.
int64_t afterSale(int64_t price, int salePercent);

enum class CanBuy { No, Yes };
/// On a button that buys. It is disabled when it can't be used, and always when weapon points are short.
void drawBuyBtnIMG(MenuItemSprite* button, Currency currency, int64_t price, CanBuy canBuy = CanBuy::Yes,
                   int salePercent = 0);
/// On a round button that finishes a timer now. It is only darker when it can't be used.
void drawNowBtnIMG(Node* button, Currency currency, int64_t price, CanBuy canBuy = CanBuy::Yes, int salePercent = 0);

/// These parts are found by their tags.
namespace PricePart {
enum : int { Time = 99, Icon = 1000, Amount = 1001 };
}

/// The time that is left, or that nothing is. A screen that counts it down changes the text of `PricePart::Time`.
void drawTimerIMG(Node* plate, int seconds);
