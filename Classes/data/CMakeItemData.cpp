/*
 * Empties a slot: it keeps the given number and clears time and count.
 */
#include "Classes/data/CMakeItemData.h"

void CMakeItemData::init(int number) {
    slot = number;
    startTime = {};
    count = 0;
}
