#pragma once

#include "localserver/world/Time.h"

#include <array>
#include <string>
#include <tuple>
#include <vector>

namespace Server {

/// Everything that the server keeps of a player. The names of the fields are those of the account files and of scripts.

/// Lists the fields of a record, so that it can be stored, read and compared. The compiler notices a forgotten one.
#define STORED(Record, ...)                                                             \
    static constexpr std::string_view fieldNames = #__VA_ARGS__;                        \
    auto fields() { return std::tie(__VA_ARGS__); }                                     \
    auto fields() const { return std::tie(__VA_ARGS__); }                               \
    void listsAllFields() const { [[maybe_unused]] const auto& [__VA_ARGS__] = *this; } \
    bool operator==(const Record&) const = default

namespace Stored {

/// What a login gives out, and what every command of the game must then bring.
struct Session {
    int64_t accountId = 700'001;
    int loginKey = 0;  // 0 before the first login
    int headerByte = 0;
    std::string cryptoKey = {};
    Time start = {};
    STORED(Session, accountId, loginKey, headerByte, cryptoKey, start);
};

struct Options {
    /// Pushes for attacks, notices, upgrades, production, crafting and action points; then vibration.
    std::array<bool, 7> switches = {true, true, true, true, true, true, true};
    std::string pushToken = {};
    STORED(Options, switches, pushToken);
};

/// Anything that stands in the village, decorations and ground tiles too.
struct Building {
    enum Id {
        GoldMine = 1001,
        Farm,
        Treasury,
        Granary,
        Wonder = 5001,
        HeroHall,
        House,
        Gate,
        Camp,
        ArmyOffice,
        Workshop,
        GuildHall
    };
    enum State { Idle, Constructing, Upgrading, Producing };

    int64_t key = 0;
    int id = 0;
    int level = 1;  // while it rises, the coming one
    int state = Idle;
    int x = 0;
    int y = 0;
    bool mirrored = false;
    int stored = 0;   // produced before `start`, and not collected
    Time start = {};  // of the work, the production or the ritual
    int seconds = 0;  // that the work takes
    int64_t worker = 0;
    STORED(Building, key, id, level, state, x, y, mirrored, stored, start, seconds, worker);

    bool isRising() const { return state == Constructing || state == Upgrading; }
    int finishedLevel() const { return isRising() ? level - 1 : level; }
};

struct GateSkill {
    int id = 0;
    int level = 1;
    int count = 0;
    bool used = false;
    STORED(GateSkill, id, level, count, used);
};

struct Gate {
    int level = 1;
    std::vector<GateSkill> skills = {};
    STORED(Gate, level, skills);
};

/// The keys of items: weapon, armour and two accessories. 0 is none.
using Worn = std::array<int64_t, 4>;

struct Hero {
    int64_t key = 0;
    int id = 0;
    int level = 1;
    bool current = false;
    bool defends = false;
    int actionPoints = 0;  // as of `lastAction`; more come back with time
    Time lastAction = {};
    Worn worn = {};
    STORED(Hero, key, id, level, current, defends, actionPoints, lastAction, worn);
};

/// Of an army card or an item. Type 0 is none.
struct Option {
    int type = 0;
    int value = 0;
    STORED(Option, type, value);
};

struct Army {
    int64_t key = 0;
    int id = 0;
    int grade = 0;
    int level = 1;
    int experience = 0;
    int attackSlot = 0;  // 1 to 10, or none
    int defenceSlot = 0;
    bool titled = false;
    bool lent = false;
    bool locked = false;
    std::array<Option, 6> options = {};
    Worn worn = {};
    STORED(Army, key, id, grade, level, experience, attackSlot, defenceSlot, titled, lent, locked, options, worn);
};

/// Two cards have been merged, and the player has not yet said which result he keeps.
struct RankUp {
    int grade = 0;
    int civil = 0;  // as he chose them; 0 for any
    int type = 0;
    std::array<int, 2> results = {};  // army ids
    bool retried = false;             // he has paid for the second
    STORED(RankUp, grade, civil, type, results, retried);

    bool isPending() const { return grade != 0; }
};

struct Item {
    int64_t key = 0;
    int id = 0;
    int grade = 0;
    int level = 0;
    int value = 0;
    int effect = 0;
    bool locked = false;
    std::array<Option, 3> options = {};
    STORED(Item, key, id, grade, level, value, effect, locked, options);
};

/// So many of a crest or an essence, or so many purchases of a product.
struct Count {
    int id = 0;
    int count = 0;
    STORED(Count, id, count);
};

/// One of the workshop's three, while it makes crests.
struct Oven {
    int number = 0;
    Time start = {};
    STORED(Oven, number, start);
};

struct Defence {
    std::array<int, 20> summonOrder = {};  // slots of the defence team, or 0
    int plunderTime = 20;
    int wallHp = 50;
    int mode = 0;
    STORED(Defence, summonOrder, plunderTime, wallHp, mode);
};

struct Stages {
    int chapter = 0;  // of the last stage that was cleared; 0 is the tutorial's
    int stage = 0;
    int hunt = 0;          // the last one that was won
    std::string key = {};  // of the battle under way
    STORED(Stages, chapter, stage, hunt, key);
};

struct Score {
    int wins = 0;
    int losses = 0;
    int value = 0;
    STORED(Score, wins, losses, value);
};

/// Against other players.
struct Season {
    int points = 500;
    int rank = 0;  // 0 is none yet
    bool rewardTaken = true;
    Score attack = {};
    Score defence = {};
    int attackPoints = 10;  // as of `lastAttack`; more come back with time
    Time lastAttack = {};
    int64_t opponent = 0;  // the last one found, until he is attacked
    Time nextSearch = {};
    STORED(Season, points, rank, rewardTaken, attack, defence, attackPoints, lastAttack, opponent, nextSearch);
};

struct Crevice {
    int best = 0;
    bool rewardTaken = true;
    STORED(Crevice, best, rewardTaken);
};

/// An attack on the player's village.
struct Attack {
    enum State { Lost, Won, Avenged, AvengedByFriend };

    int64_t key = 0;
    int64_t attacker = 0;
    int state = Lost;
    int points = 0;
    int plunder = 0;
    int reward = 0;  // cash that waits to be taken
    int helpRequests = 0;
    int message = 1;
    Time time = {};
    STORED(Attack, key, attacker, state, points, plunder, reward, helpRequests, message, time);
};

/// A friend asks the player to take revenge for him.
struct RevengeRequest {
    int64_t key = 0;
    int64_t from = 0;
    int64_t target = 0;
    STORED(RevengeRequest, key, from, target);
};

struct Friend {
    int64_t id = 0;
    bool accepted = true;  // otherwise he has only asked
    bool given = false;    // a friendship point, today
    bool toTake = false;
    STORED(Friend, id, accepted, given, toTake);
};

/// Only those that have begun are kept.
struct Quest {
    int id = 0;
    int step = 0;
    int progress = 0;
    bool claimed = false;
    STORED(Quest, id, step, progress, claimed);
};

struct Mail {
    enum Gift {
        Gold = 1,
        Cash,
        ActionPoints,
        ArmyCard,
        Equipment,
        Crest,
        ArmyDraw,
        ItemDraw,
        Crests,
        NobleArmy,
        NobleArmies,
        GuildCoins,
        House,
        FirstMedal = 19,
        Mileage = 23,
        GiftBox = 25,
        Tickets
    };

    int64_t key = 0;
    int gift = 0;
    int subType = 0;
    int itemId = 0;
    int amount = 1;
    int64_t from = 0;  // another player, or the game itself
    std::string title = {};
    std::string message = {};
    Time time = {};
    int status = 0;
    bool bought = false;  // with real money
    STORED(Mail, key, gift, subType, itemId, amount, from, title, message, time, status, bought);
};

struct Draws {
    int count = 0;
    Time last = {};
    STORED(Draws, count, last);
};

/// What begins anew each day.
struct Today {
    int huntPoints = 5;
    int huntPointsBought = 0;
    int actionPointsBought = 0;
    int friendsDeleted = 0;
    int creviceRuns = 0;
    bool rouletteUsed = false;
    int rouletteSpins = 0;
    Draws freeArmies = {};
    Draws freeItems = {};
    Draws highArmies = {};
    Draws highItems = {};
    bool presentDue = false;  // of the calendar
    bool packagesDue = false;
    std::vector<int64_t> hiredFrom = {};  // the members whose mercenaries have fought for the player
    STORED(Today, huntPoints, huntPointsBought, actionPointsBought, friendsDeleted, creviceRuns, rouletteUsed,
           rouletteSpins, freeArmies, freeItems, highArmies, highItems, presentDue, packagesDue, hiredFrom);
};

struct Period {
    Time start = {};
    Time end = {};
    STORED(Period, start, end);
};

struct BurningTime {
    int kind = 0;
    int percent = 0;
    Period period = {};
    STORED(BurningTime, kind, percent, period);
};

struct Bargain {
    int id = 0;
    int stock = 1;
    int sale = 0;  // percent
    STORED(Bargain, id, stock, sale);
};

struct Merchant {
    std::vector<Bargain> goods = {};
    Time nextRefresh = {};
    int refreshes = 0;
    Time refreshesEnd = {};
    int slotsBought = 0;
    STORED(Merchant, goods, nextRefresh, refreshes, refreshesEnd, slotsBought);
};

/// For real money, from the moment it is begun until it is delivered.
struct Order {
    int64_t key = 0;
    int product = 0;
    std::string productId = {};
    bool paid = false;
    STORED(Order, key, product, productId, paid);
};

/// Numbers of the bits that are set.
struct Marks {
    std::vector<int> armies = {};  // of the collections
    std::vector<int> armySets = {};
    std::vector<int> items = {};
    std::vector<int> levelRewards = {};
    std::vector<int> firstPackage = {};
    std::vector<int> secondPackage = {};
    STORED(Marks, armies, armySets, items, levelRewards, firstPackage, secondPackage);
};

struct Emblem {
    int background = 1;
    int frame = 1;
    int mark = 1;
    STORED(Emblem, background, frame, mark);
};

struct Member {
    enum Type { Plain, SubMaster, Master };

    int64_t id = 0;
    int type = Plain;
    int score = 0;
    int64_t warScore = 0;
    STORED(Member, id, type, score, warScore);
};

/// What one member has done in a raid.
struct Raider {
    int64_t id = 0;
    int playsToday = 0;
    int score = 0;
    int bestScore = 0;
    Time lastPlay = {};
    STORED(Raider, id, playsToday, score, bestScore, lastPlay);
};

struct Raid {
    int stageType = 0;
    int bossHp = 0;
    Time end = {};
    int64_t fighter = 0;
    Time fightEnd = {};  // without a result, the boss is free again by then
    std::vector<Raider> raiders = {};
    STORED(Raid, stageType, bossHp, end, fighter, fightEnd, raiders);
};

struct Guild {
    int64_t id = 0;  // 0 is none
    std::string name = {};
    std::string notice = {};
    Emblem emblem = {};
    int joinType = 0;  // 0 is free for all
    int level = 1;
    int score = 0;
    int coins = 0;
    int rank = 0;
    Time founded = {};
    std::array<int, 3> skills = {};
    std::vector<Member> members = {};  // the player too
    std::vector<int64_t> applicants = {};
    std::vector<Raid> raids = {};
    STORED(Guild, id, name, notice, emblem, joinType, level, score, coins, rank, founded, skills, members, applicants,
           raids);

    int room() const { return 5 * level + 15; }
};

struct TimedSkill {
    int type = 0;
    Time end = {};
    STORED(TimedSkill, type, end);
};

/// A card that the player lends to his guild.
struct Loan {
    int slot = 0;
    int64_t army = 0;  // its key
    Time start = {};
    STORED(Loan, slot, army, start);
};

/// The player's own part in his guild.
struct Membership {
    Time dailyReward = {};
    int warStarts = 3;
    int warPlays = 0;
    int64_t bestWarScore = 0;
    Time lastWar = {};
    bool warRewardWaits = false;
    int64_t rewardedWarScore = 0;  // of that day
    std::vector<TimedSkill> skills = {};
    std::vector<int64_t> askedGuilds = {};  // while he has none; they never answer
    std::vector<Loan> loans = {};
    STORED(Membership, dailyReward, warStarts, warPlays, bestWarScore, lastWar, warRewardWaits, rewardedWarScore,
           skills, askedGuilds, loans);
};

}  // namespace Stored

struct AccountData {
    Stored::Session session = {};
    /// Empty until the account is made.
    std::string nickname = {};
    /// Who he is to the login platform; a guest has none.
    std::string platformId = {};
    std::string transferCode = {};
    Time transferCodeEnd = {};
    bool leaving = false;
    Stored::Options options = {};
    int tutorialStep = 0;
    int loginDays = 1;
    Time lastSeen = {};      // at some time of the last day on which he played
    int64_t lastKey = 1000;  // lower ones are for account files to give
    int64_t luck = 1;        // the state of the dice

    int level = 1;
    int experience = 0;
    int age = 1;
    int civil = 0;
    int profile = 0;
    int64_t gold = 0;
    int64_t food = 0;
    int64_t cash = 0;
    std::array<int, 4> medals = {};
    int guildCoins = 0;
    int friendshipPoints = 0;
    int tickets = 0;
    int mileage = 0;
    int rouletteMileage = 0;
    Stored::Today today = {};

    std::vector<Stored::Building> buildings = {};
    std::vector<int64_t> villagers = {};
    Stored::Gate gate = {};
    Stored::Period shield = {};
    Stored::Period giftBox = {};
    std::vector<Stored::BurningTime> burningTimes = {};

    std::vector<Stored::Hero> heroes = {};
    std::vector<Stored::Army> armies = {};
    Stored::RankUp rankUp = {};
    std::vector<Stored::Item> items = {};
    std::vector<Stored::Count> crests = {};
    std::vector<Stored::Oven> ovens = {};
    int armyRoom = 100;
    std::array<int, 3> itemRoom = {100, 100, 100};
    Stored::Marks marks = {};

    Stored::Stages stages = {};
    Stored::Defence defence = {};
    Stored::Season season = {};
    Stored::Crevice crevice = {};
    std::vector<Stored::Attack> attacks = {};  // the newest first
    std::vector<Stored::RevengeRequest> revengeRequests = {};

    std::vector<Stored::Quest> quests = {};
    int lordQuest = 1'000'000;
    std::vector<Stored::Mail> mails = {};  // the newest first
    std::vector<Stored::Friend> friends = {};
    Stored::Guild guild = {};
    Stored::Membership membership = {};

    Stored::Merchant merchant = {};
    /// Of one army card, eleven, one item and eleven.
    std::array<Time, 4> drawSalesEnd = {};
    std::vector<Stored::Order> orders = {};
    std::vector<Stored::Count> purchases = {};
    /// Receipts and coupons count once.
    std::vector<std::string> redeemed = {};
    /// The day of each of the three daily packages, from 1. The one after the last says that it has ended.
    std::array<int, 3> packageDays = {};

    STORED(AccountData, session, nickname, platformId, transferCode, transferCodeEnd, leaving, options, tutorialStep,
           loginDays, lastSeen, lastKey, luck, level, experience, age, civil, profile, gold, food, cash, medals,
           guildCoins, friendshipPoints, tickets, mileage, rouletteMileage, today, buildings, villagers, gate, shield,
           giftBox, burningTimes, heroes, armies, rankUp, items, crests, ovens, armyRoom, itemRoom, marks, stages,
           defence, season, crevice, attacks, revengeRequests, quests, lordQuest, mails, friends, guild, membership,
           merchant, drawSalesEnd, orders, purchases, redeemed, packageDays);
};

}  // namespace Server
