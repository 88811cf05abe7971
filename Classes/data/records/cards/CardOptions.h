#pragma once

#include <cstdint>

/// One of up to six attributes of an army card. Type 0 is none.
struct _stArmyOption {
    int optionType = 0;
    int slotIndex = 0;  // 0 to 5
    int optionValue = 0;
};

/// One of up to three attributes of an equipment item. Type 0 is none.
struct _stItem_option {
    int optionType = 0;
    int index = 0;  // 0 to 2
    int maxValue = 0;
    int minValue = 0;  // its present value
};

/// What a card wears in a slot, as the server says it. Key 0 or less is nothing.
struct _stEquipmentItemInfo {
    int slot = 0;  // 1 weapon, 2 armour, 3 and 4 accessories
    int64_t itemKey = 0;
};
