#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

CBattleUnit::CBattleUnit() : scene(CGlobalData::getInstance()->battleScene) {}
CBattleUnit::~CBattleUnit() = default;

_META_INFO* CBattleUnit::stats() const { return scene->statsOf(side, deckIndex); }

void CBattleUnit::setPosition(Vec2 position) {
    Sprite::setPosition(position);
    if (listIndex_ != UnitList::nowhere) scene->units.moved(listIndex_, position);
}
