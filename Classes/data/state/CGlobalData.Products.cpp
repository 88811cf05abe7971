/*
 * Keeps the list of products the store sells and counts what the player has bought. setIapInfoList
 * builds the list with empty prices, and setIapPriceList fills them in afterwards, so a price read
 * earlier is empty. The look-ups search by name, primary key or package number and fall back to a
 * default product instead of failing. Purchases are counted separately in boughtCashItems, where a
 * primary key without an entry means that nothing was bought.
 */
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/records/ShopRecords.h"
#include "Classes/net/CWebClient.h"
#include "engine/data/Format.h"
#include "engine/data/Utf.h"
#include "engine/services/Settings.h"

#include <algorithm>

// ---- What the store sells

void CGlobalData::setIapInfoList() {
    struct Product {
        int primaryKey;
        int packageNumber;
        const char* itemId;
        const char* productId;
    };
    // The numbers in the product ids don't always follow the primary keys: 11 and 12 have 23 and
    // 24, and 99 has 0. Packages carry their key minus 6 as package number, the rubies carry 0.
    static constexpr Product rows[] = {
        {99, 0, "Ruby_100", "qdrv_gold_0"},  {1, 0, "Ruby_300", "qdrv_gold_1"},   {2, 0, "Ruby_500", "qdrv_gold_2"},
        {3, 0, "Ruby_1000", "qdrv_gold_3"},  {4, 0, "Ruby_3000", "qdrv_gold_4"},  {5, 0, "Ruby_5000", "qdrv_gold_5"},
        {6, 0, "Ruby_10000", "qdrv_gold_6"}, {7, 1, "Pkg_001", "qdrv_gold_7"},    {8, 2, "Pkg_002", "qdrv_gold_8"},
        {9, 3, "Pkg_003", "qdrv_gold_9"},    {10, 4, "Pkg_004", "qdrv_gold_10"},  {13, 7, "Pkg_007", "qdrv_gold_13"},
        {14, 8, "Pkg_008", "qdrv_gold_14"},  {15, 9, "Pkg_009", "qdrv_gold_15"},  {16, 10, "Pkg_010", "qdrv_gold_16"},
        {17, 11, "Pkg_011", "qdrv_gold_17"}, {18, 12, "Pkg_012", "qdrv_gold_18"}, {19, 13, "Pkg_013", "qdrv_gold_19"},
        {20, 14, "Pkg_014", "qdrv_gold_20"}, {21, 15, "Pkg_015", "qdrv_gold_21"}, {22, 16, "Pkg_016", "qdrv_gold_22"},
        {11, 5, "Pkg_005", "qdrv_gold_23"},  {12, 6, "Pkg_006", "qdrv_gold_24"},
    };
    // A repeated call starts over, which also drops the prices that were set before.
    products.clear();
    // The key has at least two digits, so product 7 reads storeNumber_07.
    for (const Product& row : rows)
        addIapInfoList(row.primaryKey, row.packageNumber, row.itemId, row.productId,
                       Deployment::text(formatted("storeNumber_%02d", row.primaryKey)));
}

void CGlobalData::addIapInfoList(int primaryKey, int packageNumber, std::string_view itemId, std::string_view productId,
                                 std::string_view storeNumber) {
    products.push_back({.primaryKey = primaryKey,
                        .packageNumber = packageNumber,
                        .itemId = std::string(itemId),
                        .storeNumber = std::string(storeNumber),
                        .productId = std::string(productId),
                        .price = {}});
}

// ---- Looking a product up

static auto hasName(std::string_view name) {
    // The lambda holds only a view of the name, so the text must outlive the search.
    return [name](const IAP_PRODUCT_INFO& product) { return product.hasName(name); };
}

/// The first one, or a product that doesn't exist.
static const IAP_PRODUCT_INFO& firstProduct(const std::vector<IAP_PRODUCT_INFO>& products, const auto& isWanted) {
    // Static, because a reference to it is returned.
    static const IAP_PRODUCT_INFO none;
    auto found = std::ranges::find_if(products, isWanted);
    return found == products.end() ? none : *found;
}
// The reference points into the vector and is good only until the list is built anew. The public
// methods therefore return copies.
static const IAP_PRODUCT_INFO& productOf(const std::vector<IAP_PRODUCT_INFO>& products, int primaryKey) {
    return firstProduct(products, [&](const IAP_PRODUCT_INFO& product) { return product.primaryKey == primaryKey; });
}

void CGlobalData::setIapPriceList(std::string_view product, std::string_view price) {
    constexpr size_t longestPrice = 254;
    // A price for an unknown product is ignored.
    auto found = std::ranges::find_if(products, hasName(product));
    if (found != products.end()) found->price = Utf::fitting(price, longestPrice);
}

IAP_PRODUCT_INFO CGlobalData::getIapInfo(std::string_view product) const {
    return firstProduct(products, hasName(product));
}

IAP_PRODUCT_INFO CGlobalData::getIapInfo(int primaryKey) const { return productOf(products, primaryKey); }

int CGlobalData::getIapInfo_primaryKey(std::string_view product) const {
    // Callers never see a negative key, even if a product that wasn't found should carry one.
    return std::max(getIapInfo(product).primaryKey, 0);
}

std::string CGlobalData::getIapInfo_price(std::string_view product) const { return getIapInfo(product).price; }

// Meant for package numbers from 1 on: all rubies share 0, and the first row would answer for
// them.
std::string CGlobalData::getIapInfo_price(int packageNumber) const {
    return firstProduct(products, [&](const IAP_PRODUCT_INFO& each) { return each.packageNumber == packageNumber; })
        .price;
}

std::string CGlobalData::getIapInfo_price_primaryKey(int primaryKey) const {
    return productOf(products, primaryKey).price;
}

std::string CGlobalData::getIapInfo_productID(int primaryKey) const {
    const CWebClient& client = *CWebClient::getInstance();
    const IAP_PRODUCT_INFO& product = productOf(products, primaryKey);
    // These two platform types get the product id even when the market is OneStore, which is why
    // they are tested first.
    bool isPublishersStore = client.getPlatformType() == 8 || client.getPlatformType() == 10;
    bool hasNumbers = !isPublishersStore && client.marketType == MarketType::OneStore;
    return hasNumbers ? product.storeNumber : product.productId;
}

// ---- What the player has bought

static auto purchaseOf(auto& purchases, int primaryKey) {
    // Gives the end of the list when there was no purchase, so callers compare before they read.
    // It takes constant and changeable lists alike.
    return std::ranges::find(purchases, primaryKey, &CBuyCashItemInfo::primaryKey);
}

bool CGlobalData::checkCashItemListBuyPosible(int primaryKey, int limit) const {
    auto purchase = purchaseOf(boughtCashItems, primaryKey);
    // With a limit of 3, a count of 2 still allows a purchase and a count of 3 doesn't. Without an
    // entry the answer is yes, whatever the limit.
    return purchase == boughtCashItems.end() || purchase->count < limit;
}

int CGlobalData::getCashItemCount(int primaryKey) const {
    auto purchase = purchaseOf(boughtCashItems, primaryKey);
    return purchase == boughtCashItems.end() ? 0 : purchase->count;
}

void CGlobalData::setCashItemBuyCount(int primaryKey, int count) {
    auto purchase = purchaseOf(boughtCashItems, primaryKey);
    // Only corrects an existing entry. The first purchase has to come through addCashItemList.
    if (purchase != boughtCashItems.end()) purchase->count = count;
}

void CGlobalData::addCashItemList(int primaryKey) {
    // Some packages also switch something on. The subtraction turns keys into positions: 9 and 10
    // become 0 and 1, and so do 11 and 12, while 23 takes the third daily place.
    switch (primaryKey) {
        case 7:
            firstPackageBought = true;
            break;
        case 9:
        case 10:
            levelUpPackageBought[primaryKey - 9] = true;
            CWebClient::getInstance()->requestLevelUpPackageInfo();
            break;
        case 11:
        case 12:
            dailyPackages[primaryKey - 11].isOwned = true;
            break;
        case 23:
            dailyPackages[2].isOwned = true;
            break;
        default:
            break;
    }
    // Reached for every key, also for those without a case above. The first purchase creates an
    // entry with the count 1.
    auto purchase = purchaseOf(boughtCashItems, primaryKey);
    if (purchase == boughtCashItems.end())
        boughtCashItems.push_back({primaryKey, 1});
    else
        ++purchase->count;
}
