#pragma once

#include "Classes/battle/BattleTypes.h"

class ScriptPlayer;

/// Fights the battle that is on the screen, or about to be, until its result is shown. He does it with his fingers and
/// without any plan: he plays his cards in turn, calls his hero, walks him to the front, uses every skill that is
/// ready, and reads what is said to him. What he can't win, a stage asks too much for.
BattleOutcome fightPlainly(ScriptPlayer& script);
