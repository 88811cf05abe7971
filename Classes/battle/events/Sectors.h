#pragma once

#include "Classes/battle/BattlePart.h"

/// The march from one sector of a stage, or of the time crevice, to the next.
class Sectors : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// In a stage, `waveSetNo` is the new sector's already.
    void doNextSector();

private:
    void doLoadSector();
    void doLoadTimeAttackSector();
    void clearField();
    void resume(float heroPost);
};
