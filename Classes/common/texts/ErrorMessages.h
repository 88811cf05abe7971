#pragma once

#include <string>

/// What the player reads when the server refuses a request.
std::string getErrorCodeMsg(int resultCode);
/// Why another player can't be attacked, or looked at before an attack.
std::string getAttackRefusalMsg(int resultCode);
/// The code alone, two lines below a message; nothing unless it is to be shown.
std::string convertErrorCodeToString(int resultCode, bool shown);
