#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

/// One of the workshop's slots for making resource items.
class CMakeItemData : public Record {
public:
    void init(int number);

    int slot = 0;  // 1 to 4
    _GAME_TIME startTime;
    int count = 0;  // 0 while nothing is being made
};
