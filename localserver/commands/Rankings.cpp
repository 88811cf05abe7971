#include "localserver/commands/Commands.h"

namespace Server {

using enum Wrapping;

const CommandTable rankingCommands = {
    {"GetRangeRankList", Record, "0*8"},
    {"MyRank", Record, "0"},
    {"GetRankReward", Record, "0"},
    {"MyRank", Document, ""},
    {"RankList", Document, "max min"},
    {"RegistRank", Document, "extraInfo:text name:text profileUrl:text"},

    {"GetCrackOfTimeRankingList", Record, "flag:u8 start:i32"},
    {"GetMyCrackOfTimeRanking", Record, "flag:u8"},
    {"GetCrackOfTimeRankingArmyInfo", Record, "flag:u8 player:i64"},
    {"GetCrackOfTimeRankReward", Record, "0"},
};

}  // namespace Server
