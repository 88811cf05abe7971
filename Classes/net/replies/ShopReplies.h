#pragma once

#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/net/ServerReply.h"
#include "Classes/net/wire/Command.h"

#include <array>
#include <string>
#include <vector>

// Packed replies of the shops, the draws and the store.

/// What the player has left of what he paid with.
struct Balance {
    enum class Of { Gold, Cash, Nothing } of = Of::Nothing;
    int64_t total = 0;
};

// ---- Draws

/// A paid draw.
template <class Drawn>
struct CNetRetShopLottery {
    static constexpr Command commands[] = {std::is_same_v<Drawn, CArmyData> ? Command::ShopLotteryArmy
                                                                            : Command::ShopLotteryItem};
    int kind = 0;  // as it was asked for
    Balance balance;
    int mileage = 0;
    std::vector<RefPtr<Drawn>> drawn;
    void read(ByteReader& reader);
};
using ArmyDrawReply = CNetRetShopLottery<CArmyData>;
using ItemDrawReply = CNetRetShopLottery<CEquipItem>;

/// A card or an item; neither for a kind of draw that the game doesn't know.
struct DailyDrawReply {
    static constexpr Command commands[] = {Command::DailyFreeLottery};
    bool isPremium = false;
    int mileage = 0;  // counts only for a premium draw
    RefPtr<CArmyData> army;
    RefPtr<CEquipItem> item;
    void read(ByteReader& reader);
};

struct DrawDiscountReply {
    static constexpr Command commands[] = {Command::GetUserLotteryDiscountInfo};
    std::array<_GAME_TIME, 4> endTimes;  // army draws of kinds 1 and 3, then item draws of the same
    void read(ByteReader& reader);
};

struct MileageRewardReply {
    static constexpr Command commands[] = {Command::UseLotteryMileagePoint, Command::UseRouletteMileagePoint};
    int mileage = 0;
    RefPtr<CPostData> reward;
    void read(ByteReader& reader);
};

struct RouletteReply {
    static constexpr Command commands[] = {Command::UseRoulette};
    int prize = 0;  // from 1, and unchecked
    bool rouletteUsed = false;
    int mileage = 0;
    int spinCount = 0;
    int64_t cash = 0;
    void read(ByteReader& reader);
};

struct MedalReply {
    static constexpr Command commands[] = {Command::UseMedal};
    int kind = 0;
    int medals = 0;
    void read(ByteReader& reader);
};

// ---- The wandering merchant

struct SecretShopReply {
    static constexpr Command commands[] = {Command::GetSecretShopGoodsList};
    struct Goods {
        int itemId = 0;
        int stock = 0;
        int salePercent = 0;
        void read(ByteReader& reader);
    };
    Balance balance;
    int refreshCount = 0;
    int slotOpenCount = 0;
    _GAME_TIME refreshTime;
    _GAME_TIME refreshCountInitTime;
    std::vector<Goods> goods;
    void read(ByteReader& reader);
};

struct SecretPurchaseReply {
    static constexpr Command commands[] = {Command::BuySecretShopGoods};
    int slot = 0;  // from 1
    int itemId = 0;
    Balance balance;
    void read(ByteReader& reader);
};

struct SecretSlotReply {
    static constexpr Command commands[] = {Command::SecretShopSlotExpansion};
    int slotOpenCount = 0;
    Balance balance;
    void read(ByteReader& reader);
};

// ---- The store

struct BoughtProductsReply : ListReply {
    static constexpr Command commands[] = {Command::GetBuyCashItemList};
    std::vector<CBuyCashItemInfo> products;
    void read(ByteReader& reader);
};

/// A purchase that is paid for and not yet delivered.
struct CDasQuinPurchaseInfo {
    int64_t purchaseKey = 0;
    std::string productId;
    void read(ByteReader& reader);
};

struct PendingPurchasesReply : ListReply {
    static constexpr Command commands[] = {Command::GetDasQuinPurchaseInfoList};
    std::vector<CDasQuinPurchaseInfo> purchases;
    void read(ByteReader& reader);
};

struct DeliveredProductReply {
    static constexpr Command commands[] = {Command::GetDasQuinPurchaseVerify, Command::ReceiveMailCashItem};
    int64_t cash = 0;
    CBuyCashItemInfo product;
    void read(ByteReader& reader);
};
