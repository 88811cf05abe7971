/*
 * Answers the requests for the exploration, defence formation and summon order views, and the five
 * defence buttons, with notBuiltYet(). Defence.cpp defines makeDefenceFormationView() and
 * defenceButtons() too, so only one of the two can be linked into a program.
 */
#include "Classes/common/Later.h"
#include "Classes/office/OfficeScreen.h"
#include "Classes/office/OfficeTables.h"

RefPtr<OfficeScreen> Office::makeExplorationView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeDefenceFormationView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeSummonOrderView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }

Office::ButtonTable Office::defenceButtons() {
    static constexpr ButtonAction actions[] = {
        {OfficeButton::DefenceFormation, [](Node*) { notBuiltYet(); }},
        {OfficeButton::SummonOrder, [](Node*) { notBuiltYet(); }},
        {OfficeButton::SaveDefence, [](Node*) { notBuiltYet(); }},
        {OfficeButton::ChooseDefenceHero, [](Node*) { notBuiltYet(); }},
        {OfficeButton::MockBattle, [](Node*) { notBuiltYet(); }},
    };
    return actions;
}
