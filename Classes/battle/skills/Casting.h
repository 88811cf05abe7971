#pragma once

#include "Classes/battle/units/CBattleUnit.h"
#include "engine/scene/Actions.h"

#include <functional>

/// A step of a skill, so many seconds from now. It doesn't happen when the caster is interrupted before.
template <class Step>
void afterWindUp(CBattleUnit& caster, float seconds, Step step) {
    callAfter(seconds, &caster, [&caster, step] { std::invoke(step, caster); });
}
