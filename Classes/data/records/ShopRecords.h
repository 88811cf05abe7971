#pragma once

#include <string>
#include <string_view>

/// A product of the store: cash, or a package.
struct IAP_PRODUCT_INFO {
    int primaryKey = -1;    // -1: no such product
    int packageNumber = 0;  // 0 for cash
    std::string itemId;
    std::string storeNumber;
    std::string productId;
    std::string price;  // as the store writes it; "" until it has said so

    bool isPackage() const { return packageNumber > 0; }
    /// One name may stand for two products.
    bool hasName(std::string_view name) const {
        return !name.empty() && (name == itemId || name == productId || name == storeNumber);
    }
};

/// How often the player has bought a product.
struct CBuyCashItemInfo {
    int primaryKey = 0;
    int count = 0;
};
