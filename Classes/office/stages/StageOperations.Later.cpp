/*
 * Answers a set of stage operations, and the presses of five buttons, with notBuiltYet alone.
 * StageButtons.cpp, StageLaunch.cpp and StageMapView.cpp define functions with the same
 * signatures, so one program can't link this set together with theirs.
 */
#include "Classes/office/stages/StageOperations.h"
#include "Classes/common/Later.h"
#include "Classes/office/OfficeScreen.h"
#include "Classes/office/OfficeTables.h"

void Office::closeStageMap(bool) { notBuiltYet(); }
void Office::closeStagePop() { notBuiltYet(); }
bool Office::canStartStage(StageKind) { return notBuiltYet<bool>(); }
void Office::drawGuildRaidStages() { notBuiltYet(); }
RefPtr<OfficeScreen> Office::makeStageMapView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeHuntingView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }

// Has the same five keys as the table in StageButtons.cpp.
Office::ButtonTable Office::stageButtons() {
    static constexpr ButtonAction actions[] = {
        {OfficeButton::Hunting, [](Node*) { notBuiltYet(); }},
        {OfficeButton::StartHunt, [](Node*) { notBuiltYet(); }},
        {OfficeButton::BackToMapFromAttack, [](Node*) { notBuiltYet(); }},
        {OfficeButton::BackToMap, [](Node*) { notBuiltYet(); }},
        {OfficeButton::StartStage, [](Node*) { notBuiltYet(); }},
    };
    return actions;
}
