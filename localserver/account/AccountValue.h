#pragma once

#include "engine/data/Value.h"
#include "localserver/account/AccountData.h"

namespace Server {

/// An account as plain data: how it is stored, and how tests and scripts look at it. Times are texts.
Value valueOf(const AccountData& account);
/// What is left out has its default. None, and what is wrong, for an unknown field or a value of the wrong kind.
std::optional<AccountData> accountOf(const Value& value, std::string& complaint);

}  // namespace Server
