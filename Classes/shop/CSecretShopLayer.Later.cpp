/*
 * Leaves the making of the layer to `notBuiltYet`.
 */
#include "Classes/shop/CSecretShopLayer.h"

#include "Classes/common/Later.h"

RefPtr<CSecretShopLayer> CSecretShopLayer::create() { return notBuiltYet<RefPtr<CSecretShopLayer>>(); }
