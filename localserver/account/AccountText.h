#pragma once

#include "engine/data/Value.h"
#include "localserver/account/AccountData.h"

namespace Server {

class Tables;

/// Accounts as people write them. The fields are those of AccountData.h.
///
///     like Veteran                              # begins as that one, and says only what differs
///     gold 1200
///     buildings.id=5001.level 4
///     guild name="War Hens" level=3             # several fields of one record
///     add heroes id=2 worn=501,502 lastAction=now-20m
///     add buildings id=4001 x=14..20 y=30       # one for each number
///     add armies id=1..74 grade=0..5 x250       # so many; the numbers go round
///     remove mails                              # all of them
///     remove heroes.id=2                        # all that match
///
/// Times are "now", or so many s, m, h or d before or after it. A thing needs a key only when another names it; keys up
/// to 1000 are free for that.

/// By its name in localserver/accounts, or by its path. None, and what is wrong, when it can't be read.
std::optional<AccountData> readAccountFile(const std::string& name, const Tables& tables, Time now,
                                           std::string& complaint);

/// What a path leads to, or an empty value. Its steps, between dots, are fields, positions from 0, `field=value` for
/// the first record that has it, and at the end of a list `count`: "buildings.id=5001.level", "medals.2",
/// "armies.count".
Value valueAt(const Value& account, std::string_view path);

}  // namespace Server
