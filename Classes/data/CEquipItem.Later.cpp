/*
 * Here initData only calls notBuiltYet. CEquipItem.cpp defines it too, so only one of them can be
 * linked.
 */
#include "Classes/data/CEquipItem.h"

#include "Classes/common/Later.h"

void CEquipItem::initData(int, int, int) { notBuiltYet(); }
