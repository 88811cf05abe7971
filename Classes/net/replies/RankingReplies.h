#pragma once

#include "Classes/data/records/BattleLogRecords.h"
#include "Classes/data/records/GuildRecords.h"

#include <array>
#include <vector>

// Packed replies about the rankings of plunder and of the time crevice. They change nothing in the game state.

/// Where the player stands.
struct Standing {
    int score = 0;
    int rankedTotal = 0;
    int rank = 0;
    int percentOffset = 0;  // so many at the top are left out of the percentage
    void read(ByteReader& reader);
};

/// "GetRangeRankList"
struct CNetRetGetRangeRankList {
    std::vector<RefPtr<CPVPRankingData>> rows;  // also those without a rank
    void read(ByteReader& reader);
};

/// "MyRank"
struct CNetRetMyRank {
    int rank = 0;
    void read(ByteReader& reader);
};

/// "GetRankReward"
struct CNetRetGetRankReward {
    Standing standing;                  // its score is the headline of the result
    std::array<int, 4> recordValues{};  // the first two add up to the battles that he took part in
    int64_t cash = 0;
    int medalKind = 0;
    int medals = 0;
    void read(ByteReader& reader);
};

/// "GetCrackOfTimeRankingList"
struct CNetRetGetCrackOfTimeRankingList {
    std::vector<RefPtr<CCreviceRankingData>> rows;
    void read(ByteReader& reader);
};

/// "GetMyCrackOfTimeRanking"
struct CNetRetGetMyCrackOfTimeRanking {
    Standing standing;
    void read(ByteReader& reader);
};

/// "GetCrackOfTimeRankReward"
struct CNetRetGetCrackOfTimeRankReward {
    Standing standing;
    int medalKind = 0;
    int medals = 0;
    void read(ByteReader& reader);
};

/// "GetCrackOfTimeRankingArmyInfo"
struct CreviceArmiesReply {
    std::vector<LoggedArmy> armies;  // ten places; an id below 1 is an empty one
    void read(ByteReader& reader);
};
