/*
 * Gives the secret shop's four methods bodies that call notBuiltYet and ignore the numbers they
 * are given.
 */
#include "Classes/data/CSecretShopInfo.h"

#include "Classes/common/Later.h"

void CSecretShopInfo::init() { notBuiltYet(); }
void CSecretShopInfo::addSecretItem(int, int, int) { notBuiltYet(); }
void CSecretShopInfo::setSecretItemInfo() { notBuiltYet(); }
void CSecretShopInfo::updateSecretItem(int, int, int) { notBuiltYet(); }
