#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/data/records/Record.h"

#include <vector>

class CSecretItemInfo : public Record {
public:
    int itemId = 0;
    int stock = 0;  // 0 once bought
    int costType = 0;
    bool locked = false;  // its slot must be bought first
    int salePercent = 0;
};

/// What the wandering merchant offers.
class CSecretShopInfo : public Record {
public:
    void init();

    std::vector<RefPtr<CSecretItemInfo>> items;  // by slot
    _GAME_TIME refreshTime;                      // of the next free refresh
    _GAME_TIME refreshCountInitTime;
    int refreshCount = 0;   // refreshes bought, which raise the price
    int slotOpenCount = 0;  // slots bought

    void addSecretItem(int itemId, int stock, int salePercent);
    /// Call it after the items or the number of slots have changed.
    void setSecretItemInfo();
    /// Nothing happens when the slot, from 1, holds another item.
    void updateSecretItem(int slot, int itemId, int stock);
};
