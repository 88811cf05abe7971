/*
 * Experience and levels as bare calls of notBuiltYet; neither the points nor the level of
 * CGlobalData change here.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"
#include "Classes/data/AccountRecords.h"

float CGlobalData::getExpPercent() const { return notBuiltYet<float>(); }
void CGlobalData::SetNextExp(int) { notBuiltYet(); }
void CGlobalData::AddExpPoint(int) { notBuiltYet(); }
void CGlobalData::SetLevelUp(int) { notBuiltYet(); }
// Returns a RefPtr, where the card and guild lookups return plain pointers.
RefPtr<CActiveObject> CGlobalData::GetActiveData(int) const { return notBuiltYet<RefPtr<CActiveObject>>(); }
