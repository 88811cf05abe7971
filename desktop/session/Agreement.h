#pragma once

#include <string>
#include <vector>

namespace Server {
struct AccountData;
}

/// Where the game state differs from the server's account, a line for each difference. Left out is what the game itself
/// lets drift: what lies in the producers, whether a mystery building or a decoration is finished, and the quests of a
/// day, week or month once a new day has begun.
std::vector<std::string> disagreements(const Server::AccountData& account);
