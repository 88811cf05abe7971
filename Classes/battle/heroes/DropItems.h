#pragma once

#include "Classes/battle/BattlePart.h"

/// Potions that lie on the field until the player's hero comes near.
class DropItems : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// Every played frame.
    void doCollisionItem();
};
