/*
 * Answers the game's requests about fights with other players: the log of attacks suffered, the
 * defence, and the player's own attacks. An attack goes from findOpponent or showOpponent to
 * startAttack, which takes its price and begins a battle, and then to endAttack, which ends it and
 * books points, gold, crests and medals. Plunder, revenge and help share the templates and differ
 * in what hasCause demands and in which list entry goes at the end. The steps meet in
 * account.season and in the battle's name, so start and end must name the same opponent.
 */
#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/world/Spoils.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

// The log entry holds just the attacker's id; name, hero and portraits come from the Stranger
// built from it on each request.
Answer listAttacks(const Question&, World& world) {
    std::vector<Packed> log;
    for (const Attack& attack : world.account.attacks) {
        Stranger attacker(attack.attacker);
        Packed& entry = log.emplace_back();
        entry.i64(attack.key).u8(attack.state).i32(attack.points).i32(attack.plunder).i32(attack.reward);
        entry.i32(attack.helpRequests)
            .i64(attacker.id)
            .text(attacker.name, 18)
            .u8(attacker.heroId)
            .u8(attacker.heroLevel);
        entry.i16(attack.message).i16(attack.message).time(attack.time).put(portraitsOf(attacker, world));
    }
    return Packed().counted(log);
}

// Of request.from only id and name are told, of request.target the hero and portraits too. The
// target is the one whom hasCause later demands as the opponent for Help.
Answer listRevengeRequests(const Question&, World& world) {
    std::vector<Packed> requests;
    for (const RevengeRequest& request : world.account.revengeRequests) {
        Stranger target(request.target);
        Packed& entry = requests.emplace_back();
        entry.i64(request.key)
            .i64(request.from)
            .text(Stranger(request.from).name, 18)
            .i64(target.id)
            .text(target.name, 18);
        entry.u8(target.heroId).u8(target.heroLevel).at(104).put(portraitsOf(target, world));
    }
    return Packed().counted(requests);
}

// Pays the cash for a won defence once: the entry leaves the log with the payment, so a second
// request finds nothing and is refused.
Answer payDefenceReward(const Question& question, World& world) {
    Account& account = world.account;
    const Attack* attack = findKey(account.attacks, question.key("log"));
    if (!attack || attack->state != Attack::Won || attack->reward < 1) return refused(Result::NoReward);
    // The reward is read before removeKey, since attack points into the list and must not be used
    // after the removal.
    account.gain(Currency::Cash, attack->reward);
    removeKey(account.attacks, question.key("log"));
    return Answer();
}

Answer callForHelp(const Question& question, World& world) {
    Attack* attack = findKey(world.account.attacks, question.key("log"));
    const Friend* helper = findId(world.account.friends, question.key("friend"));
    if (!attack || !helper || !helper->accepted) return refused(Result::NotFound);
    // Help is for lost attacks, and the attacker himself may be among the friends but can't be the
    // helper.
    if (attack->state != Attack::Lost || helper->id == attack->attacker) return refused();
    ++attack->helpRequests;
    return Answer();
}

Answer tellBattleRecord(const Question&, World& world) {
    const Season& season = world.account.season;
    auto score = [](const Score& each) { return Packed().i32(each.wins).i32(each.losses).i32(each.value); };
    // The game divides the rank by the number of players.
    Packed record;
    record.at(4).i32(strangerCount).i32(season.rank).i32(0);
    return record.u8(season.rewardTaken).put(score(season.attack)).skip(4).put(score(season.defence));
}

Answer tellDefence(const Question&, World& world) { return Packed().put(world.account.defence); }

Answer keepDefence(const Question& question, World& world) {
    Account& account = world.account;
    const int64_t heroKey = question.key("hero");
    if (!findKey(account.heroes, heroKey)) return refused(Result::NotFound);
    // The key is known to exist by now, so one pass marks the new defender and takes the mark from
    // the others.
    for (Hero& hero : account.heroes) hero.defends = hero.key == heroKey;

    Packed answer;
    for (Army& army : account.armies) army.defenceSlot = 0;
    // Places count from 1, and defenceSlot 0 means not in the defence. A key of 0 is an empty
    // place that still uses up its number: keys 7, 0, 9 put army 7 in place 1 and army 9 in place
    // 3. The zeros go back to the game too.
    for (int slot = 0; int64_t key : question.numbers("team")) {
        Army* army = findKey(account.armies, key);
        if (!army && key != 0) return refused(Result::NotFound);
        if (++slot; army) army->defenceSlot = slot;
        answer.i64(key);
    }
    // Assigning a whole new value also resets summonOrder, so the order has to be copied in
    // afterwards.
    account.defence = {.plunderTime = question.number("plunderTime"),
                       .wallHp = question.number("wallHp"),
                       .mode = question.number("mode")};
    std::ranges::copy(question.numbers("summonOrder"), account.defence.summonOrder.begin());
    return answer.put(account.defence).i64(heroKey);
}

// ---- Finding an opponent

constexpr int mostAttackPoints = 10;

/// Adds those that have come back by now.
void refillAttackPoints(Season& season, Time now) {
    constexpr int64_t secondsEach = 30 * minute;
    int64_t regained = (now - season.lastAttack) / secondsEach;
    if (season.attackPoints + regained >= mostAttackPoints) {
        // A stock above the limit is kept as it is. Being full restarts the clock, so the next
        // point taken needs the whole 30 minutes to come back.
        season.attackPoints = std::max(season.attackPoints, mostAttackPoints);
        season.lastAttack = now;
    } else {
        season.attackPoints += static_cast<int>(regained);
        // Only whole steps are added, so the rest of the wait isn't lost: with 4 points and 95
        // minutes gone, 3 points come back, the time moves on by 90 minutes, and 5 minutes already
        // count towards the next point.
        season.lastAttack = season.lastAttack + regained * secondsEach;
    }
}

// A tenth, rounded down: 12345 gold gives 1234. opponentRecord shows this amount and endAttack
// starts from it before adding the bonus.
int plunderOf(const AccountData& victim) { return static_cast<int>(victim.gold / 10); }

/// `search` is what only the answer to a search has.
Packed opponentRecord(const Stranger& opponent, const World& world, const Packed& search = {}) {
    const Account his(accountOf(opponent, world), world.tables, world.now);
    // This is the player's own season: the attack points and their clock in the record are his,
    // while the battle points come from the opponent.
    const Season& season = world.account.season;
    Packed record;
    record.i16(his.level).u8(his.levelOf(Building::HeroHall)).u8(his.levelOf(Building::ArmyOffice)).u8(his.age);
    record.u8(his.gate.level).u8(his.civil).i32(his.season.points).i32(plunderOf(his)).i64(opponent.id);
    // back() needs at least one hero in the account that accountOf makes.
    record.text(his.nickname, 18).put(his.heroes.back());
    // The counts of armies, items and skills stand in the same order as the lists written at the
    // end, so both places must change together.
    record.i16(std::ssize(his.armies)).i16(std::ssize(his.items)).u8(std::ssize(his.gate.skills)).u8(true);
    record.i32(season.attackPoints).time(season.lastAttack).put(search);
    return record.all(his.armies).all(his.items).all(his.gate.skills).put(his.defence);
}

/// The one nearest to the player's level, of a handful.
int64_t drawOpponent(World& world) {
    std::vector<Stranger> met;
    while (met.size() < 12) met.emplace_back(firstStranger + world.dice.below(strangerCount));
    int level = world.account.level;
    // Of equally near strangers the first one met wins: at level 20, having met levels 14, 23 and
    // 17, this takes the 23.
    return std::ranges::min_element(met, {}, [level](const Stranger& each) { return std::abs(each.level - level); })
        ->id;
}

/// The game also asks when the player only comes back to the view, and then meets the same one.
Answer findOpponent(const Question& question, World& world) {
    constexpr int skipPrice = 10;
    Account& account = world.account;
    Season& season = account.season;
    bool skipsWait = question.flag("choice"), searchesAgain = question.flag("flag");
    // Paying comes first, so a player who is too poor keeps his opponent and his waiting time.
    if (skipsWait && !account.spend(Currency::Cash, skipPrice)) return refused(Result::TooPoor);
    if (searchesAgain) season.nextSearch = world.now + 10 * minute;
    // An opponent of 0 means that none is drawn. startAttack sets it back to 0, so the next
    // request draws a new one.
    if (skipsWait || searchesAgain || season.opponent == 0) season.opponent = drawOpponent(world);
    return opponentRecord(Stranger(season.opponent), world, Packed().i64(account.cash).time(season.nextSearch));
}

/// Why a player is attacked.
enum class Cause { Plunder, Revenge, Help };

// Revenge needs an entry of the attack log and Help one of the revenge requests, each found by
// "log" and naming this opponent. Plunder needs no entry, but the player can't choose himself.
template <Cause Why>
bool hasCause(const Question& question, const Account& account) {
    int64_t opponent = question.key("opponent");
    if (Why == Cause::Plunder) return opponent >= firstStranger && opponent != account.session.accountId;
    if (Why == Cause::Help) {
        const RevengeRequest* request = findKey(account.revengeRequests, question.key("log"));
        return request && request->target == opponent;
    }
    const Attack* attack = findKey(account.attacks, question.key("log"));
    return attack && attack->attacker == opponent;
}

template <Cause Why>
Answer showOpponent(const Question& question, World& world) {
    if (!hasCause<Why>(question, world.account)) return refused(Result::NoOpponent);
    return opponentRecord(Stranger(question.key("opponent")), world);
}

// ---- The attack

std::string attackName(const Question& question) { return formatted("player%d", question.key("opponent")); }

Answer buyBattleSkill(const Question& question, World& world) {
    return world.account.spendCrests(question.number("itemID"), question.number("count")) ? document()
                                                                                          : refused(Result::TooPoor);
}

template <Cause Why>
Answer startAttack(const Question& question, World& world) {
    constexpr int priceWithoutPoints = 100;
    Account& account = world.account;
    if (!hasCause<Why>(question, account)) return refused(Result::NoOpponent);
    // Has to happen before the points are read, or a player whose points have come back would be
    // asked for cash.
    refillAttackPoints(account.season, world.now);
    // Without a point the attack costs 100 cash, but only if the question's flag is set: otherwise
    // the condition ends before spend is called.
    if (account.season.attackPoints > 0)
        --account.season.attackPoints;
    else if (!question.flag("flag") || !account.spend(Currency::Cash, priceWithoutPoints))
        return refused(Result::TooPoor);
    // Revenge on somebody else leaves the opponent from the search standing.
    if (account.season.opponent == question.key("opponent")) account.season.opponent = 0;
    account.shield = {};
    account.count(Deed::PlayerAttacked);
    // endAttack looks for the battle under this name, so both must build it with attackName.
    beginBattle(world, attackName(question));
    return Answer();
}

/// As the game shows them: negative for a defeat.
int pointsFor(bool won, int own, int opponent) {
    double ahead = opponent - own;
    // A defeat costs less the stronger the opponent is, but at least 15: with 2000 points against
    // 1000, ahead is -1000 and 24 points are lost.
    if (!won) return -std::max(static_cast<int>((3000 - ahead) * 0.006), 15);
    int points = ahead > 0 ? static_cast<int>(ahead * 0.08 + 15) : 15;
    // From 2000 points on a win brings three quarters, from 3000 on half, and never more than 100.
    // An opponent who is 500 ahead is worth 55 to a player with 1000 points, 41 with 2000 and 27
    // with 3000.
    return std::min(own >= 3000 ? points / 2 : own >= 2000 ? points * 3 / 4 : points, 100);
}

/// Of the loser's civilisation.
Count winCrests(World& world, int civil) {
    // The clamp keeps crestId to 1, 2 or 3, because rewardPractice passes a number straight from
    // the request.
    Count crests{crestId(std::clamp(civil, 1, 3)), world.dice.between(2, 5)};
    world.account.gainCrests(crests.id, crests.count);
    world.account.count(Deed::PlayerAttacked, 1, 1);
    return crests;
}

template <Cause Why>
Answer endAttack(const Question& question, World& world) {
    Account& account = world.account;
    Season& season = account.season;
    if (!endBattle(world, attackName(question))) return refused(Result::NoOpponent);
    Stranger opponent(question.key("opponent"));
    bool won = question.number("result") == 1;
    // pointsFor must see the points from before the fight. The total stops at 0, and
    // season.attack.value takes the real change: with 10 points, a defeat worth 15 leaves 0 and
    // lowers the value by 10.
    int points = std::max(season.points + pointsFor(won, season.points, opponent.battlePoints), 0);
    season.attack.value += points - season.points;
    season.points = points;
    season.rank = rankAmongStrangers(season.points, &Stranger::battlePoints);
    ++(won ? season.attack.wins : season.attack.losses);
    int plunder = won ? withBonus(world, Bonus::PlunderGold, plunderOf(accountOf(opponent, world))) : 0;
    // The record tells the amount that gain returns, not the plunder that was asked for.
    int64_t gold = account.gain(Currency::Gold, plunder);
    Count crests = won ? winCrests(world, opponent.civil) : Count();
    int medals = gainMedals(world, Medal::Plunder, won ? 3 : 0);
    addGuildScore(world);
    // The entry goes after a defeat as well as a win, so one log entry or request allows no second
    // revenge.
    if (Why == Cause::Revenge) removeKey(account.attacks, question.key("log"));
    if (Why == Cause::Help) removeKey(account.revengeRequests, question.key("log"));
    if (Why != Cause::Plunder) account.count(Deed::RevengeFought);

    Packed record;
    record.u8(won).i32(season.points).i64(account.gold).i32(season.attackPoints).time(season.lastAttack);
    return record.i32(medals).put(crests).i32(gold).i64(account.newKey());
}

/// Against an opponent whom the game has made up: in place of his id it names his civilisation.
Answer rewardPractice(const Question& question, World& world) {
    if (!question.flag("battleResult")) return document();
    Count crests = winCrests(world, question.number("battleUserID"));
    return document({{"rewardItem", Value::map({{"itemID", crests.id}, {"count", crests.count}})}});
}

/// Strangers don't read them.
Answer takeMessage(const Question&, World&) { return Answer(); }

}  // namespace

// Rows for revenge and help carry "log", which hasCause and endAttack read for these causes; the
// plunder rows can do without it.
const CommandTable battleCommands = {
    {"GetBattleLog", Record, "0*8", listAttacks},
    {"GetUserBattleRecord", Record, "0", tellBattleRecord},
    {"GetBattleDefenceReward", Record, "log:i64", payDefenceReward},
    {"GetDefenseInfo", Record, "0", tellDefence},
    {"UpdateDefenseInfo", Record, "team:i64*10 summonOrder:u8*20 plunderTime:i16 wallHp:u8 mode:u8 hero:i64",
     keepDefence},

    {"GetMatch", Record, "choice:u8 flag:u8", findOpponent},
    {"BuyBattleSkill", Document, "itemID count", buyBattleSkill},
    {"BattleStart", Record, "opponent:i64 flag:u8", startAttack<Cause::Plunder>},
    {"BattleResult", Record, "opponent:i64 result:u8", endAttack<Cause::Plunder>},
    {"GetBattleReward", Document, "civil battleResult battlePoint battleUserID", rewardPractice},
    {"UpdateBattleMessage", Record, "battle:i64 emoticon:i16 message:i16", takeMessage},

    {"RevengeBattleInfo", Record, "log:i64 opponent:i64", showOpponent<Cause::Revenge>},
    {"RevengeBattleStart", Record, "log:i64 opponent:i64 flag:u8", startAttack<Cause::Revenge>},
    {"RevengeBattleResult", Record, "log:i64 opponent:i64 result:u8", endAttack<Cause::Revenge>},
    {"SendHelpRevenge", Record, "log:i64 friend:i64", callForHelp},
    {"GetRevengeRequestMessage", Record, "0*8", listRevengeRequests},
    {"HelpRevengeBattleInfo", Record, "log:i64 opponent:i64", showOpponent<Cause::Help>},
    {"HelpRevengeBattleStart", Record, "log:i64 opponent:i64 flag:u8", startAttack<Cause::Help>},
    {"HelpRevengeBattleResult", Record, "log:i64 opponent:i64 result:u8", endAttack<Cause::Help>},
};

}  // namespace Server
