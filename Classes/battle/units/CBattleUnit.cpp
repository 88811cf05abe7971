/*
 * Ties a unit to the running battle and keeps the scene's list of positions in step with it.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/UnitGauge.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/skeleton/Skeleton.h"

CBattleUnit::CBattleUnit() : scene(game().battleScene) {}
CBattleUnit::~CBattleUnit() = default;

_META_INFO* CBattleUnit::stats() const { return scene->statsOf(side, deckIndex); }

void CBattleUnit::setPosition(Vec2 position) {
    Sprite::setPosition(position);
    // Searches read the list's copy, which would go stale without this.
    if (listIndex_ != UnitList::nowhere) scene->units.moved(listIndex_, position);
}

void CBattleUnit::promise(std::string_view key, float seconds, Callback<void(float)> job) {
    unschedule(key);
    scheduleOnce(key, seconds, std::move(job));
}

float CBattleUnit::gainAt(float x, double lossPerPoint) const {
    // Counts the points beyond either screen edge: 100 outside at 0.005 gives 0.5, and never less
    // than 0.05.
    float onScreen = x + scene->fieldNode()->position().x;
    double outside = std::max({onScreen - Width, -onScreen, 0.0f});
    return std::max(static_cast<float>(1 - outside * lossPerPoint), 0.05f);
}
