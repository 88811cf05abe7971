#pragma once

class GameSession;

/// Commands of scripts that start a battle and look into it. Each is described in desktop/help.txt.
void addBattleCommands(GameSession& session);
