/*
 * Answers the shop's three operations with `notBuiltYet`, whatever the arguments.
 */
#include "Classes/shop/CMedalShopLayer.h"

#include "Classes/common/Later.h"

void CMedalShopLayer::InitShop(bool) { notBuiltYet(); }
void CMedalShopLayer::ButtonCallback(Node*) { notBuiltYet(); }
void CMedalShopLayer::BuyPopupNO() { notBuiltYet(); }
