#pragma once

#include "engine/base/Ref.h"

class kelMorBattleScene;

/// A piece of one battle with a state of its own. The scene makes all of them anew for each battle, also for a retry,
/// so none needs a reset; and callbacks that are bound to one end with its battle.
class BattlePart : public Ref {
public:
    explicit BattlePart(kelMorBattleScene* owner);

protected:
    const WeakPtr<kelMorBattleScene> scene;
};
