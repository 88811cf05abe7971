#pragma once

#include "localserver/account/Account.h"
#include "localserver/world/Dice.h"
#include "localserver/world/Tables.h"

namespace Server {

/// The server's day begins at this hour.
constexpr int resetHour = 1;
/// In the hour before, the scores of the guild war and the time crevice are counted.
constexpr int countingHour = resetHour - 1;

/// What a command works with. The account is a copy, which is kept unless the command refuses.
struct World {
    /// Brings the account up to that time.
    World(AccountData data, const Tables& packTables, Time time);
    World(const World&) = delete;

    bool countsScores() const { return now.seconds % day / hour == countingHour; }

    const Tables& tables;
    const Time now;
    Account account;
    Dice dice{account.luck};
};

}  // namespace Server
