/*
 * Each hero or wall operation and screen maker here does nothing but call notBuiltYet(); the two
 * makers also return its answer as their screen.
 */
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/common/Later.h"
#include "Classes/office/OfficeScreen.h"
#include "Classes/office/OfficeTables.h"

void Office::openViewHeroUpgrade(int, bool) { notBuiltYet(); }
void Office::setHeroUpgrade(Node*) { notBuiltYet(); }
void Office::openViewWallUpgrade() { notBuiltYet(); }
void Office::setWallUpgrade() { notBuiltYet(); }
RefPtr<OfficeScreen> Office::makeHeroPurchaseView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeCastleGateView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
