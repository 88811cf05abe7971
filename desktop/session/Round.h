#pragma once

#include "engine/base/Census.h"

#include <optional>

class GameSession;

/// Plays from the village through the war office, a battle and the shop back to the village, and counts what is alive
/// there. Balloons and sparkles come and go, so it takes the least of a while: only what stays can raise that. None
/// when the script fails.
std::optional<Census> playRound(GameSession& session);
