#pragma once

#include "Classes/battle/BattlePart.h"

/// All that follows a battle's last moment: the report to the server, the result, and the way out or into a retry.
class BattleEnding : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// Reports the scene's `battleOutcome`. The frame function rests until the result needs it.
    void drawBattleResult();
    /// One frame of the wait before the result's buttons.
    void drawDrawPoint();

    /// Asks, during a battle, whether the automatic hunting shall end.
    void changeAutoHuntingCB();
};
