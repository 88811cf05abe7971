/*
 * Carries out the commands that use up army cards or buy room for them. Most go through useUp,
 * which takes the named cards out of the account and hands back copies; grades, prices and gains
 * are then worked out from those copies. A card that is to be improved is looked up after useUp,
 * never kept as a pointer across it. A rank-up spreads over several commands: rankUp stores two
 * results in account.rankUp, buySecondResult opens the second, and keepResult turns one of them
 * into a card. Nobles and titles share payForNoble.
 */
#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/wire/Documents.h"

#include <map>

// Selling, levelling and merging army cards. A card that goes takes what it wears with it.

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

constexpr int lastNormalGrade = 5, firstNobleGrade = 6, titleGrade = 7;

const Value& armyTable(const World& world) { return world.tables["SOLDIER_INFO"]; }
// The rows of Enchant are found by the grade as text, so the number is turned into a string first.
const Value& gradeRow(const World& world, int grade) { return armyTable(world)["Enchant"][std::to_string(grade)]; }
int maxLevel(const World& world, int grade) { return gradeRow(world, grade)["MaxLevel"].toInt(); }
// At least, not exactly: a transcended card is above the maximum of its grade and still counts as
// full.
bool isFull(const World& world, const Army& army) { return army.level >= maxLevel(world, army.grade); }

/// Takes the cards away and answers them; none when one of them is missing, locked or lent.
std::optional<std::vector<Army>> useUp(Account& account, const std::vector<int64_t>& keys) {
    std::vector<Army> used;
    for (int64_t key : keys) {
        const Army* army = findKey(account.armies, key);
        // A key given twice ends here too, since its card is gone by the second time.
        if (!army || army->locked || army->lent) return std::nullopt;
        for (int64_t item : army->worn) removeKey(account.items, item);
        // Copied before removeKey, after which the pointer must not be used. The copy still names
        // the worn items, though they have left the account.
        used.push_back(*army);
        removeKey(account.armies, key);
    }
    // No keys at all count as a failure, so callers may use front() and back() on whatever they
    // get.
    if (used.empty()) return std::nullopt;
    return used;
}

// ---- Room, sale and disassembly

/// Cards and each kind of item begin with the same room, and each next block has its price.
Answer sellRoom(int& room, Packed answer, World& world) {
    const Value& offer = world.tables["SHOPDAT"]["ExtraSlotPrice"];
    int block = offer["PlusSlotCount"].toInt();
    // The number of blocks bought isn't stored but worked out from the room. If the default were
    // 100 and a block 10, a room of 120 would mean two purchases, and Prices[2] would be next.
    // Item rooms are measured from armyRoom's default too, so they must begin with the same
    // number.
    int purchases = (room - AccountData().armyRoom) / block;
    // The list of prices is also the limit: when it ends, no more room is sold.
    if (purchases >= offer["Prices"].size()) return refused();
    if (!world.account.spend(Currency::Cash, offer["Prices"][purchases].toInt())) return refused(Result::TooPoor);
    room += block;
    return answer.i64(world.account.cash).u8(room);
}

Answer buyArmyRoom(const Question&, World& world) { return sellRoom(world.account.armyRoom, Packed(), world); }

Answer buyItemRoom(const Question& question, World& world) {
    int kind = question.number("kind");
    // Kinds count from 1 and itemRoom from 0, so this range keeps the index between 0 and 2.
    if (kind < 1 || kind > 3) return refused();
    // The kind goes into the answer first, and sellRoom adds the cash and the new room behind it.
    return sellRoom(world.account.itemRoom[kind - 1], Packed().u8(kind), world);
}

/// What a card gives by a list of its grade; an event card of this type has its own.
int worthOf(const World& world, const Army& army, std::string_view list, int eventType) {
    const Value& row = world.tables.army(army.id);
    // The type says what an event card is good for: sellArmies asks with 1 for gold, levelUp with
    // 2 for experience. EventInfo goes by grade alone, while the ordinary list goes by grade and
    // level.
    if (row["EventType"].toInt() == eventType) return row["EventInfo"][army.grade].toInt();
    return atLevel(gradeRow(world, army.grade)[list], army.level);
}

/// The game may ask for less than a card's price, but not for more.
Answer sellArmies(const Question& question, World& world) {
    for (const Question& sale : question.parts("sellArmyInfo")) {
        // Each part of the question names one card, so front() is the card just sold.
        auto sold = useUp(world.account, {sale.key("key")});
        if (!sold) return refused(Result::NotFound);
        if (sale.amount("gold") > worthOf(world, sold->front(), "SellCost", 1)) return refused();
        world.account.gain(Currency::Gold, sale.amount("gold"));
    }
    return document();
}

/// How many crests of each id.
using Yield = std::map<int, int>;

std::optional<Yield> breakArmies(World& world, const std::vector<int64_t>& keys) {
    auto used = useUp(world.account, keys);
    if (!used) return std::nullopt;
    Yield yield;
    for (const Army& army : *used) {
        // The rows are named with three digits: grade 4 reads id_004.
        const Value& gain = world.tables.army(army.id)["Disassemble"][formatted("id_%03d", army.grade)];
        if (gain.empty()) return std::nullopt;
        // A new id begins at 0 in the map, so cards that give the same crest add up.
        yield[gain["ID"].toInt()] += gain["Value"].toInt();
    }
    return yield;
}

/// An item names only the rank of its crests; their civilisation is by chance.
std::optional<Yield> breakItems(World& world, const std::vector<int64_t>& keys) {
    Yield yield;
    for (int64_t key : keys) {
        const Item* item = findKey(world.account.items, key);
        // A worn item is refused because its key would stay behind in the card that wears it.
        if (!item || item->locked || world.account.isWorn(key)) return std::nullopt;
        const Value& row = world.tables.item(item->id);
        // The remainder brings the type down to a rank from 0 to 2, so type 5 gives rank 2. The
        // civilisation is drawn anew for each item, so equal items may give different crests.
        yield[crestId(world.dice.between(1, 3), row["MakeResourceItemType"].toInt() % 3)] +=
            row["MakeResourceItemValue"].toInt();
        removeKey(world.account.items, key);
    }
    return yield;
}

Answer disassemble(const Question& question, World& world) {
    // The keys alone don't say what they belong to; this flag decides whether items or cards are
    // searched.
    bool areItems = question.flag("areItems");
    std::vector<int64_t> keys = question.keys("keys");
    // Tested before either function takes something away.
    if (keys.size() > 10) return refused();
    std::optional<Yield> yield = areItems ? breakItems(world, keys) : breakArmies(world, keys);
    if (!yield) return refused(Result::NotFound);

    std::vector<Count> gains;
    for (auto [id, count] : *yield) {
        world.account.gainCrests(id, count);
        gains.push_back({id, count});
    }
    // Counts the things broken up, not the crests they gave.
    world.account.count(areItems ? Deed::ItemsDisassembled : Deed::ArmiesDisassembled, std::ssize(keys));
    return Packed().u8(areItems).counted(gains);
}

// ---- Levels

Answer levelUp(const Question& question, World& world) {
    auto materials = useUp(world.account, question.keys("materials"));
    // Looked up after useUp, since removing cards may move the others. A card named as its own
    // material is no longer found and the command is refused.
    Army* army = findKey(world.account.armies, question.key("key"));
    if (!materials || !army) return refused(Result::NotFound);
    if (isFull(world, *army)) return refused();
    const Value& row = gradeRow(world, army->grade);
    // The price goes by the grade of the card that gains, once for each material.
    if (!world.account.spend(Currency::Gold, std::ssize(*materials) * row["ExpCost"].toInt()))
        return refused(Result::TooPoor);

    for (const Army& material : *materials) army->experience += worthOf(world, material, "ExpPoint", 2);
    // Each level's need is taken off before the next is compared, and the postfix ++ reads the
    // need of the level being left. If levels 1 and 2 needed 100 and 150, 300 experience would
    // lift a card from 1 to 3 and leave 50, provided level 3 needs more.
    while (!isFull(world, *army) && army->experience >= atLevel(row["Exp"], army->level))
        army->experience -= atLevel(row["Exp"], army->level++);
    // A full card keeps no surplus.
    if (isFull(world, *army)) army->experience = 0;
    world.account.count(Deed::ArmyLevelledUp, std::ssize(*materials));
    return Packed().i32(army->level).i32(army->experience);
}

Answer transcend(const Question& question, World& world) {
    Account& account = world.account;
    auto copies = useUp(account, question.keys("maks"));
    Army* army = findKey(account.armies, question.key("amryKey"));
    if (!copies || !army) return refused(Result::NotFound);
    const Value& rules = armyTable(world)["TranscendenceCost"];
    const Value& steps = rules["CostList"];
    // The levels between a full card and LimitLevel are shared evenly among the steps, one step
    // for each copy. With 50, 100 and five steps, each copy would add 10 levels, and a card at 70
    // would be at step (70 - 50) / 10 = 2.
    int fullLevel = maxLevel(world, lastNormalGrade);
    // An empty list gives 0 here instead of a division by zero. The next check refuses anything
    // below 1, which also protects the division in the loop.
    int levelsEach = steps.empty() ? 0 : (rules["LimitLevel"].toInt() - fullLevel) / steps.size();
    if (army->grade != lastNormalGrade || !isFull(world, *army) || levelsEach < 1) return refused();

    int crest = world.tables.army(army->id)["Transcendence"]["AdvenCrest"].toInt();
    for (const Army& copy : *copies) {
        // Worked out again for each copy, because the level rises within the loop and the next
        // copy has its own price.
        const Value& step = steps[(army->level - fullLevel) / levelsEach];
        if (step.empty() || copy.id != army->id || copy.grade != army->grade) return refused();
        if (!account.spend(Currency::Gold, step["Gold"].toInt()) || !account.spendCrests(crest, step["Crest"].toInt()))
            return refused(Result::TooPoor);
        army->level += levelsEach;
    }
    army->experience = 0;
    // The same act counts for both deeds, once for each copy.
    for (Deed deed : {Deed::ArmyLevelledUp, Deed::ArmyTranscended}) account.count(deed, std::ssize(*copies));
    return document();
}

// ---- Ranks

int choicePrice(const World& world, const RankUp& rankUp) {
    // The rank-up holds the grade aimed at, so the price is found at the one below. Civil and type
    // cost the same: one of them costs the price once, both cost it twice, none is free.
    int each = armyTable(world)["ArmyRankSelectCost"][rankUp.grade - 1].toInt();
    return each * ((rankUp.civil != 0) + (rankUp.type != 0));
}

/// The armies that players collect, as far as they fit the paid choices.
std::vector<int> possibleResults(const World& world, const RankUp& rankUp) {
    constexpr int lastCollected = 74;
    // A wish of 0 means no choice, but the card must still have some civil and type above 0.
    auto fits = [](const Value& has, int wanted) { return wanted == 0 ? has.toInt() > 0 : has.toInt() == wanted; };
    std::vector<int> ids;
    for (int id = 1; id <= lastCollected; ++id) {
        const Value& row = world.tables.army(id);
        if (fits(row["ActiveCivil"], rankUp.civil) && fits(row["SoldierType"], rankUp.type)) ids.push_back(id);
    }
    return ids;
}

Answer rankUp(const Question& question, World& world) {
    Account& account = world.account;
    // The copies come back in the order of the keys, so front() is the target and back() the
    // material. The same key for both is refused by useUp.
    auto used = useUp(account, {question.key("key"), question.key("material")});
    if (!used) return refused(Result::NotFound);
    const Army &target = used->front(), &material = used->back();
    RankUp next{.grade = target.grade + 1, .civil = question.number("civil"), .type = question.number("type")};
    std::vector<int> possible = possibleResults(world, next);
    // There is room for a single waiting rank-up, so the last one must be settled by keepResult
    // before another can begin.
    if (account.rankUp.isPending() || possible.empty() || target.grade >= lastNormalGrade ||
        material.grade != target.grade || !isFull(world, target) || !isFull(world, material))
        return refused();

    const Value& row = gradeRow(world, target.grade);
    int rank = row["AdvenCrestRank"].toInt();  // from 3 on it means essences
    int civil = rank < 3 ? world.tables.army(target.id)["ActiveCivil"].toInt() : essence;
    // A card without a civil takes the player's, and 1 if that is 0 too. The remainder serves both
    // kinds: rank 1 stays 1, and rank 4 is an essence of rank 1.
    int crest = crestId(civil != 0 ? civil : std::max(account.civil, 1), rank % 3);
    if (!account.spend(Currency::Gold, row["AdvenCost"].toInt()) ||
        !account.spendCrests(crest, row["AdvenCrest"].toInt()) ||
        !account.spend(Currency::Cash, choicePrice(world, next)))
        return refused(Result::TooPoor);

    Packed answer = Packed().at(18).i64(account.gold).i64(account.cash);
    // The id is assigned through the reference while the card is built, so next.results and the
    // answer get the same draw.
    for (int& id : next.results) answer.put(Army{.id = id = world.dice.pick(possible), .grade = next.grade});
    // Stored only when all is paid; from here tellPendingRankUp and keepResult work with it.
    account.rankUp = next;
    return answer.put(Count{crest, account.crestCount(crest)});
}

/// The game asks at every start whether a rank-up waits for the player's choice.
Answer tellPendingRankUp(const Question&, World& world) {
    const RankUp& pending = world.account.rankUp;
    if (!pending.isPending()) return refused(Result::NotFound);
    Packed answer = Packed().u8(pending.type).u8(pending.civil);
    // Both results have the same layout, 39 places apart: one begins at 3 with its mark at 38, the
    // other at 42 with its mark at 77. The first mark is always set, the second only once that
    // result is bought.
    answer.at(3).i32(pending.results[0]).u8(pending.grade).at(38).u8(true);
    return answer.at(42).i32(pending.results[1]).u8(pending.grade).at(77).u8(pending.retried);
}

Answer buySecondResult(const Question&, World& world) {
    RankUp& pending = world.account.rankUp;
    if (!pending.isPending() || std::exchange(pending.retried, true)) return refused();
    // The stored grade is the one aimed at, so the row is that of the grade below. Earlier choices
    // are paid again at half: two at 100 each would add 100.
    int price = gradeRow(world, pending.grade - 1)["AgainAdvenCost"].toInt() + choicePrice(world, pending) / 2;
    if (!world.account.spend(Currency::Cash, price)) return refused(Result::TooPoor);
    return Packed().i64(world.account.cash);
}

Answer keepResult(const Question& question, World& world) {
    Account& account = world.account;
    RankUp pending = std::exchange(account.rankUp, {});
    bool keepsSecond = question.flag("choice");
    if (!pending.isPending() || (keepsSecond && !pending.retried)) return refused();
    // The flag serves as the index: false keeps results[0], true keeps results[1], which has to be
    // bought before.
    Army kept{.id = pending.results[keepsSecond], .grade = pending.grade};
    return Packed().u8(keepsSecond).put(account.add(kept, Quests::Ignore));
}

// ---- Nobles

/// Three lines of them begin at 501, and each parts into three.
bool becomes(const Army& card, int nobleId) {
    // A card below grade 6 leads to 501, 502 or 503. From there 501 leads to 504 to 506, 502 to
    // 507 to 509, and 503 to 510 to 512: for 502 the first is 504 + 3 * 1 = 507.
    int first = card.grade < firstNobleGrade ? 501 : 504 + 3 * (card.id - 501);
    return card.grade < titleGrade && nobleId >= first && nobleId < first + 3;
}

/// One full card for the first noble grade, and one more for each step after it.
Result payForNoble(World& world, const Army& target, const std::vector<int64_t>& materialKeys) {
    auto materials = useUp(world.account, materialKeys);
    if (!materials) return Result::NotFound;
    // Nobles pass as well, as long as they are full for their own grade.
    auto isWorthy = [&](const Army& army) { return army.grade >= lastNormalGrade && isFull(world, army); };
    // The number must be exact: a target of grade 5 takes one card, grade 6 two, and grade 7,
    // which comes from awardTitle, three.
    if (!isWorthy(target) || !std::ranges::all_of(*materials, isWorthy) ||
        std::ssize(*materials) != target.grade - lastNormalGrade + 1)
        return Result::NotAllowed;
    return world.account.spend(Currency::Gold, target.grade == lastNormalGrade ? 500'000 : 700'000) ? Result::Fine
                                                                                                    : Result::TooPoor;
}

Answer makeNoble(const Question& question, World& world) {
    Account& account = world.account;
    // A noble from the mail uses up no card. It counts as a step from this grade, so the checks at
    // the end hold for both ways and allow it only grade 6 and the ids 501 to 503.
    Army target{.grade = lastNormalGrade};
    if (question.flag("mailReward")) {
        std::optional<Mail> mail = account.takeMail(question.key("mailKey"));
        if (!mail || (mail->gift != Mail::NobleArmy && mail->gift != Mail::NobleArmies))
            return refused(Result::NotFound);
    } else {
        std::vector<int64_t> keys = question.keys("armyKeys");  // the target's is the last
        auto used = keys.empty() ? std::nullopt : useUp(account, {keys.back()});
        if (!used) return refused(Result::NotFound);
        target = used->front();
        // The target has already left the account; if its key stayed in the list, payForNoble
        // would not find it and would refuse.
        keys.pop_back();
        if (Result paid = payForNoble(world, target, keys); paid != Result::Fine) return refused(paid);
    }
    Army noble{.id = question.number("selectArmyID"), .grade = question.number("makeGrade")};
    // Grade and id both come from the question, so the grade must be exactly one higher and the id
    // one of the three that this card leads to.
    if (noble.grade != target.grade + 1 || !becomes(target, noble.id)) return refused();
    return document({{"newArmy", documentOf(account.add(noble))}});
}

Answer awardTitle(const Question& question, World& world) {
    Account& account = world.account;
    int64_t key = question.key("key");
    const Army* target = findKey(account.armies, key);
    if (!target || target->grade != titleGrade || target->titled) return refused();
    // Passes a copy, because payForNoble removes cards and the target pointer may not outlast
    // that.
    if (Result paid = payForNoble(world, Army(*target), question.keys("materials")); paid != Result::Fine)
        return refused(paid);
    // Searched again for the same reason. It is gone when its own key was among the materials.
    Army* noble = findKey(account.armies, key);
    if (!noble) return refused();
    noble->titled = true;
    account.count(Deed::ArmyClassedUp);
    return Packed().i64(key).at(48).i64(account.gold);
}

}  // namespace

// Handlers read the fields by exactly these names, so spellings such as amryKey and maks must be
// the same in both places. In Disassemble, count stands before keys because it gives their number.
const CommandTable armyCareCommands = {
    {"ExpansionArmyInvenSlot", Record, "0", buyArmyRoom},
    {"ExpansionItemInvenSlot", Record, "kind:u8", buyItemRoom},
    {"SellArmy", Document, "sellArmyInfo[key gold]", sellArmies},
    {"Disassemble", Record, "areItems:u8 count:u8 keys:i64*count", disassemble},

    {"ArmyLevelUp", Record, "key:i64 materials:i64*10", levelUp},
    {"ArmyTranscendence", Document, "amryKey maks[]", transcend},

    {"ArmyGradeUp", Record, "civil:u8 type:u8 key:i64 material:i64", rankUp},
    {"GetArmyGradeUpRetryInfo", Record, "0", tellPendingRankUp},
    {"ArmyGradeUpRetry", Record, "0", buySecondResult},
    {"ChooseArmyGradeUpRetryInfo", Record, "choice:u8", keepResult},

    {"MakeNoblesseArmy", Document, "mailReward mailKey armyKeys[] makeGrade selectArmyID", makeNoble},
    {"ArmyAwardOfTitle", Record, "key:i64 materials:i64*5", awardTitle},
};

}  // namespace Server
