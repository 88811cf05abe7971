#pragma once

#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/net/ServerReply.h"
#include "Classes/net/replies/CrestInfo.h"
#include "Classes/net/wire/Command.h"

#include <vector>

// Packed replies about the village. Here and in the neighbouring headers, gold, cash and medals are the player's new
// totals unless their name says otherwise, and `read` changes nothing but the struct.

/// A ground tile or a decoration.
struct CTileInfo {
    OBJECT_INFO object;
    void read(ByteReader& reader);
};

struct TileListReply : ListReply {
    static constexpr Command commands[] = {Command::GetTile};
    std::vector<CTileInfo> tiles;
    void read(ByteReader& reader);
};

struct UpgradeReply {
    static constexpr Command commands[] = {Command::EnchantObject};
    int64_t gold = 0;
    void read(ByteReader& reader);
};

struct CompletionReply {
    static constexpr Command commands[] = {Command::CompleteEnchantObject};
    int64_t gold = 0;
    int64_t cash = 0;
    void read(ByteReader& reader);
};

struct ProductionReply {
    static constexpr Command commands[] = {Command::ProductionComplete};
    int amount = 0;  // of gold or food, as the building makes it
    int64_t gold = 0;
    _GAME_TIME startTime;  // of the next production
    void read(ByteReader& reader);
};

struct RitualReply {
    static constexpr Command commands[] = {Command::CompleteMisteryRitual};
    int exp = 0;  // the total, which the building's handler books
    int64_t gold = 0;
    int64_t cash = 0;
    CCrestInfo gained;
    void read(ByteReader& reader);
};

/// When a villager carries a box.
struct TreasureBoxTimeReply {
    static constexpr Command commands[] = {Command::GetTreasureBoxInfo};
    _GAME_TIME start;
    _GAME_TIME end;
    void read(ByteReader& reader);
};

struct TreasureBoxReply {
    static constexpr Command commands[] = {Command::OpenTreasureBox};
    RefPtr<CPostData> gift;
    TreasureBoxTimeReply next;
    void read(ByteReader& reader);
};
