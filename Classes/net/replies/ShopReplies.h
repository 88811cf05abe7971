#pragma once

#include "Classes/data/records/CArmyData.h"
#include "Classes/data/records/CEquipItem.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/ShopRecords.h"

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
    int kind = 0;  // as it was asked for
    Balance balance;
    int mileage = 0;
    std::vector<RefPtr<Drawn>> drawn;
    void read(ByteReader& reader);
};
/// "ShopLotteryArmy"
using ArmyDrawReply = CNetRetShopLottery<CArmyData>;
/// "ShopLotteryItem"
using ItemDrawReply = CNetRetShopLottery<CEquipItem>;

/// "DailyFreeLottery": a card or an item; neither for a kind of draw that the game doesn't know.
struct DailyDrawReply {
    bool isPremium = false;
    int mileage = 0;  // counts only for a premium draw
    RefPtr<CArmyData> army;
    RefPtr<CEquipItem> item;
    void read(ByteReader& reader);
};

/// "GetUserLotteryDiscountInfo"
struct DrawDiscountReply {
    std::array<_GAME_TIME, 4> endTimes;  // army draws of kinds 1 and 3, then item draws of the same
    void read(ByteReader& reader);
};

/// "UseLotteryMileagePoint" and "UseRouletteMileagePoint"
struct MileageRewardReply {
    int mileage = 0;
    RefPtr<CPostData> reward;
    void read(ByteReader& reader);
};

/// "UseRoulette"
struct RouletteReply {
    int prize = 0;  // from 1, and unchecked
    bool rouletteUsed = false;
    int mileage = 0;
    int spinCount = 0;
    int64_t cash = 0;
    void read(ByteReader& reader);
};

/// "UseMedal"
struct MedalReply {
    int kind = 0;
    int medals = 0;
    void read(ByteReader& reader);
};

// ---- The wandering merchant

/// "GetSecretShopGoodsList"
struct SecretShopReply {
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

/// "BuySecretShopGoods"
struct SecretPurchaseReply {
    int slot = 0;  // from 1
    int itemId = 0;
    Balance balance;
    void read(ByteReader& reader);
};

/// "SecretShopSlotExpansion"
struct SecretSlotReply {
    int slotOpenCount = 0;
    Balance balance;
    void read(ByteReader& reader);
};

// ---- The store

/// "GetBuyCashItemList"
struct BoughtProductsReply {
    std::vector<CBuyCashItemInfo> products;
    void read(ByteReader& reader);
};

/// A purchase that is paid for and not yet delivered.
struct CDasQuinPurchaseInfo {
    int64_t purchaseKey = 0;
    std::string productId;
    void read(ByteReader& reader);
};

/// "GetDasQuinPurchaseInfoList"
struct PendingPurchasesReply {
    std::vector<CDasQuinPurchaseInfo> purchases;
    void read(ByteReader& reader);
};

/// "GetDasQuinPurchaseVerify" and "ReceiveMailCashItem"
struct DeliveredProductReply {
    int64_t cash = 0;
    CBuyCashItemInfo product;
    void read(ByteReader& reader);
};
