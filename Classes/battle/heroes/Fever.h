#pragma once

#include "Classes/battle/BattlePart.h"
#include "engine/base/Geometry.h"

/// The points that the player's hero gathers for his special skill.
class Fever : public BattlePart {
public:
    using BattlePart::BattlePart;

    int points = 0;
    int maximum = 60;
    bool isFull() const { return points >= maximum; }

    void doActionFeverPoint(int more);
    /// A ghost flies from a place of the field to the fever's button, and brings a point.
    void doActionGhost(Vec2 place);

    /// Starts the cut-in, if the hero can begin a skill.
    void feverButtonCB();
    /// After the cut-in.
    void doStartFever();
};
