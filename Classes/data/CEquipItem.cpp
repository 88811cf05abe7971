/*
 * Stores an item's id, grade and level just as given, without checking their range.
 */
#include "Classes/data/CEquipItem.h"

void CEquipItem::initData(int item, int itemGrade, int itemLevel) {
    itemId = item;
    grade = itemGrade;
    level = itemLevel;
}
