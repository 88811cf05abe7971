#include "localserver/commands/Commands.h"

#include "localserver/world/Presents.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

constexpr std::string_view coupon = "WELCOME";

/// What the packages bring by mail. Those that pay by level or by day have contents of their own.
struct Content {
    int product;
    Mail::Gift gift;
    int itemId;
    int amount;
    int subType = 0;
};
/// Sub-type of a draw that brings nothing lower.
constexpr int gradeFive = 7;
constexpr Content packageContents[] = {
    {7, Mail::Cash, 0, 500},
    {7, Mail::ArmyDraw, 0, 1},
    {8, Mail::Cash, 0, 1000},
    {8, Mail::Gold, 0, 50'000},
    {13, Mail::Equipment, 11013, 1},
    {13, Mail::Gold, 0, 10'000},
    {14, Mail::Equipment, 11017, 1},
    {14, Mail::Gold, 0, 30'000},
    {15, Mail::Equipment, 11021, 1},
    {15, Mail::Gold, 0, 80'000},
    {16, Mail::Crest, 8, 20},
    {16, Mail::Crest, 9, 20},
    {16, Mail::Crest, 10, 20},
    {17, Mail::Crest, 11, 20},
    {18, Mail::ArmyDraw, 0, 11},
    {19, Mail::ItemDraw, 0, 11},
    {20, Mail::ArmyDraw, 0, 1, gradeFive},
    {21, Mail::GuildCoins, 0, 3000},
    {22, Mail::Cash, 0, 5000},
    {22, Mail::Gold, 0, 300'000},
    {22, Mail::ArmyDraw, 0, 11},
};

/// The primary key of a product by any of the names that the stores have for it; 0 for none.
int productNamed(std::string_view name, const Tables& tables) {
    auto numberAfter = [&](std::string_view start) {
        return name.starts_with(start) ? Value::wholeNumber(name.substr(start.size())).toInt() : -1;
    };
    // The publisher's store has numbers of its own for the smallest pack and two of the daily packages.
    int inStore = numberAfter("qdrv_gold_");
    int key = inStore == 0 ? 99 : inStore > 22 ? inStore - 12 : std::max(inStore, numberAfter("09"));
    for (const auto& [id, good] : tables["SHOPDAT"]["dwIDs"].entries()) {
        if (!good.has("primary_key")) continue;
        int package = good["event_id"].toInt();
        // A pack's name doesn't count its gift, nor does its price in rubies.
        bool isNamed = package > 0 ? numberAfter("Pkg_") == package : numberAfter("Ruby_") == good["itemPrice"].toInt();
        if (isNamed || good["primary_key"].toInt() == key) return good["primary_key"].toInt();
    }
    return 0;
}

/// Answers how often he has bought it now.
int deliver(int product, World& world) {
    Account& account = world.account;
    const Value& good = world.tables.product(product);
    if (good["event_id"].toInt() == 0)
        account.count(Deed::CashBought, account.gain(Currency::Cash, good["itemCount"].toInt()));
    for (const Content& content : packageContents)
        if (content.product == product)
            account.send({.gift = content.gift,
                          .subType = content.subType,
                          .itemId = content.itemId,
                          .amount = content.amount,
                          .title = "Your package",
                          .message = "Thank you!",
                          .bought = true});
    if (!findId(account.purchases, product)) account.purchases.push_back({.id = product});
    // What is due for today comes when the game asks for it, with the new package's first day.
    if (!account.today.packagesDue) payDailyPackage(product, world);
    return ++findId(account.purchases, product)->count;
}

/// False when it has been used before.
bool redeem(const std::string& proof, Account& account) {
    if (std::ranges::count(account.redeemed, proof)) return false;
    account.redeemed.push_back(proof);
    return true;
}

Answer listPurchases(const Question&, World& world) {
    std::vector<Packed> counts;
    for (const Count& bought : world.account.purchases) counts.push_back(Packed().u8(bought.id).i32(bought.count));
    return Packed().counted(counts);
}

// ---- Stores that tell the server themselves what has been paid

Answer beginOrder(const Question& question, World& world) {
    Account& account = world.account;
    int product = question.number("primaryKey");
    const Value& good = world.tables.product(product);
    if (good.empty() || productNamed(question.text("inAppItemID"), world.tables) == 0) return refused(Result::NotFound);
    const Count* bought = findId(account.purchases, product);
    int limit = good["max_buy_count"].toInt();
    if (bought && limit > 0 && bought->count >= limit) return refused();

    std::erase_if(account.orders, [](const Order& order) { return !order.paid; });
    account.orders.push_back({.key = account.newKey(), .product = product, .productId = question.text("inAppItemID")});
    return document({{"tid", std::to_string(account.orders.back().key)}});
}

Answer listPaidOrders(const Question&, World& world) {
    std::vector<Packed> paid;
    for (const Order& order : world.account.orders)
        if (order.paid) paid.push_back(Packed().i64(order.key).text(order.productId, 128));
    return Packed().counted(paid);
}

/// Takes it off the list; none when it isn't paid.
std::optional<Order> takePaidOrder(int64_t key, Account& account) {
    const Order* order = findKey(account.orders, key);
    if (!order || !order->paid) return std::nullopt;
    Order taken = *order;
    removeKey(account.orders, key);
    return taken;
}

Answer deliverOrder(const Question& question, World& world) {
    std::optional<Order> order = takePaidOrder(question.key("order"), world.account);
    if (!order) return refused(Result::NotPaid);
    int count = deliver(order->product, world);
    return Packed().i64(order->key).i64(world.account.cash).u8(order->product).i32(count);
}

// ---- Stores that give the game a receipt

Answer deliverByDocument(int product, std::string_view productId, World& world) {
    int count = deliver(product, world);
    return document({{"inAppItemID", productId},
                     {"list", Value::list()},
                     {"primaryKey", product},
                     {"buyCount", count},
                     {"updatedCash", world.account.cash}});
}

/// Believes every receipt that says anything at all, once.
Answer checkReceipt(const Question& question, std::string_view proof, World& world) {
    const std::string& productId = question.text("inAppItemID");
    int product = productNamed(productId, world.tables);
    if (product == 0 || question.part("verify").text(proof).empty()) return refused(Result::ReceiptForged);
    if (!redeem("order " + question.text("marketOrderID"), world.account)) return refused(Result::ReceiptUsed);
    std::erase_if(world.account.orders, [&](const Order& order) { return order.productId == productId; });
    return deliverByDocument(product, productId, world);
}

Answer deliverRemainingOrder(const Question& question, World& world) {
    std::optional<Order> order = takePaidOrder(Value(question.text("tid")).toInt64(), world.account);
    return order ? deliverByDocument(order->product, order->productId, world) : refused(Result::NotPaid);
}

/// A product that somebody else has paid for.
Answer openGiftBox(const Question& question, World& world) {
    std::optional<Mail> mail = world.account.takeMail(question.key("key"));
    if (!mail || mail->gift != Mail::GiftBox || world.tables.product(mail->itemId).empty())
        return refused(Result::NotFound);
    int count = deliver(mail->itemId, world);
    return Packed().i64(mail->key).i64(world.account.cash).u8(mail->itemId).i32(count);
}

Answer redeemCoupon(const Question& question, World& world) {
    if (question.text("couponNumber") != coupon) return refused(Result::NoSuchCoupon);
    if (!redeem("coupon " + std::string(coupon), world.account)) return refused(Result::CouponUsed);
    world.account.send(
        {.gift = Mail::Cash, .amount = 100, .title = "Your coupon", .message = "Welcome to the valley!"});
    return document();
}

}  // namespace

const CommandTable purchaseCommands = {
    {"ReceiveMailCashItem", Record, "key:i64", openGiftBox},
    {"GetBuyCashItemList", Record, "0", listPurchases},
    {"BeforeGetOneStorePurchaseVerify", BareDocument, "LoginKey primaryKey inAppItemID:text", beginOrder},
    {"GetDasQuinPurchaseInfoList", Record, "0", listPaidOrders},
    {"GetDasQuinPurchaseVerify", Record, "order:i64", deliverOrder},
    {"GetOneStorePurchaseVerifyRemainTran", BareDocument, "LoginKey date:text appID:text tid:text",
     deliverRemainingOrder},
    {"GetOneStorePurchaseVerify", Document,
     "inAppItemID:text price:text verify{appid:text signdata:text txid:text} marketOrderID:text",
     [](const Question& question, World& world) { return checkReceipt(question, "signdata", world); }},
    {"GetAOSPurchaseVerify", Document,
     "inAppItemID:text price:text verify{aipKey:text message:text signature:text} marketOrderID:text",
     [](const Question& question, World& world) { return checkReceipt(question, "signature", world); }},
    {"GetIOSPurchaseVerify", Document,
     "OTP:text level inAppItemID:text price:text verify{itemID:text receiptData:text} marketOrderID:text",
     [](const Question& question, World& world) { return checkReceipt(question, "receiptData", world); }},
    {"GetCCPlayPurchaseVerify", Document, "inAppItemID:text price:text verify{transactionNo:text} marketOrderID:text",
     [](const Question& question, World& world) { return checkReceipt(question, "transactionNo", world); }},
    {"RewardCoupon", BareDocument, "LoginKey couponNumber:text", redeemCoupon},
};

}  // namespace Server
