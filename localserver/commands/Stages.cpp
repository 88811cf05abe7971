#include "localserver/commands/Commands.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Answer listStages(const Question&, World& world) {
    const Stages& stages = world.account.stages;
    // In this answer alone, chapters and hunts count from 1.
    Value story = Value::map({{"stageType", 0}, {"chapter", stages.chapter + 1}, {"stageID", stages.stage}});
    Value hunts = Value::map({{"stageType", 1}, {"chapter", 1}, {"stageID", stages.hunt + 1}});
    return document({{"stageList", Value::list({story, hunts})}});
}

Answer tellCrevice(const Question&, World& world) {
    const Account& account = world.account;
    return Packed().u8(account.today.creviceRuns).i32(account.crevice.best).at(7).u8(account.crevice.rewardTaken);
}

}  // namespace

const CommandTable stageCommands = {
    {"GetAllStageList", Document, "", listStages},
    {"GetStageList", Document, "stageType"},
    {"StageStart", Record, "chapter:u8 type:u8 stage:u8 sweep:u8"},
    {"StageSocreUpdate", Record, "won:u8 stageKey:text18 chapter:u8 type:u8 stage:u8"},
    {"OpenStageLuckBox", Document, ""},

    {"DefenseBattleStart", Record, "chapter:u8 type:u8 stage:u8"},
    {"DefenseBattleSocreUpdate", Record, "won:u8 stageKey:text18 chapter:u8 type:u8 stage:u8"},
    {"BuyDefenceStagePoint", Record, "count:u8"},

    {"GetCrackOfTimeInfo", Record, "0", tellCrevice},
    {"StartCrackOfTime", Record, "0"},
    {"EndCrackOfTime", Record, "score:i32 value:u8"},

    {"GetExploreList", Document, ""},
    {"GoExplore", Document, "explore{civil heroKey startTime:time status workerKey}"},
    {"RewardExplore", Document, "cashValue civil isCashComplete rewaradCoatType"},
};

}  // namespace Server
