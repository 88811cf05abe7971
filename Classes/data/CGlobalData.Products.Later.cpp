#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"
#include "Classes/data/ShopRecords.h"

void CGlobalData::setIapInfoList() { notBuiltYet(); }
void CGlobalData::addIapInfoList(int, int, std::string_view, std::string_view, std::string_view) { notBuiltYet(); }
void CGlobalData::setIapPriceList(std::string_view, std::string_view) { notBuiltYet(); }
IAP_PRODUCT_INFO CGlobalData::getIapInfo(std::string_view) const { return notBuiltYet<IAP_PRODUCT_INFO>(); }
int CGlobalData::getIapInfo_primaryKey(std::string_view) const { return notBuiltYet<int>(); }
std::string CGlobalData::getIapInfo_price(std::string_view) const { return notBuiltYet<std::string>(); }
std::string CGlobalData::getIapInfo_price(int) const { return notBuiltYet<std::string>(); }
std::string CGlobalData::getIapInfo_price_primaryKey(int) const { return notBuiltYet<std::string>(); }
std::string CGlobalData::getIapInfo_productID(int) const { return notBuiltYet<std::string>(); }
bool CGlobalData::checkCashItemListBuyPosible(int, int) const { return notBuiltYet<bool>(); }
int CGlobalData::getCashItemCount(int) const { return notBuiltYet<int>(); }
void CGlobalData::setCashItemBuyCount(int, int) { notBuiltYet(); }
void CGlobalData::addCashItemList(int) { notBuiltYet(); }
void CGlobalData::showRemainPopup() { notBuiltYet(); }
