/*
 * Gives the hero and summon formations their method bodies, which call notBuiltYet. No sequence is
 * changed here, and the two queries return whatever notBuiltYet yields for their type.
 */
#include "Classes/data/FormationRecords.h"

#include "Classes/common/Later.h"

void CHeroFormationInfo::resetFormationInfo() { notBuiltYet(); }
void CArmyFormationInfo::releaseSummonSequence(int) { notBuiltYet(); }
void CArmyFormationInfo::resortSummonSequence() { notBuiltYet(); }
void CArmyFormationInfo::applyRandomSummonSequence() { notBuiltYet(); }
int CArmyFormationInfo::findSummonSequenceIndex() const { return notBuiltYet<int>(); }
bool CArmyFormationInfo::isReadySummonSequence(int) const { return notBuiltYet<bool>(); }
