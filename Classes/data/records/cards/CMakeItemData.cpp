/*
 * Makes a workshop slot idle, with a count of 0 and no start time.
 */
#include "Classes/data/records/cards/CMakeItemData.h"

void CMakeItemData::init(int number) {
    slot = number;
    startTime = {};
    count = 0;
}
