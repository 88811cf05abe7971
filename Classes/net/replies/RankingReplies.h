#pragma once

#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/net/ServerReply.h"
#include "Classes/net/wire/Command.h"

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

struct CNetRetGetRangeRankList : ListReply {
    static constexpr Command commands[] = {Command::GetRangeRankList};
    std::vector<RefPtr<CPVPRankingData>> rows;  // also those without a rank
    void read(ByteReader& reader);
};

struct CNetRetMyRank {
    static constexpr Command commands[] = {Command::MyPvpRank};
    int rank = 0;
    void read(ByteReader& reader);
};

struct CNetRetGetRankReward {
    static constexpr Command commands[] = {Command::GetRankReward};
    Standing standing;                  // its score is the headline of the result
    std::array<int, 4> recordValues{};  // the first two add up to the battles that he took part in
    int64_t cash = 0;
    int medalKind = 0;
    int medals = 0;
    void read(ByteReader& reader);
};

struct CNetRetGetCrackOfTimeRankingList : ListReply {
    static constexpr Command commands[] = {Command::GetCrackOfTimeRankingList};
    std::vector<RefPtr<CCreviceRankingData>> rows;
    void read(ByteReader& reader);
};

struct CNetRetGetMyCrackOfTimeRanking {
    static constexpr Command commands[] = {Command::GetMyCrackOfTimeRanking};
    Standing standing;
    void read(ByteReader& reader);
};

struct CNetRetGetCrackOfTimeRankReward {
    static constexpr Command commands[] = {Command::GetCrackOfTimeRankReward};
    Standing standing;
    int medalKind = 0;
    int medals = 0;
    void read(ByteReader& reader);
};

struct CreviceArmiesReply {
    static constexpr Command commands[] = {Command::GetCrackOfTimeRankingArmyInfo};
    std::vector<LoggedArmy> armies;  // ten places; an id below 1 is an empty one
    void read(ByteReader& reader);
};
