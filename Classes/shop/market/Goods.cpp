/*
 * Turns table rows and the player's state into lists of goods, prices and stock for the shops to
 * draw and sell. goodsOf gives the ids of a page and rowOf the row behind an id; supplyOf,
 * objectPrice and medalPrice then read a row into a Price, each from its own columns. Goods for
 * real money go through storePrice and tablePrice instead, and stockOf tells how many are left.
 * The results are snapshots, so gold amounts and stock have to be asked for again once the
 * player's state changes.
 */
#include "Classes/shop/market/Goods.h"

#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"

#include <algorithm>

namespace Shop {

namespace {

// Civil::None in the row means that any civilisation may have it.
bool suitsPlayer(const Value& object) {
    int civil = object["ActiveCivil"].toInt();
    return object["ActiveAge"].toInt() <= game().age && (civil == Civil::None || civil == game().civil);
}

const DailyPackage* dailyPackageOf(int event) {
    constexpr int events[] = {5, 6, 17};
    // The position in this list is also the index of the package: event 17 belongs to
    // dailyPackages[2].
    const int* found = std::ranges::find(events, event);
    return found == std::end(events) ? nullptr : &game().dailyPackages[found - events];
}

}  // namespace

std::vector<int> goodsOf(int page) {
    std::vector<int> ids;
    for (int index = 0; index < tables().GameDataMaxList(page); ++index)
        if (!sellsObjects(page) || suitsPlayer(tables().GameDataByIndex(index, page)))
            ids.push_back(tables().GetKeyByIndex(page, index));
    return ids;
}

const Value& rowOf(int id) { return tables().GameDataByName(id); }

// ---- Prices

int64_t Price::missing() const {
    if (currency == Currency::Gold) return toPay() - game().GetGold();
    if (currency == Currency::Food) return toPay() - game().GetFood();
    if (currency == Currency::Cash) return toPay() - game().GetCash();
    // The medals follow one another from Medal1, so the difference is the medal's kind, counted
    // from 0.
    return toPay() - game().GetMedal(static_cast<int>(currency) - static_cast<int>(Currency::Medal1));
}

bool Price::canPay(Callback<void()> other, Callback<void()> bought) const {
    Lack lack = currency == Currency::Gold ? Lack::Gold : currency == Currency::Food ? Lack::Food : Lack::Cash;
    return game().canPay(lack, toPay(), std::move(other), std::move(bought));
}

void Price::drawOn(MenuItemSprite* button, CanBuy canBuy) const {
    drawBuyBtnIMG(button, currency, listed, canBuy, salePercent);
}

Supply supplyOf(const Value& row) {
    int type = row["itemType"].toInt(), count = row["itemCount"].toInt();
    // The server can only exchange cash for gold.
    if (type == Resource::Food) return {.price = {}, .canBuy = false};
    if (type != Resource::Gold) return {count, {Currency::Cash, row["itemPrice"].toInt(), row["sail"].toInt()}};

    // Gold is sold in percent of the storage, and never at a sale.
    int room = static_cast<int>(std::max<int64_t>(game().getMaxGold() - game().GetGold(), 0));
    // With 7,000 of 10,000 in store the room is 3,000: a row of 100 fills just that, while a row
    // of 50 asks for 5,000 and can't be bought.
    int amount = count == 100 ? room : _section(game().getMaxGold(), count);
    return {amount, {Currency::Cash, doCalcResToSsen(amount)}, amount >= 1 && amount <= room};
}

Price objectPrice(const Value& row) {
    int resource = row["upgradeResID"].toInt();
    bool isFood = resource != Resource::Gold && resource != Resource::Cash;
    // The cast needs gold and cash to have the same numbers in Resource and in Currency.
    return {isFood ? Currency::Food : static_cast<Currency>(resource), row["NeedRes"].toInt()};
}

Price medalPrice(const Value& row) {
    return {static_cast<Currency>(row["itemType"].toInt()), row["itemPrice"].toInt(), row["sail"].toInt()};
}

// ---- For real money

bool costsRealMoney(const Value& row) { return row["itemType"].toInt() == Resource::Cash; }

std::string storePrice(const Value& row) {
    int event = row["event_id"].toInt();
    return event > 0 ? game().getIapInfo_price(event) : game().getIapInfo_price_primaryKey(row["primary_key"].toInt());
}

std::string tablePrice(const Value& row) { return row["NeedRes"]["2"].toText(); }

Stock stockOf(const Value& row) {
    int event = row["event_id"].toInt(), product = row["primary_key"].toInt();
    Stock stock{.limit = row["max_buy_count"].toInt()};
    const DailyPackage* daily = dailyPackageOf(event);
    stock.soldOut = !game().checkCashItemListBuyPosible(product, stock.limit) ||
                    (event == 1 && game().firstPackageBought) || (daily && daily->isOwned);
    // A sold-out package shows its full limit, even if ownership closed it and not the count.
    stock.bought = stock.soldOut ? stock.limit : game().getCashItemCount(product);
    // The day last received still counts: of 30 days, 1 received leaves 30 and 30 received leave
    // 1.
    if (daily && daily->daysReceived > 0) stock.daysLeft = daily->days - daily->daysReceived + 1;
    return stock;
}

}  // namespace Shop
