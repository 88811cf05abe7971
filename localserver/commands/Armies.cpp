/*
 * Answers the commands on army cards that a player holds: collection, team places, locks,
 * equipment and options. The table at the end ties each command to its fields and its handler,
 * which reads the fields by name, changes world.account and answers with packed data, a document
 * or a refusal. The team is no list of its own: each card carries its place in attackSlot, with 0
 * for none, so the handlers that place cards have to keep a place from being taken twice. Worn
 * items are kept as keys in the card's worn, where 0 is an empty slot.
 */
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
    // Tested before the table is searched, so that a reward is sent once for each set.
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
    // Slot 0 is allowed and takes the card out of the team.
    if (slot > teamSize) return refused();
    Army* army = findKey(world.account.armies, question.key("key"));
    if (!army) return Packed();
    // Whoever holds the place leaves it first. The order matters when the card already stands
    // there: it is set to 0 and then put back, while the other way round it would lose its place.
    if (Army* other = findBy(world.account.armies, &Army::attackSlot, slot)) other->attackSlot = 0;
    army->attackSlot = slot;
    return Packed();
}

Answer exchangeArmies(const Question& question, World& world) {
    if (world.account.playsAlone()) return Packed();
    Army* first = findKey(world.account.armies, question.key("first"));
    Army* second = findKey(world.account.armies, question.key("second"));
    if (!first || !second) return refused(Result::NotFound);
    // Also works when one of the two is outside the team: its 0 goes to the other, which leaves as
    // this one enters.
    std::swap(first->attackSlot, second->attackSlot);
    return Packed();
}

/// An empty slot and a guild's mercenary come as key 0.
Answer setTeam(const Question& question, World& world) {
    // Clears cards that the new team leaves out. It also makes a place other than 0 mean, in the
    // loop, that the same key came before.
    for (Army& army : world.account.armies) army.attackSlot = 0;
    int slot = 0;
    for (int64_t key : question.numbers("team")) {
        // Counts before the key is tested, so that zeros keep their place: keys 7, 0, 9 give slots
        // 1 and 3.
        ++slot;
        if (key == 0) continue;
        Army* army = findKey(world.account.armies, key);
        if (!army || army->attackSlot != 0) return refused(Result::NotFound);
        army->attackSlot = slot;
    }
    return Packed();
}

Answer lockArmy(const Question& question, World& world) {
    Army* army = findKey(world.account.armies, question.key("key"));
    if (!army) return refused(Result::NotFound);
    army->locked = question.number("locked") != 0;
    return Packed();
}

/// What a new item takes the place of is used up.
Answer equipArmy(const Question& question, World& world) {
    Account& account = world.account;
    Army* army = findKey(account.armies, question.key("key"));
    if (!army) return refused(Result::NotFound);
    // The loop goes by the card's own slots, so the worn:i64*4 of the command table must cover
    // them all.
    std::vector<int64_t> wanted = question.numbers("worn");
    for (size_t slot = 0; slot < army->worn.size(); ++slot) {
        // Must come before the next check, which would refuse an item that this card already
        // wears.
        if (wanted[slot] == army->worn[slot]) continue;
        if (!findKey(account.items, wanted[slot]) || account.isWorn(wanted[slot])) return refused(Result::NotFound);
        removeKey(account.items, std::exchange(army->worn[slot], wanted[slot]));
    }
    return Packed();
}

Answer releaseItem(const Question& question, World& world) {
    // Location 2 stands for both accessory slots: it means slot 2 when something is worn there,
    // and slot 3 otherwise.
    constexpr int accessories = 2;
    Army* army = findKey(world.account.armies, question.key("key"));
    int slot = question.number("location");
    if (!army || slot > accessories) return refused(Result::NotFound);
    if (slot == accessories && army->worn[slot] == 0) ++slot;
    if (army->worn[slot] == 0) return refused(Result::NotFound);
    int price = world.tables["SOLDIER_INFO"]["EquipReleasePrice"][army->grade].toInt();
    // Paid after the other checks, so a refusal above costs nothing.
    if (!world.account.spend(Currency::Cash, price)) return refused(Result::TooPoor);
    // Only the card lets go of the item, which stays in account.items; equipArmy removes it
    // instead.
    army->worn[slot] = 0;
    return Packed().at(9).i64(world.account.cash);
}

const Value& rollPrice(const World& world, const Army& army, int slot) {
    constexpr std::string_view lists[] = {"NB", "AS", "EU", "AM"};
    constexpr int firstNobleGrade = 6;
    int civil = world.tables.army(army.id)["ActiveCivil"].toInt();
    // A civil of 1, 2 or 3 picks AS, EU or AM. Cards from grade 6 on, and those with another
    // civil, pay by the first list.
    bool hasOwnList = army.grade < firstNobleGrade && civil > 0 && civil < std::ssize(lists);
    return world.tables["SOLDIER_INFO"]["OptionTierCost"][lists[hasOwnList ? civil : 0]][slot];
}

Answer rollOption(const Question& question, World& world) {
    Army* army = findKey(world.account.armies, question.key("seqID"));
    int slot = question.number("slot");
    if (!army) return refused(Result::NotFound);
    // A card has one slot more than its grade, as far as options reaches: grade 3 may roll slots 0
    // to 3.
    if (slot < 0 || slot > army->grade || slot >= std::ssize(army->options)) return refused();
    if (question.number("freeGive") == 0) {
        const Value& price = rollPrice(world, *army, slot);
        if (!world.account.spendCrests(price["type"].toInt(), price["value"].toInt())) return refused(Result::TooPoor);
        world.account.count(Deed::ArmyOptionChanged);
    }
    // The key of the entry becomes the type and its row limits the value, so the two must come
    // from the same draw.
    const auto& [id, row] = world.dice.pick(world.tables["ATTRIBUTE_INFO"].entries());
    Option& option = army->options[slot];
    option = {.type = Value(id).toInt(), .value = world.dice.between(1, row["MaxValue"].toInt())};
    return document({{"option", Value::map({{"ot", option.type}, {"si", slot}, {"value", option.value}})}});
}

}  // namespace

// Handlers ask for the fields by the names in the third column, so a name must be changed in both
// places. Record entries give each field a type, while the Document entry has names only.
const CommandTable armyCommands = {
    {"GetArmyCard", Record, "0", listArmies},
    {"ReqArmyCollection", Record, "0", tellCollection},
    {"ReqArmyCollectionReward", Record, "set:i32", rewardSet},

    {"UpdateArmySlot", Record, "key:i64 slot:u8", placeArmy},
    {"ExchangeArmySlot", Record, "first:i64 second:i64", exchangeArmies},
    {"SetAllArmyToSlot", Record, "team:i64*10", setTeam},
    {"ArmyLock", Record, "key:i64 locked:u8", lockArmy},
    {"ArmyEquipmentItem", Record, "key:i64 worn:i64*4", equipArmy},
    {"ReleaseArmyItem", Record, "key:i64 location:u8", releaseItem},

    {"LootArmyOption", Document, "cost freeGive seqID slot userItemKey", rollOption},
};

}  // namespace Server
