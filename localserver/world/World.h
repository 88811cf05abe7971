#pragma once

#include "localserver/account/Account.h"
#include "localserver/world/Dice.h"
#include "localserver/world/Tables.h"

namespace Server {

/// The server's day begins at this hour.
constexpr int resetHour = 5;

/// What a command works with. The account is a copy, which is kept unless the command refuses.
struct World {
    /// Brings the account up to that time.
    World(AccountData data, const Tables& packTables, Time time);
    World(const World&) = delete;

    const Tables& tables;
    const Time now;
    Account account;
    Dice dice{account.luck};
};

}  // namespace Server
