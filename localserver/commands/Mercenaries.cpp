/*
 * Lets guild members borrow each other's cards. Cards on offer are worked out from the member's id
 * whenever they are needed, and just the hire itself is noted, in today's list. For the player's
 * own cards the account keeps a loan with its start time, and the hires, their log and the coins
 * are derived from the time that has passed. lend opens such a loan, listLoans shows it, and
 * takeBack pays it out and closes it.
 */
#include "localserver/commands/Commands.h"

#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

constexpr Result lentAlready{714}, notLent{715}, hiredAlready{716};

// ---- The other members' cards

/// Every other member lends the first card of his team.
Army mercenaryOf(const Stranger& owner, World& world) {
    // The card is built anew for each request, and at() throws if the team is empty.
    Army army = teamOf(owner, world).at(0);
    // The key depends on the owner alone: member 42 lends card 1000000042.
    army.key = 1'000'000'000 + owner.id;  // far from the keys of the player's own cards, and within 32 bits
    army.worn = {};
    return army;
}

bool isHiredToday(int64_t ownerId, const Account& account) {
    return std::ranges::count(account.today.hiredFrom, ownerId) > 0;
}

Answer listMercenaries(const Question&, World& world) {
    constexpr int slot = 1;
    std::vector<Packed> offers;
    for (const Member& member : world.account.guild.members) {
        // The player is in the member list too and can't hire from himself.
        if (member.id == world.account.session.accountId) continue;
        Stranger owner(member.id);
        Army army = mercenaryOf(owner, world);
        Packed& offer = offers.emplace_back();
        // These fields end at byte 15, and the next one belongs at 16.
        offer.u8(slot).i64(army.key).i32(army.id).u8(army.level).u8(army.grade).at(16).u8(army.titled);
        offer.i64(owner.id).text(owner.name, 18).u8(isHiredToday(owner.id, world.account));
    }
    return Packed().counted(offers);
}

Answer useMercenary(const Question& question, World& world) {
    Account& account = world.account;
    int64_t ownerId = question.key("owner");
    if (ownerId == account.session.accountId || !findId(account.guild.members, ownerId)) return refused(notLent);
    Army army = mercenaryOf(Stranger(ownerId), world);
    // The card is built again and compared with the key that the game was shown, so an outdated
    // offer is turned down.
    if (army.key != question.key("key")) return refused(Result::MercenaryChanged);
    if (isHiredToday(ownerId, account)) return refused(hiredAlready);
    // Noted after the checks, so a refused request doesn't use up the day's hire from this member.
    account.today.hiredFrom.push_back(ownerId);
    return Packed().i64(ownerId).u8(question.number("slot")).put(army).u8(0);
}

// ---- The player's own

/// The other members take turns in hiring a card, one every few hours.
constexpr int64_t betweenHires = 5 * hour;

std::vector<int64_t> hirersOf(const Account& account) {
    // Empty when the player is alone in the guild or has none. hiresOf then gives 0, which keeps
    // hireLogOf from dividing by an empty list's size.
    std::vector<int64_t> others;
    for (const Member& member : account.guild.members)
        if (member.id != account.session.accountId) others.push_back(member.id);
    return others;
}

int64_t hiresOf(const Loan& loan, const World& world) {
    // Counts full periods: 12 hours make 2 hires. A start that lies in the future counts as no
    // time at all.
    return hirersOf(world.account).empty() ? 0 : std::max<int64_t>(world.now - loan.start, 0) / betweenHires;
}

const Value& pricesOf(const Army& army, const World& world) {
    return world.tables["GUILD_INFO"]["PRICE_DATA"]["ArmyRegisterPrices"][army.grade];
}

std::vector<Packed> hireLogOf(const Loan& loan, const World& world) {
    constexpr int64_t longestLog = 10;
    std::vector<int64_t> hirers = hirersOf(world.account);
    std::vector<Packed> log;
    int64_t hires = hiresOf(loan, world);
    // Hires count from 1, and the log keeps the last ten: 13 hires list 4 to 13, and 3 hires list
    // 1 to 3.
    for (int64_t hire = std::max<int64_t>(hires - longestLog, 0) + 1; hire <= hires; ++hire) {
        // The turn goes round the members, offset by the card's key. Names come from the present
        // member list, so the log can change when members do.
        Stranger hirer(hirers[(loan.army + hire) % std::ssize(hirers)]);
        log.push_back(Packed().text(hirer.name, 18).time(loan.start + hire * betweenHires));
    }
    return log;
}

Answer listLoans(const Question&, World& world) {
    std::vector<Packed> cards;
    std::array<std::vector<Packed>, 2> logs;
    for (const Loan& loan : world.account.membership.loans) {
        const Army* army = findKey(world.account.armies, loan.army);
        // There are two logs, so at most two cards are shown. A loan whose card is gone is passed
        // over.
        if (!army || cards.size() == logs.size()) continue;
        // Must come before the card is added, as the number of cards so far is this card's log
        // index.
        logs[cards.size()] = hireLogOf(loan, world);
        // Shows the coins from hires alone; takeBack adds those for the time spent on loan.
        int64_t coins = hiresOf(loan, world) * pricesOf(*army, world)["Use"].toInt();
        cards.push_back(Packed().u8(loan.slot).i64(army->key).i32(army->id).at(17).i32(coins).time(loan.start));
    }
    Packed counts = Packed().u8(std::ssize(cards)).u8(std::ssize(logs[0])).u8(std::ssize(logs[1]));
    return counts.all(cards).all(logs[0]).all(logs[1]);
}

Answer lend(const Question& question, World& world) {
    Account& account = world.account;
    std::vector<Loan>& loans = account.membership.loans;
    int slot = question.number("slot");
    Army* army = findKey(account.armies, question.key("key"));
    if (account.guild.id == 0 || slot < 1 || slot > 2 || findBy(loans, &Loan::slot, slot)) return refused();
    // A card that stands in the attack or defence team has to be taken out before it can be lent.
    if (!army || army->attackSlot != 0 || army->defenceSlot != 0) return refused(notLent);
    if (army->lent) return refused(lentAlready);
    // The flag on the card and the entry in the loans belong together, and takeBack clears both.
    army->lent = true;
    loans.push_back({slot, army->key, world.now});
    return Packed().u8(slot);
}

Answer takeBack(const Question& question, World& world) {
    Account& account = world.account;
    int slot = question.number("slot");
    const Loan* loan = findBy(account.membership.loans, &Loan::slot, slot);
    Army* army = loan ? findKey(account.armies, loan->army) : nullptr;
    // Covers an empty slot as well as a loan whose card no longer exists.
    if (!army) return refused(Result::NotFound);
    const Value& prices = pricesOf(*army, world);
    // After 12 hours this is 24, so the payment is 2 times Use plus 24 times Auto.
    int64_t halfHours = std::max<int64_t>(world.now - loan->start, 0) / (30 * minute);
    account.guildCoins +=
        static_cast<int>(hiresOf(*loan, world) * prices["Use"].toInt() + halfHours * prices["Auto"].toInt());
    army->lent = false;
    // The coins are worked out before this, because the loan pointer leads into the list and is no
    // longer good afterwards.
    std::erase_if(account.membership.loans, [slot](const Loan& each) { return each.slot == slot; });
    return Packed().u8(slot).i32(account.guildCoins);
}

}  // namespace

const CommandTable mercenaryCommands = {
    {"GetOtherAllianceArmyInfoList", Record, "0", listMercenaries},
    {"GetUseAllianceArmyInfo", Record, "owner:i64 key:i64 slot:u8", useMercenary},
    {"GetMyAllianceArmyInfo", Record, "0", listLoans},
    {"RegisterAllianceArmy", Record, "slot:u8 key:i64", lend},
    {"UnRegisterAllianceArmy", Record, "slot:u8", takeBack},
};

}  // namespace Server
