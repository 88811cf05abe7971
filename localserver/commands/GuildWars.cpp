#include "localserver/commands/Commands.h"

namespace Server {

using enum Wrapping;

const CommandTable guildWarCommands = {
    {"GetAllianceSiegeInfo", Document, "allianceID"},
    {"StartAllianceSiege", Record, "stage:u8"},
    {"AllianceSiegeResult", Document, "allianceID stageType score"},
    {"GetAllianceSiegeRanking", Document, "start end"},
    {"GetAllianceSiegeReward", Record, "0"},

    {"GetAllianceRaidInfo", Document, "allianceID"},
    {"CreateAllianceRaid", Document, "allianceID stageType"},
    {"StartAllianceRaid", Document, "stageType"},
    {"AllianceRaidResult", Document, "stageType score"},
    {"GetAllianceRaidHallOfHame", Document, "stageType"},
};

}  // namespace Server
