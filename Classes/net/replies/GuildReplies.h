/*
 * Holds the structs that guild records are unpacked into, each tied to its request by `commands`
 * and filled by `read`. Lists of guilds, lent armies and mercenaries are kept as RefPtr records in
 * the order they arrive. The other replies carry new totals or single results as plain values.
 */
#pragma once

#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/net/ServerReply.h"
#include "Classes/net/wire/Command.h"

#include <vector>

// Packed replies about guilds, their mercenaries and their war.

struct GuildRankingReply : ListReply {
    static constexpr Command commands[] = {Command::GetAllianceRanking};
    std::vector<RefPtr<CGuildData>> guilds;
    void read(ByteReader& reader);
};

struct LentArmiesReply : ListReply {
    static constexpr Command commands[] = {Command::GetMyAllianceArmyInfo};
    // The order matters while reading: the first army has a list of hires to itself, and those
    // after it are built from one common list.
    std::vector<RefPtr<CArmyRegisterData>> armies;
    void read(ByteReader& reader);
};

struct WithdrawnArmyReply {
    static constexpr Command commands[] = {Command::UnRegisterAllianceArmy};
    int guildCoins = 0;
    void read(ByteReader& reader);
};

struct MercenaryListReply : ListReply {
    static constexpr Command commands[] = {Command::GetOtherAllianceArmyInfoList};
    std::vector<RefPtr<CGuildArmyData>> mercenaries;
    void read(ByteReader& reader);
};

/// The hired card as it is now, and what it wears.
struct CNetRetGetUseAllianceArmyInfo {
    static constexpr Command commands[] = {Command::GetUseAllianceArmyInfo};
    int64_t ownerId = 0;
    int slot = 0;
    RefPtr<CArmyData> army;
    // `read` sets the index of every option to 0, so an index here says nothing about an option's
    // position.
    std::vector<_stItemDat> items;
    void read(ByteReader& reader);
};

struct GuildWarStartReply {
    static constexpr Command commands[] = {Command::StartAllianceSiege};
    int64_t cash = 0;
    int siegePoint = 0;  // free fights left
    int siegePlayCount = 0;
    void read(ByteReader& reader);
};

struct GuildWarRewardReply {
    static constexpr Command commands[] = {Command::GetAllianceSiegeReward};
    // Player and guild each have a flag of their own, so one may be given as a percentage and the
    // other as a rank. Check `isPercent` before using `value`.
    struct Place {
        bool isPercent = false;  // or a rank
        int64_t value = 0;
    };
    int stageNumber = 0;
    Place player;
    Place guild;
    void read(ByteReader& reader);
};
