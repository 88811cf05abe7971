/*
 * Turns the passing of days into mails: the calendar's presents and the daily packages. Flags in
 * account.today say what is due and are cleared when they are taken, so a second call on the same
 * flag sends nothing. Counters in the account say which day of the calendar or package comes next.
 */
#include "localserver/world/Presents.h"

#include "engine/data/Format.h"
#include "localserver/world/World.h"

namespace Server {

using Stored::Mail;

bool giveAttendancePresent(World& world) {
    Account& account = world.account;
    // The tutorial ends with the calendar's first day, and the others wait for that.
    if (account.tutorialStep <= Account::lastLesson && account.loginDays > 0) return false;
    // Comes after the tutorial's check, so a present that has to wait stays due.
    if (!std::exchange(account.today.presentDue, false)) return false;
    const Value& calendar = world.tables["ATTENDANCE_REWARD_INFO"]["NormalUserRewards"];
    // With 30 presents, 0 becomes 1, 29 becomes 30, and 30 becomes 1 again. The calendar must not
    // be empty.
    account.loginDays = account.loginDays % calendar.size() + 1;
    const Value& present = calendar[account.loginDays - 1];
    account.send({.gift = present["Type"].toInt(),
                  .subType = present["SubType"].toInt(),
                  .amount = present["Count"].toInt(),
                  .title = formatted("Your present for day %d", account.loginDays),
                  .message = "Good to see you again!"});
    return true;
}

// Doesn't look at packagesDue: each call passes a day, so the caller must see to it that there is
// one a day.
bool payDailyPackage(int product, World& world) {
    // In the order of dailyPackages, as are the account's packageDays: 11 pays cash, 12 crests and
    // 23 an army draw. A new product needs its place in all three.
    const Mail gifts[] = {{.gift = Mail::Cash, .amount = 100},
                          {.gift = Mail::Crests, .amount = 5},
                          {.gift = Mail::ArmyDraw, .subType = 2}};
    const auto place = std::ranges::find(dailyPackages, product) - std::begin(dailyPackages);
    Account& account = world.account;
    if (place == std::ssize(dailyPackages) || !findId(account.purchases, product)) return false;
    int& today = account.packageDays[place];
    if (today > daysOfPackage) return false;
    // The day after the last one brings nothing, but the game has to count it: then the package has ended.
    if (++today > daysOfPackage) return true;
    Mail mail = gifts[place];
    mail.title = "Your daily package";
    mail.message = formatted("Day %d of %d.", today, daysOfPackage);
    mail.bought = true;
    account.send(mail);
    return true;
}

bool payDailyPackages(World& world) {
    if (!std::exchange(world.account.today.packagesDue, false)) return false;
    bool hasPassed = false;
    // Unlike ||, |= calls the function for every product, even after one has answered true.
    for (int product : dailyPackages) hasPassed |= payDailyPackage(product, world);
    return hasPassed;
}

int giftOfGuildReward(int rewardType) {
    constexpr std::pair<int, int> gifts[] = {{3, Mail::Cash}, {17, Mail::ActionPoints}, {22, Mail::GuildCoins}};
    for (auto [type, gift] : gifts)
        if (type == rewardType) return gift;
    // Every type that isn't listed counts as gold.
    return Mail::Gold;
}

}  // namespace Server
