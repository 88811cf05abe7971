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

constexpr int teamSize = 10;

/// A card that a rank-up has just used up is still reported.
Answer placeArmy(const Question& question, World& world) {
    int slot = question.number("slot");
    if (slot > teamSize) return refused();
    Army* army = findKey(world.account.armies, question.key("key"));
    if (!army) return Packed();
    if (Army* other = findBy(world.account.armies, &Army::attackSlot, slot)) other->attackSlot = 0;
    army->attackSlot = slot;
    return Packed();
}

Answer exchangeArmies(const Question& question, World& world) {
    Army* first = findKey(world.account.armies, question.key("first"));
    Army* second = findKey(world.account.armies, question.key("second"));
    if (!first || !second) return refused(Result::NotFound);
    std::swap(first->attackSlot, second->attackSlot);
    return Packed();
}

/// An empty slot and a guild's mercenary come as key 0.
Answer setTeam(const Question& question, World& world) {
    for (Army& army : world.account.armies) army.attackSlot = 0;
    int slot = 0;
    for (int64_t key : question.numbers("team")) {
        ++slot;
        if (key == 0) continue;
        Army* army = findKey(world.account.armies, key);
        if (!army || army->attackSlot != 0) return refused(Result::NotFound);
        army->attackSlot = slot;
    }
    return Packed();
}

}  // namespace

const CommandTable armyCommands = {
    {"GetArmyCard", Record, "0", listArmies},
    {"ReqArmyCollection", Record, "0", tellCollection},
    {"ReqArmyCollectionReward", Record, "set:i32", rewardSet},

    {"UpdateArmySlot", Record, "key:i64 slot:u8", placeArmy},
    {"ExchangeArmySlot", Record, "first:i64 second:i64", exchangeArmies},
    {"SetAllArmyToSlot", Record, "team:i64*10", setTeam},
    {"ArmyLock", Record, "key:i64 locked:u8"},
    {"ArmyEquipmentItem", Record, "key:i64 worn:i64*4"},
    {"ReleaseArmyItem", Record, "key:i64 location:u8"},

    {"NoblesseTranscendence", Document, "amryKey level"},
    {"LootArmyOption", Document, "cost freeGive seqID slot userItemKey"},
    {"ArmyReGradeUp", BareDocument, "AccountID ArmyKey LoginKey costCash"},
};

}  // namespace Server
