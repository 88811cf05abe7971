#pragma once

#include "desktop/script/ScriptPlayer.h"

class GameSession;

/// The command "random SEED PRESSES", with "troubled" behind it for servers that now and then misbehave.
void playAtRandom(GameSession& session, const ScriptPlayer::Arguments& arguments);
