#pragma once

#include "Classes/common/sound/SoundUse.h"

/// Pieces of music.
enum class Music : int {
    Prologue = 1,
    Opening = 2,
    PreviewBattle1 = 3,
    PreviewBattle2 = 4,
    Talk = 5,
    Title = 6,
    Credits = 7,
    VillageAge1 = 8,
    VillageAge2 = 9,
    VillageAge3 = 10,
    VillageAge4 = 11,
    AgeUp = 12,
    CivilChoice = 13,
    Destroyed = 14,
    Battle = 15,
    Boss = 16,
    GateBroken = 17,
    Victory = 18,
    Defeat = 19,
    CreviceBattle = 20,
    PlunderBattle = 21,
    SiegeBattle = 22,
};

/// Sound effects that many screens share. There are 223, and a screen may name others by their number alone.
namespace Effect {
enum : int { Button = 1, Close = 2, Select = 3, Refused = 4, MultiSale = 7, Toast = 43 };
}
