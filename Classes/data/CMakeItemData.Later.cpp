/*
 * Gives init a body that ignores its number and calls notBuiltYet.
 */
#include "Classes/data/CMakeItemData.h"

#include "Classes/common/Later.h"

void CMakeItemData::init(int) { notBuiltYet(); }
