/*
 * Lists the mails and hands out their gifts. receiveWealth collects several mails of gold, cash,
 * guild coins or action points at once, while receiveItem opens one mail with cards, crests,
 * medals, mileage or tickets. Both take the mail out of the account first and then book the gift
 * from the copy they got. Random gifts go through drawCards and drawCrests, which store what they
 * draw and pack it for the answer.
 */
#include "localserver/commands/Commands.h"

#include "localserver/world/Lottery.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

/// Mail waits for a week, and what was bought for ever.
Answer listMail(const Question&, World& world) {
    std::vector<Mail>& mails = world.account.mails;
    // Erases from the account itself, not just from the answer. A mail that is exactly seven days
    // old already goes.
    std::erase_if(mails, [&](const Mail& mail) { return !mail.bought && world.now - mail.time >= 7 * day; });
    return Packed().counted(mails);
}

Answer readMail(const Question& question, World& world) {
    Mail* mail = findKey(world.account.mails, question.key("key"));
    if (!mail) return refused(Result::NotFound);
    // Marks the mail alone; it stays in the list with its gift until it is received.
    mail->status = 1;
    return Packed();
}

/// The answer has the new totals, and 0 for the kinds that were not among the mails.
Answer receiveWealth(const Question& question, World& world) {
    Account& account = world.account;
    int64_t actionPoints = 0, guildCoins = 0, cash = 0, gold = 0;
    for (int64_t key : question.keys("keys")) {
        // The record has room for five keys, and places that are not used hold 0.
        if (key == 0) continue;
        std::optional<Mail> mail = account.takeMail(key);
        if (!mail) return refused(Result::NotFound);
        if (mail->gift == Mail::Gold) {
            account.gain(Currency::Gold, mail->amount);
            // The total is read after each gain, so with two gold mails the second overwrites the
            // first and the answer has the final sum.
            gold = account.gold;
        } else if (mail->gift == Mail::Cash) {
            account.gain(Currency::Cash, mail->amount);
            cash = account.cash;
        } else if (mail->gift == Mail::GuildCoins) {
            guildCoins = account.guildCoins += mail->amount;
        } else if (Hero* hero = account.currentHero(); hero && mail->gift == Mail::ActionPoints) {
            // Action points belong to a hero, so without a current hero such a mail ends in the
            // refusal below.
            account.gainActionPoints(*hero, mail->amount);
            actionPoints = account.actionPoints(*hero);
        } else {
            return refused();
        }
    }
    return Packed().i32(actionPoints).i32(guildCoins).i64(cash).i64(gold).skip(48);
}

Packed drawCards(const Mail& mail, World& world) {
    constexpr int lowestGrades[] = {0, 2, 0, 2, 0, 3, 4, 5, 0, 1, 2, 3, 4, 5, 0, 5};  // by sub-type
    // Sub-types outside the table take its nearest end: 6 gives grade 4, while 20 counts as 15 and
    // gives 5.
    int lowest = lowestGrades[std::clamp<int>(mail.subType, 0, std::size(lowestGrades) - 1)];
    Packed cards = Packed().u8(mail.amount).skip(1);
    for (int card = 0; card < mail.amount; ++card) {
        // Cards are added to the account first, and the record is packed from what add returns.
        if (mail.gift == Mail::ArmyDraw)
            cards.put(world.account.add(drawArmy(world, lowest), Quests::Ignore));
        else
            cards.put(world.account.add(drawItem(world, lowest)));
    }
    return cards;
}

/// Sub-types 0 to 2 are any crests of that rank, 3 to 6 one crest in any rank.
Packed drawCrests(const Mail& mail, World& world) {
    constexpr int ranks = 3, kinds = 4;
    std::vector<Count> drawn;
    for (int each = 0; each < mail.amount; ++each) {
        // Sub-type 1 fixes rank 1 and draws the kind. Sub-type 5 fixes kind (5 - 3) % 4 = 2, which
        // is crestId's 3, and draws the rank.
        int rank = mail.subType < ranks ? mail.subType : world.dice.below(ranks);
        int kind = mail.subType < ranks ? world.dice.below(kinds) : (mail.subType - ranks) % kinds;
        int id = crestId(1 + kind, rank);
        // Repeated crests are tallied in one entry, which starts at 0 and is counted up below. It
        // is looked up again there because push_back may have moved the list.
        if (!findId(drawn, id)) drawn.push_back({.id = id});
        ++findId(drawn, id)->count;
        world.account.gainCrests(id, 1);
    }
    return Packed().counted(drawn);
}

Answer receiveItem(const Question& question, World& world) {
    Account& account = world.account;
    std::optional<Mail> mail = account.takeMail(question.key("key"));
    if (!mail) return refused(Result::NotFound);
    Packed record = Packed().i64(mail->key).u8(mail->gift);
    // Medal gifts are numbered in a row from FirstMedal, and the distance is the index into
    // medals. Gifts outside that row fall through to the switch.
    if (int medal = mail->gift - Mail::FirstMedal; medal >= 0 && medal < std::ssize(account.medals))
        return record.i64(account.medals[medal] += mail->amount);
    switch (mail->gift) {
        case Mail::ArmyCard:
            // For an army card the sub-type is its grade.
            return record.put(account.add(Army{.id = mail->itemId, .grade = mail->subType}));
        case Mail::Equipment:
            return record.put(account.add(Item{.id = mail->itemId}));
        case Mail::Crest:
            account.gainCrests(mail->itemId, mail->amount);
            // Crests answer the number received, whereas medals, mileage and tickets answer the
            // new total.
            return record.put(Count{mail->itemId, mail->amount});
        case Mail::ArmyDraw:
        case Mail::ItemDraw:
            return record.put(drawCards(*mail, world));
        case Mail::Crests:
            return record.put(drawCrests(*mail, world));
        case Mail::Mileage:
            return record.i64(account.mileage += mail->amount);
        case Mail::Tickets:
            return record.i64(account.tickets += mail->amount);
        default:
            return refused();
    }
}

}  // namespace

const CommandTable mailCommands = {
    {"GetMailList", Record, "0", listMail},
    {"ReadMail", Record, "key:i64", readMail},
    {"ReceiveMailItem", Record, "key:i64", receiveItem},
    {"ReceivePostItemCollective", Record, "keys:i64*5", receiveWealth},
};

}  // namespace Server
