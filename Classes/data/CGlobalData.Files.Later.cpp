/*
 * Saves and loads through calls of notBuiltYet. Saving is const and loading is not.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::SaveCache() const { notBuiltYet(); }
void CGlobalData::loadTutorialDat() { notBuiltYet(); }
void CGlobalData::saveDecoObject() const { notBuiltYet(); }
int CGlobalData::loadDecoObject() { return notBuiltYet<int>(); }
