#pragma once

#include "Classes/battle/BattlePart.h"

/// The points that the player's hero gathers for his special skill.
class Fever : public BattlePart {
public:
    using BattlePart::BattlePart;

    int points = 0;
    int maximum = 60;

    void doActionFeverPoint(int more);
    void doStartFever();
};
