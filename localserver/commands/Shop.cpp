#include "localserver/commands/Commands.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Answer tellDrawSales(const Question&, World& world) {
    Packed record;
    for (Time end : world.account.drawSalesEnd) record.time(end);
    return record;
}

Answer buyShield(const Question& question, World& world) {
    Period& shield = world.account.shield;
    if (question.number("shieldTime") < 1) return refused();
    if (!world.account.spend(Currency::Cash, question.amount("cost"))) return refused(Result::TooPoor);
    if (shield.end <= world.now) shield = {world.now, world.now};
    shield.end = shield.end + question.number("shieldTime") * hour;
    return document();
}

// ---- The wandering merchant

void restock(World& world) {
    constexpr size_t slots = 8;
    std::vector<int> ids;
    for (const Value::Entry& row : world.tables["SECRET_SHOP"]["IDs"].entries()) ids.push_back(Tables::idOf(row));
    Merchant& merchant = world.account.merchant;
    merchant.goods.clear();
    while (merchant.goods.size() < slots && !ids.empty()) {
        merchant.goods.push_back({.id = world.dice.pick(ids), .sale = world.dice.chance(25) ? 20 : 0});
        std::erase(ids, merchant.goods.back().id);
    }
    merchant.nextRefresh = world.now + 6 * hour;
}

Answer listBargains(const Question& question, World& world) {
    if (question.flag("refresh")) return notBuilt();
    const Merchant& merchant = world.account.merchant;
    if (world.now >= merchant.nextRefresh) restock(world);
    Packed record;
    record.u8(0).u8(merchant.refreshes).u8(merchant.slotsBought).time(merchant.nextRefresh).time(merchant.refreshesEnd);
    record.i64(0).u8(std::ssize(merchant.goods)).at(25);
    for (const Bargain& bargain : merchant.goods) record.i32(bargain.id).i16(bargain.stock).u8(bargain.sale).skip(1);
    return record;
}

}  // namespace

const CommandTable shopCommands = {
    {"BuyShield", Document, "costType cost shieldTime", buyShield},
    {"BuyRubyShop", Record, "amount:i32"},
    {"UseMedal", Record, "id:i32"},

    {"GetUserLotteryDiscountInfo", Record, "0", tellDrawSales},
    {"ShopLotteryArmy", Record, "kind:u8 currency:u8"},
    {"ShopLotteryItem", Record, "kind:u8 currency:u8"},
    {"DailyFreeLottery", Record, "kind:u8"},
    {"UseLotteryMileagePoint", Record, "reward:i16"},
    {"UseRoulette", Record, "0"},
    {"UseRouletteMileagePoint", Record, "reward:i16"},

    {"GetSecretShopGoodsList", Record, "refresh:u8", listBargains},
    {"BuySecretShopGoods", Record, "slot:u8 id:i32 count:u8"},
    {"SecretShopSlotExpansion", Record, "slots:u8"},
};

}  // namespace Server
