#include "Classes/shop/CShopLayer.h"

#include "Classes/common/Later.h"

void CShopLayer::updateViewState() { notBuiltYet(); }
