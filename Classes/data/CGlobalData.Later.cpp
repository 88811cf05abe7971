/*
 * Sets up first data and image lists through bare calls of notBuiltYet.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::initFirstData() { notBuiltYet(); }
void CGlobalData::loadImageList(Load) { notBuiltYet(); }
void CGlobalData::loadBaseImageList() { notBuiltYet(); }
void CGlobalData::initGlobalData() { notBuiltYet(); }
