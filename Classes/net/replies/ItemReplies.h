#pragma once

#include "Classes/data/records/CEquipItem.h"
#include "Classes/net/replies/CrestInfo.h"

#include <array>
#include <vector>

// Packed replies about equipment, crests and essences.

/// "GetItemList"
struct ItemListReply {
    std::vector<RefPtr<CEquipItem>> items;
    void read(ByteReader& reader);
};

/// "EnchantItem" and "ItemTranscendence"
struct ItemUpgradeReply {
    int level = 0;
    int64_t gold = 0;
    void read(ByteReader& reader);
};

/// "ComposeItem"
struct ComposedItemReply {
    int64_t gold = 0;
    RefPtr<CEquipItem> item;
    void read(ByteReader& reader);
};

/// "ChangeItemOption"
struct ItemOptionReply {
    _stItem_option option;  // its index is 0 to 2
    void read(ByteReader& reader);
};

/// "ReleaseArmyItem"
struct UnequipReply {
    int64_t cash = 0;
    void read(ByteReader& reader);
};

/// "ExpansionItemInvenSlot"
struct ItemInventoryReply {
    int64_t cash = 0;
    int slots = 0;  // of the kind, in all
    void read(ByteReader& reader);
};

/// "ReqItemCollection": as `MarkBits` takes them.
struct ItemCollectionReply {
    std::array<uint8_t, 76> owned{};
    void read(ByteReader& reader);
};

/// "GetCrestInfoList"
struct CrestListReply {
    std::vector<CCrestInfo> totals;
    void read(ByteReader& reader);
};

/// "Disassemble"
struct DisassemblyReply {
    std::vector<CCrestInfo> gains;  // ten at most
    void read(ByteReader& reader);
};

/// "CrestCompose"
struct ComposedCrestReply {
    int64_t gold = 0;
    void read(ByteReader& reader);
};

/// "ExchangeCrest" and "DisassembleCrest"
struct CrestExchangeReply {
    std::vector<CCrestInfo> totals;  // of what was given, then of what was received
    int64_t gold = 0;
    void read(ByteReader& reader);
};

/// "DisassembleEssence"
struct EssenceExchangeReply : CrestExchangeReply {
    void read(ByteReader& reader);
};
