/*
 * Start data and tutorial steps as bare calls of notBuiltYet; tutorialInfo, which showNoticePopup
 * reads, isn't changed here.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::initStartData() { notBuiltYet(); }
void CGlobalData::initStartTutData() { notBuiltYet(); }
void CGlobalData::checkTutorialStep() { notBuiltYet(); }
void CGlobalData::SetTutorialArmy(int, int, int) { notBuiltYet(); }
void CGlobalData::SetTutorialAction() { notBuiltYet(); }
void CGlobalData::debug_AddBattleLog(int) { notBuiltYet(); }
