/*
 * Answers questions about acting counts, and changes them, through calls of notBuiltYet alone. The
 * getters have to name their result type in the call, since it can't be deduced from a call
 * without arguments. No count or time of CGlobalData is read or written here.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

int CGlobalData::getValidActingCount(int) const { return notBuiltYet<int>(); }
int CGlobalData::getActingProgressCount(int) const { return notBuiltYet<int>(); }
int CGlobalData::getActingProgressMaxCount(int) const { return notBuiltYet<int>(); }
double CGlobalData::getUseActingElapsedTime(int) const { return notBuiltYet<double>(); }
bool CGlobalData::useCurrentHeroActingCount(int) { return notBuiltYet<bool>(); }
void CGlobalData::addCurrentHeroActingCount(int) { notBuiltYet(); }
void CGlobalData::setCurrentHeroActingCountWrapper(int) { notBuiltYet(); }
void CGlobalData::setCurrentHeroActingCount(int) { notBuiltYet(); }
// The same four questions as at the top, asked about attacks; these take no argument.
int CGlobalData::getValidAttackActCount() const { return notBuiltYet<int>(); }
int CGlobalData::getAttackActProgressCount() const { return notBuiltYet<int>(); }
int CGlobalData::getAttackActProgressMaxCount() const { return notBuiltYet<int>(); }
double CGlobalData::getUseAttackActElapsedTime() const { return notBuiltYet<double>(); }
void CGlobalData::updateActing() { notBuiltYet(); }
void CGlobalData::updateCurrentHero(int) { notBuiltYet(); }
void CGlobalData::stopAction() { notBuiltYet(); }
