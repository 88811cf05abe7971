#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/wire/Documents.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Answer tellTime(const Question&, World& world) { return document({{"ServerTime", world.now.text()}}); }

Answer keepAlive(const Question&, World&) { return Packed(); }

// ---- What the game loads

Answer tellUser(const Question&, World& world) {
    const Account& account = world.account;
    Packed record;
    record.i64(account.session.accountId).i64(account.cash).i64(account.gold).i64(account.food);
    record.i32(account.experience).i16(account.level).u8(account.age).u8(account.civil).at(42).i16(account.profile);
    const Period& shield = account.shield;
    record.i32(shield.end > world.now ? (shield.end - shield.start) / hour : 0).time(shield.start);
    record.at(60).i16(account.tutorialStep).at(70).i64(account.guild.id).at(80).i64(account.capacity(Currency::Gold));
    record.u8(account.armyRoom).u8(account.itemRoom[0]).u8(account.itemRoom[1]).u8(account.itemRoom[2]);
    const Merchant& merchant = account.merchant;
    record.time(merchant.nextRefresh).u8(merchant.refreshes).time(merchant.refreshesEnd).u8(merchant.slotsBought);
    return record.text(account.nickname, 18).time(account.season.nextSearch);
}

Answer tellPoints(const Question&, World& world) {
    const Account& account = world.account;
    const Today& today = account.today;
    auto draws = [](const Draws& made) { return Packed().u8(made.count).time(made.last); };
    Packed record;
    record.i32(account.tickets).i32(account.friendshipPoints).i32(account.season.points).i32(today.huntPoints);
    record.u8(today.huntPointsBought).i32(today.actionPointsBought).at(27).u8(today.friendsDeleted);
    record.i32(account.guildCoins).put(draws(today.freeArmies)).put(draws(today.freeItems));
    record.i32(account.season.attackPoints).time(account.season.lastAttack).i16(account.mileage);
    record.put(draws(today.highArmies)).put(draws(today.highItems));
    for (int medals : account.medals) record.i32(medals);
    return record.u8(today.rouletteUsed).at(95).i16(account.rouletteMileage).u8(today.rouletteSpins);
}

Answer tellOptions(const Question&, World& world) {
    Packed record;
    record.skip(1);
    for (bool isOn : world.account.options.switches) record.u8(isOn);
    return record.skip(1).text(world.account.options.pushToken, 512);
}

// ---- What the game reports

Answer takeOptions(const Question& question, World& world) {
    Options& options = world.account.options;
    std::ranges::copy(question.numbers("switches"), options.switches.begin());
    options.pushToken = question.text("pushToken");
    return Packed();
}

Answer takeUser(const Question& question, World& world) {
    Account& account = world.account;
    Question user = question.part("User");
    if (user.key("AccountID") != account.session.accountId || user.text("NickName").empty()) return refused();
    account.nickname = user.text("NickName");
    account.age = user.number("Age");
    account.civil = user.number("Civil");
    account.profile = user.number("ProfileID");
    account.level = user.number("Level");
    account.experience = user.number("Exp");
    account.gold = user.amount("Gold");
    account.food = user.amount("Food");
    account.cash = user.amount("Cash");
    return document();
}

Answer takeLevel(const Question& question, World& world) {
    world.account.riseTo(question.number("Level"));
    world.account.experience = question.number("exp");
    return document();
}

/// Totals, never gains.
Answer takePoints(const Question& question, World& world) {
    Account& account = world.account;
    Question points = question.part("updateData");
    account.season.points = points.number("BattlePoint");
    account.friendshipPoints = points.number("FriendshipPoint");
    account.guildCoins = points.number("AllianceCoin");
    account.today.huntPoints = points.number("StagePoint");
    account.today.actionPointsBought = points.number("chargeCount");
    account.today.freeArmies = {points.number("freeArmyLotteryCount"), points.time("lastArmyLotteryTime")};
    account.today.freeItems = {points.number("freeItemLotteryCount"), points.time("lastItemLotteryTime")};
    return document();
}

/// What the game has booked by itself, and by no other command.
Answer bookResource(const Question& question, World& world) {
    int type = question.number("resourceType");
    int64_t amount = question.amount("value");
    if (type < 0 || type > 2 || amount < 0) return refused();
    auto currency = static_cast<Currency>(type + 1);
    if (question.flag("flag")) return world.account.spend(currency, amount) ? document() : refused(Result::TooPoor);
    world.account.gain(currency, amount);
    return document();
}

Answer takeCrestCount(const Question& question, World& world) {
    int id = question.number("itemKey");
    if (id < 1 || question.number("count") < 0) return refused();
    world.account.gainCrests(id, 0);
    findId(world.account.crests, id)->count = question.number("count");
    return document();
}

Answer exchangeGold(const Question& question, World& world) {
    Account& account = world.account;
    if (!account.spend(Currency::Cash, question.amount("decreaseCash"))) return refused(Result::TooPoor);
    account.gain(Currency::Gold, question.amount("increaseGold"));
    return document({{"gold", account.gold}, {"cash", account.cash}});
}

// ---- The first steps

/// What the device has played alone, from the first draw to the fifth stage.
void grantLessons(World& world) {
    Account& account = world.account;
    const Value& stages = world.tables["STAGE"]["DESTORY_DATA"]["ID_000"];
    account.stages.stage = 5;
    for (int stage = 1; stage <= account.stages.stage; ++stage) {
        account.gainExperience(stages[formatted("ID_%03d", stage)]["Reward"]["winXP"].toInt());
        account.countClearedStage(0, stage);
    }
    constexpr std::pair<Deed, int> deeds[] = {{Deed::ArmyDrawn, 1},
                                              {Deed::ArmyLevelledUp, 3},
                                              {Deed::ItemDrawn, 1},
                                              {Deed::CrestsProduced, 1},
                                              {Deed::HeroUpgraded, 1}};
    for (auto [deed, count] : deeds) account.count(deed, count);
    for (int id : {Building::Wonder, Building::HeroHall, Building::ArmyOffice}) {
        account.gainExperience(world.tables.building(id)["Exp"].toInt());
        if (Building* building = findId(account.buildings, id)) building->level = 2;
    }
    constexpr std::pair<int, int> armiesAndGrades[] = {{76, 1}, {77, 0}, {78, 1}, {79, 2}};
    for (int slot = 1; auto [id, grade] : armiesAndGrades) {
        account.add(Army{.id = id, .grade = grade, .attackSlot = slot, .defenceSlot = slot});
        ++slot;
    }

    Hero* hero = account.currentHero();
    if (!hero) return;
    constexpr int weaponOfHero[] = {13006, 11006, 11006, 13006, 12006, 12006};
    hero->worn[0] = account.add(Item{.id = weaponOfHero[std::clamp(hero->id, 1, 6) - 1], .grade = 1, .value = 135}).key;
    // Ten crests have been made, and one of them went into his training.
    account.gainCrests(crestId(account.civil), 9);
    (void)account.spend(Currency::Gold, atLevel(world.tables["HERO_INFO"]["Enchant"]["ExpCost"], 1));
}

Answer takeTutorialStep(const Question& question, World& world) {
    Account& account = world.account;
    const int step = question.number("step");
    if (step == Account::lastLesson && account.playsAlone()) grantLessons(world);
    account.tutorialStep = step;
    return document({{"Reward", Value::list()}});
}

/// The item that the tutorial has made on the device gets its key.
Answer takeTutorialItem(const Question& question, World& world) {
    Question made = question.part("item");
    if (world.tables.item(made.number("ID")).empty()) return refused(Result::NotFound);
    Item item{.id = made.number("ID"),
              .grade = made.number("Grade"),
              .level = made.number("ec"),
              .value = made.number("Value"),
              .effect = made.number("efv")};
    for (const Question& option : made.parts("Opt")) {
        auto index = static_cast<size_t>(option.number("index"));
        if (index >= item.options.size()) return refused();
        item.options[index] = {option.number("Type"), option.number("maxValue")};
    }
    world.account.tutorialStep = question.number("step");
    return document({{"item", documentOf(world.account.add(item))}});
}

Answer chooseCivilisation(const Question& question, World& world) {
    Account& account = world.account;
    int civil = question.number("civil");
    int heroId = question.number("heroId");
    // The choice comes with the second age. A device that has missed the answer lets the player choose again.
    if (account.age > 2 || civil < 1 || civil > 3 || world.tables.hero(heroId).empty()) return refused();
    if (account.playsAlone()) account.heroes.clear();
    account.civil = civil;
    account.age = 2;
    account.profile = heroId;
    // A sample account that has never had the lessons keeps the hero that it came with.
    if (const Hero* owned = findId(account.heroes, heroId)) return Packed().put(*owned);
    const bool isFirst = account.heroes.empty();
    return Packed().put(account.add(Hero{.id = heroId, .level = 2, .current = isFirst, .defends = isFirst}));
}

}  // namespace

const CommandTable playerCommands = {
    {"GetServerTime", Document, "", tellTime},
    {"KeepAlive", Record, "0", keepAlive},
    {"GetUserInfo", Record, "", tellUser},
    {"GetUserPointInfo", Record, "0", tellPoints},
    {"GetOptionInfo", Record, "0", tellOptions},
    {"UpdateOptionInfo", Record, "device:u8 switches:u8*7 market:u8 pushToken:text512", takeOptions},
    {"UpdateUserInfo", Document,
     "User{AccountID Age Cash Civil DBIndex Exp Food Gold Level MapSize NickName:text ProfileID ShieldPeriod "
     "StartTime:text Status loginTime:text}",
     takeUser},
    {"UpdateUserLevelExp", Document, "Level exp", takeLevel},
    {"UpdateUserPoiont", Document,
     "updateData{BattlePoint FriendshipPoint StagePoint chargeCount chargeDate:time AllianceCoin freeArmyLotteryCount "
     "lastArmyLotteryTime:time freeItemLotteryCount lastItemLotteryTime:time}",
     takePoints},
    {"UpdateResource", Document, "flag resourceType value maxValue", bookResource},
    {"UpdateUserItem", Document, "count itemKey", takeCrestCount},
    {"ExchangeGold", Document, "decreaseCash increaseGold", exchangeGold},
    {"SelectCivil", Record, "civil:u8 heroId:u8", chooseCivilisation},
    {"UpdateTutorialStep", Document, "stage{chapter score stageID stageType} step", takeTutorialStep},
    {"UpdateTutorialEquipmentItem", Document,
     "stage{chapter score stageID stageType} step item{ik ID it Grade Value ec efv Opt[index Type minValue maxValue]}",
     takeTutorialItem},
};

}  // namespace Server
