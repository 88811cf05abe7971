#pragma once

#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/net/replies/CrestInfo.h"

#include <vector>

// Packed replies about the village. Here and in the neighbouring headers, gold, cash and medals are the player's new
// totals unless their name says otherwise, and `read` changes nothing but the struct.

/// A ground tile or a decoration.
struct CTileInfo {
    OBJECT_INFO object;
    void read(ByteReader& reader);
};

/// "GetTile"
struct TileListReply {
    std::vector<CTileInfo> tiles;
    void read(ByteReader& reader);
};

/// "EnchantObject"
struct UpgradeReply {
    int64_t gold = 0;
    void read(ByteReader& reader);
};

/// "CompleteEnchantObject"
struct CompletionReply {
    int64_t gold = 0;
    int64_t cash = 0;
    void read(ByteReader& reader);
};

/// "ProductionComplete"
struct ProductionReply {
    int amount = 0;  // of gold or food, as the building makes it
    int64_t gold = 0;
    _GAME_TIME startTime;  // of the next production
    void read(ByteReader& reader);
};

/// "CompleteMisteryRitual"
struct RitualReply {
    int exp = 0;  // the total, which the building's handler books
    int64_t gold = 0;
    int64_t cash = 0;
    CCrestInfo gained;
    void read(ByteReader& reader);
};

/// "GetTreasureBoxInfo": when a villager carries a box.
struct TreasureBoxTimeReply {
    _GAME_TIME start;
    _GAME_TIME end;
    void read(ByteReader& reader);
};

/// "OpenTreasureBox"
struct TreasureBoxReply {
    RefPtr<CPostData> gift;
    TreasureBoxTimeReply next;
    void read(ByteReader& reader);
};
