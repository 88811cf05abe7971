/*
 * Answers the shop's operations and three `Shop` helpers with a call of `notBuiltYet`. Arguments
 * are ignored throughout, which is why the parameters have no names.
 */
#include "Classes/shop/CShopLayer.h"

#include "Classes/common/Later.h"
#include "Classes/shop/market/Draws.h"

void CShopLayer::SetTabIndex(int, int) { notBuiltYet(); }
void CShopLayer::SetMovePosition(int) { notBuiltYet(); }
void CShopLayer::InitShop(bool) { notBuiltYet(); }
void CShopLayer::updateViewState() { notBuiltYet(); }
void CShopLayer::ButtonCallback(Node*) { notBuiltYet(); }
void CShopLayer::BuyPopupNO() { notBuiltYet(); }
void CShopLayer::closeArmyInfo() { notBuiltYet(); }
void CShopLayer::closeView() { notBuiltYet(); }
void CShopLayer::drawPopupMsg(int, std::string_view) { notBuiltYet(); }
void CShopLayer::drawGachaArmyEffect(int, int) { notBuiltYet(); }
void CShopLayer::drawGachaEquipEffect(int, int) { notBuiltYet(); }
void CShopLayer::drawStore() { notBuiltYet(); }
// The template argument only gives the call its type; no goods are counted here.
int CShopLayer::getIconBoxCount() const { return notBuiltYet<int>(); }
void CShopLayer::drawBuySuccess(bool) { notBuiltYet(); }
void CShopLayer::endGachaEffect(bool) { notBuiltYet(); }
void CShopLayer::openViewArmyInfo(CArmyData*, bool) { notBuiltYet(); }
void CShopLayer::openViewItemInfo(CEquipItem*) { notBuiltYet(); }

// The helpers below are members of `Shop`, not of the layer, and need no open shop to be called.
// Neither number depends on the argument.
int Shop::drawSaleSeconds(int) { return notBuiltYet<int>(); }
int Shop::drawSalePercent(int) { return notBuiltYet<int>(); }
void Shop::drawLotterySailTime(MenuItemSprite*, int) { notBuiltYet(); }
