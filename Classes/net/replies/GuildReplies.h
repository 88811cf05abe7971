#pragma once

#include "Classes/data/records/CArmyData.h"
#include "Classes/data/records/CMatchData.h"
#include "Classes/data/records/GuildRecords.h"

#include <vector>

// Packed replies about guilds, their mercenaries and their war.

/// "GetAllianceRanking"
struct GuildRankingReply {
    std::vector<RefPtr<CGuildData>> guilds;
    void read(ByteReader& reader);
};

/// "GetMyAllianceArmyInfo"
struct LentArmiesReply {
    std::vector<RefPtr<CArmyRegisterData>> armies;
    void read(ByteReader& reader);
};

/// "UnRegisterAllianceArmy"
struct WithdrawnArmyReply {
    int guildCoins = 0;
    void read(ByteReader& reader);
};

/// "GetOtherAllianceArmyInfoList"
struct MercenaryListReply {
    std::vector<RefPtr<CGuildArmyData>> mercenaries;
    void read(ByteReader& reader);
};

/// "GetUseAllianceArmyInfo": the hired card as it is now, and what it wears.
struct CNetRetGetUseAllianceArmyInfo {
    int64_t ownerId = 0;
    int slot = 0;
    RefPtr<CArmyData> army;
    std::vector<_stItemDat> items;
    void read(ByteReader& reader);
};

/// "StartAllianceSiege"
struct GuildWarStartReply {
    int64_t cash = 0;
    int siegePoint = 0;  // free fights left
    int siegePlayCount = 0;
    void read(ByteReader& reader);
};

/// "GetAllianceSiegeReward"
struct GuildWarRewardReply {
    struct Place {
        bool isPercent = false;  // or a rank
        int64_t value = 0;
    };
    int stageNumber = 0;
    Place player;
    Place guild;
    void read(ByteReader& reader);
};
