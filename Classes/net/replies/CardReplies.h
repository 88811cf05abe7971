/*
 * Holds the structs that records about heroes and army cards are unpacked into. `commands` ties
 * each struct to the request it answers, and `read` fills it in the order of the record. The
 * fields are mostly wider than their bytes in the record, so the defaults and the range of a value
 * have to be looked up in `read`. Cards are held by RefPtr, while crests are plain values.
 */
#pragma once

#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/net/ServerReply.h"
#include "Classes/net/replies/CrestInfo.h"
#include "Classes/net/wire/Command.h"

#include <array>
#include <vector>

// Packed replies about heroes and army cards. A card with a negative army id stands for none.

struct HeroListReply : ListReply {
    static constexpr Command commands[] = {Command::GetHero};
    std::vector<RefPtr<CHeroData>> heroes;
    void read(ByteReader& reader);
};

struct HeroLevelUpReply {
    static constexpr Command commands[] = {Command::HeroLevelUp};
    // One byte in the record, so 0 to 255; the level of an army card below comes as four bytes.
    int level = 0;
    CCrestInfo crestsLeft;
    int64_t gold = 0;
    void read(ByteReader& reader);
};

struct ArmyListReply : ListReply {
    static constexpr Command commands[] = {Command::GetArmyCard};
    std::vector<RefPtr<CArmyData>> armies;
    void read(ByteReader& reader);
};

struct ArmyLevelUpReply {
    static constexpr Command commands[] = {Command::ArmyLevelUp};
    int level = 0;
    int exp = 0;
    void read(ByteReader& reader);
};

struct CNetRetArmyGradeUp {
    static constexpr Command commands[] = {Command::ArmyGradeUp};
    int64_t gold = 0;
    int64_t cash = 0;
    // Both entries are filled by each read, as the record has room for exactly two cards and no
    // count.
    std::array<RefPtr<CArmyData>, 2> results;
    CCrestInfo crestsLeft;
    void read(ByteReader& reader);
};

/// A grade-up whose result the player has not chosen yet.
struct CNetRetGetArmyGradeUpRetryInfo {
    static constexpr Command commands[] = {Command::GetArmyGradeUpRetryInfo};
    // Only what is needed to show a result: 36 bytes are read for it, and 30 of them are skipped.
    // The full card comes with GradeUpChoiceReply, once one is kept.
    struct Preview {
        int armyId = 0;
        int grade = 0;
        // True only when the byte is exactly 1; any other value, 2 for example, reads as unmarked.
        bool isMarked = false;  // with both marked, the player must choose one
    };
    // Read as a signed byte, which is what lets 0xFF arrive as -1.
    int soldierType = -1;  // as he chose them; -1 for any
    int civil = -1;
    std::array<Preview, 2> previews;
    void read(ByteReader& reader);
};

struct GradeUpRetryReply {
    static constexpr Command commands[] = {Command::ArmyGradeUpRetry};
    int64_t cash = 0;
    void read(ByteReader& reader);
};

struct GradeUpChoiceReply {
    static constexpr Command commands[] = {Command::ChooseArmyGradeUpRetryInfo};
    RefPtr<CArmyData> kept;
    void read(ByteReader& reader);
};

struct TitleReply {
    static constexpr Command commands[] = {Command::ArmyAwardOfTitle};
    int64_t armyKey = 0;
    int64_t gold = 0;
    void read(ByteReader& reader);
};

struct ArmyInventoryReply {
    static constexpr Command commands[] = {Command::ExpansionArmyInvenSlot};
    int64_t cash = 0;
    // Comes as one unsigned byte, so it can't exceed 255.
    int slots = 0;  // in all
    void read(ByteReader& reader);
};

/// As `MarkBits` takes them.
struct ArmyCollectionReply {
    // One of the spareRecords in Dispatch.cpp, so an account can be played without it.
    static constexpr Command commands[] = {Command::ReqArmyCollection};
    // The size is part of the record's layout: changing it also moves the start of `rewarded`.
    std::array<uint8_t, 101> owned{};
    std::array<uint8_t, 21> rewarded{};
    void read(ByteReader& reader);
};
