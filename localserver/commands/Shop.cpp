/*
 * Sells the player goods for cash, gold, medals or mileage, and hands out the free draws and spins
 * of the day. A handler reads the question's fields, looks the offer up in world.tables, takes the
 * price from world.account and then delivers. Draws put their cards straight into the account,
 * while most other goods travel through post() as mail. Sales, counters and the merchant's stock
 * live in the account, so what one command leaves there decides what the next one costs or allows.
 * The table at the end ties command names to handlers.
 */
#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/world/Lottery.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

/// The game's clock may be a little ahead of the server's, or behind it.
constexpr int clocksMayDiffer = 5;
/// Sub-types of draws that come by mail.
enum { normalDraw = 2, highDraw = 3, legendaryDraw = 15 };

// The discount is cut to a whole number, so the price rounds up: 99 at 20 percent is 99 - 1980 /
// 100 = 99 - 19 = 80.
int lessSale(int price, int percent) { return price - price * percent / 100; }

/// The first row of a shop's table that a test likes, or an empty one.
const Value& goodOf(const Value& table, auto isWanted) {
    // Static, because the function returns a reference and the empty value must outlive the call.
    // Callers tell it from a real row with empty().
    static const Value none;
    for (const auto& [name, good] : table["dwIDs"].entries())
        if (isWanted(good)) return good;
    return none;
}

// Takes the mail by value, so a caller's list of wares keeps its own titles. The result is the
// reference that send() gives back, which some callers pack into their answer.
Mail& post(Account& account, Mail goods, std::string_view title) {
    goods.title = title;
    goods.message = "Here it is. Enjoy!";
    return account.send(std::move(goods));
}

// ---- Supplies and medals

Answer buyShield(const Question& question, World& world) {
    Period& shield = world.account.shield;
    // Checked before the money is taken, so that a purchase always adds at least an hour.
    if (question.number("shieldTime") < 1) return refused();
    if (!world.account.spend(Currency::Cash, question.amount("cost"))) return refused(Result::TooPoor);
    // A shield that has run out starts again from now. One that still runs is left alone, so
    // bought time adds up: 8 hours bought with 3 left make 11.
    if (shield.end <= world.now) shield = {world.now, world.now};
    shield.end = shield.end + question.number("shieldTime") * hour;
    return document();
}

Answer buyActionPoints(const Question& question, World& world) {
    constexpr int page = 14;
    int points = question.number("amount");
    // The amount asked for picks the row, and the row sets the price. An amount that no row of
    // this page offers is not for sale.
    const Value& good = goodOf(world.tables["SHOPDAT"], [&](const Value& row) {
        return row["storetype"].toInt() == page && row["itemCount"].toInt() == points;
    });
    if (good.empty()) return refused(Result::NotFound);
    if (!world.account.spend(Currency::Cash, lessSale(good["itemPrice"].toInt(), good["sail"].toInt())))
        return refused(Result::TooPoor);
    // Counted after payment, so a refused purchase does nothing for the deed.
    world.account.count(Deed::ActionPointsBought, points);
    post(world.account, {.gift = Mail::ActionPoints, .amount = points}, "Action points");
    return Packed();
}

Answer spendMedals(const Question& question, World& world) {
    constexpr int firstMedal = 27;
    // The order matters. The last two digits of the goods' ID, counted from 1, pick the entry and
    // wrap round after the sixth: ID 108 gives (8 - 1) % 6 = 1, the item draw.
    const Mail wares[] = {{.gift = Mail::ArmyDraw, .subType = normalDraw},
                          {.gift = Mail::ItemDraw, .subType = normalDraw},
                          {.gift = Mail::Crest, .itemId = crestId(world.account.civil), .amount = 5},
                          {.gift = Mail::Gold, .amount = 5000},
                          {.gift = Mail::Tickets, .amount = 3},
                          {.gift = Mail::ActionPoints, .amount = 30}};
    int id = question.number("id");
    const Value& good =
        goodOf(world.tables["MEDALSHOP"], [&](const Value& row) { return row["goodsID"].toInt() == id; });
    if (good.empty()) return refused(Result::NotFound);
    // Item type 27 is medal kind 0. The kind is the index into the account's medals and also
    // decides how much the medal buys.
    int kind = good["itemType"].toInt() - firstMedal;
    int& medals = world.account.medals.at(kind);
    medals -= lessSale(good["itemPrice"].toInt(), good["sail"].toInt());
    if (medals < 0) return refused(Result::TooPoor);

    // The rarer the medal, the more it buys.
    Mail ware = wares[(id % 100 - 1) % std::size(wares)];
    // Item type 29 is kind 2, so the 5,000 gold become 15,000. The list itself stays as it is,
    // because ware is a copy.
    ware.amount *= kind + 1;
    post(world.account, ware, "From the medal shop");
    return Packed().u8(kind).i32(medals);
}

// ---- Draws

Answer tellDrawSales(const Question&, World& world) {
    // The times go out in the order in which sellDraw numbers its kinds: single army, army bundle,
    // single item, item bundle.
    Packed record;
    for (Time end : world.account.drawSalesEnd) record.time(end);
    return record;
}

// Points above the table's maximum are lost. With a maximum of 1,000, say, one card takes 990
// points to 1,000 and not to 1,010.
void gainMileage(World& world, int cards) {
    constexpr int pointsEach = 20;
    int most = world.tables["SHOPDAT"]["Mileage"]["MaxMileageValue"].toInt();
    world.account.mileage = std::min(world.account.mileage + cards * pointsEach, most);
}

/// Gives him one, and answers its record.
Packed drawOne(World& world, bool isArmy, int lowestGrade) {
    Account& account = world.account;
    // Paid and free draws both pass through here, so both count for the deed.
    account.count(isArmy ? Deed::ArmyDrawn : Deed::ItemDrawn);
    if (isArmy) return Packed().put(account.add(drawArmy(world, lowestGrade)));
    return Packed().put(account.add(drawItem(world, lowestGrade)));
}

// Whether it sells armies or items is a template argument, so that both versions have the plain
// handler signature that the command table takes.
template <bool IsArmy>
Answer sellDraw(const Question& question, World& world) {
    enum { single = 1, bundle = 3, inCash = 1 };
    constexpr int firstDrawId = 6001, saleSeconds = 300, promisedGrade = 3;
    Account& account = world.account;
    int size = question.number("kind");
    if ((size != single && size != bundle) || question.number("currency") != inCash) return refused();
    // Numbers the four offers from 0 to 3, and the same number picks the shop row and the end of
    // the sale. A bundle of items is 2 + 1 = 3, which leads to row id_6004.
    int kind = (IsArmy ? 0 : 2) + (size == bundle);
    const Value& good = world.tables["SHOPDAT"]["dwIDs"][formatted("id_%03d", firstDrawId + kind)];
    // A reference, so that the new end set below lands in the account.
    Time& saleEnd = account.drawSalesEnd[kind];
    // The sale price applies while the window opened by the last purchase of the same kind is
    // still running. It has to be read before the window is renewed, or a first purchase would
    // already be cheaper.
    int sale = world.now < saleEnd ? good["timeSailValue"].toInt() : 0;
    if (!account.spend(Currency::Cash, lessSale(good["itemPrice"].toInt(), sale))) return refused(Result::TooPoor);
    // Renewed once the price is paid: each purchase gives 300 seconds in which the next one of its
    // kind is on sale.
    saleEnd = world.now + saleSeconds;

    int cards = good["itemCount"].toInt();
    // One card of a bundle, at a random place, is drawn with 3 as its lowest grade. For a single
    // draw -1 matches no card, so that promise does not apply.
    int promised = size == bundle ? world.dice.below(cards) : -1;
    std::vector<Packed> drawn;
    for (int card = 0; card < cards; ++card)
        drawn.push_back(drawOne(world, IsArmy, card == promised ? promisedGrade : 1));
    gainMileage(world, cards);
    return Packed().u8(size).u8(inCash).i64(account.cash).i16(account.mileage).counted(drawn);
}

/// Kinds 0 and 1 are a plain army and item, five a day and ten minutes apart; 2 and 3 the day's better ones.
Answer giveFreeDraw(const Question& question, World& world) {
    Today& today = world.account.today;
    // The kind in the question is the index, so this order must agree with the kinds described
    // above.
    Draws* const counters[] = {&today.freeArmies, &today.freeItems, &today.highArmies, &today.highItems};
    int kind = question.number("kind");
    if (kind >= std::ssize(counters)) return refused();
    bool isHigh = kind >= 2;
    Draws& made = *counters[kind];
    // The first draw of a kind needs no wait, whatever its last time holds. Later ones may come
    // 595 seconds after the one before, as the game's clock may run ahead.
    bool isTooSoon = made.count > 0 && world.now - made.last < 10 * minute - clocksMayDiffer;
    if (made.count >= (isHigh ? 1 : 5) || isTooSoon) return refused();
    made = {made.count + 1, world.now};
    // The better draws earn as much mileage as one paid card. It is added before the record is
    // packed, so the answer shows the new total.
    if (isHigh) gainMileage(world, 1);
    return Packed().u8(kind).i16(world.account.mileage).put(drawOne(world, kind % 2 == 0, isHigh ? 1 : 0));
}

// Serves both kinds of mileage: points refers to the account's own counter, and table is the part
// of the shop's table that belongs to it. The price in the question names the reward, as the first
// step with that very price is the one given.
Answer spendMileage(int price, int& points, const Value& table, Account& account) {
    const Mail rewards[] = {{.gift = Mail::ArmyDraw, .subType = normalDraw},
                            {.gift = Mail::ItemDraw, .subType = normalDraw},
                            {.gift = Mail::ArmyDraw, .subType = highDraw},
                            {.gift = Mail::ItemDraw, .subType = highDraw},
                            {.gift = Mail::ArmyDraw, .subType = legendaryDraw}};
    for (int step = 0; step < std::ssize(rewards); ++step) {
        // A price below 1 matches nothing, so a step that the table values at 0 cannot be had for
        // free. Steps and rewards run side by side: step 2 of the table gives rewards[2], the high
        // army draw.
        if (price < 1 || table["MilesageRewards"][step]["MileageValue"].toInt() != price) continue;
        if (points < price) return refused(Result::TooPoor);
        points -= price;
        return Packed().i16(points).put(post(account, rewards[step], "For your loyalty"));
    }
    return refused(Result::NotFound);
}

Answer spendDrawMileage(const Question& question, World& world) {
    return spendMileage(question.number("reward"), world.account.mileage, world.tables["SHOPDAT"]["Mileage"],
                        world.account);
}

/// The first of the day is free. All prizes are equally likely.
Answer spinRoulette(const Question&, World& world) {
    constexpr int amounts[] = {5'000, 50, 30, 5, 20'000, 1, 5, 5, 50'000, 1, 100, 5, 200, 1, 3, 1'000};
    constexpr int dearestSpin = 4, mileageEach = 5;
    Account& account = world.account;
    Today& today = account.today;
    const Value& wheel = world.tables["ROULETTE_INFO"]["Items"];
    // Marks the free spin as used and tells in the same step whether it already was. The first
    // spin sees false and skips the payment.
    if (std::exchange(today.rouletteUsed, true)) {
        // rouletteSpins counts the paid spins alone. The first of them costs entry 0, the fifth
        // and all later ones entry 4. The count goes up after the payment, so the price depends on
        // the spins before this one.
        if (!account.spend(Currency::Cash, wheel["cost"][std::min(today.rouletteSpins, dearestSpin)].toInt()))
            return refused(Result::TooPoor);
        ++today.rouletteSpins;
    }
    // The free spin earns mileage too, up to the table's maximum.
    account.rouletteMileage = std::min(account.rouletteMileage + mileageEach,
                                       world.tables["SHOPDAT"]["RouletteMileage"]["MaxMileageValue"].toInt());

    // One number picks both the table row, which says what the prize is, and the entry of amounts,
    // which says how much of it. Reordering either list alone would pair prizes with the wrong
    // amounts.
    int prize = world.dice.below(std::ssize(amounts));
    const Value& row = wheel["ItemList"][prize];
    const Mail goods{.gift = row["mail_gift_type"].toInt(),
                     .subType = row["sub_type"].toInt(),
                     .itemId = row["item_id"].toInt(),
                     .amount = amounts[prize]};
    Packed record;
    // The record counts prizes from 1, the lists here from 0.
    record.u8(prize + 1).u8(today.rouletteUsed).at(8).i16(account.rouletteMileage).u8(today.rouletteSpins);
    return record.put(post(account, goods, "From the wheel of fortune")).i64(account.cash);
}

Answer spendRouletteMileage(const Question& question, World& world) {
    return spendMileage(question.number("reward"), world.account.rouletteMileage,
                        world.tables["SHOPDAT"]["RouletteMileage"], world.account);
}

// ---- The wandering merchant

constexpr int freeSlots = 3;

/// Of refreshes or slots, when so many are bought.
int nextPrice(const World& world, std::string_view list, int bought) {
    // Takes how many were bought already and answers the price of the one after them: with none
    // bought, it asks for level 1.
    return atLevel(world.tables["SECRET_SHOP"]["priceInfo"][list], bought + 1);
}

void restock(World& world) {
    constexpr size_t slots = 8;
    std::vector<int> ids;
    for (const Value::Entry& row : world.tables["SECRET_SHOP"]["IDs"].entries()) ids.push_back(Tables::idOf(row));
    Merchant& merchant = world.account.merchant;
    merchant.goods.clear();
    // Each pick is struck from the candidates, so no good appears twice. It stops at eight goods,
    // or sooner when the table has fewer.
    while (merchant.goods.size() < slots && !ids.empty()) {
        merchant.goods.push_back({.id = world.dice.pick(ids), .sale = world.dice.chance(25) ? 20 : 0});
        std::erase(ids, merchant.goods.back().id);
    }
    // Counted from now after a paid refresh as well, so paying also puts off the next free one.
    merchant.nextRefresh = world.now + 6 * hour;
}

Answer listBargains(const Question& question, World& world) {
    constexpr int nothing = 0, cash = 2;
    Account& account = world.account;
    Merchant& merchant = account.merchant;
    // The day's refreshes start again before a price is worked out, because the price rises with
    // their number.
    if (world.now >= merchant.refreshesEnd) {
        merchant.refreshes = 0;
        merchant.refreshesEnd = world.now + day;
    }
    bool isPaid = question.flag("refresh");
    // The price is that of the old count, while the record below shows the new one.
    if (isPaid && !account.spend(Currency::Cash, nextPrice(world, "refreshPrice", merchant.refreshes++)))
        return refused(Result::TooPoor);
    // A restock that is due within five seconds is done now, in case the game's clock is ahead and
    // it already asks for the new goods.
    if (isPaid || world.now + clocksMayDiffer >= merchant.nextRefresh) restock(world);
    Packed record;
    record.u8(isPaid ? cash : nothing).u8(merchant.refreshes).u8(merchant.slotsBought);
    record.time(merchant.nextRefresh)
        .time(merchant.refreshesEnd)
        .i64(account.cash)
        .u8(std::ssize(merchant.goods))
        .at(25);
    // Goods in slots that are not open yet are listed too. The number of slots bought is in the
    // record, and sellBargain holds the player to it.
    for (const Bargain& bargain : merchant.goods) record.i32(bargain.id).i16(bargain.stock).u8(bargain.sale).skip(1);
    return record;
}

/// How much of its kind one of his goods is.
int portionOf(int gift) {
    constexpr std::pair<int, int> portions[] = {
        {Mail::Cash, 50}, {Mail::ActionPoints, 30}, {Mail::GuildCoins, 100}, {Mail::Tickets, 5}};
    const auto* portion = std::ranges::find(portions, gift, &std::pair<int, int>::first);
    // A kind that is not listed comes as a single piece.
    return portion == std::end(portions) ? 1 : portion->second;
}

Answer sellBargain(const Question& question, World& world) {
    Account& account = world.account;
    Merchant& merchant = account.merchant;
    int slot = question.number("slot");
    // Slots count from 1. Both limits hold: with one slot bought, 3 + 1 = 4 are open, but no more
    // than there are goods.
    if (slot < 1 || slot > std::ssize(merchant.goods) || slot > freeSlots + merchant.slotsBought) return refused();
    Bargain& bargain = merchant.goods[slot - 1];
    // The slot alone is not enough, since a restock may have put another good there after the game
    // fetched its list. No stock means that it was sold already.
    if (bargain.id != question.number("id") || bargain.stock < 1) return refused(Result::NotFound);

    const Value& good = world.tables["SECRET_SHOP"]["IDs"][formatted("id_%03d", bargain.id)];
    bool costsCash = good["cost_type"].toInt() == 1;
    // The sale was fixed when the good was stocked, so the price agrees with the list that the
    // player saw.
    int price = lessSale(good[costsCash ? "rubycount" : "goldcount"].toInt(), bargain.sale);
    if (!account.spend(costsCash ? Currency::Cash : Currency::Gold, price)) return refused(Result::TooPoor);
    // Sold goods keep their slot, without stock, until the next restock replaces them all.
    bargain.stock = 0;
    int gift = good["item_type"].toInt();
    post(account,
         {.gift = gift,
          .subType = good["item_sub_type"].toInt(),
          .itemId = good["item_id"].toInt(),
          .amount = portionOf(gift)},
         "From the merchant");
    return Packed().u8(slot).i32(bargain.id).u8(costsCash).i64(costsCash ? account.cash : account.gold);
}

Answer openSlot(const Question&, World& world) {
    Merchant& merchant = world.account.merchant;
    // No slot opens without a good to fill it: a full stock of eight leaves five to buy beyond the
    // three free ones.
    if (freeSlots + merchant.slotsBought >= std::ssize(merchant.goods)) return refused();
    if (!world.account.spend(Currency::Gold, nextPrice(world, "slotPrice", merchant.slotsBought++)))
        return refused(Result::TooPoor);
    return Packed().u8(merchant.slotsBought).u8(0).i64(world.account.gold);
}

}  // namespace

// An entry holds the command's name, the form of its answer, the layout of its fields and its
// handler. Handlers ask for fields by the names given here, so a field must be renamed in both
// places. The form must fit what the handler builds: buyShield answers with document(), the others
// with Packed.
const CommandTable shopCommands = {
    {"BuyShield", Document, "costType cost shieldTime", buyShield},
    {"BuyRubyShop", Record, "amount:i32", buyActionPoints},
    {"UseMedal", Record, "id:i32", spendMedals},

    {"GetUserLotteryDiscountInfo", Record, "0", tellDrawSales},
    {"ShopLotteryArmy", Record, "kind:u8 currency:u8", sellDraw<true>},
    {"ShopLotteryItem", Record, "kind:u8 currency:u8", sellDraw<false>},
    {"DailyFreeLottery", Record, "kind:u8", giveFreeDraw},
    {"UseLotteryMileagePoint", Record, "reward:i16", spendDrawMileage},
    {"UseRoulette", Record, "0", spinRoulette},
    {"UseRouletteMileagePoint", Record, "reward:i16", spendRouletteMileage},

    {"GetSecretShopGoodsList", Record, "refresh:u8", listBargains},
    {"BuySecretShopGoods", Record, "slot:u8 id:i32 count:u8", sellBargain},
    {"SecretShopSlotExpansion", Record, "slots:u8", openSlot},
};

}  // namespace Server
