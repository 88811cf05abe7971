/*
 * Gives initData and updateHeroData bodies that just call notBuiltYet.
 */
#include "Classes/data/CHeroData.h"

#include "Classes/common/Later.h"

void CHeroData::initData(int, int) { notBuiltYet(); }
void CHeroData::updateHeroData() { notBuiltYet(); }
