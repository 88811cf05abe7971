#include "Classes/battle/BattlePart.h"

#include "Classes/battle/kelMorBattleScene.h"

BattlePart::BattlePart(kelMorBattleScene* owner) : scene(owner) {}
