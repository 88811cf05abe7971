#include "localserver/world/Presents.h"

#include "engine/data/Format.h"
#include "localserver/world/World.h"

namespace Server {

using Stored::Mail;

bool giveAttendancePresent(World& world) {
    Account& account = world.account;
    // The tutorial ends with the calendar's first day, and the others wait for that.
    if (account.tutorialStep <= Account::lastLesson && account.loginDays > 0) return false;
    if (!std::exchange(account.today.presentDue, false)) return false;
    const Value& calendar = world.tables["ATTENDANCE_REWARD_INFO"]["NormalUserRewards"];
    account.loginDays = account.loginDays % calendar.size() + 1;
    const Value& present = calendar[account.loginDays - 1];
    account.send({.gift = present["Type"].toInt(),
                  .subType = present["SubType"].toInt(),
                  .amount = present["Count"].toInt(),
                  .title = formatted("Your present for day %d", account.loginDays),
                  .message = "Good to see you again!"});
    return true;
}

bool payDailyPackages(World& world) {
    constexpr int days = 30;
    const std::pair<int, Mail> packages[] = {{11, {.gift = Mail::Cash, .amount = 100}},
                                             {12, {.gift = Mail::Crests, .amount = 5}},
                                             {23, {.gift = Mail::ArmyDraw, .subType = 2}}};
    Account& account = world.account;
    if (!std::exchange(account.today.packagesDue, false)) return false;
    bool hasPaid = false;
    for (int place = 0; auto [product, mail] : packages) {
        int& paid = account.packageDays[place++];
        if (!findId(account.purchases, product) || paid >= days) continue;
        mail.title = "Your daily package";
        mail.message = formatted("Day %d of %d.", ++paid, days);
        account.send(mail);
        hasPaid = true;
    }
    return hasPaid;
}

int giftOfGuildReward(int rewardType) {
    constexpr std::pair<int, int> gifts[] = {{3, Mail::Cash}, {17, Mail::ActionPoints}, {22, Mail::GuildCoins}};
    for (auto [type, gift] : gifts)
        if (type == rewardType) return gift;
    return Mail::Gold;
}

}  // namespace Server
