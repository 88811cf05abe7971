/*
 * Keeps the village: it lists buildings and villagers, plans timed events, and handles building,
 * moving, selling, upgrades, production and rituals. Nearly everything turns on the Building
 * records in world.account.buildings, where worker, start and seconds describe the work going on.
 * beginWork ties a villager to a building, settleTimer decides whether the work may end, and
 * endWork or endRitual closes it. Nothing here runs on a timer of its own: time is compared with
 * world.now when a question comes in. Since the game may finish a construction without reporting
 * it, several handlers call catchUp before they judge who is busy.
 */
#include "localserver/commands/Commands.h"

#include "localserver/wire/Documents.h"
#include "localserver/wire/VillageLists.h"
#include "localserver/world/Construction.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

// ---- What the game loads

Value buildings(VillageList list, const World& world) { return documentOf(list, world.account, world.tables); }

// This and the next three handlers share buildings() and differ in the list they ask for and the
// names it is wrapped in.
Answer listBasicBuildings(const Question&, World& world) {
    return document({{"objectList", Value::map({{"dicList", buildings(VillageList::Basic, world)}})}});
}

Answer listProducers(const Question&, World& world) {
    return document({{"list", Value::map({{"productionList", buildings(VillageList::Production, world)}})}});
}

Answer listStorages(const Question&, World& world) {
    return document({{"list", Value::map({{"storageList", buildings(VillageList::Storage, world)}})}});
}

Answer listMysteries(const Question&, World& world) {
    return document({{"list", Value::map({{"misteryList", buildings(VillageList::Mystery, world)}})}});
}

Answer listTiles(const Question&, World& world) {
    std::vector<Packed> tiles;
    for (const Building& tile : world.account.buildings) {
        // Tiles are kept among all the other buildings, so they have to be picked out.
        if (listFor(tile) != VillageList::Tiles) continue;
        // The layer belongs to the kind of tile, so it comes from the table and not from the
        // placed tile.
        int layer = world.tables.building(tile.id)["layer"].toInt();
        tiles.push_back(Packed().i64(tile.key).i16(tile.id).u8(tile.mirrored).i16(tile.x).i16(tile.y).u8(layer));
    }
    return Packed().i16(std::ssize(tiles)).all(tiles);
}

Value describeVillager(int64_t villager, const Account& account) {
    // A villager is no more than a key, and his workplace is the building that names him as its
    // worker. An idle one is reported with object 0.
    const Building* workplace = findBy(account.buildings, &Building::worker, villager);
    return Value::map(
        {{"workerIndex", villager}, {"objectIndex", workplace ? workplace->key : 0}, {"exploreIndex", 0}});
}

Answer listVillagers(const Question&, World& world) {
    auto describe = [&](int64_t villager) { return describeVillager(villager, world.account); };
    return document({{"workerList", keyedListOf(world.account.villagers, describe)}});
}

// ---- Events, which the server makes up when the last one is over

Period inSomeHours(World& world, int64_t length) {
    // A whole number of hours from now, so an event that has just been planned is never already
    // running.
    Time start = world.now + world.dice.between(3, 6) * hour;
    return {start, start + length};
}

Answer tellGiftBox(const Question&, World& world) {
    Period& box = world.account.giftBox;
    // A box whose time is over is replaced when somebody asks. One that is still to come or open
    // now stays, so asking again gives the same times.
    if (box.end <= world.now) box = inSomeHours(world, hour);
    return Packed().time(box.start).time(box.end);
}

/// Its gift goes to the mail box, and the next one comes some hours later.
Answer openGiftBox(const Question&, World& world) {
    Period& box = world.account.giftBox;
    // Both ends of the period still count as open.
    if (world.now < box.start || world.now > box.end) return refused();
    // The roll of 1 to 5 is multiplied by 2 for cash or by 500 for gold: a 3 makes 6 cash or 1,500
    // gold.
    bool isCash = world.dice.chance(20);
    const Mail& gift = world.account.send({.gift = isCash ? Mail::Cash : Mail::Gold,
                                           .amount = world.dice.between(1, 5) * (isCash ? 2 : 500),
                                           .title = "A villager's find",
                                           .message = "It lay by the roadside."});
    // The new period begins hours from now, so the same box cannot be opened a second time.
    box = inSomeHours(world, hour);
    return Packed().put(gift).time(box.start).time(box.end);
}

Answer listBurningTimes(const Question&, World& world) {
    constexpr int kinds = 4;
    std::vector<BurningTime>& planned = world.account.burningTimes;
    // Events that are over go first, so that the list can become empty and a new one is planned.
    std::erase_if(planned, [&](const BurningTime& each) { return each.period.end <= world.now; });
    // A new event is of a random kind, has 50 as its percentage and lasts two hours.
    if (planned.empty()) planned.push_back({world.dice.below(kinds), 50, inSomeHours(world, 2 * hour)});

    std::vector<Packed> events;
    for (const auto& [kind, percent, period] : planned)
        events.push_back(Packed().u8(kind).i32(percent).time(period.start).time(period.end));
    return Packed().counted(events);
}

// ---- Work

/// The player can end an unreported construction early without a word. Whatever he asks next of the building or its
/// villager shows that he has.
void catchUp(Building* building, World& world) {
    // Null is accepted, so callers can pass on what a search returned without testing it.
    if (building && risesUnreported(*building)) endWork(*building, world);
}

/// False when the building or the villager is busy, or there is no such villager.
[[nodiscard]] bool beginWork(Building& building, int64_t villager, int64_t seconds, World& world) {
    Account& account = world.account;
    if (std::ranges::count(account.villagers, villager) == 0) return false;
    // Has to come before the next check. A villager whose last construction ended unreported is
    // still entered there as its worker and would count as busy.
    catchUp(findBy(account.buildings, &Building::worker, villager), world);
    // One villager to a building and one building to a villager. The second half looks again, as
    // catchUp may just have freed him.
    if (building.worker != 0 || findBy(account.buildings, &Building::worker, villager)) return false;
    building.worker = villager;
    building.start = world.now;
    building.seconds = static_cast<int>(seconds);
    return true;
}

/// `Fine` when its timer has run out, or the rest of it is paid for now.
Result settleTimer(const Building& building, bool isPaid, World& world) {
    // A timer with up to four seconds left counts as run out, so that a game whose clock is
    // slightly ahead is not turned away.
    constexpr int clocksMayDiffer = 4;
    int64_t left = secondsLeft(building, world.now);
    if (!isPaid) return left <= clocksMayDiffer ? Result::Fine : Result::NotAllowed;
    // The price follows from the time left by the server's clock, not from anything in the
    // question.
    return world.account.spend(Currency::Cash, finishPrice(left)) ? Result::Fine : Result::TooPoor;
}

// ---- Placing, moving and selling

void countForQuests(int id, Account& account) {
    // Both ends of a range belong to it. An ID outside them all, such as 4037, counts for no
    // quest.
    static constexpr std::tuple<int, int, Deed> kinds[] = {
        {2001, 3000, Deed::MysteryBuilt}, {4001, 4010, Deed::FenceBuilt},    {4011, 4036, Deed::GardenBuilt},
        {4061, 4065, Deed::RoadBuilt},    {4075, 4110, Deed::OrnamentBuilt},
    };
    // The ranges do not overlap, so a building counts for one deed at most and the loop needs no
    // early end.
    for (auto [first, last, deed] : kinds)
        if (id >= first && id <= last) account.count(deed);
}

Answer build(const Question& question, World& world) {
    Account& account = world.account;
    const int id = question.number("id"), costType = question.number("costType");
    const Value& row = world.tables.building(id);
    // The cost type is checked before it is turned into a Currency below, where type 0 stands for
    // currency 1, type 1 for 2 and type 2 for 3.
    if (row.empty() || costType < 0 || costType > 2) return refused(Result::NotFound);
    if (!account.spend(static_cast<Currency>(costType + 1), question.amount("cost"))) return refused(Result::TooPoor);

    // Buildings that need no villager keep the start and length set here. For the others beginWork
    // sets them again, together with the worker.
    Building building{.key = account.newKey(),
                      .id = id,
                      .state = Building::Constructing,
                      .x = question.number("x_coordinate"),
                      .y = question.number("y_coordinate"),
                      .mirrored = question.flag("direction"),
                      .start = world.now,
                      .seconds = static_cast<int>(row["build_time"].toInt() * minute)};
    if (isBuiltByVillager(id) && !beginWork(building, question.key("workerID"), building.seconds, world))
        return refused();
    // Added only now, after the villager was found to be free, so a refusal above leaves no
    // building behind.
    account.buildings.push_back(building);
    countForQuests(id, account);
    endUnreportedWork(world);
    return document({{"objectID", id}, {"objectKey", building.key}});
}

// Accepts null and answers NotFound for it, so callers hand over the result of findKey directly.
Answer moveTo(Building* building, int x, int y, bool mirrored) {
    if (!building) return refused(Result::NotFound);
    building->x = x;
    building->y = y;
    building->mirrored = mirrored;
    return document();
}

/// The game sends its whole record, of which only the place is its to change.
Answer move(const Question& record, World& world) {
    return moveTo(findKey(world.account.buildings, record.key("seqKey")), record.number("x_coordinate"),
                  record.number("y_coordinate"), record.flag("direction"));
}
// The same change under four names, since each of these commands wraps its record in a part of its
// own.
Answer moveBasicBuilding(const Question& question, World& world) { return move(question.part("basicObject"), world); }
Answer moveProducer(const Question& question, World& world) { return move(question.part("production"), world); }
Answer moveStorage(const Question& question, World& world) { return move(question.part("storage"), world); }
Answer moveMystery(const Question& question, World& world) { return move(question.part("mistery"), world); }

// The tile's command sends plain fields with other names and no nested part, so it goes to moveTo
// without passing through move.
Answer moveTile(const Question& question, World& world) {
    return moveTo(findKey(world.account.buildings, question.key("key")), question.number("x"), question.number("y"),
                  question.flag("mirrored"));
}

Answer sell(const Question& question, World& world) {
    Account& account = world.account;
    Building* building = findKey(account.buildings, question.key("seqID"));
    if (!building) return refused(Result::NotFound);
    // A building brings at most a tenth of the table's NeedRes: one that needed 2,500 sells for up
    // to 250.
    if (question.amount("sellValue") > world.tables.building(building->id)["NeedRes"].toInt() / 10) return refused();
    // Done while the building is still in the list, so that a finished construction is closed
    // before its building disappears.
    catchUp(building, world);
    account.keepQuests();
    // The pointer found above must not be used from here on.
    removeKey(account.buildings, question.key("seqID"));
    account.gain(Currency::Gold, question.amount("sellValue"), Quests::Ignore);
    return document();
}

// ---- Upgrades

Currency upgradeCurrency(const Value& row) { return static_cast<Currency>(row["upgradeResID"].toInt()); }

// The limit is tested against the present level, so a building one below its maximum can still
// grow once.
bool canGrow(const Building& building, const Value& row) {
    return !building.isRising() && row["bUpgrade"].toBool() && building.level < row["MaxUpgradeLv"].toInt();
}

/// At once, and without a villager.
Answer upgradeGate(const Question& question, World& world) {
    Account& account = world.account;
    const Value& prices = world.tables.building(Building::Gate)["UpgradeCost"];
    // Holds the level before the upgrade, while the gate already has the new one.
    const int level = account.gate.level++;
    // The question names the new level, there must be a price left, and the gate may not outgrow
    // the player: raising it from 3 to 4 takes an account of level 3 or more.
    if (question.number("level") != level + 1 || level >= prices.size() || account.level < level) return refused();
    if (!account.spend(Currency::Gold, atLevel(prices, level))) return refused(Result::TooPoor);
    return Packed().at(24).i32(account.gold);
}

Answer upgrade(const Question& question, World& world) {
    // The gate is kept in account.gate and not in the list of buildings, so a search by key would
    // not find it.
    if (question.number("id") == Building::Gate) return upgradeGate(question, world);
    Account& account = world.account;
    Building* building = findKey(account.buildings, question.key("key"));
    if (!building) return refused(Result::NotFound);
    const Value& row = world.tables.building(building->id);
    const int level = building->level;
    // The question must name the very next level. A request that arrives twice is therefore
    // refused, as the first has already changed the level or started the work.
    if (!canGrow(*building, row) || question.number("level") != level + 1) return refused();
    // The guide to nobles raises a small army office at once, without a villager and for nothing.
    if (building->id == Building::ArmyOffice && level < 3 && question.key("worker") == 0) {
        ++building->level;
        endWork(*building, world);
        return Packed().at(24).i32(account.gold);
    }
    if (!account.spend(upgradeCurrency(row), atLevel(row["UpgradeResCost"], level))) return refused(Result::TooPoor);
    // Work takes at least a minute, even where the table says 0.
    if (!beginWork(*building, question.key("worker"), std::max(atLevel(row["Upgrade_time"], level), 1) * minute, world))
        return refused();
    building->state = Building::Upgrading;
    // The level rises when the work begins, not when it ends. completeWork relies on this:
    // cancelling takes the level back, and finishing leaves it alone.
    building->level = level + 1;
    return Packed().at(24).i32(account.gold);
}

void beginNewAge(const Building& wonder, World& world) {
    // The table lists the levels whose leaving begins a new age. The wonder has its new level by
    // now, hence the step back: on reaching 4, it is 3 that is looked for.
    for (const Value& levelLeft : world.tables["OBJDAT"]["Tech"]["ActiveEvolution"].items())
        if (levelLeft.toInt() == wonder.level - 1) ++world.account.age;
}

Answer completeWork(const Question& question, World& world) {
    // In the order of the numbers that the completion field carries: 0, 1 and 2.
    enum { TimeUp, Cancelled, Paid };
    Account& account = world.account;
    Building* building = findKey(account.buildings, question.key("key"));
    if (!building || !building->isRising()) return refused(Result::NotFound);
    const Value& row = world.tables.building(building->id);

    if (int how = question.number("completion"); how == Cancelled) {
        // An upgrade can be called off, a first construction cannot.
        if (building->state != Building::Upgrading) return refused();
        // Lowered first, because the price was that of the old level. Cancelling 3 to 4 brings the
        // level back to 3 and returns half of what level 3 cost.
        --building->level;
        endWork(*building, world);
        account.gain(upgradeCurrency(row), atLevel(row["UpgradeResCost"], building->level) / 2);
    } else {
        // A guide ends the treasury's first upgrade at once, and for nothing.
        bool isGift = how == TimeUp && building->id == Building::Treasury && building->level == 2;
        // Level 2 means the upgrade from 1 to 2, as the level rose when the work began. Any other
        // work must have run out or be paid for.
        Result result = isGift ? Result::Fine : settleTimer(*building, how == Paid, world);
        if (result != Result::Fine) return refused(result);
        endWork(*building, world);
        if (building->id == Building::Wonder) beginNewAge(*building, world);
    }
    return Packed().i64(account.gold).i64(account.cash);
}

Answer buyVillager(const Question& question, World& world) {
    Account& account = world.account;
    // A key other than 0 means that the villager comes from a mail. Without one, the player buys
    // him by enlarging the house.
    if (question.key("mailKey") != 0) {
        // He comes without a larger house.
        std::optional<Mail> mail = account.takeMail(question.key("mailKey"));
        // The mail must exist and must hold a house, as no other gift brings a villager.
        if (!mail || mail->gift != Mail::House) return refused(Result::NotFound);
    } else {
        Building* house = findId(account.buildings, Building::House);
        if (!house || !canGrow(*house, world.tables.building(house->id))) return refused();
        if (!account.spend(Currency::Cash, question.amount("costCash"))) return refused(Result::TooPoor);
        // The house grows at once: no villager works on it and no timer runs.
        ++house->level;
        endWork(*house, world);
    }
    // A fresh key is all there is to a villager. He is idle until a building names him as its
    // worker.
    account.villagers.push_back(account.newKey());
    return document({{"worker", describeVillager(account.villagers.back(), account)}});
}

// ---- Production

/// None unless it is one that can produce now.
Building* findProducer(int64_t key, World& world) {
    Building* building = findKey(world.account.buildings, key);
    // A building under construction or being upgraded produces nothing, so it is treated as not
    // found. Callers have just the null to test.
    return building && listFor(*building) == VillageList::Production && !building->isRising() ? building : nullptr;
}

// Clearing the store and moving the start belong together. If either were left out, goods already
// collected would be counted again.
void produceAnew(Building& producer, Time now) {
    producer.state = Building::Producing;
    producer.stored = 0;
    producer.start = now;
}

Answer startProduction(const Question& question, World& world) {
    Building* producer = findProducer(question.key("objectKey"), world);
    if (!producer) return refused(Result::NotFound);
    produceAnew(*producer, world.now);
    return document();
}

/// What the storages have no room for is lost.
Answer collect(const Question& question, World& world) {
    Building* producer = findProducer(question.key("key"), world);
    if (!producer) return refused(Result::NotFound);
    const Value& row = world.tables.building(producer->id);
    const int64_t seconds = world.now - producer->start, capacity = atLevel(row["MaxProduceSave"], producer->level);
    // Whole minutes count: 150 seconds at 10 a minute give 150 / 60 * 10 = 20, on top of what was
    // stored. The half minute left over is lost when production starts anew.
    int64_t store = producer->stored + seconds / minute * atLevel(row["MakeProduceSpeed"], producer->level);
    // After more than a day the store is taken as full, however slow the building is.
    if (store > capacity || seconds > day) store = capacity;

    // The answer is what was really added, and it is this, not the store, that the game is told.
    int64_t amount = world.account.gain(static_cast<Currency>(row["MakeProduce"].toInt()), store);
    produceAnew(*producer, world.now);
    return Packed().i32(amount).skip(4).i64(world.account.gold).time(world.now);
}

// ---- Rituals

Building* findMystery(int64_t key, World& world) {
    // Unlike findProducer, this lets a building under work through: beginRitual has to see it in
    // order to close an unreported construction.
    Building* building = findKey(world.account.buildings, key);
    return building && listFor(*building) == VillageList::Mystery ? building : nullptr;
}

Answer beginRitual(const Question& question, World& world) {
    Building* mystery = findMystery(question.key("key"), world);
    if (!mystery) return refused(Result::NotFound);
    // The mystery may still have its builder entered as worker, and beginWork would then refuse it
    // as busy.
    catchUp(mystery, world);
    const Value& row = world.tables.building(mystery->id);
    if (!world.account.spend(Currency::Gold, row["PlayNeedRes"].toInt())) return refused(Result::TooPoor);
    if (!beginWork(*mystery, question.key("worker"), row["PlayTime"].toInt() * minute, world)) return refused();
    // The game gets an empty answer, and the ritual shows in the building's worker, start and
    // length.
    return {};
}

/// Answers the crest or essence that it has brought.
Count rewardRitual(const Value& row, World& world) {
    Account& account = world.account;
    account.gainExperience(row["PlayRewardXP"].toInt());
    account.count(Deed::RitualPerformed);
    // The guild gains as many points as the table gives for the ritual's length, which beginRitual
    // reads as minutes: one of 30 brings 30. A player without a guild adds nothing.
    if (account.guild.id != 0) account.guild.score += row["PlayTime"].toInt();

    const Value& choice = row["PlayRewardResource"];
    // One of the listed rewards, all equally likely, and a single piece of it.
    Count crest{choice[world.dice.below(choice.size())].toInt(), 1};
    account.gainCrests(crest.id, crest.count);
    return crest;
}

Answer endRitual(const Question& question, World& world) {
    Account& account = world.account;
    Building* mystery = findMystery(question.key("key"), world);
    // Builders are entered as workers too, so a worker alone does not prove a ritual. The building
    // must have one and not be under work.
    if (!mystery || mystery->isRising() || mystery->worker == 0) return refused(Result::NotFound);
    const Value& row = world.tables.building(mystery->id);

    // Keeps its default when the ritual is cancelled, so the record has the same shape either way.
    Count crests;
    if (question.flag("cancelled")) {
        // Calling it off returns half the gold, whatever time has passed, and brings neither crest
        // nor experience.
        account.gain(Currency::Gold, row["PlayNeedRes"].toInt() / 2, Quests::Ignore);
    } else {
        if (Result result = settleTimer(*mystery, question.flag("paid"), world); result != Result::Fine)
            return refused(result);
        crests = rewardRitual(row, world);
    }
    // This frees the villager, as he counts as busy while a building names him. It also makes a
    // second request to end the same ritual fail above.
    mystery->worker = 0;
    mystery->seconds = 0;
    return Packed().i32(account.experience).skip(2).i64(account.gold).i64(account.cash).skip(10).put(crests);
}

}  // namespace

// Braces in a layout enclose the fields of a nested part, which the move handlers open with
// question.part() under the same name. Entries marked Record go with handlers that pack bytes, and
// those marked Document with handlers that answer through document().
const CommandTable villageCommands = {
    {"GetBasicObjectList", Document, "", listBasicBuildings},
    {"GetProductionBuilding", Document, "", listProducers},
    {"GetStorage", Document, "", listStorages},
    {"GetMistery", Document, "", listMysteries},
    {"GetTile", Record, "0", listTiles},
    {"GetWorkerList", Document, "", listVillagers},
    {"GetTreasureBoxInfo", Record, "0", tellGiftBox},
    {"GetHotTimeEventList", Record, "0", listBurningTimes},

    {"BuildObject", Document,
     "cost costType direction id layerIndex needTime objectType workerID x_coordinate y_coordinate", build},
    {"EnchantObject", Record, "type:u8 key:i64 id:i16 level:u8 worker:i64 seconds:i32", upgrade},
    {"CompleteEnchantObject", Record, "type:u8 key:i64 worker:i64 completion:u8", completeWork},
    {"SellObject", Document, "objectType sellValue seqID", sell},
    {"BuyWorkerHouse", Document, "costCash mailKey", buyVillager},
    {"ProductionStart", Document, "objectKey productionType runTime", startProduction},
    {"ProductionComplete", Record, "key:i64", collect},
    {"MisteryRitual", Record, "key:i64 worker:i64", beginRitual},
    {"CompleteMisteryRitual", Record, "cancelled:u8 paid:u8 key:i64", endRitual},
    {"OpenTreasureBox", Record, "0", openGiftBox},

    {"UpdateBasicObject", Document,
     "basicObject{EnchantLevel ID LayerIndex RunTime StartTime:time Type direction seqKey WorkerID x_coordinate "
     "y_coordinate}",
     moveBasicBuilding},
    {"UpdateProductionBuilding", Document,
     "production{EnchantLevel ID ItemCount LayerIndex Level RunTime StartTime:time State Type WorkerID direction "
     "seqKey x_coordinate y_coordinate}",
     moveProducer},
    {"UpdateStorage", Document,
     "storage{EnchantLevel ID LayerIndex Level MaxValue RunTime StartTime:time State StorageValue Type WorkerID "
     "direction seqKey x_coordinate y_coordinate}",
     moveStorage},
    {"UpdateMistery", Document,
     "mistery{EnchantLevel ID LayerIndex RunTime StartTime:time direction seqKey x_coordinate y_coordinate State Type "
     "WorkerID}",
     moveMystery},
    {"UpdateTile", Record, "key:i64 id:i16 mirrored:u8 x:i16 y:i16 layer:u8", moveTile},
};

}  // namespace Server
