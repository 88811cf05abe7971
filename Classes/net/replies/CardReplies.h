#pragma once

#include "Classes/data/records/CArmyData.h"
#include "Classes/data/records/CHeroData.h"
#include "Classes/net/replies/CrestInfo.h"

#include <array>
#include <vector>

// Packed replies about heroes and army cards. A card with a negative army id stands for none.

/// "GetHero"
struct HeroListReply {
    std::vector<RefPtr<CHeroData>> heroes;
    void read(ByteReader& reader);
};

/// "HeroLevelUp"
struct HeroLevelUpReply {
    int level = 0;
    CCrestInfo crestsLeft;
    int64_t gold = 0;
    void read(ByteReader& reader);
};

/// "GetArmyCard"
struct ArmyListReply {
    std::vector<RefPtr<CArmyData>> armies;
    void read(ByteReader& reader);
};

/// "ArmyLevelUp"
struct ArmyLevelUpReply {
    int level = 0;
    int exp = 0;
    void read(ByteReader& reader);
};

/// "ArmyGradeUp"
struct CNetRetArmyGradeUp {
    int64_t gold = 0;
    int64_t cash = 0;
    std::array<RefPtr<CArmyData>, 2> results;
    CCrestInfo crestsLeft;
    void read(ByteReader& reader);
};

/// "GetArmyGradeUpRetryInfo": a grade-up whose result the player has not chosen yet.
struct CNetRetGetArmyGradeUpRetryInfo {
    struct Preview {
        int armyId = 0;
        int grade = 0;
        bool isMarked = false;  // with both marked, the player has no choice left
    };
    int soldierType = -1;  // as he chose them; -1 for any
    int civil = -1;
    std::array<Preview, 2> previews;
    void read(ByteReader& reader);
};

/// "ArmyGradeUpRetry"
struct GradeUpRetryReply {
    int64_t cash = 0;
    void read(ByteReader& reader);
};

/// "ChooseArmyGradeUpRetryInfo"
struct GradeUpChoiceReply {
    RefPtr<CArmyData> kept;
    void read(ByteReader& reader);
};

/// "ArmyAwardOfTitle"
struct TitleReply {
    int64_t armyKey = 0;
    int64_t gold = 0;
    void read(ByteReader& reader);
};

/// "ExpansionArmyInvenSlot"
struct ArmyInventoryReply {
    int64_t cash = 0;
    int slots = 0;  // in all
    void read(ByteReader& reader);
};

/// "ReqArmyCollection": as `MarkBits` takes them.
struct ArmyCollectionReply {
    std::array<uint8_t, 101> owned{};
    std::array<uint8_t, 21> rewarded{};
    void read(ByteReader& reader);
};
