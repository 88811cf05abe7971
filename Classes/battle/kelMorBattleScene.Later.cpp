/*
 * Answers the pause button with nothing more than a call to notBuiltYet().
 */
#include "Classes/battle/kelMorBattleScene.h"

#include "Classes/common/Later.h"

void kelMorBattleScene::PauseButtonCB(Node*) { notBuiltYet(); }
