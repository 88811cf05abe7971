#pragma once

#include "Classes/battle/BattlePart.h"

/// Battles that are shown to a new player: the two sections of the prologue, and the tutorial's show time.
class BattlePreview : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// The tutorial's steps at which the sections run.
    static constexpr int firstSection = 2;
    static constexpr int secondSection = 3;
    /// One frame of each.
    void doPreView();
    void doPreViewSection2();
    void doPreViewSkip();

    void readyShowTime();
    void setShowTimeData();
    /// The battle is being released: the player gets his own team back, if a show time has taken it.
    void endShowTime();
};
