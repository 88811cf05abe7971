/*
 * Holds the structs that records about equipment, crests and essences are unpacked into.
 * `commands` lists the requests that share a layout and `read` fills the fields. Several replies
 * serve more than one request and keep no note of which it was, so that has to come from the
 * command of the ServerReply. Gold and cash are 64-bit here.
 */
#pragma once

#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/net/ServerReply.h"
#include "Classes/net/replies/CrestInfo.h"
#include "Classes/net/wire/Command.h"

#include <array>
#include <vector>

// Packed replies about equipment, crests and essences.

struct ItemListReply : ListReply {
    // Three requests share this layout, and the struct doesn't tell whose items it holds.
    static constexpr Command commands[] = {Command::GetItemList1, Command::GetItemList2, Command::GetItemList3};
    std::vector<RefPtr<CEquipItem>> items;
    void read(ByteReader& reader);
};

struct ItemUpgradeReply {
    // Both ways of raising an item answer with its level and the gold, so one struct does for
    // them.
    static constexpr Command commands[] = {Command::EnchantItem, Command::ItemTranscendence};
    int level = 0;
    int64_t gold = 0;
    void read(ByteReader& reader);
};

struct ComposedItemReply {
    static constexpr Command commands[] = {Command::ComposeItem};
    int64_t gold = 0;
    RefPtr<CEquipItem> item;
    void read(ByteReader& reader);
};

struct ItemOptionReply {
    static constexpr Command commands[] = {Command::ChangeItemOption};
    _stItem_option option;  // its index is 0 to 2
    void read(ByteReader& reader);
};

struct UnequipReply {
    static constexpr Command commands[] = {Command::ReleaseArmyItem};
    int64_t cash = 0;
    void read(ByteReader& reader);
};

struct ItemInventoryReply {
    static constexpr Command commands[] = {Command::ExpansionItemInvenSlot};
    int64_t cash = 0;
    int slots = 0;  // of the kind, in all
    void read(ByteReader& reader);
};

/// As `MarkBits` takes them.
struct ItemCollectionReply {
    static constexpr Command commands[] = {Command::ReqItemCollection};
    // Its size is the number of bytes taken from the record, as no count comes with them.
    std::array<uint8_t, 76> owned{};
    void read(ByteReader& reader);
};

struct CrestListReply : ListReply {
    static constexpr Command commands[] = {Command::GetCrestInfoList};
    std::vector<CCrestInfo> totals;
    void read(ByteReader& reader);
};

struct DisassemblyReply {
    static constexpr Command commands[] = {Command::Disassemble};
    std::vector<CCrestInfo> gains;  // ten at most
    void read(ByteReader& reader);
};

struct ComposedCrestReply {
    static constexpr Command commands[] = {Command::CrestCompose};
    int64_t gold = 0;
    void read(ByteReader& reader);
};

struct CrestExchangeReply {
    static constexpr Command commands[] = {Command::ExchangeCrest, Command::DisassembleCrest};
    // Two entries here, but two or four in the derived EssenceExchangeReply, so go by the size and
    // not by a fixed number.
    std::vector<CCrestInfo> totals;  // of what was given, then of what was received
    int64_t gold = 0;
    void read(ByteReader& reader);
};

// Takes over the fields but not the layout: its gold lies between the first total and the rest.
// `read` isn't virtual, so it must be called on this type; through a CrestExchangeReply reference
// the bytes would be read in the wrong order.
struct EssenceExchangeReply : CrestExchangeReply {
    static constexpr Command commands[] = {Command::DisassembleEssence};
    void read(ByteReader& reader);
};
