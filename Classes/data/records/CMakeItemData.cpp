/*
 * Resets a slot's record, keeping nothing but the number it is given.
 */
#include "Classes/data/records/CMakeItemData.h"

void CMakeItemData::init(int number) {
    slot = number;
    startTime = {};
    count = 0;
}
