#pragma once

#include "Classes/village/VillageStatus.h"

/// What the back key closes next. A screen or pop-up pushes its code when it opens.
enum class BackCode : int {
    None = 0,
    NeedToBuy = 1,
    Confirmation = 59,
    Reward = 68,
};

/// Knows what is open, so that the back key closes it from the top.
class BackManager {
public:
    static BackManager* getShared();

    /// Forgets everything that is open.
    void initVal();
    void pushSubSeq(BackCode code);
    /// Takes the code on top away; nothing happens when there is none.
    void deleteSubSeq();

    /// The screen that covers the village without a code of its own.
    VillageStatus level = VillageStatus::Nothing;
    /// The connection is lost for good: no busy indicator opens, and hardly a request leaves, until the player starts
    /// anew.
    bool aborted = false;
};
