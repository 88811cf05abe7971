/*
 * Queues purchases, lottery draws and coupon codes. Costs and counts are passed on as the caller
 * gives them: nothing is checked, deducted or granted here.
 */
#include "Classes/net/requests/Sending.h"

void CWebClient::reqBuyRubyShop(int product) { SendDataPacket(Command::BuyRubyShop, RequestRecord().i32(product)); }

void CWebClient::buyShield(ECostType costType, int cost, int shieldTime) {
    SendJsonPacket(Command::BuyShield,
                   GetSendDoc({{"costType", costType}, {"cost", cost}, {"shieldTime", shieldTime}}));
}

void CWebClient::LootArmy(ECostType costType, EArmyLotteryType kind) {
    // A record has no key names, only positions, so the order is the format. The kind goes first,
    // the reverse of the parameter order; `LootItem` does the same.
    SendDataPacket(Command::ShopLotteryArmy, RequestRecord().u8(kind).u8(costType));
}

void CWebClient::LootItem(ECostType costType, EItemLotteryType kind) {
    SendDataPacket(Command::ShopLotteryItem, RequestRecord().u8(kind).u8(costType));
}

void CWebClient::dailyLoottery(EDailyFreeLotteryType kind) {
    SendDataPacket(Command::DailyFreeLottery, RequestRecord().u8(kind));
}

void CWebClient::buySecretShopItem(int slot, int goodsId, int count) {
    // Six bytes: slot, four bytes of goods id, count. Slot and count have one byte each, so they
    // must stay within 0 to 255.
    SendDataPacket(Command::BuySecretShopGoods, RequestRecord().u8(slot).i32(goodsId).u8(count));
}

void CWebClient::buySecretShopSlot(int slots) {
    SendDataPacket(Command::SecretShopSlotExpansion, RequestRecord().u8(slots));
}

void CWebClient::BuyMedalItem(int goodsId) { SendDataPacket(Command::UseMedal, RequestRecord().i32(goodsId)); }

void CWebClient::sendCouponNumber(std::string_view coupon) {
    // This document holds the login key but no `AccountID`, which is why it isn't built with
    // `GetSendDoc`.
    SendJsonPacket(Command::RewardCoupon, RequestDocument({{"LoginKey", loginKey}, {"couponNumber", coupon}}));
}
