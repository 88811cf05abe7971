/*
 * Routes the creation of three office views, the attack action and the handlers of the SearchAgain
 * and Attack buttons to notBuiltYet, which also supplies the return value where a view is
 * expected.
 */
#include "Classes/common/Later.h"
#include "Classes/office/OfficeScreen.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/plunder/BattleStart.h"

RefPtr<OfficeScreen> Office::makeAttackReadyView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makePvpRankingView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeTimeCreviceView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
void Office::ActionGoAttack() { notBuiltYet(); }

Office::ButtonTable Office::plunderButtons() {
    static constexpr ButtonAction actions[] = {
        {OfficeButton::SearchAgain, [](Node*) { notBuiltYet(); }},
        {OfficeButton::Attack, [](Node*) { notBuiltYet(); }},
    };
    return actions;
}
