#include "localserver/commands/Commands.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Answer listArmies(const Question&, World& world) { return Packed().counted(world.account.armies); }

Answer tellCollection(const Question&, World& world) {
    return Packed().bits(world.account.marks.armies, 101).bits(world.account.marks.armySets, 21);
}

Answer rewardSet(const Question& question, World& world) {
    int set = question.number("set");
    std::vector<int>& claimed = world.account.marks.armySets;
    if (std::ranges::count(claimed, set)) return refused();
    for (const auto& [name, row] : world.tables["COLLECT_INFO"]["Collect"].entries()) {
        if (row["QuestID"].toInt() != set) continue;
        claimed.push_back(set);
        world.account.sendReward(row["RewardInfo"], "A set is complete");
        return Packed();
    }
    return refused(Result::NotFound);
}

/// The game asks at every start whether a rank-up waits for the player's choice.
Answer tellPendingRankUp(const Question&, World&) { return refused(Result::NotFound); }

}  // namespace

const CommandTable armyCommands = {
    {"GetArmyCard", Record, "0", listArmies},
    {"ReqArmyCollection", Record, "0", tellCollection},
    {"ReqArmyCollectionReward", Record, "set:i32", rewardSet},

    {"UpdateArmySlot", Record, "key:i64 slot:u8"},
    {"ExchangeArmySlot", Record, "first:i64 second:i64"},
    {"SetAllArmyToSlot", Record, "team:i64*10"},
    {"ArmyLock", Record, "key:i64 locked:u8"},
    {"ArmyEquipmentItem", Record, "key:i64 worn:i64*4"},
    {"ReleaseArmyItem", Record, "key:i64 location:u8"},
    {"ExpansionArmyInvenSlot", Record, "0"},
    {"SellArmy", Document, "sellArmyInfo[key gold]"},

    {"ArmyLevelUp", Record, "key:i64 materials:i64*10"},
    {"ArmyTranscendence", Document, "amryKey maks[]"},
    {"NoblesseTranscendence", Document, "amryKey level"},
    {"LootArmyOption", Document, "cost freeGive seqID slot userItemKey"},
    {"MakeNoblesseArmy", Document, "mailReward mailKey armyKeys[] makeGrade selectArmyID"},
    {"ArmyAwardOfTitle", Record, "key:i64 materials:i64*5"},

    {"ArmyGradeUp", Record, "firstChoice:u8 secondChoice:u8 key:i64 material:i64"},
    {"GetArmyGradeUpRetryInfo", Record, "0", tellPendingRankUp},
    {"ArmyGradeUpRetry", Record, "0"},
    {"ChooseArmyGradeUpRetryInfo", Record, "choice:u8"},
    {"ArmyReGradeUp", BareDocument, "AccountID ArmyKey LoginKey costCash"},
};

}  // namespace Server
