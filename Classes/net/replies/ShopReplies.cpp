/*
 * Unpacks the replies of the shops, the draws and the store. Where a currency byte stands right
 * before its total, `readBalance` takes both; the merchant's list has them apart and numbers its
 * currencies from 1, so it calls `readCurrency` itself. Cards, items and mail are built by
 * `readRecord` as owned objects.
 */
#include "Classes/net/replies/ShopReplies.h"

#include "Classes/common/texts/GameClockText.h"
#include "Classes/net/replies/PackedLists.h"

/// Gold has this number, and cash the next one.
static Balance::Of readCurrency(ByteReader& reader, int gold) {
    int currency = reader.read<uint8_t>();
    if (currency == gold) return Balance::Of::Gold;
    // With gold as 0, the bytes 0, 1 and 2 give gold, cash and nothing; with gold as 1, they give
    // nothing, gold and cash.
    return currency == gold + 1 ? Balance::Of::Cash : Balance::Of::Nothing;
}

static Balance readBalance(ByteReader& reader) {
    // Initialisers in braces are evaluated from left to right, so the currency byte is read before
    // the total. Arguments of an ordinary call would have no such order.
    return {.of = readCurrency(reader, 0), .total = reader.read<int64_t>()};
}

// ---- Draws

template <class Drawn>
void CNetRetShopLottery<Drawn>::read(ByteReader& reader) {
    kind = reader.read<uint8_t>();
    balance = readBalance(reader);
    mileage = reader.read<int16_t>();
    drawn = readList<Drawn>(reader);
}
// The body of `read` stands in this file and not in the header, so the two kinds of draw must be
// instantiated here for other files to link.
template struct CNetRetShopLottery<CArmyData>;
template struct CNetRetShopLottery<CEquipItem>;

void DailyDrawReply::read(ByteReader& reader) {
    // The order is that of the numbers in the reply: 1 is a free item, and 3 a premium item, which
    // sets `isPremium` and fills `item`. From 4 on, both pointers stay null.
    enum { freeArmy, freeItem, premiumArmy, premiumItem };
    int kind = reader.read<uint8_t>();
    isPremium = kind == premiumArmy || kind == premiumItem;
    mileage = reader.read<int16_t>();
    if (kind == freeArmy || kind == premiumArmy) army = readRecord<CArmyData>(reader);
    if (kind == freeItem || kind == premiumItem) item = readRecord<CEquipItem>(reader);
}

void DrawDiscountReply::read(ByteReader& reader) {
    for (_GAME_TIME& time : endTimes) time = readDateTime(reader);
}

void MileageRewardReply::read(ByteReader& reader) {
    mileage = reader.read<int16_t>();
    reward = readRecord<CPostData>(reader);
}

void RouletteReply::read(ByteReader& reader) {
    prize = reader.read<uint8_t>();
    rouletteUsed = reader.read<bool>();
    reader.skip(6);
    mileage = reader.read<int16_t>();
    spinCount = reader.read<uint8_t>();
    // `packedSize` must match the bytes that a packed mail takes, or the cash behind it would be
    // read from the wrong place.
    reader.skip(CPostData::packedSize);  // the prize's mail, which comes with the next list
    cash = reader.read<int64_t>();
}

void MedalReply::read(ByteReader& reader) {
    kind = reader.read<uint8_t>();
    medals = reader.read<int32_t>();
}

// ---- The wandering merchant

void SecretShopReply::Goods::read(ByteReader& reader) {
    itemId = reader.read<int32_t>();
    stock = reader.read<int16_t>();
    salePercent = reader.read<uint8_t>();
    // Completes the record to 4 + 2 + 1 + 1 = 8 bytes, so that the next goods in the list start at
    // their own first byte.
    reader.skip(1);
}

void SecretShopReply::read(ByteReader& reader) {
    balance.of = readCurrency(reader, 1);
    refreshCount = reader.read<uint8_t>();
    slotOpenCount = reader.read<uint8_t>();
    refreshTime = readDateTime(reader);
    refreshCountInitTime = readDateTime(reader);
    // The total belongs to the currency read at the top, but comes only after the counts and both
    // times.
    balance.total = reader.read<int64_t>();
    int count = reader.read<uint8_t>();
    reader.skip(1);
    goods = readRecords<Goods>(reader, count);
}

void SecretPurchaseReply::read(ByteReader& reader) {
    slot = reader.read<uint8_t>();
    itemId = reader.read<int32_t>();
    balance = readBalance(reader);
}

void SecretSlotReply::read(ByteReader& reader) {
    slotOpenCount = reader.read<uint8_t>();
    balance = readBalance(reader);
}

// ---- The store

static CBuyCashItemInfo readProduct(ByteReader& reader) {
    return {.primaryKey = reader.read<uint8_t>(), .count = reader.read<int32_t>()};
}

void BoughtProductsReply::read(ByteReader& reader) {
    // The count is read once, as the loop starts: a 3 there is followed by three products of 1 + 4
    // = 5 bytes.
    for (int left = reader.read<uint8_t>(); left > 0; --left) products.push_back(readProduct(reader));
}

void CDasQuinPurchaseInfo::read(ByteReader& reader) {
    purchaseKey = reader.read<int64_t>();
    productId = reader.text16(128);
}

void PendingPurchasesReply::read(ByteReader& reader) { purchases = readList<CDasQuinPurchaseInfo>(reader); }

void DeliveredProductReply::read(ByteReader& reader) {
    reader.skip(8);
    cash = reader.read<int64_t>();
    product = readProduct(reader);
}
