#pragma once

#include "Classes/common/drawing/PriceTags.h"
#include "engine/base/Callback.h"

#include <string>
#include <vector>

class Value;

// What the market sells and what that costs. Buttons, questions and requests all ask here.

namespace Shop {

/// The store tables that its pages show.
namespace Page {
enum : int {
    Buildings = 0,
    Mysteries = 1,
    Draws = 3,
    Events = 5,
    CashPacks = 10,
    Gold = 11,
    Food = 12,
    Shields = 13,
    ActionPoints = 14,
    Decorations = 20,  // and the next four
    Medals = 30,       // and the next three
};
}

constexpr bool sellsObjects(int page) {
    return page <= Page::Mysteries || (page >= Page::Decorations && page < Page::Medals);
}

/// The ids of a page's goods, in their order. Objects are only offered to their civilisation, and from their age on.
std::vector<int> goodsOf(int page);
const Value& rowOf(int id);

struct Price {
    Currency currency = Currency::Cash;
    int listed = 0;
    int salePercent = 0;

    int toPay() const { return static_cast<int>(afterSale(listed, salePercent)); }
    /// How much more the player needs; 0 or less when he has enough.
    int64_t missing() const;
    /// As `CGlobalData::canPay`.
    bool canPay(Callback<void()> other, Callback<void()> bought) const;
    void drawOn(MenuItemSprite* button, CanBuy canBuy = CanBuy::Yes) const;
    bool operator==(const Price&) const = default;
};

/// Gold, food, a shield or action points.
struct Supply {
    int amount = 0;
    Price price;
    bool canBuy = true;
    bool operator==(const Supply&) const = default;
};
Supply supplyOf(const Value& row);
Price objectPrice(const Value& row);
Price medalPrice(const Value& row);

bool costsRealMoney(const Value& row);
/// As the device's store writes it; "" until it has said so.
std::string storePrice(const Value& row);
/// In dollars, for the time before.
std::string tablePrice(const Value& row);

/// How it stands with a package of the event page.
struct Stock {
    bool soldOut = false;
    int bought = 0;
    int limit = 0;
    int daysLeft = 0;  // of one that gives something every day
};
Stock stockOf(const Value& row);

}  // namespace Shop
